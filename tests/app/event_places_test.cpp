// The places that come and go on the map of the world, as they ship.
#include "app/places.hpp"
#include "core/device.hpp"
#include "core/the_hero.hpp"
#include "locations/container_object.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"

using namespace game;
using namespace rt;

struct EventPlaces : testing::TestWithParam<const char*> {};

TEST_P(EventPlaces, HoldFourThingsToSearchAndTheWayToEachIsFree) {
    Device device;
    World world;
    UseSceneFiles(world);
    app::StartIn(GetParam());
    world.Frame(0.1f);
    world.Frame(0.1f);
    ASSERT_TRUE(TheHero::object);
    int found = 0;
    for (const auto* box : FindAll<ContainerObject>()) {
        if (!box->canInteract)
            continue;
        const Vec3 place = box->object->transform.Position();
        const auto way =
            FindPath(TheHero::object->transform.Position(),
                     NearestWalkable(place, box->MaximumInteractionDistance + 1).value_or(place));
        EXPECT_EQ(way.status, PathStatus::Complete) << box->object->Name();
        ++found;
    }
    EXPECT_GE(found, 4);
}
INSTANTIATE_TEST_SUITE_P(All, EventPlaces,
                         testing::Values("HumanitarianAid", "PlaneCrash", "СarAccident", "Trader"));
