// Offended raiders, from the map to the hero's home, as it ships.
#include "app/at_home.hpp"
#include "building/building_assistant.hpp"
#include "building/raid/location_raider_manager.hpp"
#include "building/raid/raider_character_controller.hpp"
#include "building/raid/raider_movement_controller.hpp"
#include "characters/damage_info.hpp"
#include "core/attacked_while_away.hpp"
#include "core/game_dates.hpp"
#include "core/item_names.hpp"
#include "core/move_hero.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "core/player_state.hpp"
#include "core/raid_countdown.hpp"
#include "core/raid_state.hpp"
#include "core/raider_status.hpp"
#include "core/transport.hpp"
#include "core/travel_state.hpp"
#include "crafting/transport_trigger.hpp"
#include "hero/after_death.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/attack_dialog.hpp"
#include "inventory/object_saver_loader.hpp"
#include "inventory/ui_window.hpp"
#include "items/item_storage.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/storage/files.hpp"
#include "store/not_enough_gold.hpp"
#include "store/store.hpp"
#include "worldmap/help_arrow_find.hpp"
#include "worldmap/threat/raiders_comming.hpp"

#include <set>

using namespace game;
using rt::Vec3;

namespace {

// Plays raids in the shipped scenes by writing the raiders' status and the time they set out, and
// by moving the trusted clock instead of waiting. SetOut must come before the scene is entered,
// which reads both; LetThemCome then needs the manager of the loaded home and ends with three
// raiders in it. FillBox, Stored and Listed count goods in saved containers and in the list of
// losses, so that what was taken can be held against what the player is told. The later tests deal
// with raiders at closed walls, break-ins during his absence and armed people at another house.
struct Raid : AtHome {
    // 3600 means that they left an hour ago; a negative number puts their start into the future.
    // It also sets the status to Offended, so a test that wants another must write it afterwards.
    static void SetOut(int secondsAgo) {
        kRaiderStatus.Set(RaiderStatus::Offended);
        GameDates::WriteTimestamp(kRaideriesIsComming.key, rt::TrustedClock::LocalNow().Plus(-secondsAgo));
    }
    // They leave him a minute, however late he came.
    void LetThemCome() {
        auto& raid = *LocationRaiderManager::Instance;
        EXPECT_EQ(Raiders(), 0);
        EXPECT_NEAR(raid.RaiderFloatSeconds, 60, 5);
        // The clock and the countdown are both brought to the end, so that they agree.
        rt::TrustedClock::Advance(raid.RaiderFloatSeconds);
        raid.RaiderFloatSeconds = 0;
        Play(1.5f);
        // A failure here ends only this helper; the test that called it goes on.
        ASSERT_EQ(Raiders(), 3);
    }
    static int Raiders() { return static_cast<int>(rt::FindAll<RaiderMovementController>().size()); }
    // 25 stacks of 10 logs make the 250 against which the tests compare. They are written as saved
    // text, so it must be done before the box is loaded.
    static void FillBox(const std::string& name) {
        std::string text;
        for (std::uint32_t i = 0; i < 25; ++i)
            AppendRecord(text, {ItemName::Resources_PineLogs, 10, 0, 0}, i);
        PlayerPrefsExtend::SetString("Container_" + ObjectSaverLoader::GetNameItemsCollection(name), text);
    }
    // Reads what is saved under the name and not the box in the scene, and so works also after the
    // raiders or a restart.
    static int Stored(const std::string& name) {
        int amount = 0;
        for (const ItemsLooting& stack : ObjectSaverLoader::GetSaved(name, true))
            amount += static_cast<int>(stack.amount);
        return amount;
    }
    // Adds up pieces, not stacks, to be comparable with Stored.
    static int Listed() {
        int amount = 0;
        for (const ItemPtr& item : rt::FindFirst<AttackDialog>(true)->GetItems())
            amount += static_cast<int>(item->currentStackSize);
        return amount;
    }
};

} // namespace

