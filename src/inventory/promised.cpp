/*
 * Lets an item go at once unless his tasks want as many of it as he has; then the first press
 * shows a notice and a second within five seconds goes through. The static notice holds which item
 * was asked about and when.
 */
#include "inventory/promised.hpp"

#include "inventory/consumable_inventory_item.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "runtime/services/clock.hpp"

namespace game {
using namespace rt;

bool Promised::MayBeUsed(const InventoryItemBase& item) {
    const std::uint32_t wanted = Count(item.ID());
    // With 3 wanted, 4 in hand pass and 3 bring the question.
    if (wanted == 0 || InventoryManager::GetItemCount(item.ID()) > wanted ||
        !dynamic_cast<const ConsumableInventoryItem*>(&item))
        return true;
    static InventoryNoticeMessage question("{0}", "Notices/promised");
    constexpr int toRead = 5; // seconds
    const std::int64_t read = TrustedClock::UtcNow().ticks - question.time.ticks;
    if (question.parameters == std::vector{item.nameLocalize()} && read <= toRead * kTicksASecond) {
        if (read < kTicksASecond / 2) // the second tap of a double one
            return false;
        // A cleared time makes the next press ask again.
        question.time = {};
        return true;
    }
    question.duration = toRead;
    question.Show({item.nameLocalize()});
    return false;
}

} // namespace game
