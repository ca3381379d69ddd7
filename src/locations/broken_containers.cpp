/*
 * Puts blows between the player and the loot, in two ways. One component shuts the container on
 * its own object, swaps two models and then removes itself; the other stands in front of a
 * separate object, which stays inactive until the blows are through. Both count blows down in
 * ApplyIteraction and answer with chips, sound and text. On start both read the box's firstCheck
 * to learn whether the loot was reached before, so the box has to be restored by then.
 */
#include "locations/broken_containers.hpp"

#include "core/news.hpp"
#include "inventory/box_trigger.hpp"
#include "locations/blow_effects.hpp"
#include "locations/location_settings.hpp"
#include "locations/visitor.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/render.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(BreakableContainerObject)
REGISTER_COMPONENT(DestructibleContainerObject)

void BreakableContainerObject::OnStart() {
    InteractionObject::OnStart();
    const auto* box = object->Get<BoxTrigger>();
    // A box that has been checked must have been broken open earlier. Without a box the container
    // starts whole.
    ShowBroken(box && !box->firstCheck);
}

void BreakableContainerObject::OnTriggerEnter(Collider& other) {
    Visitor* hero = Visitor::Instance.Get();
    if (hero && other.object->Tag() == "Player" && !hero->CanInteract(*this))
        News::Urgent(Locale::TextOr(NeedMessage, "You need another tool"));
}

void BreakableContainerObject::ShowBroken(bool broken) {
    if (UnbrokenModel)
        UnbrokenModel->SetActive(!broken);
    if (BrokenModel)
        BrokenModel->SetActive(broken);
    // Exactly one of the two can be used at a time: this one while whole, the container once
    // broken.
    canInteract = !broken;
    if (auto* chest = object->Get<ContainerObject>())
        chest->canInteract = broken;
    // Removes the component and not its object, which still carries the container.
    if (broken)
        Destroy(this);
}

void BreakableContainerObject::ApplyIteraction() {
    InteractionObject::ApplyIteraction();
    if (!canInteract)
        return;
    ThrowChips(ParticleObject, object->transform, ParticleDuration);
    // HitCount is unsigned, so it is compared before it is lowered: 3 goes to 2, then 1, and the
    // third blow breaks it. A count of 0 breaks at the first blow instead of wrapping round.
    if (HitCount > 1) {
        --HitCount;
        Shake(*object, ClipHit);
        return PlayBlow(HitCount, SoundHit, object->transform);
    }
    HitCount = 0;
    PlayHere(SoundDestruct, object->transform);
    // Both flags are set so that the container opens without a timed search, and so that the next
    // OnStart finds it broken.
    if (auto* box = object->Get<BoxTrigger>())
        box->firstCheck = false;
    if (auto* chest = object->Get<ContainerObject>())
        chest->IsCheked = true;
    ShowBroken(true);
}

std::string DestructibleContainerObject::UniqueName() const {
    const auto* box = BrokenObject ? BrokenObject->Get<BoxTrigger>() : nullptr;
    // The suffix keeps this name apart from the box's own. Without a named box the result is
    // empty.
    return box && !box->uniqueName().empty() ? box->uniqueName() + "_shut" : "";
}

void DestructibleContainerObject::OnStart() {
    InteractionObject::OnStart();
    const auto* box = BrokenObject ? BrokenObject->Get<BoxTrigger>() : nullptr;
    // Restore merely sets canInteract, and its result is carried out here, so it has to come
    // before the start.
    if (!canInteract || (box && !box->firstCheck))
        GiveWay();
    else if (BrokenObject)
        BrokenObject->SetActive(false);
}

void DestructibleContainerObject::GiveWay() {
    canInteract = false;
    SetEnabled(false);
    if (auto* whole = object->Get<MeshRenderer>())
        whole->SetEnabled(false);
    if (BrokenObject)
        BrokenObject->SetActive(true);
    // Taken off the location's list, so that nothing looking there finds the smashed shell.
    if (LocationSettings::Instance)
        std::erase(LocationSettings::Instance->Interactables, Ref<IInteractable>(this));
}

void DestructibleContainerObject::ApplyIteraction() {
    InteractionObject::ApplyIteraction();
    if (!canInteract)
        return;
    ThrowChips(ParticleObject, object->transform, ParticleDuration);
    // Lowered first, then compared: of 5 blows four report 4, 3, 2 and 1, and the fifth breaks it.
    if (--HitCount > 0)
        return PlayBlow(HitCount, SoundHit, object->transform);
    PlayHere(SoundDestruct, object->transform);
    GiveWay();
}

} // namespace game