TEST_F(Raid, SetsOutWhenTheMapIsSeenAndNeedsThreeHours) {
    struct Case {
        int status;
        std::optional<int> gone; // seconds since it set out; none: not yet
        bool onTheWay;
        int after;
        bool robbed;
    };
    // No start yet, an hour on the way, a start in the future, a start long enough ago to have
    // arrived, and raiders who were never offended.
    for (const Case& c : {Case{RaiderStatus::Offended, {}, true, RaiderStatus::Offended, false},
                          Case{RaiderStatus::Offended, 3600, true, RaiderStatus::Offended, false},
                          Case{RaiderStatus::Offended, -600, true, RaiderStatus::Offended, false},
                          Case{RaiderStatus::Offended, 20000, false, RaiderStatus::RaidOver, true},
                          Case{RaiderStatus::NoContact, 600, false, RaiderStatus::NoContact, false}}) {
        SCOPED_TRACE(c.gone.value_or(0));
        // The cases share one device, so what the last one stored has to be cleared.
        kRaideriesIsComming.Forget();
        kRaiderAttackPassed.Set(false);
        if (c.gone)
            SetOut(*c.gone);
        // After SetOut, which has written Offended; the last case needs NoContact.
        kRaiderStatus.Set(c.status);
        Enter("Locations");
        auto& raid = *rt::FindFirst<RaidersComming>();
        EXPECT_EQ(raid.RaideriesGoImageBoolRun, c.onTheWay);
        EXPECT_EQ(kRaideriesIsComming.Exists(), c.onTheWay);
        EXPECT_EQ(kRaiderStatus.Get(), c.after);
        EXPECT_EQ(kRaiderAttackPassed.Get(), c.robbed);
        if (c.onTheWay) {
            // Of the three hours in the test's name, 3600 seconds gone leave 7200. A start in the
            // future counts as none gone, so the wait never grows beyond the whole.
            EXPECT_EQ(raid.RaiderFloatSeconds, kRaidersNeed - std::max(0, c.gone.value_or(0)));
        }
    }
}

TEST_F(Raid, CanBeBoughtOffOnTheMap) {
    SetOut(60);
    // A camp far from the home, so that the raiders are out of sight and the arrow has something
    // to point at.
    PlayerPrefsX::SetVector3(kRaiderCampPlace, {500, -450, 0});
    Enter("Locations");
    const auto& arrow = *rt::FindFirst<HelpArrowFind>()->arrows.back();
    ASSERT_TRUE(arrow.Points()) << "from home he doesn't see them";
    rt::FindFirst<HelpArrowFind>()->BtnPressedInImage(arrow.object->Name());
    Play(3);
    EXPECT_FALSE(arrow.Points()) << "there they are";
    auto& raid = *rt::FindFirst<RaidersComming>();
    // One coin short: nothing is paid, the raiders stay offended, and the window names the price.
    PlayerState::Instance->SaveGold(static_cast<float>(raid.CoinPrice - 1));
    raid.CancelRaidersAttack();
    EXPECT_EQ(kRaiderStatus.Get(), RaiderStatus::Offended);
    ASSERT_TRUE(Store::Instance);
    EXPECT_FALSE(Store::Instance->mainMenuStore->shown) << "it sells no gold here";
    EXPECT_TRUE(Store::Instance->notEnoughGoldWnd->window->shown);
    EXPECT_NE(Store::Instance->notEnoughGoldWnd->description->text.find(std::to_string(raid.CoinPrice)),
              std::string::npos);
    PlayerState::Instance->SaveGold(static_cast<float>(raid.CoinPrice + 7));
    raid.CancelRaidersAttack();
    EXPECT_EQ(PlayerState::Instance->gold, 7);
    EXPECT_EQ(kRaiderStatus.Get(), RaiderStatus::RaidOver);
    EXPECT_FALSE(kRaideriesIsComming.Exists());
    // The status is RaidOver after a robbery too. This flag is what tells the two apart.
    EXPECT_FALSE(kRaiderAttackPassed.Get());
    Play(0.1f);
    EXPECT_FALSE(arrow.object->Active());
}

TEST_F(Raid, ComesHomeOnlyWhileTheyAreOffendedAndNoRaiderIsStored) {
    // Only 4 seconds are left on the way, yet LetThemCome expects about 60: the minute of grace is
    // given on his arrival.
    SetOut(kRaidersNeed - 4);
    Enter();
    LetThemCome();
    ComeHome(); // he fled
    // Cleared after the loading, so that only what is said in the next 3 seconds counts.
    told.clear();
    Play(3);
    EXPECT_EQ(Raiders(), 0);
    EXPECT_EQ(kRaiderStatus.Get(), RaiderStatus::RaidOver);
    EXPECT_EQ(told.size(), 1u) << "that they were there";
    SetOut(60);
    // Raiders who are no longer offended turn back even when on their way: no manager is set up,
    // and the time of their start is forgotten.
    kRaiderStatus.Set(RaiderStatus::NoContact);
    ComeHome();
    EXPECT_FALSE(rt::FindFirst<LocationRaiderManager>());
    EXPECT_FALSE(kRaideriesIsComming.Exists());
}

