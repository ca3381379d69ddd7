// Lights a slot while a finger carries something that may lie there.
#include "inventory/dragged_item.hpp"
#include "inventory/item_collection_slot_ui.hpp"
#include "items/item_collection_base.hpp"
#include "runtime/interface/graphic.hpp"

namespace game {

// Shows its border while an item is dragged that the collection behind this object's slot would
// accept at that index. It hears DraggedItem's two signals, so a slot decides for itself: Taken
// asks CanSetItem once, Released darkens the border whatever the answer was.
class DraggingBorder : public rt::Component {
public:
    rt::Ref<rt::Image> border;

    void OnStart() override {
        DraggedItem::Taken.Add(*this, [this](const ItemPtr& item) {
            const auto* slot = object->Get<ItemCollectionSlotUI>();
            border->object->SetActive(slot && slot->itemCollection &&
                                      slot->itemCollection->CanSetItem(slot->index, *item));
        });
        DraggedItem::Released.Add(*this, [this] { border->object->SetActive(false); });
    }
    DESCRIBE(DraggingBorder, (rt::Component), border)
};
REGISTER_COMPONENT(DraggingBorder)

} // namespace game
