#pragma once

#include "items/inventory_item_base.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/render/assets.hpp"
#include "runtime/scene/object.hpp"

namespace rt {
class Image;
class Text;
} // namespace rt

namespace game {

class InventoryItemBase;
class ItemCollectionBase;

// Shows one slot of a collection. A finger drags its item to other slots.
class ItemCollectionSlotUI : public rt::Component, public rt::PointerHandler {
public:
    struct BoxMove {
        const InventoryItemBase& item;
        int amount;
        bool out;         // of the box, else into it
        bool done = true; // else there was no room
    };
    static inline rt::Signal<const BoxMove&> MovedByBox; // while a box stands open

    rt::Ref<ItemCollectionBase> itemCollection;
    std::uint32_t index = 0;

    rt::Ref<rt::Text> amountText, itemName; // like the pictures, taken from below when not set
    rt::Ref<rt::Image> icon, cooldownVisualizer;
    rt::Asset<rt::Sprite> startIconSprite; // while the slot is empty
    bool disableIconWhenEmpty = false;

    ItemPtr item() const; // none: empty
    virtual void TriggerUse();
    void TriggerUnstack(); // half of the stack goes to a free slot
    virtual void Repaint();
    virtual void RepaintCooldown();
    // A drag of this slot's item ended on another slot.
    virtual void DropOn(ItemCollectionSlotUI& to) { FinishDrag(to); }
    // Moves, merges or swaps as the collections allow, and says when they don't.
    bool FinishDrag(ItemCollectionSlotUI& to);
    static bool LaysHalf(); // Shift is held
    // The taps of one finger, 1 or more; false: it has no use for them.
    virtual bool CheckMobileInput(int taps);
    virtual void ShowInfo() const;

    void OnCreate() override;
    void OnStart() override { Repaint(); }
    void OnLateUpdate() override { RepaintCooldown(); }
    void OnClick(const rt::PointerEvent& event) override;
    void OnLongPress(const rt::PointerEvent&) override { ShowInfo(); }
    bool Drags() const override;
    void OnBeginDrag(const rt::PointerEvent& event) override;
    void OnDrag(const rt::PointerEvent& event) override;
    void OnEndDrag(const rt::PointerEvent& event) override;
    DESCRIBE(ItemCollectionSlotUI, (rt::Component), itemCollection, index, amountText, itemName, icon,
             cooldownVisualizer, startIconSprite, disableIconWhenEmpty)

protected:
    template<class T> void TakePart(rt::Ref<T>& part, const char* name) const;
    void ShowCooldown(float part); // that is over; 1 shows nothing
    void ShowIcon(const rt::Asset<rt::Sprite>& sprite, float strength);

private:
    std::weak_ptr<InventoryItemBase> tapped_; // by the last tap
};

template<class T> void ItemCollectionSlotUI::TakePart(rt::Ref<T>& part, const char* name) const {
    if (const rt::Object* found = part ? nullptr : object->FindPath(name))
        part = found->Get<T>();
}

} // namespace game
