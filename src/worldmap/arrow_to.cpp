#include "worldmap/arrow_to.hpp"

#include "core/the_hero.hpp"
#include "hero/dangers.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/tap_to_walk.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/navigation/navigation.hpp"

namespace game {
using namespace rt;

// While the picture glides the arrow runs off from under the finger, so that no click would follow.
class TouchedArrow : public Component, public PointerHandler {
public:
    Signal<> touched;
    void OnPointerDown(const PointerEvent&) override { touched(); }
    DESCRIBE(TouchedArrow, (Component))
};

void ArrowTo::OnStart() {
    arrow->object->Add<TouchedArrow>().touched.Add(*this, [this] {
        if (!arrow->target)
            return;
        if (auto* byHimself = TheHero::Get<HeroAutoPlay>()) // he follows the player's taps again
            byHimself->DisableAuto();
        GoTo(*arrow->target);
    });
}

void ArrowTo::FollowTheWay() {
    constexpr float ahead = 7; // metres along the way: nearer, it would swing at every stone
    constexpr double often = 0.3;
    if (Time().now - looked_ < often)
        return;
    looked_ = Time().now;
    arrow->along.reset();
    const Object *hero = TheHero::object.Get(), *target = arrow->target.Get();
    const auto ground = hero && target ? NearestWalkable(target->transform.Position(), 2) : std::nullopt;
    const Path path = ground ? WayPastDangers(hero->transform.Position(), *ground) : Path{};
    float left = ahead;
    for (std::size_t i = 1; path.status == PathStatus::Complete && i < path.corners.size(); ++i) {
        const Vec3 from = path.corners[i - 1], to = path.corners[i];
        const float length = glm::distance(from, to);
        if (length >= left) {
            arrow->along = glm::mix(from, to, left / length);
            return;
        }
        left -= length;
    }
}

void ArrowTo::OnLateUpdate() {
    FollowTheWay();
    arrow->object->SetActive(static_cast<bool>(arrow->target));
}

} // namespace game
