// The hero of the home scene: walks where the ground is tapped, or as the stick says.
#include "runtime/animation/animation.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/render.hpp"

namespace app {
using namespace rt;

// Turns the player's input into orders for the NavAgent beside it, then tells the animator how
// fast he goes. The stick has precedence: it drops the agent's path and moves him directly, while
// a tap on the ground gives the agent a destination to walk to by itself.
class TapToWalk : public Component {
public:
    float reach = 200; // metres from the camera

    void OnUpdate() override {
        auto* agent = object->Get<NavAgent>();
        if (!agent)
            return;
        const Vec2 stick{Input::Axis("Horizontal"), Input::Axis("Vertical")};
        // Up to 0.1 the stick counts as at rest, so a slight drift neither moves him nor blocks
        // taps.
        if (glm::length(stick) > 0.1f) {
            Steer(*agent, stick);
        } else if (Input::PointerDown() && !PointerOverInterface(Input::Pointer())) {
            if (auto ground = TappedGround())
                agent->SetDestination(*ground);
        }
        // While the stick steers, the speed is reckoned from its tilt; otherwise the agent's own
        // velocity counts.
        if (auto* animator = object->GetInChildren<Animator>())
            animator->SetFloat("Speed", glm::length(stick) > 0.1f ? agent->speed * glm::length(stick)
                                                                  : glm::length(agent->Velocity()));
    }
    DESCRIBE(TapToWalk, (Component), reach)

private:
    void Steer(NavAgent& agent, Vec2 stick) {
        const Camera* camera = Camera::Main();
        const Quat view = FromYaw(camera ? camera->object->transform.Yaw() : 0);
        const Vec3 way = view * Vec3(stick.x, 0, stick.y);
        // The path goes first, or an earlier tap would pull against the stick.
        agent.ClearPath();
        agent.Move(way * agent.speed * Time().delta);
        const Quat wanted = LookRotation(way);
        object->transform.SetRotation(
            glm::slerp(object->transform.Rotation(), wanted, std::min(1.0f, Time().delta * agent.turnSpeed)));
    }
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
        // A ray that is level or rises doesn't meet the floor ahead, and a tiny slope would put
        // the point absurdly far off.
        if (down > -0.01f)
            return {};
        // Where the ray meets the level of his feet: from 12 m above them with a slope of -0.6,
        // that is -12 / -0.6 = 20 m along it.
        return NearestWalkable(ray.from + ray.direction * ((height - ray.from.y) / down), 4);
    }
};
REGISTER_COMPONENT(TapToWalk)

} // namespace app
