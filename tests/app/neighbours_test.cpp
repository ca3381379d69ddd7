// The two neighbours on the map of the world.
#include "app/places.hpp"
#include "building/anothers_wall_object.hpp"
#include "building/trigger_message.hpp"
#include "core/device.hpp"
#include "core/game_dates.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "core/the_hero.hpp"
#include "core/travel_state.hpp"
#include "core/visited_place.hpp"
#include "hero/after_death.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/generator_selection.hpp"
#include "items/inventory_manager.hpp"
#include "items/mails.hpp"
#include "locations/container_object.hpp"
#include "locations/location_record.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/houses/nairbor_show.hpp"
#include "worldmap/houses/neighbor_location_builder.hpp"
#include "worldmap/place_card.hpp"

#include <array>
#include <limits>
#include <map>
#include <regex>
#include <set>

using namespace rt;
using namespace game;

namespace {

// Sets saved values by hand, opens the map or a neighbour's house anew, and checks what came of
// them. Both fixtures keep one device per test while worlds come and go on it, so what lasts from
// one opening to the next must have been saved. The tests on the map follow when neighbours
// appear, keep their names and move away. Those in the house follow broken walls, boxes, messages
// and the hero's bodies. Values must be set before the world is opened, as that is when they are
// expected to take effect.
struct NeighboursOnTheMap : testing::Test {
    Device device;
    std::optional<World> world;

    // Replaces the world, so references to places from before are dead afterwards. The tests
    // therefore keep names and positions as copies and ask for Joe and Ed again.
    void OpenMap() {
        world.emplace();
        UseSceneFiles(*world);
        app::StartIn("Locations");
        world->Frame(0.1f);
    }
    // Found by the fixed name of the place. The neighbour who lives there has a name of his own,
    // which can change.
    static const FindWayToLocation& Joe() { return *FindWayToLocation::Find("Lucky Joe"); }
    static const FindWayToLocation& Ed() { return *FindWayToLocation::Find("Grumpy Ed"); }
    // The two must appear together, so a state with only one of them fails here wherever it is
    // called.
    static bool Shown() {
        EXPECT_EQ(Joe().object->Active(), Ed().object->Active());
        return Joe().object->Active();
    }
    static Vec3 At(const FindWayToLocation& place) { return place.object->transform.LocalPosition(); }
};

} // namespace

TEST_F(NeighboursOnTheMap, AreHeardOfByRadioAndStayTheSame) {
    OpenMap();
    EXPECT_FALSE(Shown());
    // Opening the map without the radio must not settle anything about the neighbours yet.
    EXPECT_FALSE(PlayerPrefsExtend::HasKey("NeirbAll"));
    PlayerPrefsX::SetBool("isRadioImproved", true);
    OpenMap();
    ASSERT_TRUE(Shown());
    const std::string joe = Joe().LocalName(), ed = Ed().LocalName();
    // One capital and three to eight small letters, four to nine in all.
    for (const std::string& name : {joe, ed})
        EXPECT_TRUE(std::regex_match(name, std::regex("[A-Z][a-z]{3,8}"))) << name;
    EXPECT_NE(joe, ed);
    const Vec3 home = At(Joe());
    EXPECT_NE(home, At(Ed()));
    EXPECT_TRUE(Joe().card->object->FindBelow("Changed")->ActiveSelf());
    // Taking the radio away again shows that neighbours once heard of do not depend on it.
    PlayerPrefsX::SetBool("isRadioImproved", false);
    // The smallest int is where a difference of dates would overflow, so it is a hard case for
    // code that reckons with this one.
    PlayerPrefsExtend::SetInt("Neighbor" + joe + "RodaOpenTime", std::numeric_limits<int>::min()); // damaged
    OpenMap();
    EXPECT_TRUE(Shown());
    EXPECT_TRUE(Joe().card->object->FindBelow("Changed")->ActiveSelf());
    EXPECT_EQ(Joe().LocalName(), joe);
    EXPECT_EQ(At(Joe()), home);
    // Makes the two stored numbers equal before each opening. Joe must keep his place and Ed must
    // get another. Ten rounds keep a single lucky one from passing.
    for (int i = 0; i < 10; ++i) {
        PlayerPrefsExtend::SetInt("randomeNumb2", PlayerPrefsExtend::GetInt("randomeNumb1")); // damaged
        OpenMap();
        EXPECT_EQ(At(Joe()), home);
        EXPECT_NE(At(Ed()), home);
    }
}

