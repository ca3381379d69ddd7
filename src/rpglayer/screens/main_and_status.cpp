/*
 * Draws the main bar and the status panel afresh on each call, straight from the CharacterStatus
 * handed in, so no shown value is cached. The main bar only reads that status and opens other
 * panels through PlayerUI->Toggle. The status panel also writes to it, turning StatusPoint into
 * attributes. Both return at once while Show is false, and both close what Begin opened before
 * they end.
 */
#include "rpglayer/character/character_status.hpp"
#include "rpglayer/screens/captions.hpp"
#include "rpglayer/screens/panels.hpp"
#include "rpglayer/screens/player_character_ui.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

void MainUIRenderer::Inz(Vec2 position, PlayerCharacterUI* ui) {
    Frame::Inz(position, ui);
    // Set after Frame::Inz, so the bar is visible from the start whatever the base does with Show.
    // None of the four buttons toggles this panel.
    Show = true;
}

// Draws the dark back over the whole box, then the fill over it, as wide as value's share of most.
// The clamp keeps 130 of 100 inside the box; 45 of 150 in a box 255 wide fills 76.5.
static void Bar(Gui::Box box, int value, int most, Colour fill) {
    constexpr Colour back{0, 0, 0, 0.8f};
    Gui::Picture(box, "bar", back);
    // With a maximum of zero or less only the back is drawn: the share would divide by zero, and
    // std::clamp needs its lower bound not to exceed the upper.
    if (most <= 0)
        return;
    box.width *= static_cast<float>(std::clamp(value, 0, most)) / static_cast<float>(most);
    Gui::Picture(box, "bar", fill);
}

void MainUIRenderer::Draw(const CharacterStatus& status) {
    if (!Show)
        return;
    Begin({400, 120}, false);
    if (!status.ThumbnailImage.name.empty())
        Gui::Picture({10, 10, 100, 100}, status.ThumbnailImage);
    Bar({120, 52, 255, 10}, status.SP, status.SPmax, {0, 0.5f, 0.9f, 1});
    Bar({120, 30, 255, 20}, status.HP, status.HPmax, {0.3f, 1, 0.1f, 1});
    Bar({120, 64, 255, 13}, status.EXP, status.EXPmax, {0.3f, 0.3f, 0.3f, 0.5f});
    // Black letters while more than half of the health is left, the default colour after that: 51
    // of 100 gives 102 > 100, but 50 gives 100 and fails. Doubling HP avoids the rounding of an
    // integer half.
    Gui::Style style{.fontSize = 14, .text = status.HP * 2 > status.HPmax ? Colour{0, 0, 0, 1} : Colour{}};
    Gui::Label({120, 30, 255, 20}, fmt::format("{} / {}", status.HP, status.HPmax), &style);
    // A whole new style, so the colour chosen for the health label doesn't carry over to the name.
    style = {.fontSize = 15, .align = Align::UpperLeft};
    Gui::Label({120, 10, 300, 20}, fmt::format("{}{}{}", status.Name, Caption("  Level."), status.LEVEL),
               &style);
    style.fontSize = 12;
    Gui::Label({130, 60, 300, 20}, fmt::format("{}{} / {}", Caption("Exp "), status.EXP, status.EXPmax),
               &style);
    if (PlayerUI) {
        const auto* skills = PlayerUI->characterSkill.Get();
        const struct {
            float x;
            const char* caption;
            Frame& panel;
            bool points = false; // wait to be spent there
        } buttons[] = {{120, "Status", PlayerUI->statueRenderer, status.StatusPoint > 0},
                       {185, "Skill", PlayerUI->skillRenderer, skills && skills->SkillPoint > 0},
                       {250, "Item", PlayerUI->itemRenderer},
                       {315, "Quests", PlayerUI->questRenderer}};
        style = {.fontSize = 14};
        for (const auto& button : buttons) {
            style.back = button.points ? Colour{0.75f, 0.45f, 0.05f, 0.95f} : PlayerUI->skin.back;
            if (Gui::Button({button.x, 80, 60, 30}, Caption(button.caption), &style))
                PlayerUI->Toggle(button.panel);
        }
    }
    Gui::EndGroup();
}

void StatusRenderer::Draw(CharacterStatus& status) {
    if (!Show)
        return;
    Begin({250, 350});
    // The rest is still drawn in the call that closes the panel, so Begin gets its End.
    if (CloseButton(140, 300))
        Show = false;
    const Gui::Style black{.fontSize = 16, .text = {0, 0, 0, 1}, .align = Align::UpperLeft};
    const auto of = [](int value, int most) { return fmt::format("{} / {}", value, most); };
    float y = 50;
    for (const auto& [name, value] : std::initializer_list<std::pair<const char*, std::string>>{
             {"STR", std::to_string(status.STR)},
             {"AGI", std::to_string(status.AGI)},
             {"INT", std::to_string(status.INT)},
             {"Point", std::to_string(status.StatusPoint)},
             {"HP", of(status.HP, status.HPmax)},
             {"SP", of(status.SP, status.SPmax)},
             {"Damage", std::to_string(status.Damage)},
             {"Defend", std::to_string(status.Defend)}}) {
        Gui::Label({30, y, 100, 30}, Caption(name), &black);
        Gui::Label({120, y, 100, 30}, value, &black);
        y += 30;
    }
    const Gui::Style small{.fontSize = 11, .align = Align::Left};
    // Starts again at the top, beside the first three rows only: 45, 75 and 105 go with the labels
    // at 50, 80 and 110.
    y = 45;
    for (const char* gives : {"health, damage", "speed", "mana"}) {
        Gui::Label({145, y - 2, 54, 34}, Caption(gives), &small);
        y += 30;
    }
    y = 45;
    for (int* attribute : {&status.STR, &status.AGI, &status.INT}) {
        // StatusPoint is tested anew for each button, so it can't fall below zero, and the buttons
        // vanish with the last point. The pointers let a press change the status itself.
        if (status.StatusPoint > 0 && Gui::Button({200, y, 30, 30}, "+")) {
            ++*attribute;
            --status.StatusPoint;
        }
        y += 30;
    }
    End(260, Caption("Status"));
}

} // namespace game::rpg
