// The benches that stand in the places: the hero gets to each, and their goods have a name to lie under.
#include "core/hub.hpp"
#include "crafting/craft_object.hpp"
#include "locations/location_settings.hpp"
#include "locations/open_doors.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"

#include <set>

using namespace game;

TEST_F(WithHub, EveryBenchCanBeReached) {
    // The empty name is taken from the start, so a bench without a name fails like one whose name
    // is used twice. The set lives through all the scenes: a name must be unique among them
    // together.
    std::set<std::string> names{""};
    for (const char* scene : {"Level01", "bunker_01_floor1", "CKS_floor1", "TentTown"}) {
        UseSceneFiles(*world);
        rt::LoadScene(scene);
        world->Frame(0.02f);
        OpenAllDoors();
        for (int i = 0; i < 3; ++i)
            world->Frame(0.02f);
        const rt::Vec3 from = LocationSettings::Instance->PlayerSpawnPosition->transform.Position();
        const auto benches = rt::FindAll<CraftObject>();
        EXPECT_FALSE(benches.empty()) << scene;
        for (const CraftObject* bench : benches) {
            EXPECT_TRUE(names.insert(bench->UniqueName()).second) << scene << " " << bench->UniqueName();
            const rt::Vec3 point = bench->GetObjectPoint().Position();
            const float most = bench->GetMaximumInteractionDistance();
            // The search starts 0.1 from the bench towards the hero and reaches most - 0.1, so
            // what it finds is at most the allowed distance away: with 2, that is 0.1 + 1.9.
            const auto ground = rt::NearestWalkable(point + glm::normalize(from - point) * 0.1f, most - 0.1f);
            ASSERT_TRUE(ground) << bench->UniqueName();
            EXPECT_LE(glm::distance(*ground, point), most) << bench->UniqueName();
            // An incomplete path would end short of the bench.
            EXPECT_EQ(rt::FindPath(from, *ground).status, rt::PathStatus::Complete) << bench->UniqueName();
        }
    }
}
