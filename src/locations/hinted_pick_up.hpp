#pragma once

#include "locations/pick_up_object.hpp"

namespace game {

class GameManager;

// Shows a new player an arrow when he comes near, until he has picked up the first of its kind.
class HintedPickUp : public PickUpObject {
public:
    rt::Ref<rt::Object> hintArrow;

    void OnStart() override;
    void OnUpdate() override;
    void OnTriggerEnter(rt::Collider& other) override;
    void OnTriggerExit(rt::Collider& other) override;
    DESCRIBE(HintedPickUp, (PickUpObject), hintArrow)

protected:
    // The hub's flag, under whose name it is stored; whether the arrow goes when the hero does.
    HintedPickUp(bool GameManager::*hint, const char* key, bool hidesOnLeave)
        : hint_(hint), key_(key), hidesOnLeave_(hidesOnLeave) {}
    void PickupItem(std::uint32_t count) override;

private:
    bool Done() const;
    void ShowArrow(bool shown) const;

    bool GameManager::*hint_;
    const char* key_;
    bool hidesOnLeave_;
    bool done_ = false; // as last seen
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
