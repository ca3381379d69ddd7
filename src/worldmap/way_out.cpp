// Points from the edge of the screen at the nearest way out, until its own sign takes over.
#include "core/game_scenes.hpp"
#include "core/the_hero.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/world.hpp"
#include "worldmap/arrow_to.hpp"
#include "worldmap/location_exit.hpp"

#include <algorithm>
#include <utility>

namespace game {
using namespace rt;

class WayOutArrow : public ArrowTo {
public:
    float near = 13; // metres: its sign can be seen from there

    void OnStart() override {
        ArrowTo::OnStart();
        CallEvery("Look", 0, 1);
    }
    void Look() {
        arrow->target = nullptr;
        if (!TheHero::object)
            return;
        const Vec3 hero = TheHero::object->transform.Position();
        const auto away = [hero](const LocationExit* exit) {
            return glm::distance(exit->object->transform.Position(), hero);
        };
        // What leads to the map first, however far: a bunker's hatch is no way out of its yard.
        const auto last = [away](const LocationExit* exit) {
            return std::pair(exit->SceneNameTo != GameScenes::map, away(exit));
        };
        auto exits = FindAll<LocationExit>();
        std::ranges::sort(exits, {}, last);
        const auto open = std::ranges::find_if(exits, [hero](const LocationExit* exit) {
            const auto ground = NearestWalkable(exit->object->transform.Position(), 2);
            return ground && FindPath(hero, *ground).status == PathStatus::Complete;
        });
        if (open != exits.end() && away(*open) > near && !Shown(*(*open)->object))
            arrow->target = (*open)->object;
    }
    DESCRIBE(WayOutArrow, (ArrowTo), near, Look)

private:
    // By another arrow: the goal's.
    bool Shown(const Object& exit) const {
        return std::ranges::any_of(FindAll<OffScreenIndicator>(), [&](const OffScreenIndicator* other) {
            return other != arrow.Get() && other->target.Get() == &exit;
        });
    }
};
REGISTER_COMPONENT(WayOutArrow)

} // namespace game
