/*
 * Carries objects tagged "Car" from a trigger volume to an exit object. The car takes the exit's
 * position and rotation, and if it has a body, its speed is turned to the exit's forward
 * direction.
 */
#include "runtime/physics/physics.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game {
using namespace rt;

// What drives into its volume comes out elsewhere, as fast as it was.
class TeleportMobileRun : public Component {
public:
    Ref<Object> teleportOut;

    void OnTriggerEnter(Collider& other) override {
        Object& car = *other.object;
        if (car.Tag() != "Car" || !teleportOut)
            return;
        const Transform& out = teleportOut->transform;
        const Vec3 place = out.Position();
        Log::Info("teleport {} OUT ({}, {}, {})", car.Name(), place.x, place.y, place.z);
        car.transform.SetPosition(place);
        car.transform.SetRotation(out.Rotation());
        auto* body = car.Get<Body>();
        if (!body)
            return;
        constexpr float fastest = 20; // metres a second
        const float speed = glm::length(body->Velocity());
        Log::Info("velocity {}", speed);
        // Only the length of the old velocity survives, up to the limit: 12 m/s stays 12, while 30
        // m/s comes out as 20.
        body->SetVelocity(out.Forward() * std::min(speed, fastest));
    }
    DESCRIBE(TeleportMobileRun, (Component), teleportOut)
};
REGISTER_COMPONENT(TeleportMobileRun)

} // namespace game
