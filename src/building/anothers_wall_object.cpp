#include "building/anothers_wall_object.hpp"

#include "building/building_controller.hpp"
#include "core/news.hpp"
#include "effects/floating_text_controller.hpp"
#include "effects/map_marker.hpp"
#include "inventory/generator_selection.hpp"
#include "locations/blow_effects.hpp"
#include "locations/visitor.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/optional_part.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(AnothersWallObject)
REGISTER_COMPONENT(TriggerMessage)

void AnothersWallObject::OnStart() {
    CheckInteractionPositions();
    auto* loot = object->Get<GeneratorSelection>();
    if (const auto* models = object->GetInChildren<BuildingController>()) {
        Show(models->buildingModel, !isBroken_);
        Show(models->destroyedModel, isBroken_);
    }
    if (isBroken_)
        Open();
    else if (loot)
        loot->DisableLoot();
    InteractionObject::OnStart();
}

void AnothersWallObject::Open() {
    isBroken_ = true;
    canInteract = false;
    if (auto* marker = object->GetInChildren<MapMarker>())
        marker->hide();
    if (auto* loot = object->Get<GeneratorSelection>())
        loot->EnableLoot();
    for (const auto& roof : RoofObjects)
        Show(roof, false);
}

void AnothersWallObject::ApplyIteraction() {
    InteractionObject::ApplyIteraction();
    if (isBroken_)
        return;
    ThrowChips(ParticleObject, object->transform, ParticleDuration);
    --HitCount;
    OnHit();
    if (HitCount > 0) {
        Struck(*this);
        FloatingTextController::CreateFloatingText(std::to_string(HitCount), object->transform); // blows left
        return PlayHere(SoundHit, object->transform);
    }
    PlayHere(SoundDestruct, object->transform);
    if (const auto* models = object->GetInChildren<BuildingController>()) {
        Show(models->buildingModel, false);
        const Ref<Object>& fall = models->destroyingModel ? models->destroyingModel : models->destroyedModel;
        Show(fall, true);
        if (auto* movement = fall ? fall->Get<Animator>() : nullptr)
            movement->SetTrigger("destroy");
    }
    Open();
    CameDown(*this);
}

void AnothersWallObject::CheckInteractionPositions() {
    for (const InteractionPoint& point : InteractionPosition)
        if (point.InteractionPosition)
            if (const auto ground = NearestWalkable(point.InteractionPosition->transform.Position(), 2))
                point.InteractionPosition->transform.SetPosition(*ground);
}

void TriggerMessage::OnStart() {
    auto& volume = object->Add<SphereCollider>();
    volume.trigger = true;
    volume.radius = ColliderRadius;
    volume.ShapeChanged();
}

// At which he stands: a house has many walls, and tells him once each time he comes.
static std::vector<Ref<TriggerMessage>> around;

void TriggerMessage::OnTriggerExit(Collider& other) {
    if (other.object->Tag() == "Player")
        std::erase(around, Ref<TriggerMessage>(this));
}

void TriggerMessage::OnTriggerEnter(Collider& other) {
    auto* thing = object->Get<IInteractable>();
    if (!thing || !thing->CanInteract() || other.object->Tag() != "Player" || !Visitor::Instance ||
        Visitor::Instance->CanInteract(*thing))
        return;
    const bool told = std::ranges::any_of(
        around, [this](const Ref<TriggerMessage>& one) { return one && one->message == message; });
    around.emplace_back(this);
    if (told)
        return;
    News::Urgent(Locale::TextOr(message, "You need another tool"));
    OnMessageShow();
}

} // namespace game
