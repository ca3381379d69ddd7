// Every house of the raiders' tips can be robbed.
#include "worldmap/houses/neighbor_location_from_raiders.hpp"

#include "building/anothers_wall_object.hpp"
#include "building/building_controller.hpp"
#include "core/device.hpp"
#include "core/player_prefs_extend.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/generator_selection.hpp"
#include "locations/container_object.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"

#include <fmt/ranges.h>

#include <set>

using namespace rt;
using namespace game;

namespace {

struct RaidedHouses : testing::Test {
    Device device;
    std::optional<World> world;

    // The number is stored before the house is created, which takes its building from there. The
    // new world replaces the last one, so walls found earlier are no longer valid.
    void Enter(int number) {
        PlayerPrefsExtend::SetInt("BuildingNumberRaiders", number);
        world.emplace();
        Object& ground = Create("Ground");
        auto& floor = ground.Add<BoxCollider>();
        // Half a unit down with a height of 1 puts the top of the floor at 0.
        floor.centre = {0, -0.5f, 0};
        floor.size = {60, 1, 60};
        ground.Add<NavSurface>().size = {56, 8, 56};
        Create("House").Add<NeighborLocationFromRaiders>();
        world->Frame(0.02f);
    }
    void Frames(int count) {
        while (count-- > 0)
            world->Frame(0.02f);
    }
    // Opens either the steel doors or all the others, told apart by the start of the object's
    // name.
    static void OpenDoors(bool steel) {
        for (auto* wall : FindAll<AnothersWallObject>())
            if (wall->object->Name().find("_door") != std::string::npos &&
                wall->object->Name().starts_with("Steel") == steel)
                while (!wall->IsBroken())
                    wall->ApplyIteraction();
    }
    // The spot must have walkable ground within 0.05 and a complete path from outside, so a box
    // behind a closed door doesn't count.
    static bool Reaches(const BoxTrigger& box) {
        return std::ranges::any_of(
            box.object->Get<ContainerObject>()->GetInteractionPositions(), [](const InteractionPoint& spot) {
                const auto ground = NearestWalkable(spot.InteractionPosition->transform.Position(), 0.05f);
                return ground && FindPath({1.4f, 0, -12}, *ground).status == PathStatus::Complete;
            });
    }
    static std::vector<std::string> Closed() { // boxes that he can't get at
        std::vector<std::string> all;
        for (const BoxTrigger* box : FindAll<BoxTrigger>())
            if (!Reaches(*box))
                all.push_back(box->object->Name() + " " + box->uniqueName());
        return all;
    }
};

} // namespace

TEST_F(RaidedHouses, WallsFallBeforeTheyLieInRuins) {
    Enter(1);
    int fallen = 0;
    for (auto* wall : FindAll<AnothersWallObject>()) {
        const auto* models = wall->object->GetInChildren<BuildingController>();
        // Walls that he can't cut or that have no ruin to show are passed over.
        if (!wall->canInteract || !models->destroyedModel)
            continue;
        while (!wall->IsBroken())
            wall->ApplyIteraction();
        // A tenth of a second after the last blow the wall must still be falling, with the ruin
        // not yet in sight.
        Frames(5);
        EXPECT_TRUE(models->destroyingModel->Active()) << wall->object->Name();
        EXPECT_FALSE(models->destroyedModel->Active()) << wall->object->Name();
        EXPECT_FALSE(models->buildingModel->Active());
        ++fallen;
    }
    // Keeps the loop from passing by skipping nearly every wall.
    EXPECT_GT(fallen, 5);
    // Three seconds more are enough for every fallen wall to have turned into its ruin.
    Frames(150);
    for (auto* wall : FindAll<AnothersWallObject>())
        if (const auto* models = wall->object->GetInChildren<BuildingController>();
            wall->IsBroken() && models->destroyedModel) {
            EXPECT_TRUE(models->destroyedModel->Active()) << wall->object->Name();
            EXPECT_FALSE(models->destroyingModel->Active());
        }
}

