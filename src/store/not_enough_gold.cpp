/*
 * Compares a cost with the player's gold and offers a gold pack in a window. FillInfo must run
 * before BuyGold, because it chooses the key in ID_ that BuyGold sends to the purchaser.
 */
#include "store/not_enough_gold.hpp"

#include "core/player_state.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/text/locale.hpp"
#include "store/pack_preview.hpp"
#include "store/purchaser.hpp"
#include "store/store_packs.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(NotEnoughGold)

std::string NotEnoughGold::PackFor(int gold) {
    std::string found;
    for (const char* key : {"pack_30", "pack_31", "pack_32", "pack_33"}) { // the smallest first
        // Set before the test, so the last key stands when the loop runs out.
        found = key;
        if (StorePacks::Instance->Data(key).gold > gold)
            break;
    }
    return found;
}

void NotEnoughGold::FillInfo(int cost) {
    ID_ = PackFor(cost);
    const int has = static_cast<int>(PlayerState::Instance->gold);
    // Having exactly the cost gets the "LastCoin" text.
    std::string text = Locale::TextOr(has < cost ? "Store/NotEnoughGold" : "Store/LastCoin",
                                      "It costs {[price]} gold, you have {[gold]}.");
    text = Locale::Fill(text, "price", std::to_string(cost));
    text = Locale::Fill(text, "gold", std::to_string(has));
    description->SetText(text);
    const PriceTag tag = PriceTag::Of(ID_);
    buyButton->SetActive(tag.sold);
    // Beside the buy button it hangs 20 units in from the right edge; alone, anchors and pivot of
    // 0.5 centre it.
    closeButton->anchorMin.x = closeButton->anchorMax.x = closeButton->pivot.x = tag.sold ? 1.f : 0.5f;
    closeButton->position.x = tag.sold ? -20.f : 0.f;
    price->SetText(Locale::Fill(Locale::TextOr("Store/BuyGold", "{[value]} gold: "), "value",
                                std::to_string(StorePacks::Instance->Data(ID_).gold)) +
                   tag.text);
    window->Show();
}

void NotEnoughGold::BuyGold() {
    // The key lacks a variant: "pack_30" becomes "pack_30_1".
    Purchaser::Instance->BuyPack(ID_ + "_1");
    window->Hide();
}

} // namespace game
