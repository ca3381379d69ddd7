/*
 * Tells the player why a thing does not go in, or why the worn bag has to stay on. TellFull shows
 * the text of FullBagText, and TellItIsNeeded asks the collection's CanLeave and speaks up only on
 * a refusal.
 */
#include "items/full_bag.hpp"

#include "core/player_death.hpp"
#include "items/character_ui.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/locale.hpp"

#include <cstdlib>

namespace game {

std::string FullBagText() {
    if (kDie.Get())
        return rt::Locale::TextOr("Inventory_Popup/IsFull_Dead", "Your bag takes nothing while you are dead");
    std::string text = rt::Locale::TextOr("Inventory_Popup/IsFull_Inventories", "Your bag is full");
    constexpr std::int64_t pause = 300 * rt::kTicksASecond;
    static std::int64_t told = 0;
    const std::int64_t now = rt::TrustedClock::UtcNow().ticks;
    // The hint about a backpack comes at most once in 300 seconds over all calls: given at 0, it
    // is left out at 299 and back at 300. abs lets it return also when the clock was set far back.
    // With a bag worn, told stays as it is.
    if (std::abs(now - told) < pause || InventoryManager::GetCurrentEquippableItem(EquipmentName::Bag))
        return text;
    told = now;
    return text + ". " + rt::Locale::TextOr("Inventory_Popup/MakeBackpack", "");
}

void TellFull(const InventoryItemBase& item) {
    InventoryManager::langDatabase().collectionFull.Show(
        {item.nameLocalize(), item.description(), FullBagText()});
}

bool TellItIsNeeded(const InventoryItemBase& worn, const ItemCollectionBase* to,
                    const InventoryItemBase* replacement) {
    // A thing that lies in no collection has nothing to hold it.
    if (!worn.itemCollection || worn.itemCollection->CanLeave(worn.index, to, replacement))
        return false;
    auto& notice = InventoryManager::langDatabase().backpackIsNeeded;
    notice.duration = 5; // seconds: it is a whole sentence
    notice.Show(
        {worn.nameLocalize(), worn.description(), std::to_string(CollectionExtender::SizeWith(replacement))});
    return true;
}

} // namespace game
