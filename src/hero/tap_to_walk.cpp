// Sends the hero where the ground is tapped, or to the chest, body or sack there, which he opens.
#include "hero/player_main_character_controller.hpp"
#include "locations/location_settings.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/render.hpp"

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
        IInteractable* chest = hit ? ChestAt(*hit) : nullptr;
        const auto ground =
            chest ? std::nullopt : GroundAt(hit, ray.from, ray.direction, object->transform.Position().y);
        if (!chest && !ground)
            return;
        hero->StopMovingToEnemy();
        hero->StopMovingToInteractable();
        movement.OnDestinationReached.Clear();
        if (chest)
            hero->Use(*chest);
        else
            movement.MoveTo(*ground, 0.1f);
    }
    DESCRIBE(TapToWalk, (Component), reach)

private:
    // A body or sack on the ground has no shape of its own to hit.
    static IInteractable* ChestAt(const RayHit& hit) {
        constexpr float beside = 1; // metres
        const auto usable = [](const IInteractable& thing) {
            return thing.GetInteractionType() == InteractionType::Chest && thing.CanInteract() &&
                   ObjectOf(thing).Active() &&
                   (ObjectOf(thing).Tag() == "Resource" || ObjectOf(thing).Tag() == "Bench");
        };
        if (auto* hitThing = hit.collider->object->GetInParents<IInteractable>())
            return usable(*hitThing) ? hitThing : nullptr;
        if (!LocationSettings::Instance)
            return nullptr;
        for (const auto& thing : LocationSettings::Instance->Interactables)
            if (thing && usable(*thing) &&
                glm::distance(ObjectOf(*thing).transform.Position(), hit.point) < beside)
                return thing.Get();
        return nullptr;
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
