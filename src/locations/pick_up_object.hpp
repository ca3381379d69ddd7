#pragma once

#include "core/item_name.hpp"
#include "locations/interaction_object.hpp"
#include "runtime/scene/world.hpp"

namespace game {

// What the hero takes with bare hands. It goes a second later, when he has bowed down to it.
class PickUpObject : public InteractionObject {
public:
    struct Find {
        const PickUpObject& thing;
        ItemName item;
        std::uint32_t count; // that found room
    };
    static inline rt::Signal<const Find&> Taken;

    int Exp = 10;
    ItemName pickupItem = kNoItem;

    bool CheckInventory() override;
    void ApplyIteraction() override;

    void OnCreate() override;
    DESCRIBE(PickUpObject, (InteractionObject), Exp, pickupItem)

protected:
    virtual std::uint32_t Count() const { return 1; }
    virtual void PickupItem(std::uint32_t count); // that many have found room
    virtual void Leave();
    bool IsPlant(ItemName seeds) const { return pickupItem != kNoItem && seeds != kNoItem; }
    void DropSeeds(ItemName seeds) const; // four times in ten
    static void Feed(ItemName item, std::uint32_t count);
};

class BloodLeadObject : public PickUpObject {
public:
    rt::Signal<> PickedUp;
    DESCRIBE(BloodLeadObject, (PickUpObject))

protected:
    void PickupItem(std::uint32_t count) override;
};

// Keeps standing without its berries.
class BushObject : public PickUpObject {
public:
    rt::Ref<rt::Object> BerryObject;
    std::uint32_t itemCount = 3;
    rt::Signal<> PickedUp;

    void OnCreate() override;
    DESCRIBE(BushObject, (PickUpObject), BerryObject, itemCount)

protected:
    std::uint32_t Count() const override { return itemCount; }
    void PickupItem(std::uint32_t count) override;
    void Leave() override;
};

class WheatObject : public PickUpObject {
public:
    ItemName pickupSeeds = kNoItem;

    bool CheckInventory() override { return IsPlant(pickupSeeds) && PickUpObject::CheckInventory(); }
    DESCRIBE(WheatObject, (PickUpObject), pickupSeeds)

protected:
    void PickupItem(std::uint32_t count) override;
};

// Something lying about, with its own amount.
class LootableObject : public PickUpObject {
public:
    std::uint32_t amount = 1;

    bool CheckInventory() override;
    void ApplyIteraction() override;
    DESCRIBE(LootableObject, (PickUpObject), amount)

private:
    bool taken_ = false;
};

// The radio of the story.
class WalkieObject : public InteractionObject {
public:
    static inline rt::Signal<> Taken;
    void ApplyIteraction() override;
    void OnCreate() override { UseIcon("icon:hand"); }
    DESCRIBE(WalkieObject, (InteractionObject))
};

} // namespace game
