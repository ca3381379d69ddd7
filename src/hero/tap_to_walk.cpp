// Sends the hero where the ground is tapped, or to the thing there, which he opens, picks up or works at.
#include "hero/player_main_character_controller.hpp"
#include "locations/location_settings.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/render.hpp"

#include <algorithm>

namespace game {
using namespace rt;

class TapToWalk : public Component {
public:
    float reach = 200; // metres from the camera

    void OnUpdate() override {
        auto* hero = object->Get<PlayerMainCharacterController>();
        if (!hero || hero->IsBuilding() || PlayerMainCharacterController::IsArriving ||
            !Input::PointerDown() || PointerOverInterface(Input::Pointer()))
            return;
        auto& movement = *object->Get<PlayerMovementController>();
        if (movement.State != CharacterState::Idle && movement.State != CharacterState::Moving)
            return;
        const Camera* camera = Camera::Main();
        if (!camera)
            return;
        const auto ray = camera->ScreenRay(Input::Pointer());
        const auto hit = CastRay(ray.from, ray.direction, reach);
        IInteractable* thing = hit ? ThingAt(*hit, *hero) : nullptr;
        const auto ground =
            thing ? std::nullopt : GroundAt(hit, ray.from, ray.direction, object->transform.Position().y);
        if (!thing && !ground)
            return;
        hero->StopMovingToEnemy();
        hero->StopMovingToInteractable();
        movement.OnDestinationReached.Clear();
        if (thing)
            hero->Use(*thing);
        else
            movement.MoveTo(*ground, 0.1f);
    }
    DESCRIBE(TapToWalk, (Component), reach)

private:
    static bool Usable(const IInteractable& thing, PlayerMainCharacterController& hero) {
        const InteractionType type = thing.GetInteractionType();
        return (type == InteractionType::Chest || type == InteractionType::PickUp ||
                type == InteractionType::Mining || type == InteractionType::Felling ||
                type == InteractionType::Interacting) &&
               thing.CanInteract() && ObjectOf(thing).Active() &&
               std::ranges::find(hero.InteractionTag, ObjectOf(thing).Tag()) != hero.InteractionTag.end();
    }

    // A body, bush or closed door has no shape of its own to hit.
    static IInteractable* ThingAt(const RayHit& hit, PlayerMainCharacterController& hero) {
        if (auto* hitThing = hit.collider->object->GetInParents<IInteractable>())
            return Usable(*hitThing, hero) && hero.CanInteract(*hitThing) ? hitThing : nullptr;
        if (!LocationSettings::Instance)
            return nullptr;
        IInteractable* nearest = nullptr;
        float beside = 1.2f; // metres
        for (const auto& thing : LocationSettings::Instance->Interactables) {
            if (!thing || !Usable(*thing, hero))
                continue;
            const float distance = glm::distance(ObjectOf(*thing).transform.Position(), hit.point);
            if (distance < beside && hero.CanInteract(*thing)) {
                beside = distance;
                nearest = thing.Get();
            }
        }
        return nearest;
    }

    static std::optional<Vec3> GroundAt(const std::optional<RayHit>& hit, Vec3 from, Vec3 direction,
                                        float height) {
        if (hit)
            if (auto ground = NearestWalkable(hit->point, 1))
                return ground;
        // A wall or an open door was tapped: the floor before it is meant.
        if (direction.y > -0.01f)
            return {};
        return NearestWalkable(from + direction * ((height - from.y) / direction.y), 4);
    }
};
REGISTER_COMPONENT(TapToWalk)

} // namespace game
