// What the hero has to get back. Where it lay the land may be another one since: a pond in a later version;
// in a place that was renewed a tree, a wall or a door that is shut again. Then it lies as near to that as he
// comes.
#include "core/the_hero.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/navigation/navigation.hpp"

namespace game {
using namespace rt;

class WithinReach : public Component {
public:
    void OnStart() override {
        const LocationSaverLoader* place = LocationSaverLoader::Instance.Get();
        const Object* hero = TheHero::object.Get();
        const Vec3 here = object->transform.Position();
        constexpr float reach = 1.4f;                   // metres, from where he stands to the thing
        const bool asHeLeftIt = place && place->Loaded; // he knows how he got there
        if (!hero || (asHeLeftIt && NearestWalkable(here, reach)))
            return;
        const Path way = FindPath(hero->transform.Position(), here);
        if (!way.corners.empty()) // nothing is taken through a wall, however near it lies
            object->transform.SetPosition(way.corners.back());
    }
    DESCRIBE(WithinReach, (Component))
};
REGISTER_COMPONENT(WithinReach)

} // namespace game
