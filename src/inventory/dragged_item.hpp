#pragma once

#include "items/inventory_item_base.hpp"
#include "runtime/scene/component.hpp"

namespace rt {
class Image;
class Text;
} // namespace rt

namespace game {

class ItemCollectionSlotUI;

// The picture of an item under the finger that carries it. Lies above all slots.
class DraggedItem : public rt::Component {
public:
    static inline rt::Ref<DraggedItem> Instance;
    rt::Ref<rt::Image> icon;
    rt::Ref<rt::Text> amount;

    static inline rt::Signal<const ItemPtr&> Taken; // a drag begins
    static inline rt::Signal<> Released;

    void Take(const ItemCollectionSlotUI& from, rt::Vec2 pixel);
    void Follow(rt::Vec2 pixel);
    bool Release(); // false: it carried nothing any more

    void OnCreate() override;
    void OnStart() override { Release(); }
    DESCRIBE(DraggedItem, (rt::Component), icon, amount)

private:
    rt::Ref<rt::Image> source_; // pale while its item is away
};

} // namespace game
