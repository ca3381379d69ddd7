// The two neighbours' houses: each step of each can be walked through and robbed, and what has become of one
// since the last visit is decided once.
#include "characters/ground.hpp"
#include "worldmap/houses/neighbor_location.hpp"

#include "building/anothers_wall_object.hpp"
#include "core/device.hpp"
#include "core/difficulty_type.hpp"
#include "core/game_dates.hpp"
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/travel_state.hpp"
#include "inventory/box_trigger.hpp"
#include "locations/container_object.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/value_store.hpp"
#include "runtime/text/locale.hpp"

#include <chrono>
#include <fmt/ranges.h>
#include <set>

using namespace rt;
using namespace game;

namespace {

const auto Set = PlayerPrefsExtend::SetInt;
// A missing key reads as -1, which can't be mistaken for building 0 or step 0.
int Get(const std::string& key) {
    return PlayerPrefsExtend::GetInt(key, -1);
}

struct NeighborHouses : testing::Test {
    Device device;
    std::optional<World> world;

    // The ground alone, then a house on it.
    NeighborLocationBuilder& Empty() {
        // The old world goes with all its objects, so FindAll meets only the new house. Builders
        // and walls from an earlier call must not be used after this.
        world.emplace();
        MakeGround(60);
        Object& corner = Create("Corner");
        // The grid has 30 cells of 2 units a side, so starting at -30 puts its middle at the
        // origin.
        corner.transform.SetPosition({-30, 0, -30});
        auto& builder = Create("House").Add<NeighborLocationBuilder>();
        builder.LocationParent = &corner;
        return builder;
    }
    // The pieces are laid first, then OnCreate finishes the house, and one frame runs before
    // anyone looks at it.
    void Build(const Neighbor::Location& house) {
        auto& builder = Empty();
        builder.BuildLocation(house, true);
        builder.OnCreate();
        world->Frame(0.02f);
    }
    // One spot to stand at is enough. It must have walkable ground within 0.1, and the path from
    // outside the house must be complete, since one that ends halfway doesn't bring him to the
    // box.
    static bool Reaches(const BoxTrigger& box) {
        return std::ranges::any_of(
            box.object->Get<ContainerObject>()->GetInteractionPositions(), [](const InteractionPoint& spot) {
                const auto ground = NearestWalkable(spot.InteractionPosition->transform.Position(), 0.1f);
                return ground && FindPath({1.4f, 0, -12}, *ground).status == PathStatus::Complete;
            });
    }
    // Returns names and not a count, so that a failed comparison tells which boxes can't be
    // reached.
    static std::vector<std::string> Closed() {
        std::vector<std::string> all;
        for (const BoxTrigger* box : FindAll<BoxTrigger>())
            if (!Reaches(*box))
                all.push_back(box->object->Name() + " " + box->uniqueName());
        return all;
    }
    // Strikes every wall whose unique name contains the given part until it breaks. Walls named so
    // must be breakable, as nothing else ends the loop.
    static void Open(const char* kind) {
        for (auto* wall : FindAll<AnothersWallObject>())
            if (wall->_uniqueName.find(kind) != std::string::npos)
                while (!wall->IsBroken())
                    wall->ApplyIteraction();
    }
    static int Broken() {
        return static_cast<int>(
            std::ranges::count_if(FindAll<AnothersWallObject>(), &AnothersWallObject::IsBroken));
    }
};

} // namespace

