// Sends the hero where the ground is tapped.
#include "hero/player_main_character_controller.hpp"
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
        if (!hero || PlayerMainCharacterController::IsArriving || !Input::PointerDown() ||
            PointerOverInterface(Input::Pointer()))
            return;
        auto& movement = *object->Get<PlayerMovementController>();
        if (movement.State != CharacterState::Idle && movement.State != CharacterState::Moving)
            return;
        if (const auto ground = TappedGround()) {
            hero->StopMovingToEnemy();
            hero->StopMovingToInteractable();
            movement.OnDestinationReached.Clear();
            movement.MoveTo(*ground, 0.1f);
        }
    }
    DESCRIBE(TapToWalk, (Component), reach)

private:
    std::optional<Vec3> TappedGround() const {
        const Camera* camera = Camera::Main();
        if (!camera)
            return {};
        const auto ray = camera->ScreenRay(Input::Pointer());
        if (const auto hit = CastRay(ray.from, ray.direction, reach))
            if (auto ground = NearestWalkable(hit->point, 1))
                return ground;
        // A wall or an open door was tapped: the floor before it is meant.
        const float down = ray.direction.y, height = object->transform.Position().y;
        if (down > -0.01f)
            return {};
        return NearestWalkable(ray.from + ray.direction * ((height - ray.from.y) / down), 4);
    }
};
REGISTER_COMPONENT(TapToWalk)

} // namespace game
