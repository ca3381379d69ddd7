#include "worldmap/arrow_to.hpp"

#include "core/the_hero.hpp"
#include "hero/tap_to_walk.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/screen.hpp"
#include "worldmap/location_exit.hpp"

namespace game {
using namespace rt;

// Itself, or the sign with its name, which comes forward into the picture.
static bool IsSeen(const Object& wayOut) {
    const Camera* camera = Camera::Main();
    const auto* sign = wayOut.GetInChildren<MarkOver>();
    const Transform& place = sign ? sign->object->transform : wayOut.transform;
    const Vec3 seen = camera ? camera->WorldToScreen(place.Position()) : Vec3(0);
    return seen.z > 0 && Area{Vec2(0), Vec2(Screen::Width(), Screen::Height())}.Contains(Vec2(seen));
}

void ArrowTo::OnStart() {
    arrow->object->Get<Button>()->onClick.listeners.Add(*this, [this] {
        if (!arrow->target)
            return;
        constexpr float before = 2; // metres: from afar it may be touched by mistake, and he would be gone
        const auto* exit = arrow->target->Get<LocationExit>();
        if (exit && exit->stay > 0 && !IsSeen(*arrow->target))
            GoTo(arrow->target->transform.ToWorld({0, 0, -before}));
        else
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
    const Path path = ground ? FindPath(hero->transform.Position(), *ground) : Path{};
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