TEST_F(Raid, CountsDownAtHomeInHoursAsOnTheMap) {
    // After 1.5 seconds of play 2:10:00 has become 2:09:58, and 30:00 has become 29:58 without
    // hours. The seconds are left out of the comparison.
    for (const auto& [left, says] :
         {std::pair{2 * 3600 + 10 * 60, "Raiders in 02:09:"}, {1800, "Raiders in 29:"}}) {
        SetOut(kRaidersNeed - left);
        Enter();
        Play(1.5f);
        const std::string& shown = rt::FindObjectAt("Hud/Attacks/RaidSign/Panel/Text")->Get<rt::Text>()->text;
        EXPECT_TRUE(shown.starts_with(says)) << shown;
    }
}

TEST_F(Raid, WaitsForWhoLiesDeadOrWhoseGameRests) {
    // With 100 seconds left, 70 end before the raiders are due and 200 well after it. In either
    // case he must get his full minute on coming back.
    for (const auto& [dies, seconds] :
         {std::pair{false, 70.0}, {false, 200.0}, {true, 70.0}, {true, 200.0}}) {
        SCOPED_TRACE(std::to_string(seconds) + (dies ? " dead" : " at rest"));
        SetOut(kRaidersNeed - 100);
        Enter();
        auto& hero = *PlayerMainCharacterController::Instance;
        // He dies of hunger, because a death by a raider's hand would end the raid.
        if (dies)
            hero.TakeDamage({100000, DamageType::EatWater, "Hunger"});
        rt::TrustedClock::Advance(seconds);
        Play(4);
        told.clear();
        dies ? hero.Reanimate() : world->Pause(false);
        Play(2);
        EXPECT_EQ(told.size(), 1u) << "it is announced anew";
        LetThemCome();
    }
}

TEST_F(Raid, TakesItsShareOnceWhenTheHeroFallsAlsoWhenTheGameIsKilledThen) {
    for (const bool killed : {false, true}) {
        SCOPED_TRACE(killed);
        Enter();
        // Each round has only its own box in the house, under its own name, so that what the first
        // round left can't be counted in the second.
        Model().GetAllBuildingItems().clear();
        const std::string box = killed ? "Box 2" : "Box 1";
        FillBox(box);
        Build(ItemName::Furniture_Box, 12, 12, Cell::Positions::Left, box);
        // Saved before he comes home, since the house is then loaded from what was stored.
        Model().SaveCollection();
        SetOut(kRaidersNeed - 10);
        ComeHome();
        LetThemCome();
        PlayerMainCharacterController::Instance->TakeDamage({100000, DamageType::Hit, "Raider"});
        // The raid is settled at the moment he falls, before the share is shown, so a kill right
        // after it can't bring the raid back.
        EXPECT_EQ(kRaiderStatus.Get(), RaiderStatus::RaidOver);
        EXPECT_FALSE(kRaideriesIsComming.Exists());
        // The world is dropped without a save, so all that follows must come from what was stored
        // at his death.
        if (killed) {
            world.reset();
            device.Restart();
            Enter();
        } else {
            Play(8);
            EXPECT_EQ(Raiders(), 0);
            EXPECT_LT(Stored(box), 250);
            EXPECT_EQ(Listed(), 0) << "he can't read yet";
            Tap(rt::FindObjectAt("Hud/Death/Frame/Home/Go")->Get<rt::UiRect>()->OnScreen().Centre());
        }
        Play(6);
        EXPECT_EQ(Raiders(), 0);
        const int left = Stored(box);
        EXPECT_LT(left, 250);
        // If 180 logs remain, the list must show 70.
        EXPECT_EQ(Listed(), 250 - left) << "what is listed is what is gone";
        EXPECT_TRUE(UIWindow::Find(ItemWindow::attackDialog)->isVisible());
        // RaidOver becomes Ended once the losses have been shown to him.
        EXPECT_EQ(kRaiderStatus.Get(), RaiderStatus::Ended);
        // A second return must not take a share again, and so the box has to hold what it held.
        ComeHome();
        Play(2);
        EXPECT_EQ(Stored(box), left);
    }
}

