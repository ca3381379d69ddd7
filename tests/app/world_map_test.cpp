// The map of the world as it ships: every place on it can be travelled to, entered and left.
#include "app/in_place.hpp"
#include "building/anothers_wall_object.hpp"
#include "characters/base_movement_controller.hpp"
#include "core/first_steps.hpp"
#include "core/game_dates.hpp"
#include "core/hints.hpp"
#include "core/item_names.hpp"
#include "core/move_hero.hpp"
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "core/player_state.hpp"
#include "core/the_hero.hpp"
#include "core/transport.hpp"
#include "core/travel_state.hpp"
#include "core/visited_place.hpp"
#include "crafting/craft_object.hpp"
#include "crafting/crafting_layout.hpp"
#include "hero/after_death.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hud/map_status.hpp"
#include "hud/menu_exit.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/dropped_item.hpp"
#include "inventory/inventory_window.hpp"
#include "inventory/item_collection_slot.hpp"
#include "inventory/notice_window.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_collection_base.hpp"
#include "items/mails.hpp"
#include "locations/doors/door_object.hpp"
#include "locations/location_record.hpp"
#include "locations/resource_node.hpp"
#include "quests/errands/quest_tables.hpp"
#include "quests/place_on_map.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/locale.hpp"
#include "store/daily_reward_popup.hpp"
#include "worldmap/current_location.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/events/event_calendar.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/events/free_spot.hpp"
#include "worldmap/events/instantiate_locations.hpp"
#include "worldmap/events/timer_destroy_locations.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/fog_of_war.hpp"
#include "worldmap/help_arrow_find.hpp"
#include "worldmap/location_exit.hpp"
#include "worldmap/map_scroll.hpp"
#include "worldmap/place_card.hpp"
#include "worldmap/threat/raid_threat.hpp"
#include "worldmap/threat/threat_of_attack.hpp"
#include "worldmap/travel/travel_popup.hpp"

#include <gtest/gtest.h>

using namespace game;
using namespace rt;

namespace {

// Plays the shipped map with a simulated player who travels, enters places, dies and starts again,
// and checks what he then finds, sees and reads. TravelTo jumps the clock to the end of a journey,
// LevelEnter starts the change of scene and Reaches waits for it, so they belong in that order.
// Progress is held by singletons such as Traveller, TravelState and CurrentLocation, and by the
// stored prefs. Restart drops the world and keeps the device, which shows what was stored in time.
// Loading a scene replaces the map's places, so tests keep their names and look them up again.
struct WorldMap : InPlace {
    void SetUp() override {
        // Restart runs SetUp again, so a test cannot carry its own value of this or of the level
        // through it. The preference is written before Start, so the map already finds it while
        // loading; the level goes through the instance in the running world and comes after.
        PlayerPrefsX::SetBool("isRadioImproved", true); // he has heard of his neighbours
        Start("Locations", 0.1f);
        PlayerState::Instance->SaveLVL(5);
    }
    // 300 steps of a thirtieth are ten seconds of play for the change of scene, and the last tenth
    // lets the new scene run a little before its name is compared. It answers with a bool because
    // ASSERT macros need a function returning void; callers assert the answer.
    bool Reaches(const std::string& scene) {
        for (int i = 0; i < 300 && ActiveSceneName() != scene; ++i)
            Play(1.0f / 30);
        Play(0.1f);
        return ActiveSceneName() == scene;
    }
    void OpenMap() {
        LoadScene("Locations");
        Play(0.1f);
    }
    void TravelTo(const std::string& name, Travel by) {
        // Being there already is no error: no journey starts, so neither energy nor fuel is spent
        // and the clock does not jump.
        if (kLocName.Get() == name)
            return;
        ASSERT_EQ(Traveller::Instance->Go(*FindWayToLocation::Find(name), by), Traveller::Answer::Goes);
        // The journey is slept through: with 60 seconds left the clock goes on by 65 while the
        // world is paused, and the play after the pause must find him arrived. The five seconds
        // keep rounding from leaving him just short of it.
        world->Pause(true);
        TrustedClock::Advance(double(Traveller::Instance->Way()->Left()) + 5);
        world->Pause(false);
        Play(0.1f);
        ASSERT_FALSE(Traveller::Instance->Way()) << "on the way he counts as being there";
        ASSERT_EQ(kLocName.Get(), name);
    }
    void Enter(const std::string& name) {
        TravelTo("Home", Travel::Walk);
        TravelState::Instance->SaveTravelTransport(Transport::Moto, "Box");
        TravelState::Instance->ChangeFuel(Transport::Moto, 100);
        TravelTo(name, Travel::Drive);
        // Read before LevelEnter, since the place and its entrance belong to the map that is then
        // left.
        const std::string scene = CurrentLocation::Instance->Place()->Entrance()->nameLocation;
        FindFirst<EnterCurrentLocation>()->LevelEnter();
        ASSERT_TRUE(Reaches(scene));
    }
    void DieAndGoHome() {
        PlayerMainCharacterController::Instance->Die();
        AfterDeath::GoHome();
        ASSERT_TRUE(Reaches("Level01"));
    }
    void Restart() { // killed before
        // References into the old world are dead from here on; what a test still needs has to be
        // kept as plain values. SetUp then builds a new world on the same device.
        world.reset();
        device.Restart();
        SetUp();
    }
    static std::vector<std::uint32_t> OnHisBody(ItemName what) {
        // One entry for each stack, over his bodies in this scene. Comparing with a vector of one
        // number therefore also shows that nothing was split or doubled: five logs give {5}, while
        // {2, 3} or {5, 5} fails.
        std::vector<std::uint32_t> found;
        for (const BoxTrigger* box : FindAll<BoxTrigger>())
            if (box->object->Name().starts_with("Hero_v2"))
                for (const ItemPtr& item : box->items())
                    if (item && item->ID() == what)
                        found.push_back(item->currentStackSize);
        return found;
    }
    static std::string Bag() {
        // Saving comes first because the string is read from the store, which may be behind the
        // inventory in play.
        Device::Save();
        return PlayerPrefsExtend::GetString("Collection_Inventory");
    }
    void EnterAndLeave(const std::string& name) {
        SCOPED_TRACE(name);
        TravelTo("Home", Travel::Walk); // no tank holds enough for the whole map
        TravelState::Instance->SaveTravelTransport(Transport::Moto, "Box");
        TravelState::Instance->ChangeFuel(Transport::Moto, 100);
        TravelTo(name, Travel::Drive);
        // Taken on arrival, after the journey, so the comparisons cover just the entering and the
        // leaving.
        const std::string bag = Bag();
        const auto* way = CurrentLocation::Instance->Place()->Entrance();
        // Scene and difficulty are copied now: way points into the map, which is gone once the
        // place has loaded.
        const std::string scene = way->nameLocation;
        const DifficultyType difficulty = way->difficulty;
        FindFirst<EnterCurrentLocation>()->LevelEnter();
        ASSERT_TRUE(Reaches(scene));
        EXPECT_EQ(TravelState::Instance->difficulty, difficulty);
        EXPECT_EQ(Bag(), bag);
        const auto exits = FindAll<LocationExit>();
        const auto out = std::ranges::find(exits, "Locations", &LocationExit::SceneNameTo);
        ASSERT_NE(out, exits.end());
        (*out)->ExitFromLocation();
        ASSERT_TRUE(Reaches("Locations"));
        EXPECT_EQ(Bag(), bag);
        EXPECT_EQ(CurrentLocation::Instance->Place()->nameID, name);
    }
};

} // namespace

