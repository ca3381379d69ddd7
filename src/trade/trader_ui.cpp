#include "trade/trader_ui.hpp"

#include "core/game.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/math/random.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_manager.hpp"

#include <fmt/format.h>

namespace game {
using namespace rt;

REGISTER_COMPONENT(TraderUI)

void TraderUI::OnCreate() {
    if (!Instance)
        Instance = this;
    Game::HidingInventoryWindows.Add(*this, [this] { window->Hide(); });
    window->shownEvent.Add(*this, [this] {
        messageText->SetText(Locale::TextOr(fmt::format("TradeHints/Hint_{}", Random::Int(1, 5)), " "));
    });
}

void TraderUI::Trade() {
    if (!deal_.Trade())
        return;
    AudioManager::AudioPlayOneShot({{"success"}});
    deal_ = Deal::Today(deal_.trader);
    if (!deal_.offer)
        window->Hide();
}

void TraderUI::OnLateUpdate() {
    if (!window->shown)
        return;
    std::size_t items = 0;
    if (deal_.offer)
        for (const ItemAmountRow& asked : deal_.offer->requiredItems) {
            const std::uint32_t held = InventoryManager::GetItemCount(asked.item);
            Row(*needs, *needItem, items++)
                .Get<RecipeItem>()
                ->Show(asked.item, fmt::format("{}/{}", held, asked.amount), held >= asked.amount);
        }
    HideRows(*needs, items);
    reward->Show(deal_.Box(), "1");
    tradeButton->SetInteractable(deal_.CanTrade());
}

} // namespace game