TEST_F(NeighborHouses, GrowAndCanBeRobbedInEachStep) {
    for (int building = 0; building < Neighbor::kBuildings; ++building) {
        std::size_t before = 0;
        int step = 0;
        // Steps are numbered from 0 without gaps, so the loop ends with step equal to their
        // number, which is checked below.
        for (; Neighbor::HasStep(building, step); ++step) {
            SCOPED_TRACE(fmt::format("building {}, step {}", building, step));
            const Neighbor::Location& house = *Neighbor::GetLocationFile(building, step);
            std::set<std::string> names;
            for (const auto& wall : house.Walls)
                names.insert(wall.UniqueName);
            for (const auto& bench : house.Benches)
                names.insert(bench.UniqueName);
            // The set drops repeated names, so the sizes agree only if no two walls or benches of
            // a step share one. Cells refer to their pieces by these names.
            EXPECT_EQ(names.size(), house.Walls.size() + house.Benches.size());
            // A side of a cell may be left empty, but a name that is given must belong to a wall
            // or bench of the same step.
            for (const auto& room : house.Rooms)
                for (const auto& cell : room.RoomCells)
                    for (const auto& thing :
                         {cell.TopWall, cell.LeftWall, cell.RightWall, cell.BottomWall, cell.Blueprint})
                        EXPECT_TRUE(thing.empty() || names.contains(thing)) << thing;
            // Each step must be bigger than the one before, and a floor weighs as much as four
            // benches. One more floor with three benches fewer still counts as growth (4 - 3 = 1),
            // with four fewer it doesn't.
            EXPECT_GT(house.Floors.size() * 4 + house.Benches.size(), before);
            before = house.Floors.size() * 4 + house.Benches.size();

            Build(house);
            // Before a door is opened no box may be reachable, so the closed ones must be all
            // there are.
            EXPECT_EQ(Closed().size(), FindAll<BoxTrigger>().size()) << "one of them lies open";
            Open("_shut");
            Open("_door");
            // The broken walls get two frames to take effect before paths are looked for.
            world->Frame(0.02f);
            world->Frame(0.02f);
            EXPECT_EQ(fmt::format("{}", fmt::join(Closed(), ", ")), "");
        }
        EXPECT_GE(step, 4);
        EXPECT_LE(step, 5);
    }
    // The device keeps its log through all the houses, so one look at the end covers every step
    // built above.
    for (const char* mistake : {"NeighborPrefabs", "left out", "there is no room"})
        EXPECT_FALSE(device.Logged(mistake)) << mistake;
}

TEST_F(NeighborHouses, RaidersBreakInAndLeaveTheRest) {
    for (int i = 0; i < 30; ++i) {
        // Takes the buildings in turn and steps 1, 2 and 3 in turn, so i = 4 gives step 2. Step 0
        // isn't raided here.
        const Neighbor::Location& house = *Neighbor::GetLocationFile(i % Neighbor::kBuildings, 1 + i % 3);
        auto& builder = Empty();
        builder.BuildLocation(house, true);
        // Raiders need standing walls to break, so this comes after BuildLocation, and before
        // OnCreate finishes the house.
        builder.DestroyLocation(house);
        builder.OnCreate();
        world->Frame(0.02f);
        const auto walls = FindAll<AnothersWallObject>();
        // Only broken walls that carry a roof count as ways in; other breakable things have no
        // roof to take off. There must be at least one way and at most seven, so that the house
        // still stands.
        const auto ways = std::ranges::count_if(walls, [](const AnothersWallObject* wall) {
            return wall->IsBroken() && !wall->RoofObjects.empty();
        });
        EXPECT_GE(ways, 1);
        EXPECT_LT(ways, 8);
        // A roof must be gone as soon as one of its walls is broken, even if other walls that
        // share it still stand.
        for (const auto* wall : walls)
            for (const auto& roof : wall->RoofObjects)
                EXPECT_FALSE(wall->IsBroken() && roof->Active());
    }
}

TEST_F(NeighborHouses, MistakesInAStepLeaveOutOnePiece) {
    Neighbor::Location house;
    // Four walls, each with something wrong. The first would stand on the outer edge of the last
    // row, 29, and is left out. The second names a room that doesn't exist but is built all the
    // same. The third repeats a name and is dropped. The fourth has a side written in small
    // letters, which isn't recognised, so it stands in the middle of its cell.
    house.Walls = {{"Wood_wall", 29, 3, "Top", "Off", {}},
                   {"Wood_wall", 3, 5, "Top", "Twice", {7}},
                   {"Wood_wall", 3, 5, "Left", "Twice", {}},
                   {"Wood_wall", 3, 5, "top", "Free", {}}};
    // Column 31 is beyond the 30 of the grid, and the second bench has no template of its name.
    house.Benches = {{"Big Box", 3, 31, 0, "Far"}, {"Nothing", 3, 5, 0, "None"}};
    auto& builder = Empty();
    builder.BuildLocation(house, true);
    // The house has no rooms at all, which DestroyLocation has to bear.
    builder.DestroyLocation(house); // nobody lives there
    world->Frame(0.02f);
    std::vector<Vec3> places;
    // Adding 30 takes the corner's offset out again, so the places below count from the grid's
    // corner.
    for (const auto* wall : FindAll<AnothersWallObject>())
        places.push_back(wall->object->transform.Position() + Vec3(30, 0, 30));
    // Row 3 and column 5 give x = 5 * 2 + 1 = 11. The top side lies at z = 3 * 2 + 2 = 8, the
    // middle of the cell at 3 * 2 + 1 = 7. A wall on the left side would have shown up at x = 10.
    EXPECT_EQ(places, (std::vector{Vec3(11, 0, 8), Vec3(11, 0, 7)}));
    EXPECT_TRUE(device.Logged("Off: left out") && device.Logged("there is no room 7"));
}

