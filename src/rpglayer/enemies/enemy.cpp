/*
 * Things with health that can be hurt. Block turns a press of the pointer into a ray from the main
 * camera and, if it is hit, calls the inherited TakeDamage(), which shows and logs the amount,
 * lowers health and calls the virtual Die().
 */
#include "effects/floating_text_controller.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/math/random.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/text/log.hpp"

namespace game::rpg {
using namespace rt;

// The plainest thing that can be hurt.
class Enemy : public Component {
public:
    int health = 100;

    virtual void TakeDamage(int amount) {
        FloatingTextController::CreateFloatingText(std::to_string(amount), object->transform);
        Log::Info("{} was dealt {} damage", object->Name(), amount);
        // Exactly zero is death too: 30 damage at a health of 30 calls Die().
        if ((health -= amount) <= 0)
            Die();
    }
    virtual void Die() { Log::Info("{} has died.", object->Name()); }
    DESCRIBE(Enemy, (Component), health)
};
REGISTER_COMPONENT(Enemy)

// Takes some damage at each tap.
class Block : public Enemy {
public:
    void OnUpdate() override {
        const Camera* camera = Input::PointerDown() ? Camera::Main() : nullptr;
        if (!camera || PointerOverInterface(Input::Pointer()))
            return;
        const auto ray = camera->ScreenRay(Input::Pointer());
        const auto hit = CastRay(ray.from, ray.direction, camera->far);
        // Each block casts this ray for the same press, so the comparison lets only the one that
        // was hit take damage.
        if (hit && hit->collider->object == object)
            TakeDamage(Random::Int(0, 100));
    }
    DESCRIBE(Block, (Enemy))
};
REGISTER_COMPONENT(Block)

} // namespace game::rpg
