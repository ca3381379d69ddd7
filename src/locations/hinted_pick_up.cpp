/*
 * Switches an arrow on and off from two sides: the hint signals, and the hero crossing a trigger
 * sphere on the same object. Both go through PointAt, which compares the hint with the object's
 * own. A pickup follows the hint first and then runs the ordinary pickup.
 */
#include "locations/hinted_pick_up.hpp"

#include "runtime/physics/physics.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(PineLogPickUpObject)
REGISTER_COMPONENT(StonePickUpObject)
REGISTER_COMPONENT(YuccaObject)

void HintedPickUp::PointAt(Hint hint, bool shown) const {
    // A request to show is turned into hiding once the hint is done, so callers needn't check that
    // themselves.
    if (hintArrow && hint == hint_)
        hintArrow->SetActive(shown && !Hints::Done(hint));
}

void HintedPickUp::OnStart() {
    PickUpObject::OnStart();
    Hints::Due.Add(*this, [this](Hint hint) { PointAt(hint, true); });
    Hints::Followed.Add(*this, [this](Hint hint) { PointAt(hint, false); });
    auto* nearby = object->Get<SphereCollider>();
    if (!nearby || !nearby->trigger)
        return;
    if (Hints::Done(hint_)) {
        // With the hint done there is nothing left to point out, so the sphere is switched off.
        nearby->SetEnabled(false);
    } else {
        nearby->radius = MaximumInteractionDistance;
        nearby->ShapeChanged();
    }
}

void HintedPickUp::OnTriggerEnter(Collider& other) {
    if (other.object->Tag() == "Player")
        PointAt(hint_, true);
}

void HintedPickUp::OnTriggerExit(Collider& other) {
    // The yucca passes false for this, so its arrow stays when the hero walks away.
    if (hidesOnLeave_ && other.object->Tag() == "Player")
        PointAt(hint_, false);
}

void HintedPickUp::PickupItem(std::uint32_t count) {
    if (!Hints::Done(hint_))
        Hints::Follow(hint_);
    PickUpObject::PickupItem(count);
}

PineLogPickUpObject::PineLogPickUpObject() : HintedPickUp(Hint::WoodAndStone, true) {}

YuccaObject::YuccaObject() : HintedPickUp(Hint::Yucca, false) {}

void YuccaObject::PickupItem(std::uint32_t count) {
    HintedPickUp::PickupItem(count);
    DropSeeds(pickupSeeds);
}

} // namespace game
