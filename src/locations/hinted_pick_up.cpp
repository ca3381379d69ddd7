#include "locations/hinted_pick_up.hpp"

#include "core/game_manager.hpp"
#include "core/hints_done.hpp"
#include "core/player_prefs_x.hpp"
#include "runtime/physics/physics.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(PineLogPickUpObject)
REGISTER_COMPONENT(StonePickUpObject)
REGISTER_COMPONENT(YuccaObject)

bool HintedPickUp::Done() const {
    return !GameManager::Instance || (*GameManager::Instance).*hint_;
}

void HintedPickUp::ShowArrow(bool shown) const {
    if (hintArrow)
        hintArrow->SetActive(shown);
}

void HintedPickUp::OnStart() {
    PickUpObject::OnStart();
    auto* nearby = object->Get<SphereCollider>();
    if (!nearby || !nearby->trigger)
        return;
    if (Done()) {
        nearby->SetEnabled(false);
    } else {
        nearby->radius = MaximumInteractionDistance;
        nearby->ShapeChanged();
    }
}

void HintedPickUp::OnUpdate() {
    if (Done() == done_)
        return;
    done_ = !done_;
    if (done_)
        ShowArrow(false);
}

void HintedPickUp::OnTriggerEnter(Collider& other) {
    if (other.object->Tag() == "Player" && !Done())
        ShowArrow(true);
}

void HintedPickUp::OnTriggerExit(Collider& other) {
    if (hidesOnLeave_ && other.object->Tag() == "Player" && !Done())
        ShowArrow(false);
}

void HintedPickUp::PickupItem(std::uint32_t count) {
    if (!Done()) {
        (*GameManager::Instance).*hint_ = true;
        PlayerPrefsX::SetBool(key_, true);
    }
    PickUpObject::PickupItem(count);
}

PineLogPickUpObject::PineLogPickUpObject() : HintedPickUp(&GameManager::HintTwo, kHintPine.key, true) {}

YuccaObject::YuccaObject() : HintedPickUp(&GameManager::HintYucca, kHintYucca.key, false) {}

void YuccaObject::PickupItem(std::uint32_t count) {
    HintedPickUp::PickupItem(count);
    DropSeeds(pickupSeeds);
}

} // namespace game
