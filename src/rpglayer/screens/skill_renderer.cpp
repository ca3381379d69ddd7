/*
 * Draws the panel of known skills, with a row for each entry of SkillIndex that the SkillManager
 * can find. A row's position is the index into both SkillIndex and SkillLevel, and a press on the
 * picture hands that same position to the shortcut slots. Points are spent directly in the
 * CharacterSkillManager.
 */
#include "rpglayer/screens/captions.hpp"
#include "rpglayer/screens/panels.hpp"
#include "rpglayer/screens/player_character_ui.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/render/sprite.hpp"
#include "runtime/text/format.hpp"

namespace game::rpg {
using namespace rt;

void SkillRenderer::Inz(Vec2 position, PlayerCharacterUI* ui) {
    Frame::Inz(position, ui);
    skillManage = FindFirst<SkillManager>();
}

void SkillRenderer::Draw(CharacterSkillManager* skills) {
    // With no known skill the panel isn't drawn even when Show is set.
    if (!Show || !skills || skills->SkillIndex.empty())
        return;
    Begin({300, 380});
    if (CloseButton(190, 330))
        Show = false;
    const Gui::Style black{.fontSize = 17, .text = {0, 0, 0, 1}, .align = Align::UpperLeft};
    Gui::Label({20, 340, 250, 40}, Caption("Skill Point ") + std::to_string(skills->SkillPoint), &black);
    // Each entry takes 60, so four make 240; entries that can't be found count as well.
    const auto height = static_cast<float>(60 * skills->SkillIndex.size());
    scrollPosition = Gui::BeginScroll({0, 40, 300, 290}, scrollPosition, {0, 50, 280, height});
    float y = 50;
    // y moves on only after a row that was drawn, so an unknown skill leaves no gap, while i still
    // counts it and the positions stay true.
    for (std::size_t i = 0; i < skills->SkillIndex.size(); ++i)
        if (DrowSkill(*skills, static_cast<int>(i), y))
            y += 60;
    Gui::EndScroll();
    const Gui::Style hint{.fontSize = 14};
    Gui::Label({20, 270, 260, 50}, Caption("Press a picture to put it on a key."), &hint);
    End(310, Caption("Skills"));
}

bool SkillRenderer::DrowSkill(CharacterSkillManager& skills, int position, float y) {
    const int id = skills.SkillIndex[static_cast<std::size_t>(position)], level = skills.LevelOf(position);
    const SkillData* skill = skillManage ? skillManage->Find(id) : nullptr;
    // From here on skillManage isn't null, which the mana and cooldown labels below rely on.
    if (!skill)
        return false;
    // Type 1 makes the slot a skill's, with 0.1 seconds between two uses. AddShotCut ignores a
    // skill that already has a slot.
    if (Gui::Button({10, y + 10, 50, 50}, skill->SkillIcon) && PlayerUI)
        PlayerUI->shotcutRenderer.AddShotCut(position, 1, 0.1f);
    Gui::Style style{.fontSize = 16, .align = Align::UpperLeft};
    // While the skill cools down, the seconds left replace the level: 2.34 shows as "2.3 s.".
    if (const float left = skills.CooldownLeft(position); left > 0) {
        style.text = {1, 0.05f, 0.05f, 1};
        Gui::Label({14, y + 14, 50, 30}, fmt::format("{:.1f} s.", left), &style);
    } else {
        Gui::Label({14, y + 14, 30, 30}, std::to_string(level), &style);
    }
    const Gui::Style pale{.back = {0.93f, 0.94f, 0.96f, 1}}; // grey and blue letters don't show on the panel
    Gui::Panel({65, y + 18, 170, 38}, "", &pale);
    style = {.fontSize = 16, .text = {0, 0, 0, 1}, .align = Align::Left};
    Gui::Label({70, y, 100, 60}, Caption(skill->SkillName), &style);
    style.fontSize = 14;
    style.text = {0.1f, 0.5f, 1, 1};
    Gui::Label({70, y + 15, 100, 60}, Caption("Mana ") + std::to_string(skillManage->GetManaCost(id, level)),
               &style);
    style.text = {0.5f, 0.5f, 0.5f, 1};
    Gui::Label({150, y + 15, 100, 60},
               Caption("CD ") + FormatFloat(skillManage->GetCooldown(id, level)) + Caption(" s."), &style);
    // The button comes last in the chain, so it is drawn only when a point can be spent.
    // SkillLevel may be shorter than SkillIndex, hence the size test before the write. The labels
    // above show the new level from the next draw.
    if (skills.SkillPoint > 0 && level < skill->LevelMax &&
        static_cast<std::size_t>(position) < skills.SkillLevel.size() &&
        Gui::Button({240, y + 10, 50, 30}, Caption("Up"))) {
        ++skills.SkillLevel[static_cast<std::size_t>(position)];
        --skills.SkillPoint;
    }
    return true;
}

} // namespace game::rpg
