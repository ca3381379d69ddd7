// Tells him once, when he first leaves something in a box or on the ground away from home, that it won't stay
// there for ever.
#include "core/game_scenes.hpp"
#include "core/stored_value.hpp"
#include "inventory/dropped_item.hpp"
#include "inventory/item_collection_slot_ui.hpp"
#include "items/inventory_message.hpp"

namespace game {

namespace {

constexpr StoredValue<bool> kTold{"HintLeftInBox"};

void Tell(const InventoryItemBase& item) {
    if (kTold.Get() || rt::ActiveSceneName() == GameScenes::home)
        return;
    kTold.Set(true);
    static InventoryNoticeMessage notice("{0}", "Box/OnlyForNow");
    notice.duration = 7;
    notice.Show({item.nameLocalize()});
}

const int lays = LaidOnTheGround.Add(Tell);
const int moves = ItemCollectionSlotUI::MovedByBox.Add([](const ItemCollectionSlotUI::BoxMove& move) {
    if (!move.out && move.done)
        Tell(move.item);
});

} // namespace

} // namespace game
