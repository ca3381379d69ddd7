// Walking by himself, where the player tapped or to what he gathers, the hero stops before burning beams and
// goes on when they are out. So he does before current and fire, when no way leads past them.
#include "core/news.hpp"
#include "hero/dangers.hpp"
#include "hero/hero_auto_play.hpp"
#include "locations/traps/lazers.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/text/locale.hpp"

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
        const std::vector<Vec3> way = agent->HasPath() ? agent->CurrentPath().corners : std::vector<Vec3>{};
        const auto before = [&](const Collider* danger) { return danger && LeadsInto(*danger, way, kAhead); };
        const auto* byHimself = object->Get<HeroAutoPlay>();
        const bool looks = !way.empty() && !(byHimself && byHimself->AutoFlag());
        const bool harm = looks && std::ranges::any_of(Dangers(), before);
        const bool wait =
            harm ||
            (!way.empty() && std::ranges::any_of(FindAll<LazerBarrier>(), [&](const LazerBarrier* beams) {
                return !beams->IsOut() && before(beams->object->Get<Collider>());
            }));
        if (wait == agent->Stopped())
            return;
        agent->SetStopped(wait);
        if (harm)
            News::Urgent(Locale::TextOr("HUD/HurtsThere", "I won't walk into that by myself"));
    }
    DESCRIBE(WaitsAtBeams, (Component))

private:
    static constexpr float kAhead = 0.8f; // metres
};
REGISTER_COMPONENT(WaitsAtBeams)

} // namespace game
