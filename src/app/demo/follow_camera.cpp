// A camera that looks down on its target and glides after it.
#include "runtime/render/render.hpp"

#include <cmath>

namespace app {
using namespace rt;

class FollowCamera : public Component {
public:
    Ref<Object> target;                       // none: the hero
    float yaw = 0, pitch = 47, distance = 16; // degrees, metres
    float height = 0.9f;                      // above the target's feet
    float lag = 0.15f;                        // seconds behind it

    void OnStart() override { Place(1); }
    void OnLateUpdate() override { Place(lag > 0 ? 1 - std::exp(-Time().delta / lag) : 1); }

    DESCRIBE(FollowCamera, (Component), target, yaw, pitch, distance, height, lag)

private:
    void Place(float part) {
        if (!target)
            if (const auto heroes = FindTagged("Player"); !heroes.empty())
                target = heroes.front();
        if (!target)
            return;
        const Vec3 wanted = target->transform.Position() + kUp * height;
        focus_ = part >= 1 ? wanted : focus_ + (wanted - focus_) * part;
        const Quat turn = FromEuler({pitch, yaw, 0});
        object->transform.SetRotation(turn);
        object->transform.SetPosition(focus_ - turn * kForward * distance);
    }
    Vec3 focus_{0};
};
REGISTER_COMPONENT(FollowCamera)

} // namespace app