// No radio is set here: a saved house and the name of the neighbour last visited are all there is.
TEST_F(NeighboursOnTheMap, StayForWhoHasBeenThereBeforeAndKeepHisThings) {
    SaveObject body;
    body.name = "EnemyLoot\\Hero_v2";
    body.tag = "Resource";
    body.typeObject = SaveObject::Loot;
    body.itemsJson = "{}";
    // The body is stored under the old name. Ed gets a new one, yet must still be known as the
    // place where the hero lies, so the body has to come along.
    PlayerPrefsExtend::SetString("LocationSaveNeighbor2Default2", WriteLocation({body}));
    kNairborRoda.Set("Default2");
    OpenMap();
    EXPECT_TRUE(Shown());
    EXPECT_NE(Ed().NeighbourName(), "Default2");
    EXPECT_TRUE(Ed().HeroLiesHere());
}

TEST_F(NeighboursOnTheMap, LeaveOnceTheyHaveBuiltAllAndTheHeroIsElsewhere) {
    PlayerPrefsX::SetBool("isRadioImproved", true);
    OpenMap();
    const std::string joe = Joe().NeighbourName(), ed = Ed().NeighbourName();
    const Vec3 home = At(Joe());
    // All three keys contain the neighbour's own name, so they belong to him and not to the place.
    // Whoever follows him must not find them.
    const std::string passed = ed + "LocationIsCompletelyPassed", step = "NeighborStepNumber_" + ed,
                      house = "LocationSaveNeighbor2" + ed;
    PlayerPrefsExtend::SetInt(passed, 1);
    PlayerPrefsExtend::SetInt(step, 3);
    SaveObject body;
    body.name = "EnemyLoot\\Hero_v2";
    body.tag = "Resource";
    body.typeObject = SaveObject::Loot;
    body.itemsJson = WriteItems({NewItem(ItemName::Food_Berries, 2)});
    PlayerPrefsExtend::SetString(house, WriteLocation({body}));

    // Everything is built, but he may not go while the hero is at his place. Only the change to
    // Home lets the next opening replace him.
    kLocName.Set("Grumpy Ed");
    OpenMap();
    EXPECT_EQ(Ed().NeighbourName(), ed) << "the hero is there";
    kLocName.Set("Home");
    OpenMap();
    EXPECT_NE(Ed().NeighbourName(), ed);
    // What lay in the body goes to the mail when the house is given up, so the two berries must be
    // the newest entry.
    const Mails::Entry last = Mails::At(Mails::Count() - 1);
    EXPECT_TRUE(last.item == ItemName::Food_Berries && last.number == 2) << "what lay there";
    EXPECT_EQ(Joe().NeighbourName(), joe);
    EXPECT_EQ(At(Joe()), home);
    EXPECT_NE(At(Ed()), home);
    for (const std::string& key : {passed, step, house})
        EXPECT_FALSE(PlayerPrefsExtend::HasKey(key)) << key;

    // Now Joe has built all while the hero is at Ed's. Being at one neighbour must hold back that
    // one only.
    PlayerPrefsExtend::SetInt(joe + "LocationIsCompletelyPassed", 1);
    kLocName.Set("Grumpy Ed");
    kNairborRoda.Set(Ed().NeighbourName());
    OpenMap();
    EXPECT_NE(Joe().NeighbourName(), joe) << "the hero went straight on to the other";
}

namespace {

struct NeighboursPlace : testing::Test {
    Device device;
    std::optional<World> world;

    // The neighbour is named before the first frame runs, and the keys set by the tests contain
    // the same name. Nothing saved is cleared, so a second call is a second visit.
    void Enter() {
        world.emplace();
        UseSceneFiles(*world);
        app::StartIn("Neighbor1");
        TravelState::Instance->SetCurrentLocation("Neighbor1");
        TravelState::Instance->CurrentNeighbor = "Bob";
        for (int i = 0; i < 3; ++i)
            world->Frame(0.02f);
    }
    // Names instead of pointers, since the sets are compared across worlds.
    static std::set<std::string> Broken() {
        std::set<std::string> names;
        for (const auto* wall : FindAll<AnothersWallObject>())
            if (wall->IsBroken())
                names.insert(wall->_uniqueName);
        return names;
    }
    // Contents are written out as text under the name of the wall, so two visits can be compared
    // with a single equality. Walls without loot are left out.
    static std::map<std::string, std::string> Boxes() { // also what is still shut
        std::map<std::string, std::string> all;
        for (const auto* wall : FindAll<GeneratorSelection>())
            if (wall->CurrentLoot)
                all[wall->UniqueName] = WriteItems(wall->CurrentLoot->items());
        return all;
    }
};

} // namespace