TEST_F(WorldMap, EveryPlaceIsEnteredAndLeftWithTheSameBag) {
    for (const ItemName item :
         {ItemName::Resources_PineLogs, ItemName::Food_Berries, ItemName::Weapons_StoneAxe})
        InventoryManager::AddItem(NewItem(item, 1));
    EXPECT_NE(Bag(), "");
    // Names are kept instead of pointers, as each round leaves the map and loads it anew.
    std::vector<std::string> names;
    for (const auto* place : FindAll<FindWayToLocation>()) // those that always stand there
        if (place->Entrance())
            names.push_back(place->nameID);
    ASSERT_FALSE(names.empty());
    for (const std::string& name : names)
        EnterAndLeave(name);
    for (const EventKind kind : {kHumanitarianAid, kPlaneCrash, kCarAccident, kVendor}) {
        EventCalendar::EndPauses(-1); // it may have come by chance before, and be about to go
        kEventPlaces[kind].Forget();
        kNextEvent.Set(kind);
        OpenMap();
        ASSERT_TRUE(FindObjectAt(std::string("LocationParentsWrapper/") + kEventPlaces[kind].name)->Active());
        EnterAndLeave(kEventPlaces[kind].name);
    }
}

TEST_F(WorldMap, WhatOpensByItselfNeverLiesOverAnother) {
    // Gives the names of the shown windows that have a MenuExit, each followed by a space.
    // Comparing the whole string with one name thus fails too when a second window is open beside
    // the first.
    const auto open = [] {
        std::string names;
        for (const Panel* window : FindAll<Panel>())
            if (window->shown && window->object->Get<MenuExit>())
                names += window->object->Name() + " ";
        return names;
    };
    EXPECT_EQ(open(), "Gift ");
    kNextEvent.Set(kCarAccident);
    OpenMap();
    EXPECT_EQ(open(), "News ") << "he has had today's gift";

    // A day later two windows are due at once, the gift and Bob's threat. The gift has to come
    // first and the threat to wait until it is closed.
    TrustedClock::Advance(86400);
    kNairborRoda.Set("Bob");
    RaidThreat::Provoke("Bob");
    OpenMap();
    EXPECT_EQ(open(), "Gift ");
    auto& gift = *FindFirst<DailyRewardPopup>();
    // The reward takes two calls: after the first the window stays and shows what he got, the
    // second closes it and lets the next one in.
    gift.OnTakeReward();
    Play(0.1f);
    EXPECT_EQ(open(), "Gift ") << "he sees what he has got";
    gift.OnTakeReward();
    Play(0.1f);
    EXPECT_EQ(open(), "Threat ");
    FindFirst<ThreatOfAttack>()->window->Hide();
    TrustedClock::Advance(86400);
    // The map is not loaded again here, so the change of day has to be noticed while it runs; a
    // little over a minute is granted for that.
    Play(61);
    EXPECT_EQ(open(), "Gift ") << "he has stayed on the map past midnight";
    EXPECT_TRUE(gift.mainWindow->Active());

    TrustedClock::Advance(86400); // leaving in between keeps no window back
    OpenMap();
    EXPECT_EQ(open(), "Gift ");
}

TEST_F(WorldMap, NewsWaitsUntilHeHasSeenHisGift) {
    const auto told = [] { return MapStatus::Instance->message->text; };
    News::Urgent("Fire!");
    Play(0.1f);
    EXPECT_NE(told(), "Fire!");
    // Closing one window can let the next one open, so they are closed in five rounds with some
    // play between them.
    for (int i = 0; i < 5; ++i) { // others may open after it
        for (Panel* window : FindAll<Panel>())
            if (window->shown && window->object->Get<MenuExit>())
                window->Hide();
        Play(0.1f);
    }
    EXPECT_EQ(told(), "Fire!");
    News::Meanwhile("A horde was there");
    News::Meanwhile("The camp is gone");
    // The texts share one line and follow in the order they were sent. 9.5 seconds are enough for
    // the urgent one to give way to the first, ten more for the second.
    Play(9.5f);
    EXPECT_EQ(told(), "A horde was there") << "each in its turn";
    Play(10);
    EXPECT_EQ(told(), "The camp is gone");
}

TEST_F(WorldMap, TheGiftSaysWhenADayWasMissedAndWhichIsTheLast) {
    const auto says = [&](double days) {
        // A jump of one day is the next gift in the row, a longer one leaves days out. Opening the
        // map counts as a visit; no reward is taken here.
        TrustedClock::Advance(days * 86400);
        OpenMap();
        return FindFirst<DailyRewardPopup>()->about->text;
    };
    const std::string usual = says(1), missed = says(2);
    EXPECT_NE(missed, usual);
    // The missed day has begun the row again at day one, so the eight rounds are days two to nine,
    // and the next call reaches the tenth.
    for (int day = 2; day < 10; ++day)
        EXPECT_EQ(says(1), usual);
    const std::string last = says(1);
    EXPECT_NE(last, usual);
    EXPECT_NE(last, missed);
    EXPECT_EQ(says(3), usual) << "the ten were complete: nothing is lost";
}

