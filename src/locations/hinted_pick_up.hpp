#pragma once

#include "core/hints.hpp"
#include "locations/pick_up_object.hpp"

namespace game {

// Shows a new player an arrow when he comes near, until he has picked up the first of its kind.
class HintedPickUp : public PickUpObject {
public:
    rt::Ref<rt::Object> hintArrow;

    void PointAt(Hint hint, bool shown) const; // if it is this one's, and he hasn't followed it yet
    void OnStart() override;
    void OnTriggerEnter(rt::Collider& other) override;
    void OnTriggerExit(rt::Collider& other) override;
    DESCRIBE(HintedPickUp, (PickUpObject), hintArrow)

protected:
    // Whether the arrow goes when the hero does.
    HintedPickUp(Hint hint, bool hidesOnLeave) : hint_(hint), hidesOnLeave_(hidesOnLeave) {}
    void PickupItem(std::uint32_t count) override;

private:
    Hint hint_;
    bool hidesOnLeave_;
};

class PineLogPickUpObject : public HintedPickUp {
public:
    PineLogPickUpObject();
    DESCRIBE(PineLogPickUpObject, (HintedPickUp))
};

class StonePickUpObject : public PineLogPickUpObject {
public:
    DESCRIBE(StonePickUpObject, (PineLogPickUpObject))
};

class YuccaObject : public HintedPickUp {
public:
    ItemName pickupSeeds = kNoItem;

    YuccaObject();
    bool CheckInventory() override { return IsPlant(pickupSeeds) && PickUpObject::CheckInventory(); }
    DESCRIBE(YuccaObject, (HintedPickUp), pickupSeeds)

protected:
    void PickupItem(std::uint32_t count) override;
};

} // namespace game