TEST_F(NeighboursPlace, StaysAsRaidersAndTheHeroLeftIt) {
    std::set<std::string> raided;
    // Whether raiders come is not certain, so up to 60 fresh starts are tried until one shows a
    // broken wall. Everything is deleted each time, or an earlier try would decide the next.
    for (int i = 0; i < 60 && raided.empty(); ++i) {
        PlayerPrefsExtend::DeleteAll();
        PlayerPrefsExtend::SetInt("NeighborBuildingNumber_Bob", 2);
        PlayerPrefsExtend::SetInt("NeighborStepNumber_Bob", 1);
        // The date lies far back here, while the tests that want an unraided house use the current
        // one.
        PlayerPrefsExtend::SetInt("NeighborBobRodaOpenTime", GameDates::CurrentDate() - 50000);
        Enter();
        raided = Broken();
    }
    ASSERT_FALSE(raided.empty()) << "no raiders ever came";
    // The hero adds one wall of his own, which must hold a box, and empties it. The place then
    // carries the marks of both, and exactly one more wall is broken than before.
    for (auto* wall : FindAll<AnothersWallObject>())
        if (!wall->IsBroken() && wall->object->Get<GeneratorSelection>()) {
            while (!wall->IsBroken())
                wall->ApplyIteraction();
            wall->object->Get<GeneratorSelection>()->CurrentLoot->SetItems({});
            break;
        }
    const auto broken = Broken();
    const auto boxes = Boxes();
    EXPECT_EQ(broken.size(), raided.size() + 1);
    EXPECT_TRUE(std::ranges::any_of(boxes, [](const auto& box) { return !box.second.empty(); }));
    // The second round saves a place that was itself loaded, so something that survives only one
    // save is found too.
    for (int visit = 0; visit < 2; ++visit) {
        LocationSaverLoader::Instance->SaveLocation("");
        Enter();
        EXPECT_EQ(Broken(), broken);
        EXPECT_EQ(Boxes(), boxes);
        // A broken wall must not leave its roof standing after loading.
        for (const auto* wall : FindAll<AnothersWallObject>())
            for (const auto& roof : wall->RoofObjects)
                EXPECT_FALSE(wall->IsBroken() && roof->Active());
    }
}

TEST_F(NeighboursPlace, TellsOnThreeVisitsWhatItTakesToGetIn) {
    for (int visit = 1; visit <= 5; ++visit) {
        Enter();
        const auto messages = FindAll<TriggerMessage>();
        // Visits one to three must have messages, four and five none.
        ASSERT_EQ(messages.empty(), visit > 3) << visit;
        for (const TriggerMessage* wall : messages) { // beside a steel door only that one speaks
            // Puts the hero on the spot of each message and gives it two frames before he goes on
            // to the next.
            TheHero::object->transform.SetPosition(wall->object->transform.Position());
            world->Frame(0.1f);
            world->Frame(0.1f);
        }
    }
}

TEST_F(NeighboursPlace, WallsTornDownAreWaysInAndEnoughForAllBoxes) {
    int ways = 0, holes = 0;
    for (int building = 0; building < Neighbor::kBuildings; ++building) {
        SCOPED_TRACE(building);
        int step = 0;
        // Climbs to the last step there is, so each building is tested with all its rooms. If
        // steps up to 3 exist, it stops at 3.
        while (Neighbor::HasStep(building, step + 1))
            ++step;
        PlayerPrefsExtend::DeleteAll();
        PlayerPrefsExtend::SetInt("NeighborBuildingNumber_Bob", building);
        PlayerPrefsExtend::SetInt("NeighborStepNumber_Bob", step);
        PlayerPrefsExtend::SetInt("NeighborBobRodaOpenTime", GameDates::CurrentDate());
        Enter();
        // Both ends are moved to walkable ground within half a unit. If one has none, an empty
        // path comes back.
        const auto way = [](Vec3 from, Vec3 to) {
            const auto start = NearestWalkable(from, 0.5f), end = NearestWalkable(to, 0.5f);
            return start && end ? FindPath(*start, *end) : Path{};
        };
        std::vector<const AnothersWallObject*> torn;
        for (auto* wall : FindAll<AnothersWallObject>())
            if (wall->CanInteract() && !wall->RoofObjects.empty()) {
                // Strikes until the wall gives way, whatever number of blows it takes.
                while (!wall->IsBroken())
                    wall->ApplyIteraction();
                torn.push_back(wall);
            }
        // The world gets two frames to take in the missing walls before paths are asked for.
        world->Frame(0.02f);
        world->Frame(0.02f);
        for (const auto* wall : torn) {
            // One point on either side of the wall, 0.75 from its middle along its own z axis, so
            // 1.5 apart.
            const Vec3 at = wall->object->transform.Position(),
                       aside = wall->object->transform.Rotation() * Vec3(0, 0, 0.75f);
            const Path through = way(at - aside, at + aside);
            // Under 2.5 the path must lead through the gap, as a way round the room would be
            // longer. The others are counted as holes that lead nowhere.
            ++(through.status == PathStatus::Complete && through.Length() < 2.5f ? ways : holes);
        }
        // A box may stand against a wall, so it is enough if the hero can reach one of four spots
        // 1.2 units from it.
        for (const auto* box : FindAll<GeneratorSelection>())
            EXPECT_TRUE(std::ranges::any_of(std::array{0, 90, 180, 270}, [&](int turn) {
                const Vec3 beside = box->object->transform.Position() + FromYaw(turn) * Vec3(0, 0, 1.2f);
                return way(TheHero::object->transform.Position(), beside).status == PathStatus::Complete;
            })) << box->UniqueName;
    }
    // Fewer than one in twenty may fail: with 100 ways 4 holes pass and 5 do not. Without any way
    // at all the test fails too.
    EXPECT_LT(holes * 20, ways) << "shelves behind the walls";
}