// He dies at one place after the other, and only then fetches his things: each time the program has been
// killed in between.
TEST_F(WorldMap, WhereverHeDiedHisThingsWait) {
    const auto dieAt = [&](const std::string& name, std::uint32_t logs) {
        SCOPED_TRACE(name);
        Enter(name);
        InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, logs));
        DieAndGoHome();
        EXPECT_EQ(TravelState::Instance->CurrentNeighbor, "");
        EXPECT_EQ(InventoryManager::GetItemCount(ItemName::Resources_PineLogs), 0u);
        Restart();
    };
    const auto fetchAt = [&](const std::string& name, std::uint32_t logs) {
        SCOPED_TRACE(name);
        EXPECT_TRUE(FindWayToLocation::Find(name)->card->object->FindBelow("Lost")->ActiveSelf());
        Enter(name);
        EXPECT_EQ(OnHisBody(ItemName::Resources_PineLogs), std::vector{logs});
        Restart();
    };
    std::vector<std::string> names;
    for (const auto* place : FindAll<FindWayToLocation>())
        if (place->Entrance())
            names.push_back(place->nameID);
    ASSERT_FALSE(names.empty());
    // Each place gets its own number of logs, the first one, the third three, so a body that
    // turned up at the wrong place would be noticed.
    for (std::uint32_t i = 0; i < names.size(); ++i)
        dieAt(names[i], i + 1);
    for (std::uint32_t i = 0; i < names.size(); ++i)
        fetchAt(names[i], i + 1);
    for (const EventKind kind : {kHumanitarianAid, kPlaneCrash, kCarAccident, kVendor}) {
        EventCalendar::EndPauses(-1);
        kEventPlaces[kind].Forget(); // it may have come by chance, and be about to go
        kNextEvent.Set(kind);
        OpenMap();
        ASSERT_TRUE(kEventPlaces[kind].OnMap());
        // An event leaves the map after a time, so his things there are fetched at once, not after
        // a round of all the places as above.
        dieAt(kEventPlaces[kind].name, 5);
        fetchAt(kEventPlaces[kind].name, 5);
    }
}

TEST_F(WorldMap, APlaceIsNewAgainThoughHisThingsLieThere) {
    const auto stands = [] { return FindAll<ResourceNode>().size() + FindTagged("Enemy").size(); };
    for (const char* name : {"Pinery", "TentTown"}) {
        SCOPED_TRACE(name);
        Enter(name);
        const std::size_t all = stands();
        // The place is emptied down to its boxes. If it were later restored as he left it, the
        // count would be far from the first.
        for (const char* tag : {"Enemy", "Resource"})
            for (Object* thing : FindTagged(tag))
                if (!thing->Get<BoxTrigger>())
                    DestroyNow(thing);
        InventoryManager::AddItem(NewItem(ItemName::Food_Berries, 2));
        DieAndGoHome();
        // Copies of both records as they were after his death. The first round changes the store,
        // and the second needs them to rebuild the older form.
        const std::string slot = PlayerPrefsExtend::GetString("LocationDynDataSave"),
                          town = PlayerPrefsExtend::GetString("LocationSaveTentTown");
        for (const bool olderGame : {false, true}) {
            Restart();
            TrustedClock::Advance(86400);
            OpenMap();
            if (olderGame) { // it kept the whole place for the sake of his things
                PlayerPrefsExtend::SetString("LocationSaveLevel02Easy", slot);
                PlayerPrefsExtend::SetString("LocationDynDataSave", "");
                PlayerPrefsExtend::SetString("nameDynLocation", "");
                PlayerPrefsExtend::SetString("LocationSaveTentTown", town);
                PlayerPrefsExtend::DeleteKey("LocationSaveTentTownLasting");
                PlayerPrefsExtend::DeleteKey("TentTownLocationReloadTime");
                PlayerPrefsExtend::DeleteKey("KeptPlacesRenewed");
                OpenMap();
            }
            Enter(name);
            EXPECT_NEAR(static_cast<double>(stands()), static_cast<double>(all), 15) << "some come by chance";
            EXPECT_EQ(OnHisBody(ItemName::Food_Berries), std::vector{2u});
        }
        Restart();
    }
}

TEST_F(WorldMap, WhatHeRepairedLastsAndDoorsStayOpenForHisThings) {
    const auto downstairs = [this] {
        Enter("Large military bunker");
        const auto exits = FindAll<LocationExit>();
        (*std::ranges::find(exits, "bunker_01_floor1", &LocationExit::SceneNameTo))->ExitFromLocation();
        ASSERT_TRUE(Reaches("bunker_01_floor1"));
    };
    // Mechanisms are found by their unique name, not by the object's. A missing one throws, so a
    // wrong name ends the test instead of yielding a null reference.
    const auto mechanism = [](const std::string& name) -> IMechanism& {
        for (const char* tag : {"Resource", "DoorOpen"})
            for (const Object* thing : FindTagged(tag))
                if (auto* found = thing->Get<IMechanism>(); found && found->UniqueName() == name)
                    return *found;
        throw std::runtime_error(name);
    };
    // The first round leaves the floor with nothing on his body, the second with berries on it.
    // What must last in both cases can thus be told from what lasts for the sake of his things.
    for (const bool hasThings : {false, true}) {
        SCOPED_TRACE(hasThings);
        downstairs();
        // Broken on the first visit; on the second the repair of the round before must have held
        // although his body had nothing on it. The gate below is expected closed both times, so
        // its opening was forgotten after the first round.
        EXPECT_EQ(mechanism("Bunker armour 1").IsBroken(), !hasThings);
        EXPECT_FALSE(mechanism("StoreGate").IsOpen());
        auto& bench = dynamic_cast<CraftObject&>(mechanism("Bunker armour 1"));
        bench.Repaired();
        bench.object->Get<CraftingLayout>()->Materials().AddItem(NewItem(ItemName::Resources_Leather));
        dynamic_cast<DoorObject&>(mechanism("StoreGate")).OpenDoor();
        if (hasThings)
            InventoryManager::AddItem(NewItem(ItemName::Food_Berries, 2));
        DieAndGoHome();
        Restart();
        TrustedClock::Advance(86400);
        OpenMap();
    }
    // Third visit, after a death with berries: now the gate is still open, so that he can get to
    // them.
    downstairs();
    EXPECT_FALSE(mechanism("Bunker armour 1").IsBroken());
    EXPECT_TRUE(mechanism("StoreGate").IsOpen());
    EXPECT_EQ(OnHisBody(ItemName::Food_Berries), std::vector{2u});
    Restart();
    // Without this record the repair has to be concluded from the bench's contents, the leather
    // put in above.
    PlayerPrefsExtend::DeleteKey("LocationSavebunker_01_floor1Lasting"); // earlier versions kept nothing
    downstairs();
    EXPECT_FALSE(mechanism("Bunker armour 1").IsBroken()) << "his leather lies in it";
}

