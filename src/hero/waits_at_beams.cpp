// Walking by himself, where the player tapped or to what he gathers, the hero stops before burning beams and
// goes on when they are out. So he does before current and fire, when no way leads past them: sent on from
// there once more, he goes.
#include "core/news.hpp"
#include "hero/dangers.hpp"
#include "hero/hero_auto_play.hpp"
#include "locations/traps/lazers.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/view.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <optional>
#include <utility>

namespace game {
using namespace rt;

class WaitsAtBeams : public Component {
public:
    // After the routines that choose his way, and before he takes the next step.
    void OnLateUpdate() override {
        auto* agent = object->Get<NavAgent>();
        if (!agent || !agent->ActiveAndEnabled())
            return;
        if (waitsAt_ && agent->HasPath() && !agent->Stopped()) { // an order set him going before this looks
            constexpr float aStep = 0.3f;                        // metres
            const Vec3 back = *waitsAt_ - object->transform.Position();
            if (glm::length(back) < aStep)
                agent->Move(back);
        }
        const std::vector<Vec3> way = agent->HasPath() ? agent->CurrentPath().corners : std::vector<Vec3>{};
        const float walks =
            agent->RemainingDistance() - agent->stoppingDistance; // up to whom he strikes, say
        const auto before = [&](const Collider* danger) {
            return danger && LeadsInto(*danger, way, std::min(kAhead, walks));
        };
        const auto* byHimself = object->Get<HeroAutoPlay>();
        const bool looks = !way.empty() && !(byHimself && byHimself->AutoFlag());
        const bool harm = looks && std::ranges::any_of(Dangers(), before);
        const Vec3 here = object->transform.Position();
        if (refusedAt_ && glm::distance(*refusedAt_, here) > kAhead)
            refusedAt_.reset();
        sent_ = sent_ || (Input::PointerDown() && !TappedAgain()) || Input::KeyDown("Z") ||
                Input::KeyDown("Space");
        dares_ = harm && (dares_ || (refusedAt_ && sent_ && !agent->Stopped())); // an order sets him going
        const bool wait =
            (harm && !dares_) ||
            (!way.empty() && std::ranges::any_of(FindAll<LazerBarrier>(), [&](const LazerBarrier* beams) {
                return !beams->IsOut() && before(beams->object->Get<Collider>());
            }));
        waitsAt_ = wait ? std::optional(here) : std::nullopt;
        if (wait == agent->Stopped())
            return;
        agent->SetStopped(wait);
        if (!harm || dares_)
            return;
        sent_ = false;
        // Each step of whom he follows, and a finger that stays down, sets him going anew: he says it once.
        if (!std::exchange(refusedAt_, here))
            News::Urgent(Locale::TextOr("HUD/HurtsThere",
                                        "I won't walk into that by myself. Send me again if I must"));
    }
    DESCRIBE(WaitsAtBeams, (Component))

private:
    static constexpr float kAhead = 0.8f; // metres
    std::optional<Vec3> waitsAt_, refusedAt_;
    bool sent_ = false; // anew, by the player
    bool dares_ = false;
};
REGISTER_COMPONENT(WaitsAtBeams)

} // namespace game
