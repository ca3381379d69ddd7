// Tells him once, when he first puts something into a box away from home, that it won't stay there for ever.
#include "core/game_scenes.hpp"
#include "core/stored_value.hpp"
#include "inventory/item_collection_slot_ui.hpp"
#include "items/inventory_message.hpp"

namespace game {

namespace {

constexpr StoredValue<bool> kTold{"HintLeftInBox"};

const int moves = ItemCollectionSlotUI::MovedByBox.Add([](const ItemCollectionSlotUI::BoxMove& move) {
    if (move.out || !move.done || kTold.Get() || rt::ActiveSceneName() == GameScenes::home)
        return;
    kTold.Set(true);
    static InventoryNoticeMessage notice("{0}", "Box/OnlyForNow");
    notice.duration = 7;
    notice.Show({move.item.nameLocalize()});
});

} // namespace

} // namespace game