// The game was closed while the yard was loading: he stood in the next bunker's hut, behind its locked door.
TEST_F(WorldMap, WhoLastCameUpFromABunkerEntersTheNextPlaceFromOutside) {
    const auto leaveFor = [](const char* scene) {
        const auto exits = FindAll<LocationExit>();
        (*std::ranges::find(exits, scene, &LocationExit::SceneNameTo))->ExitFromLocation();
    };
    Enter("Radar stations Center");
    leaveFor("CKS_floor1");
    ASSERT_TRUE(Reaches("CKS_floor1"));
    leaveFor("CKS");
    // Too short for the yard to finish loading, and Quit then closes the game in the middle of it.
    // Waiting with Reaches here would lose the case that is tested.
    Play(0.1f);
    world->Quit();
    Restart();
    Enter("Large military bunker");
    const auto exits = FindAll<LocationExit>();
    const auto out = std::ranges::find(exits, "Locations", &LocationExit::SceneNameTo);
    // The exit's own position need not be walkable, so the nearest ground within 2 of it is the
    // goal. A complete path there proves that he is not shut in.
    const auto ground = NearestWalkable((*out)->object->transform.Position(), 2);
    ASSERT_TRUE(ground);
    EXPECT_EQ(FindPath(TheHero::object->transform.Position(), *ground).status, PathStatus::Complete);
}

TEST_F(WorldMap, WhatLayAtAPlaceThatIsGoneComesByMail) {
    EventCalendar::EndPauses(-1);
    kNextEvent.Set(kPlaneCrash);
    OpenMap();
    Enter(kEventPlaces[kPlaneCrash].name);
    InventoryManager::AddItem(NewItem(ItemName::Food_Berries, 2));
    DieAndGoHome();
    // Counted before the map opens again, as other mails may lie there already. On the first
    // opening the crash is still there and nothing may be sent yet.
    const int mails = Mails::Count();
    OpenMap();
    EXPECT_TRUE(kEventPlaces[kPlaneCrash].OnMap());
    EXPECT_EQ(Mails::Count(), mails);
    TrustedClock::Advance(3000);
    OpenMap();
    EXPECT_FALSE(kEventPlaces[kPlaneCrash].OnMap());
    ASSERT_GT(Mails::Count(), mails);
    // Summed over the whole mailbox, so the two berries may come in one mail or in two, but not
    // twice over.
    int berries = 0;
    for (int i = 0; i < Mails::Count(); ++i)
        if (Mails::At(i).item == ItemName::Food_Berries)
            berries += Mails::At(i).number;
    EXPECT_EQ(berries, 2);
    EXPECT_FALSE(FindWayToLocation::Find(kEventPlaces[kPlaneCrash].name)->HeroLiesHere());
}

// From the story's first trip to the adventurer's first reward, all of it run, and home to unload in between.
TEST_F(WorldMap, AFullTankLastsForTheFirstEveningOfTheStory) {
    const auto& events = *FindFirst<InstantiateLocations>();
    const auto spotOf = [](const FindWayToLocation& place) {
        return place.object->transform.LocalPosition();
    };
    std::vector<Vec3> places;
    for (const auto* place : FindAll<FindWayToLocation>())
        places.push_back(spotOf(*place));
    const auto at = [&](const char* name) { return spotOf(*FindWayToLocation::Find(name)); };
    const auto drop = [&] {
        return *FreeSpot({events.MinX, events.MinY}, {events.MaxX, events.MaxY}, places, events.closed);
    };
    const auto errand = [&] {
        const auto& rows = QuestTables::Get().adventurer;
        int number = 0;
        // Draws until a row is neither locked nor of the static type. At least one such row must
        // exist, or the loop would not end.
        do
            number = Random::Int(0, static_cast<int>(rows.size()));
        while (rows[static_cast<std::size_t>(number)].locked ||
               rows[static_cast<std::size_t>(number)].type == QuestType::Static);
        return spotOf(*PlaceOnMap(Errand(number, true).location));
    };
    // A fixed seed gives the same 300 evenings on each run, so the average cannot fail by chance.
    Random::Seed(1);
    constexpr int evenings = 300;
    int energy = 0;
    for (int i = 0; i < evenings; ++i) {
        const Vec3 home = at("Home"), cliffs = at("FarCliffs"), adventurer = at("Adventurer");
        Vec3 stands = home;
        // Eleven legs. exchange hands back the point he stood on and puts the next in its place,
        // so each leg begins where the last ended. The list is evaluated from left to right, which
        // keeps the draws in the same order.
        for (const Vec3 next : {cliffs, home, cliffs, drop(), home, at("Pinery"), drop(), home, adventurer,
                                errand(), adventurer})
            energy += FindWayToLocation::Find("Home")->FareFrom(std::exchange(stands, next), next).energy;
    }
    // Whole numbers are divided: a sum of 26999 gives 89 and passes, 27000 gives 90 and fails.
    EXPECT_LT(energy / evenings, 90) << "some draws lie farther than others";
}

TEST_F(WorldMap, TheFrameRateOfAWoodEndsThere) {
    const int before = rt::Screen::FrameCap();
    Start("Level02");
    EXPECT_EQ(rt::Screen::FrameCap(), 30);
    rt::LoadScene("Locations");
    Play(0.2f);
    EXPECT_EQ(rt::Screen::FrameCap(), before);
    // Asked as well because a cap of 30 from the start would pass the comparison above.
    EXPECT_EQ(before, 60);
}

TEST_F(WorldMap, TheMarkStandsWhereTheHeroWas) {
    // The order of the values counts: those after IsKilled are the ends in which he dies.
    enum class End { Leaves, IsKilled, WokenByDrone, WakesAtHome, DiesAndIsKilled }; // killed: the program
    for (const auto& [end, place] : {std::pair{End::Leaves, "Pinery"},
                                     {End::IsKilled, "Pinery"},
                                     {End::WokenByDrone, "Pinery"},
                                     {End::WakesAtHome, "Home"},
                                     {End::DiesAndIsKilled, "Home"}}) {
        SCOPED_TRACE(static_cast<int>(end));
        TravelTo("Pinery", Travel::Walk);
        FindFirst<EnterCurrentLocation>()->LevelEnter();
        ASSERT_TRUE(Reaches("Level02"));
        auto& hero = *PlayerMainCharacterController::Instance;
        if (end > End::IsKilled)
            hero.Die();
        if (end == End::WokenByDrone)
            hero.Reanimate();
        if (end == End::WakesAtHome) {
            AfterDeath::GoHome();
            ASSERT_TRUE(Reaches("Level01"));
        }
        if (end == End::IsKilled || end == End::DiesAndIsKilled) {
            // Asked while the old world still stands, as it tells in which scene the program would
            // go on.
            const std::string next = SceneOfNextStart();
            world.reset();
            device.Restart();
            SetUp();
            // When the program would go on inside a place, that step is made up for here, since
            // SetUp starts on the map.
            if (next != "Locations") {
                MoveHero(SceneToEnter{next}); // as the menu does
                OpenMap();
            }
        } else {
            const auto exits = FindAll<LocationExit>();
            (*std::ranges::find(exits, "Locations", &LocationExit::SceneNameTo))->ExitFromLocation();
            ASSERT_TRUE(Reaches("Locations"));
        }
        EXPECT_EQ(CurrentLocation::Instance->Place()->nameID, place);
        EXPECT_EQ(kLocName.Get(), place);
    }
}

