// Asks before the player forgets what he has learned to get his points back.
#include "core/game.hpp"
#include "core/player_state.hpp"
#include "core/skills_state.hpp"
#include "crafting/crafting_window_standard.hpp"
#include "crafting/learning.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"

#include <numeric>

namespace game {
using namespace rt;

// Its two buttons both hide the window first. Show runs through shownEvent at each opening, so the
// sum and the price are those of that moment, not of the creation.
class ResetPointsWindow : public Component {
public:
    Ref<Panel> window;
    Ref<Text> text;
    Ref<Button> resetButton;

    void OnCreate() override {
        window->shownEvent.Add(*this, [this] { Show(); });
    }
    void ResetButton() {
        window->Hide();
        // Refresh goes before the signal, so that listeners of ResetDecided find the crafting
        // window up to date.
        if (ResetLearned()) {
            CraftingWindowStandard::Instance->Refresh();
            ResetDecided("Reset");
            return;
        }
        // False can also mean that there is nothing to forget, but Show turns the button off in
        // that case, which leaves the lack of gold. ResetDecided stays silent on this path:
        // neither word is sent.
        const std::string has = FormatNumber(PlayerState::Instance->gold, "0"),
                          price = FormatNumber(SkillsState::Instance->costResetPoints, "0.##");
        InventoryManager::langDatabase().userNotEnoughGold.Show(
            {Locale::TextOr("Crafting_Popup/Forget", ""), "", has, price});
        // The cast drops a fraction of the price, whereas the notice above shows up to two
        // decimals.
        Game::LackingGold("Reset points blueprints",
                          static_cast<int>(SkillsState::Instance->costResetPoints));
        Game::HidingInventoryWindows();
    }
    void CancelButton() {
        window->Hide();
        ResetDecided("Cancel");
    }
    DESCRIBE(ResetPointsWindow, (Component), window, text, resetButton, ResetButton, CancelButton)

private:
    void Show() {
        const SkillsState* hub = SkillsState::Instance.Get();
        if (!hub)
            return;
        const auto& learned = hub->blueprintPoints;
        // Adds the points of the entries, not their number: three recipes learned for 2, 3 and 1
        // points give 6.
        const int points = std::accumulate(learned.begin(), learned.end(), 0,
                                           [](int sum, const auto& entry) { return sum + entry.second; });
        std::string question = Locale::TextOr(
            learned.empty() ? "Crafting_Popup/Forget_Nothing" : "Crafting_Popup/Forget_Text", "");
        question = Locale::Fill(std::move(question), "points", std::to_string(points));
        text->SetText(
            Locale::Fill(std::move(question), "costReset", FormatNumber(hub->costResetPoints, "0.##")));
        // Set at each opening in both directions, so the button comes back once something has been
        // learned.
        resetButton->SetInteractable(!learned.empty());
    }
};
REGISTER_COMPONENT(ResetPointsWindow)

} // namespace game