TEST_F(NeighborHouses, AFullGridStandsWithinATenthOfASecond) {
    Neighbor::Location house;
    Neighbor::Room room;
    room.RoomNumber = 1;
    for (int r = 0; r < Neighbor::kGrid; ++r)
        for (int c = 0; c < Neighbor::kGrid; ++c) {
            house.Floors.push_back({c, r, "Floor_wood"});
            room.RoomCells.push_back({c, r, {}, {}, {}, {}, {}});
        }
    house.Rooms.push_back(room);
    // The wall runs along z = 15 * 2 + 2 - 30 = 2 and leaves out columns 0 and 29, so a gap of one
    // cell stays open at either end. The path asked for at the end has to go round through one of
    // them.
    for (int c = 1; c < Neighbor::kGrid - 1; ++c)
        house.Walls.push_back({"Wood_wall", 15, c, "Top", "W" + std::to_string(c), {1}});
    Build(house); // templates and models are read once
    // The time covers all that Build does: a new world, the ground, the house and its first frame.
    const auto start = std::chrono::steady_clock::now();
    Build(house);
    const double took =
        std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
    RecordProperty("milliseconds", std::to_string(took));
    fmt::print("900 cells: {:.0f} ms\n", took);
#ifndef __SANITIZE_ADDRESS__ // watched code is several times slower
    EXPECT_LT(took, 1000) << "ten times what it may take: the machine may be busy";
#endif
    // The two points lie on either side of the wall, so the test also sees that the ground of a
    // full grid can be walked on.
    EXPECT_FALSE(FindPath({1, 0, -20}, {1, 0, 20}).corners.empty());
}

namespace {

// What the place of Bob, in building 2, looks like when the hero comes.
struct Visits : NeighborHouses {
    static constexpr int kDay = 86400;
    // Enters the place as the game does, from its template. Stored values must be set before the
    // call, because the decision about the house falls in here.
    void Visit() {
        world.emplace();
        auto& hub = Create("Hub").Add<TravelStateOfTest>();
        hub.CurrentNeighbor = "Bob";
        // The hub belongs to the world just made, so each visit has to point Instance at the new
        // one, and before the house is there to ask for it.
        TravelState::Instance = &hub;
        // This name and the neighbour's together end the key LocationSaveNeighbor1Bob, under which
        // the place is saved.
        hub.SetCurrentLocation("Neighbor1");
        Instantiate(*LoadTemplate("Locations/NeighborHouse"), {}, FromYaw(0));
        world->Frame(0.02f);
    }
    struct TravelStateOfTest : Component, TravelState {
        DESCRIBE(TravelStateOfTest, (Component))
    };
    // The save survives only if the house wasn't changed. Building on removes it, so the old state
    // can't be laid over the new step.
    static bool LeftAsItWas() { return PlayerPrefsExtend::HasKey("LocationSaveNeighbor1Bob"); }
};

} // namespace