TEST_F(WorldMap, ThroughThePortalHeComesHomeAsOverTheMap) {
    TravelState::Instance->SaveTravelTransport(Transport::Moto, "Box");
    TravelState::Instance->ChangeFuel(Transport::Moto, 100);
    TravelTo("Suburbs", Travel::Drive);
    FindFirst<EnterCurrentLocation>()->LevelEnter();
    ASSERT_TRUE(Reaches("Taun_City"));
    // A raid is begun and a day goes by while he is away, so coming home has something to settle:
    // the threat ends, the transport is given up and the time at home is stamped anew.
    RaidThreat::Begin();
    TrustedClock::Advance(86400);
    const auto exits = FindAll<LocationExit>(true);
    (*std::ranges::find(exits, "Level01", &LocationExit::SceneNameTo))->ExitFromLocation();
    ASSERT_TRUE(Reaches("Level01"));
    EXPECT_FALSE(RaidThreat::Pending());
    EXPECT_EQ(TravelState::Instance->travelTransport, Transport::None);
    EXPECT_EQ(GameDates::SecondsSince(kTimeAtHome.key), 0);
    OpenMap();
    EXPECT_EQ(CurrentLocation::Instance->Place()->nameID, "Home");
}

TEST_F(WorldMap, ThePlayerIsToldTheWaysThereAndWhyHeCannotTakeThem) {
    TravelPopup& popup = *TravelPopup::Instance;
    const auto tap = [&](const char* place) {
        FindWayToLocation::Find(place)->card->Press();
        Play(0.3f);
    };
    std::string told;
    // The listener refers to a local variable, so it is taken off again below, while that still
    // exists.
    const int heard = InventoryNoticeMessage::Shown.Add([&](const auto& notice) { told = notice.message(); });
    tap("Home");
    EXPECT_FALSE(popup.window->shown) << "he is there";
    EXPECT_EQ(told, "You are here already. Press \"Enter\" to go in");
    const ItemPtr water = NewItem(ItemName::Food_Water);
    ASSERT_TRUE(InventoryManager::AddItem(water));
    EXPECT_FALSE(DropIntoWorld(*water, {640, 360})) << "there is no land to find it on again";
    EXPECT_EQ(told, "It can't be laid down here");
    InventoryNoticeMessage::Shown.Remove(heard);
    tap("Ghost Forest");
    EXPECT_TRUE(popup.window->shown);
    EXPECT_NE(popup.message->text, "");
    EXPECT_FALSE(popup.walk.button->object->ActiveSelf());
    popup.window->Hide();

    tap("FakeRaiders");
    EXPECT_NE(popup.message->text, "") << "nobody lets him in";
    popup.window->Hide();

    // Running to the Pinery costs 3, so with 2 he is just short. The button can still be pressed,
    // but it opens the offer to refill instead of sending him off.
    TravelState::Instance->SetEnergy(2);
    tap("Pinery");
    EXPECT_EQ(popup.message->text, "");
    EXPECT_EQ(popup.run.price->text, "-3");
    EXPECT_FALSE(popup.drive.button->object->ActiveSelf());
    popup.run.button->Click();
    EXPECT_TRUE(popup.replenish->shown);
    EXPECT_FALSE(Traveller::Instance->Way());
    // Refilling costs 15: 40 become 25. The second click comes before a frame has run and must not
    // charge again, which would leave 10.
    PlayerState::Instance->SaveGold(40);
    Play(0.3f);
    auto* rest = popup.replenish->object->FindPath("Frame/Ways/Energy/Gold")->Get<Button>();
    rest->Click();
    rest->Click();
    EXPECT_EQ(TravelState::Instance->EnergyInt(), 100);
    EXPECT_EQ(PlayerState::Instance->gold, 25) << "paid once";
    EXPECT_FALSE(popup.replenish->shown);
    tap("Pinery");
    popup.walk.button->Click();
    EXPECT_TRUE(Traveller::Instance->Way());
    EXPECT_FALSE(popup.window->shown);
}

TEST_F(WorldMap, HeReadsThatOwnersTakeRevengeBeforeHeProvokesThem) {
    const auto warned = [](const char* place) {
        TravelPopup::Instance->Show(*FindWayToLocation::Find(place));
        return TravelPopup::Instance->owners->Active();
    };
    for (const char* house : {"Grumpy Ed", "Lucky Joe", "Event"}) {
        EXPECT_TRUE(warned(house)) << house;
    }
    EXPECT_FALSE(warned("Pinery"));

    std::vector<std::string> told;
    const int id = News::Meanwhile.Add([&](const std::string& text) { told.push_back(text); });
    // The expected number of warnings per visit: one on the first, none on the second, as the hit
    // on the wall lies between them.
    for (const std::size_t times : {1, 0}) {
        told.clear();
        TravelTo("Grumpy Ed", Travel::Walk);
        FindFirst<EnterCurrentLocation>()->LevelEnter();
        ASSERT_TRUE(Reaches("Neighbor2"));
        EXPECT_EQ(std::ranges::count(told, Locale::TextOr("Danger/Owners", "")), times);
        AnothersWallObject::OnHit();
        OpenMap();
    }
    News::Meanwhile.Remove(id);
    EXPECT_FALSE(warned("Grumpy Ed")) << "they come whatever he does now";
    EXPECT_TRUE(warned("Lucky Joe"));
}