TEST_F(Raid, LeavesAFinishedVehicleStandingOnceWithWhatItCarries) {
    Enter();
    // Each is named after its item, which gives the two vehicles on one cell names of their own.
    for (const ItemName made :
         {ItemName::VehiclesCompleted_MotoCompleted, ItemName::VehiclesCompleted_HanggliderCompleted})
        Build(made, 12, 12, {}, std::string(rt::EnumName(made)));
    Model().SaveCollection();
    SetOut(kRaidersNeed - 10);
    ComeHome();
    LetThemCome();
    const auto vehicles = [] { return rt::FindAll<TransportTrigger>(true); };
    ASSERT_EQ(vehicles().size(), 2u);
    // Loaded only now that the raiders are here, 20 logs in each, which makes the 40 below.
    for (TransportTrigger* one : vehicles())
        one->Materials().AddItem(NewItem(ItemName::Resources_PineLogs, 20));
    PlayerMainCharacterController::Instance->TakeDamage({100000, DamageType::Hit, "Raider"});
    Play(8);
    EXPECT_EQ(vehicles().size(), 2u) << "while he still lies there";
    // Goes home directly, without a tap on the button.
    AfterDeath::GoHome();
    Play(6);
    ASSERT_EQ(vehicles().size(), 2u);
    int carried = 0;
    for (TransportTrigger* one : vehicles())
        carried += int(one->Materials().GetItemCount(ItemName::Resources_PineLogs));
    // No log may vanish or double: if 12 are listed as taken, the vehicles must still carry 28.
    EXPECT_EQ(carried + Listed(), 40);
}

TEST_F(Raid, SparesOnlyTheVehicleOnWhichHeHasComeHome) {
    // He comes on foot, on the motorcycle, and on the motorcycle with the program killed on the
    // way.
    for (const auto& [rodeOn, killed] : {std::pair(std::string(), false), {"Moto", false}, {"Moto", true}}) {
        SCOPED_TRACE(rodeOn + (killed ? ", the program killed on the loading screen" : ""));
        Enter();
        Model().GetAllBuildingItems().clear();
        FillBox("Box");
        Build(ItemName::Furniture_Box, 12, 12, Cell::Positions::Left, "Box");
        Build(ItemName::VehiclesCompleted_MotoCompleted, 12, 12, {}, "Moto");
        // Something worth taking, put straight into the vehicle's saved goods.
        std::string dearest;
        AppendRecord(dearest, {ItemName::Weapons_AK47, 1, 0, 0}, 0);
        PlayerPrefsExtend::SetString("Moto_ItemsCollection", dearest);
        Model().SaveCollection();
        // They were due 100 seconds ago, so the share is taken as he comes home, without a fight.
        SetOut(kRaidersNeed + 100);
        TravelState::Instance->SaveTravelTransport(rodeOn.empty() ? Transport::None : Transport::Moto,
                                                   rodeOn);
        if (killed) {
            // The move home has begun and is saved, then the program is killed. What he rode on
            // must be remembered beyond that.
            MoveHero(SceneToEnter{"Level01"});
            Device::Save();
            Kill();
            Load("Level01");
            MoveHero(SceneToEnter{"Locations"}); // the next start leads over the map
            MoveHero(SceneToEnter{"Level01"});
            Play(0.5f);
        } else {
            ComeHome();
        }
        EXPECT_LT(Stored("Box"), 250);
        // The vehicle is emptied just when he did not ride it. The box above is robbed in all
        // three cases.
        EXPECT_EQ(ObjectSaverLoader::GetSaved("Moto", false).empty(), rodeOn.empty());
    }
}