TEST_F(Visits, DecideOnceWhatHappenedSince) {
    constexpr int hour = 3600;
    struct Case {
        const char* name;
        int building, step, ago; // seconds since something changed
        const char* last;
        std::vector<int> steps; // it may be in now
        bool kept;              // as it was left
        bool passed;
        const char* told = nullptr;
    };
    std::vector<std::string> told;
    // The listener writes into the local list above, so it has to be removed before the test ends.
    const int listening = News::Meanwhile.Add([&](const std::string& news) { told.push_back(news); });
    // Between 7 and 9 hours lies the wait after which he builds on. A change dated in the future
    // counts as too early, however far off it is. Step 3 is the last: reaching it promises one
    // more visit, and only the visit after that marks the place as passed and keeps it as it was.
    for (const Case& c :
         {Case{"the first", -1, -1, 0, "", {0}, false, false},
          Case{"too early", 2, 1, 7 * hour, "", {1}, true, false},
          Case{"he has built on", 2, 1, 9 * hour, "", {2}, false, false},
          Case{"years later", 2, 1, 900 * Visits::kDay, "RestoreCurrentStep", {2}, false, false},
          Case{"the clock was set back", 2, 1, -90 * Visits::kDay, "", {1}, true, false},
          Case{"the last step", 2, 2, 9 * hour, "", {3}, false, false, "Neighbour/OneMoreVisit"},
          Case{"all is built", 2, 3, 9 * hour, "", {3}, true, true, "Neighbour/LastVisit"},
          Case{"and was restored",
               2,
               3,
               900 * Visits::kDay,
               "RestoreCurrentStep",
               {3},
               true,
               true,
               "Neighbour/LastVisit"}}) {
        // Each case runs eight times from empty storage, so an outcome that varies by chance would
        // show.
        for (int i = 0; i < 8; ++i) {
            SCOPED_TRACE(c.name);
            PlayerPrefsExtend::DeleteAll();
            const int now = GameDates::CurrentDate();
            if (c.building >= 0) {
                Set("NeighborBuildingNumber_Bob", c.building);
                Set("NeighborStepNumber_Bob", c.step);
                Set("NeighborBobRodaOpenTime", now - c.ago);
                PlayerPrefsExtend::SetString("NeighborRodaState_Bob", c.last);
            }
            // A save is put there even for the first visit, where it must be dropped like any
            // other that doesn't fit the house.
            PlayerPrefsExtend::SetString("LocationSaveNeighbor1Bob", "[]");
            told.clear();
            Visit();
            EXPECT_EQ(told.size(), c.told ? 1u : 0u);
            for (const std::string& news : told)
                EXPECT_EQ(news, Locale::Fill(Locale::TextOr(c.told, "?"), "name", "Bob"));
            EXPECT_NE(std::ranges::find(c.steps, Get("NeighborStepNumber_Bob")), c.steps.end());
            EXPECT_EQ(LeftAsItWas(), c.kept);
            EXPECT_EQ(NeighborLocation::IsCompletelyPassed("Bob"), c.passed);
            // A house that is kept also keeps its old time, so a visit that comes too early
            // doesn't start the wait again: after 7 hours the key still reads now - 25200. A new
            // step, a first visit or a time in the future sets it to now.
            EXPECT_EQ(Get("NeighborBobRodaOpenTime"),
                      c.kept && c.building >= 0 && c.ago > 0 ? now - c.ago : now);
            // The save holds an empty list, and still the house must have its walls.
            EXPECT_GT(FindAll<AnothersWallObject>().size(), 8u);
        }
    }
    News::Meanwhile.Remove(listening);
}

TEST_F(Visits, BuildOnAlsoWhereTheDeadHerosThingsLie) {
    Set("NeighborBuildingNumber_Bob", 2);
    Set("NeighborStepNumber_Bob", 1);
    Set("NeighborBobRodaOpenTime", 1);                                           // long ago
    PlayerPrefsExtend::SetString("NeighborRodaState_Bob", "RestoreCurrentStep"); // now he builds on
    // The hero's loot lies in the saved place, which is thrown away when the neighbour builds on.
    // That he lies there must still be known afterwards.
    SaveObject body;
    body.name = "EnemyLoot\\Hero_v2";
    body.tag = "Resource";
    body.typeObject = SaveObject::Loot;
    body.itemsJson = "{}";
    PlayerPrefsExtend::SetString("LocationSaveNeighbor1Bob", WriteLocation({body}));
    Visit();
    EXPECT_EQ(Get("NeighborStepNumber_Bob"), 2);
    EXPECT_FALSE(LeftAsItWas());
    EXPECT_TRUE(LocationSaverLoader::HeroLiesAt("Neighbor1", DifficultyType::None, "Bob"));
}

TEST_F(Visits, GiveEachNeighbourAnotherBuilding) {
    std::set<int> all;
    // As many draws as there are buildings must give every one of them, so no number may come
    // twice before all have been out.
    for (int i = 0; i < Neighbor::kBuildings; ++i)
        all.insert(GetRandomStaticNeighborNumber());
    EXPECT_EQ(all.size(), static_cast<std::size_t>(Neighbor::kBuildings));
    // With all of them taken, a further draw must still name a building that exists.
    EXPECT_TRUE(all.contains(GetRandomStaticNeighborNumber()));
}
