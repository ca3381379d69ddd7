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

static bool InPicture(Vec3 place) {
    const Camera* camera = Camera::Main();
    const Vec3 seen = camera ? camera->WorldToScreen(place) : Vec3(0);
    return seen.z > 0 && Area{Vec2(0), Vec2(Screen::Width(), Screen::Height())}.Contains(Vec2(seen));
}

void ArrowTo::OnStart() {
    arrow->object->Get<Button>()->onClick.listeners.Add(*this, [this] {
        if (!arrow->target)
            return;
        // Metres. To a way out that the player doesn't see he may have touched it by mistake, and would be
        // gone.
        constexpr float before = 2;
        const auto* exit = arrow->target->Get<LocationExit>();
        const Transform& place = arrow->target->transform;
        if (exit && exit->stay > 0 && !InPicture(place.Position()))
            GoTo(place.ToWorld({0, 0, -before}));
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