// The clear circles and the screen have to agree on where things are.
TEST_F(WorldMap, APointOfTheMapIsAPixelOnTheReferenceScreen) {
    for (const Vec2 size : {Vec2(960, 540), Vec2(1920, 1080), Vec2(2400, 1080), Vec2(1024, 768)}) {
        Screen::SetSize(int(size.x), int(size.y));
        world->Frame(0);
        // The canvas is laid out for 960 by 540 and scaled by the mean of both ratios. At 2400 by
        // 1080 that is (2.5 + 2) / 2 = 2.25, so 100 units are 225 pixels.
        const float scale = (size.x / 960 + size.y / 540) / 2;
        const Object& map = *FindObjectAt("MapCanvas/Map");
        const Vec2 from(Camera::Main()->WorldToScreen(map.transform.ToWorld({0, 0, 0})));
        const Vec2 to(Camera::Main()->WorldToScreen(map.transform.ToWorld({100, 50, 0})));
        EXPECT_NEAR(to.x - from.x, 100 * scale, 0.1f);
        EXPECT_NEAR(to.y - from.y, 50 * scale, 0.1f);
    }
    Screen::SetSize(1280, 720);
}

TEST_F(WorldMap, AFingerMovesItAndArrowsLeadBack) {
    FindFirst<DailyRewardPopup>()->window->Hide();
    const auto place = [] { return Vec2(FindObjectAt("MapCanvas/Map")->transform.LocalPosition()); };
    const auto drag = [&](Vec2 way) {
        const Vec2 from(640, 300);
        Input::FeedTouch(0, Input::Phase::Began, from);
        world->Frame(0.02f);
        // Ten steps rather than one jump, as a finger gives them; after the release the map is
        // expected to glide on in the same direction.
        for (int i = 1; i <= 10; ++i) {
            Input::FeedTouch(0, Input::Phase::Moved, from + way * (float(i) / 10));
            world->Frame(0.02f);
        }
        Input::FeedTouch(0, Input::Phase::Ended, from + way);
        world->Frame(0.02f);
    };
    const auto points = [](const char* arrow) {
        const auto* indicator = FindAll<OffScreenIndicator>(true)[0];
        for (const auto* other : FindAll<OffScreenIndicator>(true))
            if (other->object->Name() == arrow)
                indicator = other;
        return indicator->object->Active() && indicator->Points();
    };
    EXPECT_EQ(place(), Vec2(0));
    EXPECT_FALSE(points("HomeHelpIndicator"));
    // At 1280 by 720 a unit is 4/3 pixels, so 600 pixels move the map by some 450 units; the limit
    // of -400 below leaves some room.
    drag({-600, 0});
    const Vec2 left = place();
    EXPECT_LT(left.x, -400);
    Play(2);
    EXPECT_LT(place().x, left.x - 10) << "it glides on";
    EXPECT_TRUE(points("HomeHelpIndicator"));
    EXPECT_TRUE(points("PlayerHelpIndicator"));
    const auto middle = [](const char* arrow) {
        return FindObject(arrow)->Get<UiRect>()->OnScreen().Centre();
    };
    EXPECT_GT(glm::distance(middle("HomeHelpIndicator"), middle("PlayerHelpIndicator")), 40)
        << "he is at home, and each arrow takes taps";
    EXPECT_FALSE(points("VENDORHelpIndicator")) << "no trader is on the map";
    // Home is the map's zero point, and half the screen is 270 units high. Centred 200 above it,
    // home stands 70 above the lower edge and is seen; 235 leaves 35, which the panel covers.
    MapScroll::Instance->JumpTo({-300, 200, 0});
    Play(0.1f);
    EXPECT_FALSE(points("HomeHelpIndicator")) << "low on the screen it is seen as well";
    MapScroll::Instance->JumpTo({0, 235, 0});
    Play(0.1f);
    EXPECT_TRUE(points("HomeHelpIndicator")) << "it lies beneath the panel at the lower edge";
    // Eight drags would carry the map some 3600 units each way, so it has to stop at its limits on
    // both axes.
    for (int i = 0; i < 8; ++i)
        drag({-600, -600});
    Play(2);
    EXPECT_EQ(place(), Vec2(-1450, -950)) << "the end of the land";

    FindFirst<HelpArrowFind>()->BtnPressedInImage("Home");
    Play(1.2f);
    EXPECT_LT(glm::length(place()), 0.5f);
    EXPECT_FALSE(points("HomeHelpIndicator"));
}

TEST_F(WorldMap, AnArrowLeadsToWhereHisThingsLie) {
    const auto leadsTo = [] {
        const Object& arrow = *FindFirst<HelpArrowFind>()->object->FindPath("Lost things");
        const auto& target = arrow.Get<OffScreenIndicator>()->target;
        return target ? target->Name() : "";
    };
    EXPECT_EQ(leadsTo(), "");
    // A hand-made record of a body, of the kind a location stores: name, tag and type mark it as
    // the hero's, and it need not hold a single item.
    SaveObject body;
    body.name = "EnemyLoot\\Hero_v2";
    body.tag = "Resource";
    body.typeObject = SaveObject::Loot;
    body.itemsJson = "{}";
    for (const char* place : {"LocationSaveLevel01", "LocationSaveLevel03Hard"})
        PlayerPrefsExtend::SetString(place, WriteLocation({body}));
    OpenMap();
    EXPECT_EQ(leadsTo(), "DeepRavine") << "home has an arrow of its own";
}

TEST_F(WorldMap, ArrowsStandInTheOrderOfTheirGoals) {
    FindFirst<DailyRewardPopup>()->window->Hide();
    // Ordered by the height of the goal, so walking through it later goes from the lowest to the
    // highest.
    std::map<float, const UiRect*> byGoal;
    // The heights become 20, -34, 57.8 and -98.26, so the arrows receive their goals in another
    // order than the one they have to stand in.
    float height = 20;
    for (const auto& arrow : FindFirst<HelpArrowFind>()->arrows) {
        if (arrow->object->Name() == "PlayerHelpIndicator" || byGoal.size() == 4)
            continue;
        Object& goal = Create("Goal", FindObjectAt("MapCanvas/Map"));
        goal.transform.SetLocalPosition({3000, height, 0});
        arrow->target = &goal;
        byGoal[height] = arrow->object->Get<UiRect>();
        height *= -1.7f; // now above, now below the middle
    }
    Play(0.1f);
    float last = -1e6f;
    for (const auto& [y, arrow] : byGoal) {
        // Each arrow must stand more than 40 above the one before, which checks the order and the
        // gap at once.
        EXPECT_GT(arrow->position.y, last + 40) << y;
        last = arrow->position.y;
    }
}

