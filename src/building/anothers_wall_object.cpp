/*
 * A wall that takes a number of blows and then opens what it kept. Restore only notes whether it
 * is broken; OnStart, which must come later, shows the matching model and either opens the wall or
 * locks the loot. ApplyIteraction counts the blows down, and the last one swaps the models and
 * goes through the same Open as a restored wall.
 */
#include "building/anothers_wall_object.hpp"

#include "building/building_controller.hpp"
#include "effects/map_marker.hpp"
#include "inventory/generator_selection.hpp"
#include "locations/blow_effects.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/optional_part.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(AnothersWallObject)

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
    if (!RoofObjects.empty())
        StartRoutine(LeaveWhenBlocked());
}

// Nobody cuts into a wall with a shelf right behind it: he would have a hole to look through.
Routine AnothersWallObject::LeaveWhenBlocked() {
    // Only a wall with roofs over it is tested. Ground must be found within 5 cm of a point 0.75 m
    // away on both sides; if either lacks it, the wall can't be used.
    co_await NextFrame{}; // now the furniture stands on the ground that can be walked on
    co_await NextFrame{};
    constexpr float beside = 0.75f, tolerance = 0.05f; // metres
    const Transform& place = object->transform;
    const Vec3 aside = place.Rotation() * Vec3(0, 0, beside);
    if (!NearestWalkable(place.Position() + aside, tolerance) ||
        !NearestWalkable(place.Position() - aside, tolerance))
        canInteract = false;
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

// With HitCount 5, four blows send Struck with 4, 3, 2 and 1 left, and the fifth sends CameDown.
// OnHit goes out for all five, and a broken wall sends none of them.
void AnothersWallObject::ApplyIteraction() {
    InteractionObject::ApplyIteraction();
    if (isBroken_)
        return;
    ThrowChips(ParticleObject, object->transform, ParticleDuration);
    --HitCount;
    OnHit();
    if (HitCount > 0) {
        Struck(*this);
        return PlayBlow(HitCount, SoundHit, object->transform);
    }
    PlayHere(SoundDestruct, object->transform);
    if (const auto* models = object->GetInChildren<BuildingController>()) {
        Show(models->buildingModel, false);
        // A wall that falls now shows its falling model if it has one; a restored wall goes
        // straight to the destroyed one in OnStart.
        const Ref<Object>& fall = models->destroyingModel ? models->destroyingModel : models->destroyedModel;
        Show(fall, true);
        if (auto* movement = fall ? fall->Get<Animator>() : nullptr)
            movement->SetTrigger("destroy");
    }
    Open();
    // Sent after Open, so listeners find the wall broken and its loot enabled.
    CameDown(*this);
}

// A point with no walkable ground within 2 of it stays where it was.
void AnothersWallObject::CheckInteractionPositions() {
    for (const InteractionPoint& point : InteractionPosition)
        if (point.InteractionPosition)
            if (const auto ground = NearestWalkable(point.InteractionPosition->transform.Position(), 2))
                point.InteractionPosition->transform.SetPosition(*ground);
}

} // namespace game
