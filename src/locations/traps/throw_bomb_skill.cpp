#include "runtime/physics/physics.hpp"

namespace game {
using namespace rt;

// Flies off when it is made, and after a while leaves an explosion in its place.
class ThrowBombSkill : public Component {
public:
    float Dulation = 3;      // seconds
    Ref<Object> DamageSkill; // template of the explosion
    float Force = 300;

    void OnStart() override {
        if (auto* body = object->Get<Body>()) {
            const Vec3 push = (object->transform.Forward() + kUp) * Force;
            body->AddForce(push);
            body->AddTorque(push);
        }
        CallLater("Explode", Dulation);
    }
    void Explode() {
        if (DamageSkill)
            Destroy(&Instantiate(*DamageSkill, object->transform.Position(), Quat(1, 0, 0, 0)), 4);
        Destroy(object);
    }
    DESCRIBE(ThrowBombSkill, (Component), Dulation, DamageSkill, Force, Explode)
};
REGISTER_COMPONENT(ThrowBombSkill)

} // namespace game