TEST_F(WorldMap, NoArrowCoversWhatIsToBeRead) {
    const std::vector<FindWayToLocation*> places = FindAll<FindWayToLocation>();
    std::size_t next = 0;
    // Up to three arrows without a target are given places, so that more of them point at once
    // than on a quiet map.
    for (auto* arrow : FindAll<OffScreenIndicator>(true))
        if (!arrow->target && next < 3) // more seldom come at once
            arrow->target = places.at(next++)->object;
    int pointing = 0;
    for (float x = -1200; x <= 1200; x += 170)
        for (float y = -700; y <= 700; y += 190) {
            MapScroll::Instance->JumpTo({x, y, 0});
            Play(0.1f);
            std::vector<Area> words;
            for (const char* tag : {"MapName", "HordeClock"})
                for (const Object* one : FindTagged(tag))
                    words.push_back(one->Get<UiRect>()->OnScreen());
            for (const auto* arrow : FindAll<OffScreenIndicator>()) {
                if (!arrow->Points())
                    continue;
                ++pointing;
                // Judged by the arrow's middle: its corner may touch a name, its centre may not.
                const Vec2 at = arrow->object->Get<UiRect>()->OnScreen().Centre();
                EXPECT_TRUE(std::ranges::none_of(words, [at](const Area& one) { return one.Contains(at); }))
                    << arrow->object->Name() << " with the map at " << x << ", " << y;
            }
        }
    EXPECT_GT(pointing, 100);
}

// He taps its roof, and had the arrow to an event somewhere else.
TEST_F(WorldMap, APlaceUnderTheFingerComesBeforeAnArrow) {
    FindFirst<DailyRewardPopup>()->window->Hide();
    auto& arrows = *FindFirst<HelpArrowFind>();
    for (const auto& arrow : arrows.arrows) // many events at once, all in the north
        if (!arrow->target)
            arrow->target = FindWayToLocation::Find("Ghost Forest")->object;
    Play(0.5f);
    int seen = 0;
    for (float x = -600; x <= 600; x += 60)
        for (float y = -300; y <= 300; y += 60) {
            MapScroll::Instance->JumpTo({x, y, 0});
            Play(0.1f);
            for (const auto* card : FindAll<LocationNameTransformUI>()) {
                const Vec2 roof = card->object->Get<UiRect>()->OnScreen().Centre();
                // The widgets at this point, the topmost first, which is the one that gets the
                // tap. A card that is not among them is off the screen or otherwise out of reach
                // and is passed over.
                const auto under = WidgetsUnder(roof);
                if (std::ranges::find(under, card->object) == under.end())
                    continue;
                ++seen;
                EXPECT_FALSE(under.front()->GetInParents<OffScreenIndicator>())
                    << card->place->nameID << " with the map at " << x << ", " << y;
            }
        }
    EXPECT_GT(seen, 100);
}

TEST_F(WorldMap, HeEatsThereAndReadsHowHeIsFed) {
    InventoryManager::AddItem(NewItem(ItemName::Food_Conserved, 2));
    PlayerState::Instance->SaveHunger(40);
    FindFirst<DailyRewardPopup>()->window->Hide();
    Play(0.5f);
    std::string told;
    InventoryNoticeMessage::Shown.Add(*MapStatus::Instance,
                                      [&](const auto& notice) { told = notice.message(); });
    const auto tap = [&](const Object& widget) {
        Tap(widget.Get<UiRect>()->OnScreen().Centre());
        Play(0.5f);
    };
    tap(*MapStatus::Instance->object->FindPath("OpenBag"));
    const InventoryWindow& bag = *InventoryWindow::Instance;
    const auto slots = bag.object->GetAllInChildren<ItemCollectionSlot>();
    const auto tin = std::ranges::find_if(slots, [](const ItemCollectionSlot* slot) {
        return slot->item() && slot->item()->ID() == ItemName::Food_Conserved;
    });
    ASSERT_NE(tin, slots.end());
    // The first tap selects the tin, the second, on the button, eats one: 40 and 32 make 72, and
    // one of the two tins is left.
    tap(*(*tin)->object);
    tap(*bag.chooseButton->object);
    EXPECT_EQ(PlayerState::Instance->hunger, 72);
    EXPECT_EQ(InventoryManager::GetItemCount(ItemName::Food_Conserved), 1u);
    EXPECT_EQ(told, "Food 72, Water 100");
}

TEST_F(WorldMap, WhatTheHordesClockMeansIsToldOnceHeCanReadIt) {
    // Longer than the hint needs when it is in view, so its not being done shows that covered time
    // does not count.
    Play(40);
    EXPECT_FALSE(Hints::Done(Hint::Horde)) << "today's gift lies over it";
    FindFirst<DailyRewardPopup>()->window->Hide();
    Play(0.5f);
    MapStatus::Instance->object->FindPath("OpenCrafting")->Get<Button>()->Click();
    Play(40);
    EXPECT_FALSE(Hints::Done(Hint::Horde)) << "so does what he opens himself";
    MenuExit::CloseAll();
    // The count starts once nothing lies over the clock: after 28 seconds the hint is still up,
    // after 31 it is done.
    Play(28);
    EXPECT_TRUE(FindObject("Target")->FindPath("Horde")->Active());
    Play(3);
    EXPECT_TRUE(Hints::Done(Hint::Horde));
}

TEST_F(WorldMap, WhereverItIsDraggedNoTextLiesHalfBeneathAPanel) {
    FindFirst<DailyRewardPopup>()->window->Hide();
    Play(0.2f);
    const Object& hint = *FindObject("Target")->FindPath("Horde");
    Object& map = *FindObjectAt("MapCanvas/Map");
    const auto isSeen = [](const Object& text) {
        // An object can be active and still unseen, when a group on it or on one of its parents
        // has faded to zero.
        for (const Object* one = &text; one; one = one->Parent())
            if (const auto* group = one->Get<CanvasGroup>(); group && group->alpha == 0)
                return false;
        return text.Active();
    };
    int seen = 0, turned = 0;
    for (const Vec2 way : {Vec2(0), Vec2(330, -60), Vec2(-150, -205), Vec2(-200, 190), Vec2(-30, 95)}) {
        map.transform.SetLocalPosition(Vec3(way, 0));
        Play(0.1f);
        std::vector<const Object*> texts{&hint};
        for (const Object* name : FindTagged("MapName"))
            texts.push_back(name);
        for (const Object* text : texts) {
            if (!isSeen(*text))
                continue;
            ++seen;
            const Area own = text->Get<UiRect>()->OnScreen();
            for (const Object* panel : FindTagged("MapPanel"))
                EXPECT_FALSE(own.Meets(panel->Get<UiRect>()->OnScreen()))
                    << text->Name() << " beneath " << panel->Name() << " at " << way.x << " " << way.y;
        }
        // (46, -46) is the hint's usual place; another position means that it has moved to keep
        // clear. It counts while seen.
        turned += isSeen(hint) && hint.Get<UiRect>()->position != Vec2(46, -46);
    }
    EXPECT_GT(seen, 8);
    EXPECT_GT(turned, 0) << "the hint goes to another side of the clock";

    const std::string left = FindObject("Target")->FindPath("Time")->Get<Text>()->text;
    EXPECT_EQ(std::ranges::count(FindAll<Text>(), left, [](const Text* one) { return one->text; }), 1)
        << "the horde's time stands there once";
}