TEST_F(NeighboursPlace, AWallThatIsLeftAloneSaysWhy) {
    device.TellStory(false);
    std::string told;
    const int listening = News::Urgent.Add([&](const std::string& text) { told = text; });
    PlayerPrefsExtend::SetInt("NeighborBuildingNumber_Bob", 0);
    PlayerPrefsExtend::SetInt("NeighborStepNumber_Bob", 3);
    PlayerPrefsExtend::SetInt("NeighborBobRodaOpenTime", GameDates::CurrentDate());
    Enter();
    InventoryManager::AddItem(NewItem(ItemName::Weapons_Axe));
    int silent = 0, said = 0;
    // Only walls that refuse the hero matter here, and only those he can stand beside.
    for (const auto* wall : FindAll<AnothersWallObject>()) {
        if (wall->CanInteract())
            continue;
        const auto beside = NearestWalkable(wall->object->transform.Position(), 1.2f);
        if (!beside)
            continue;
        TheHero::object->Get<NavAgent>()->Warp(*beside);
        // One second for the hero to notice what is within his reach.
        for (int i = 0; i < 20; ++i)
            world->Frame(0.05f);
        auto& work = PlayerMainCharacterController::Instance->Work();
        // Interact would turn to that target and tell nothing about the wall.
        if (work.interactionTarget)
            continue; // something else there
        // Cleared first, so that a message from an earlier wall cannot pass for an answer of this
        // one.
        told.clear();
        work.Interact();
        ++(told.starts_with("Furniture") ? said : silent);
    }
    News::Urgent.Remove(listening);
    // If all walls had been skipped, none would be silent either, so at least one must have
    // spoken.
    EXPECT_GT(said, 0);
    EXPECT_EQ(silent, 0);
}

// He died in a room that he had broken into, and the neighbour has mended the wall.
TEST_F(NeighboursPlace, NothingHeLostThereLiesBehindAWall) {
    device.TellStory(false);
    constexpr int building = 2, step = 1;
    PlayerPrefsExtend::SetInt("NeighborBuildingNumber_Bob", building);
    PlayerPrefsExtend::SetInt("NeighborStepNumber_Bob", step);
    const auto& rooms = Neighbor::GetLocationFile(building, step)->Rooms;
    // One visit and one death for each room, so in the end there should be a body for each of
    // them.
    for (const Neighbor::Room& room : rooms) {
        PlayerPrefsExtend::SetInt("NeighborBobRodaOpenTime", GameDates::CurrentDate());
        Enter();
        InventoryManager::AddItem(NewItem(ItemName::Food_Berries, 2));
        const Neighbor::Cell& cell = room.RoomCells.front();
        // Cells are two units wide, and adding 1 leads to the middle. The column runs along x and
        // the row along z: cellJ 3 and cellI 1 give x 7 and z 3 from the parent.
        TheHero::object->Get<NavAgent>()->Warp(
            FindFirst<NeighborLocationBuilder>()->LocationParent->transform.Position() +
            Vec3(2 * cell.cellJ + 1, 0, 2 * cell.cellI + 1));
        // He must die while still in the room, and the place is renewed only after he has gone
        // home. Bodies from earlier rounds have to outlast the later renewals, since they are
        // counted together at the end.
        PlayerMainCharacterController::Instance->Die();
        AfterDeath::GoHome();
        LocationSaverLoader::Renew("LocationSaveNeighbor1Bob");
    }
    Enter();
    std::size_t bodies = 0;
    for (auto* box : FindAll<ContainerObject>())
        if (box->object->Name().starts_with("Hero_v2")) {
            ++bodies;
            auto& work = *TheHero::object->Get<HeroWork>();
            work.Use(*box);
            // He only sets off if a way was found, so this tells of a reachable body without
            // walking there. StopAll then frees him for the next one.
            EXPECT_TRUE(work.IsMovingToInteract()) << "there is a way to it";
            work.StopAll();
        }
    // Catches a body that was lost as well as one that was doubled.
    EXPECT_EQ(bodies, rooms.size());
}