TEST_F(RaidedHouses, AllOpenByTheirDoorsAndTheBestByTheSteelOne) {
    ASSERT_EQ(NeighborLocationFromRaiders::Locations.size(), 29u);
    for (const int number : NeighborLocationFromRaiders::Locations) {
        SCOPED_TRACE(number);
        Enter(number);
        std::set<std::string> names;
        // Counts every wall, to be compared with the set of names: they differ as soon as two
        // walls in a house share a name.
        std::size_t keep = 0;
        for (const auto* wall : FindAll<AnothersWallObject>()) {
            names.insert(wall->_uniqueName);
            ++keep;
            // What takes off no roof must be a cupboard, which is known by its GeneratorSelection.
            EXPECT_TRUE(!wall->RoofObjects.empty() || wall->object->Get<GeneratorSelection>())
                << wall->_uniqueName << " takes off no roof";
        }
        EXPECT_EQ(names.size(), keep);
        const std::size_t boxes = FindAll<BoxTrigger>().size();
        EXPECT_EQ(Closed().size(), boxes) << "one of them lies open";
        // The cupboards are broken first, so that from here on only doors keep him from a box.
        for (auto* cupboard : FindAll<AnothersWallObject>())
            if (cupboard->object->Get<GeneratorSelection>())
                while (!cupboard->IsBroken())
                    cupboard->ApplyIteraction();
        OpenDoors(false);
        Frames(2);
        // What is still closed after the other doors are open lies behind steel. There must be at
        // least two such boxes and five that are open by now, so with 3 behind steel the house
        // needs 8 or more.
        const std::size_t steel = Closed().size();
        EXPECT_GE(FindAll<BoxTrigger>().size(), steel + 5);
        EXPECT_GE(steel, 2u) << "the best lies open";
        OpenDoors(true);
        Frames(2);
        EXPECT_EQ(fmt::format("{}", fmt::join(Closed(), ", ")), "");
    }
    EXPECT_FALSE(device.Logged("NeighborPrefabs"));
}

// He is spared the work at a wall with a shelf right behind it.
TEST_F(RaidedHouses, EachWallThatHeCanCutOpensAWay) {
    for (const int number : NeighborLocationFromRaiders::Locations) {
        SCOPED_TRACE(number);
        Enter(number);
        Frames(4);
        int ways = 0;
        for (auto* wall : FindAll<AnothersWallObject>()) {
            // Cupboards have no roof and are skipped, as are walls that can't be cut.
            if (wall->RoofObjects.empty() || !wall->CanInteract())
                continue;
            const Transform& place = wall->object->transform;
            // The offset follows the wall's own facing, so it points across the wall however it is
            // turned. The two spots lie 0.75 to either side.
            const Vec3 aside = place.Rotation() * Vec3(0, 0, 0.75f);
            while (!wall->IsBroken())
                wall->ApplyIteraction();
            Frames(2);
            // The nearest ground may be at most 0.2 away, so a shelf that fills the spot behind
            // the wall leaves nothing to stand on and the check fails.
            const auto here = NearestWalkable(place.Position() + aside, 0.2f),
                       there = NearestWalkable(place.Position() - aside, 0.2f);
            EXPECT_TRUE(here && there && FindPath(*here, *there).status == PathStatus::Complete)
                << wall->_uniqueName;
            ++ways;
        }
        EXPECT_GE(ways, 5) << "its doors";
    }
}

TEST_F(RaidedHouses, OneStandsUntilThePlaceGoesAndNeverTwiceInARow) {
    // With -1 stored the house has to pick a number itself and store it. Entering again with that
    // number must not pick another.
    Enter(-1);
    const int first = PlayerPrefsExtend::GetInt("BuildingNumberRaiders");
    Enter(first);
    EXPECT_EQ(PlayerPrefsExtend::GetInt("BuildingNumberRaiders"), first);
    // The first draw is compared with the house that stands now, so the choice made on entering
    // counts as the last one too. ASSERT stops at the first repeat.
    for (int before = first, i = 0; i < 200; ++i) {
        const int next = NeighborLocationFromRaiders::GetRandomLocationNumber();
        ASSERT_NE(next, before);
        before = next;
    }
}