TEST_F(WorldMap, WhatComesWhileHeLooksIsSeenAndWhatGoesSellsNoWay) {
    FindFirst<InstantiateLocations>()->InstantHideLocation(kVendor); // the story has sent for him
    Play(0.1f);
    const FindWayToLocation& place = *FindWayToLocation::Find("VENDOR");
    const auto& fog = *FindFirst<FogOfWarPE2D>();
    // The scroll is taken off because the fog keeps its clear circles in coordinates that do not
    // move with the map.
    const Vec3 at = place.object->transform.Position() - fog.Scrolled();
    EXPECT_TRUE(std::ranges::any_of(fog.Points(), [at](const FogOfWarPE2D::Point& clear) {
        return glm::distance(clear.pos, at) < clear.radius;
    }));
    TravelPopup& popup = *TravelPopup::Instance;
    place.card->Press();
    Play(0.3f);
    EXPECT_TRUE(popup.walk.button->object->Active());
    // His time runs out while the popup for his place is open, so the offer must be withdrawn
    // there and then.
    TimerDestroyLocations::SetLeft(kEventPlaces[kVendor], 0);
    Play(0.1f);
    ASSERT_FALSE(place.object->Active());
    EXPECT_FALSE(popup.walk.button->object->Active());
    EXPECT_EQ(popup.message->text, Locale::TextOr("Travel/Gone", ""));
    // Called past the hidden button, as a press already under way would: the start itself has to
    // refuse too.
    popup.RunLineStart(); // his finger was on it
    EXPECT_FALSE(Traveller::Instance->Way());
}

TEST_F(WorldMap, NewsIsReadAlsoByWhoCraftsOnHisWay) {
    FindFirst<DailyRewardPopup>()->window->Hide();
    Play(0.5f);
    MapStatus::Instance->object->FindPath("OpenCrafting")->Get<Button>()->Click();
    Play(0.5f);
    const std::string news = "A horde has been at your home!";
    // Sent before the two urgent ones but shown after: the last urgent text replaces the earlier,
    // and the news waits its turn until that has been read.
    News::Meanwhile(news);
    for (const char* made : {"Small box", "Campfire"}) // each says that it waits for his home
        News::Urgent(made);
    Play(1);
    EXPECT_EQ(MapStatus::Instance->message->text, "") << "the window hides it";
    MenuExit::CloseAll();
    Play(0.5f);
    EXPECT_EQ(MapStatus::Instance->message->text, "Campfire");
    Play(10);
    EXPECT_EQ(MapStatus::Instance->message->text, news) << "not after each piece that he has made";
}

TEST_F(WorldMap, NewsKeepsClearOfAnOpenWindow) {
    FindFirst<DailyRewardPopup>()->window->Hide();
    Play(0.5f);
    News::Urgent("A horde has been at your home!");
    Play(0.5f);
    const Area told = MapStatus::Instance->message->object->Parent()->Get<UiRect>()->OnScreen();
    for (const Object* panel : FindTagged("MapPanel"))
        EXPECT_FALSE(told.Meets(panel->Get<UiRect>()->OnScreen())) << panel->Name();
    // For each window: the button that opens it, its name for the message, and a child by which
    // the shown panel is recognised.
    for (const auto& [opens, window, button] : {std::array{"OpenBag", "Bag", "Frame/Sort"},
                                                {"OpenCrafting", "CraftingStandardWindow", "Frame/Forget"},
                                                {"OpenQuests", "QuestList", "Frame/Tabs/Tasks"}}) {
        InventoryManager::langDatabase().craftingFailed.Show({"A"}); // he opens it while he reads
        MapStatus::Instance->object->FindPath(opens)->Get<Button>()->Click();
        Play(0.5f);
        const Object *news = NoticeWindow::Instance->window->object, *frame = nullptr;
        for (const Panel* panel : FindAll<Panel>())
            if (panel->shown && panel->object->FindPath(button))
                frame = panel->object->FindPath("Frame");
        ASSERT_TRUE(NoticeWindow::Instance->window->shown && frame) << window;
        const Area own = frame->Get<UiRect>()->OnScreen();
        EXPECT_FALSE(own.Meets(news->Get<UiRect>()->OnScreen())) << window;
        Play(6);
        for (Panel* panel : FindAll<Panel>())
            if (panel->shown && panel->object->FindPath(button))
                panel->Hide();
        Play(0.5f);
    }
}

TEST_F(WorldMap, NobodyWalksThere) {
    // The hero's object outlasts the change of scene, so the same reference serves on the map and
    // at home.
    const Object& hero = *TheHero::object;
    const Vec3 place = hero.transform.Position();
    Input::FeedKey("W", true);
    Play(0.5f);
    Input::FeedKey("W", false);
    Input::FeedTouch(0, Input::Phase::Began, {300, 300});
    Play(0.1f);
    Input::FeedTouch(0, Input::Phase::Ended, {300, 300});
    Play(0.5f);
    EXPECT_EQ(hero.transform.Position(), place);
    EXPECT_EQ(hero.Get<BaseMovementController>()->State, CharacterState::Idle);
    // Used on the map and again in the scene between map and home, where he has nothing at hand
    // either.
    const auto useAll = [this] {
        for (const char* key : {"Z", "Space"}) {
            Input::FeedKey(key, true);
            Play(0.1f);
            Input::FeedKey(key, false);
        }
        Tap({430, 570});
    };
    useAll();
    FindFirst<EnterCurrentLocation>()->LevelEnter();
    ASSERT_TRUE(Reaches("IntermediateScene"));
    useAll();
    EXPECT_FALSE(device.Logged("a missing")) << "nothing to strike or use, neither there nor on the way";
    ASSERT_TRUE(Reaches("Level01"));
    Play(2); // he picks up his radio
    Input::FeedKey("W", true);
    Play(0.5f);
    Input::FeedKey("W", false);
    EXPECT_EQ(hero.Get<BaseMovementController>()->State, CharacterState::Moving) << "back on his feet";
}