TEST_F(Raid, HacksThroughAClosedHouseAndStopsHackingWhenItWalks) {
    Enter();
    // Three walls on each side, twelve in all, close the square of cells 10 to 12 with no door.
    for (int i = 10; i <= 12; ++i) {
        Build(ItemName::Building_Wall1, i, 10, Cell::Positions::Left);
        Build(ItemName::Building_Wall1, i, 12, Cell::Positions::Right);
        Build(ItemName::Building_Wall1, 10, i, Cell::Positions::Bottom);
        Build(ItemName::Building_Wall1, 12, i, Cell::Positions::Top);
    }
    Redraw();
    const auto& cells = Model().grid.cells;
    // The hero stands in the middle cell, so that the only way to him leads through a wall.
    const Cell& middle =
        *std::ranges::find_if(cells, [](const Cell& c) { return c.mapJ == 11 && c.mapI == 11; });
    const Vec3 inside =
        BuildingAssistant::Instance->gridCont->transform.Position() + Vec3(middle.PosX, 0, middle.PosZ);
    auto& hero = *PlayerMainCharacterController::Instance;
    hero.object->Get<rt::NavAgent>()->Warp(inside);
    rt::Object& one =
        Instantiate(*rt::LoadTemplate("Enemy/Raider"), inside + Vec3(-7, 0, 0), rt::FromYaw(90));
    const auto broken = [] {
        return std::ranges::any_of(Model().GetAllBuildingItems(),
                                   [](const BuildingItem& w) { return w.IsBroken(); });
    };
    // Gathered over all steps of a tenth of a second, since a look at the end would miss a moment
    // of hacking while walking.
    bool hackedWalking = false;
    float seconds = 0;
    // Ends when he has lost 40 health or after 60 seconds. The limit of 40 seconds below thus also
    // fails a raider who never gets to him.
    for (; seconds < 60 && hero.Health > 60; seconds += 0.1f) {
        Play(0.1f);
        hackedWalking |= one.Get<RaiderMovementController>()->State == CharacterState::Moving &&
                         one.Get<rt::Animator>()->GetBool("Interacting");
    }
    EXPECT_TRUE(broken());
    EXPECT_LT(seconds, 40);
    EXPECT_FALSE(hackedWalking);
    EXPECT_LT(hero.Health, 100) << "then he is shot at";
}

TEST_F(Raid, NothingKillsARaider) {
    Enter();
    rt::Object& object = Instantiate(*rt::LoadTemplate("Enemy/Raider"), {20, 0, 20}, rt::FromYaw(0));
    Play(0.1f);
    auto& raider = *object.Get<RaiderCharacterController>();
    raider.Armor = 0;
    // Each blow gives 50 back: 60 - 20 + 50 is 90, and 60 - 200 + 50 is -90. Even below zero he
    // isn't dead.
    for (const auto& [blow, left] : {std::pair{20, 90}, std::pair{200, -90}}) {
        raider.Health = 60;
        raider.TakeDamage({blow, DamageType::Hit, "Player"});
        EXPECT_EQ(raider.Health, left);
        EXPECT_FALSE(raider.IsDead());
    }
}

TEST_F(Raid, WhatRobbersBreakWhileHeIsAwayIsTold) {
    Enter();
    for (const Cell::Positions side :
         {Cell::Positions::Left, Cell::Positions::Right, Cell::Positions::Top, Cell::Positions::Bottom})
        Build(ItemName::Building_Wall1, 11, 11, side);
    Model().SaveCollection();
    // The looting is called directly, with no raid on its way and no clock to move.
    RaidState::Instance->RaiderLooting();
    // Cleared before he comes home, so that a message given during the loading is caught as well.
    told.clear();
    ComeHome();
    Play(3);
    // One of the four walls is broken, and it is told a single time.
    EXPECT_EQ(std::ranges::count(told, "Somebody broke in while you were away. Broken: 1"), 1);
}

// Others have heard of the house too. What they carried can be taken from them, also on the next visit.
TEST_F(Raid, ArmedPeopleAtTheHouseOfTheTipKeepWhatTheyCarry) {
    constexpr const char* house = "TipOffFromRaiders";
    const auto go = [&] {
        TravelState::Instance->SetCurrentLocation(house);
        rt::LoadScene(house);
        Play(0.5f);
    };
    // A multiset, so that the order doesn't matter but equal things are counted. People without a
    // container add nothing, and empty slots are passed over.
    const auto loot = [] {
        std::multiset<ItemName> all;
        for (const auto* one : rt::FindAll<ZozezuriCharacterController>(true))
            for (const ItemPtr& item :
                 one->LootContainer ? one->LootContainer->Get<ItemContainer>()->items() : ItemList())
                if (item)
                    all.insert(item->ID());
        return all;
    };
    Enter();
    go();
    const auto people = rt::FindAll<ZozezuriCharacterController>();
    ASSERT_EQ(people.size(), 2u);
    const auto carried = loot();
    EXPECT_GE(carried.size(), 8u);
    // They die on the first visit, so that the second finds them as they were left.
    for (auto* one : people)
        one->Die();
    Play(1);
    Device::Save();
    go();
    // The same things as before: neither lost with the scene nor drawn anew when it is loaded
    // again.
    EXPECT_EQ(loot(), carried);
}
