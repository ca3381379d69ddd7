// Walking by himself, where the player tapped or to what he gathers, the hero stops before burning beams and
// goes on when they are out. Who steers him takes that upon himself.
#include "locations/traps/lazers.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"

#include <algorithm>

namespace game {
using namespace rt;

class WaitsAtBeams : public Component {
public:
    // After the routines that choose his way, and before he takes the next step.
    void OnLateUpdate() override {
        auto* agent = object->Get<NavAgent>();
        if (!agent || !agent->ActiveAndEnabled())
            return;
        const bool wait =
            agent->HasPath() && std::ranges::any_of(FindAll<LazerBarrier>(), [&](const LazerBarrier* beams) {
                return !beams->IsOut() && LeadsInto(*beams, agent->CurrentPath().corners);
            });
        if (wait != agent->Stopped())
            agent->SetStopped(wait);
    }
    DESCRIBE(WaitsAtBeams, (Component))

private:
    static constexpr float kAhead = 0.8f, kAside = 0.35f; // metres

    static bool Reaches(const Collider& beams, Vec3 feet) {
        const Vec3 body = feet + kUp;
        return glm::distance(beams.ClosestPoint(body), body) < kAside;
    }
    // Who stands in them already had better go on.
    static bool LeadsInto(const LazerBarrier& barrier, const std::vector<Vec3>& way) {
        const auto* beams = barrier.object->Get<Collider>();
        if (!beams || way.empty() || Reaches(*beams, way.front()))
            return false;
        float left = kAhead;
        for (std::size_t i = 1; i < way.size() && left > 0; ++i) {
            const float length = glm::distance(way[i - 1], way[i]);
            for (float along = 0.1f; along < std::min(length, left); along += 0.1f)
                if (Reaches(*beams, way[i - 1] + (way[i] - way[i - 1]) * (along / length)))
                    return true;
            left -= length;
        }
        return false;
    }
};
REGISTER_COMPONENT(WaitsAtBeams)

} // namespace game
