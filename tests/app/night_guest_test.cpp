// Somebody at the doors of the home, as it ships.
#include "app/at_home.hpp"
#include "building/night_guest/additional_controller_night_guests.hpp"
#include "building/night_guest/night_guest_character_controller.hpp"
#include "characters/damage_info.hpp"
#include "core/game_dates.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "core/world_clock.hpp"
#include "hero/after_death.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/services/clock.hpp"

using namespace game;
using rt::Vec3;

namespace {

// Prepares a night in which somebody can come. Begin leaves the home at noon with everything set
// for a visit, and a test then calls TimeIs(kMidnight) to let it happen. Whoever wants a second
// night has to go through noon again.
struct NightGuest : AtHome {
    // Parts of a whole day: 0.02 is about 29 minutes past midnight.
    static constexpr float kNoon = 0.5f, kMidnight = 0.02f;

    // Looked up with each call, because a new start of the scene replaces the objects. Control
    // needs one to be there, while Guest gives null as long as nobody has come.
    static NightGuestsControl& Control() { return *rt::FindFirst<NightGuestsControl>(); }
    static AdditionalControllerNightGuests* Guest() {
        return rt::FindFirst<AdditionalControllerNightGuests>();
    }
    // The short play lets the scene notice the new hour. The loops below call it every second to
    // hold the clock at midnight, else the night would go on towards morning.
    void TimeIs(float partOfDay) {
        WorldClock::Instance->SetCurrentTimeOfDay(partOfDay);
        Play(0.1f);
    }
    static void MoveHero(Vec3 place) {
        PlayerMainCharacterController::Instance->object->Get<rt::NavAgent>()->Warp(place);
    }
    // Sets the beginning of his life back from now. The tests use 14 and 16 minutes, on either
    // side of the time for which he is left in peace.
    static void LivesFor(int minutes) {
        GameDates::SetDateLiveInGame(rt::TrustedClock::LocalNow().Plus(-60.0 * minutes));
    }
    // Two doors of a house, and night; the hero is inside where no way leads.
    void Begin(bool doors = true) {
        Enter();
        ComeHome(); // only then is it stored
        // A fixed seed makes what is drawn by chance the same in each run.
        rt::Random::Seed(3);
        if (doors) {
            Build(ItemName::Building_Door1, 13, 9, Cell::Positions::Left);
            Build(ItemName::Building_Door1, 13, 14, Cell::Positions::Right);
            Redraw();
        }
        // Day comes first, so that the midnight of the test is a real nightfall. The chance is
        // then set by hand, else the visit would hang on a draw.
        TimeIs(kNoon);
        Control().chanceBool = true;
        LivesFor(16);
    }
};

} // namespace

// Each level adds 0.02, up to one half: level 10 gives 0.2, level 25 just reaches 0.5, and level
// 40 stays there instead of getting 0.8.
TEST_F(NightGuest, ComesMoreOftenToWhoIsStronger) {
    for (const auto& [level, chance] : {std::pair{1, 0.02f}, {10, 0.2f}, {25, 0.5f}, {40, 0.5f}})
        EXPECT_FLOAT_EQ(NightGuestsControl::ChanceAt(level), chance) << level;
}

TEST_F(NightGuest, ComesOnceInTheNightFarFromTheHouseAndIsNotStored) {
    Begin();
    EXPECT_FALSE(Guest()) << "by day";
    PlayerMainCharacterController::IsInvisibleGenomActive = true;
    TimeIs(kMidnight);
    ASSERT_TRUE(Guest());
    EXPECT_EQ(told.size(), 1u);
    for (const rt::Object* built : rt::FindTagged("Destructible"))
        EXPECT_GT(glm::distance(built->transform.Position(), Guest()->object->transform.Position()), 14);
    Play(2);
    EXPECT_EQ(rt::FindAll<AdditionalControllerNightGuests>().size(), 1u);
    // Set without TimeIs, so no time is played in which the guest could leave because of the day.
    // If he is gone after the return, it is because he was not stored.
    WorldClock::Instance->SetCurrentTimeOfDay(kNoon); // nobody new comes
    ComeHome();
    EXPECT_FALSE(Guest());
}

TEST_F(NightGuest, LeavesWhoHasJustDiedInPeaceAndTheRevivedToo) {
    Begin();
    LivesFor(14);
    TimeIs(kMidnight);
    EXPECT_FALSE(Guest());
    LivesFor(16);
    TimeIs(kMidnight);
    ASSERT_TRUE(Guest());
    auto& hero = *PlayerMainCharacterController::Instance;
    // Near enough to be seen and shot at, so that the guest is after him when he dies.
    MoveHero(Guest()->object->transform.Position() + Vec3(0, 0, 4));
    Play(0.5f);
    hero.TakeDamage({1000, DamageType::Shoot, "NightGuest"});
    Play(1);
    hero.Reanimate();
    const int health = hero.Health;
    // A whole minute at midnight beside the place of the fight: were the guest still there, it
    // would show in his health.
    for (int second = 0; second < 60; ++second) {
        TimeIs(kMidnight);
        Play(1);
    }
    EXPECT_GE(hero.Health, health - 1); // hunger
    EXPECT_FALSE(Guest());
}

// The laptop was closed on the death screen, or the game.
TEST_F(NightGuest, LeavesWhoWakesHoursAfterHisDeathInPeace) {
    for (const char* wakes : {"where he fell", "at home", "at the next start"}) {
        SCOPED_TRACE(wakes);
        Begin(false);
        PlayerMainCharacterController::Instance->TakeDamage({1000, DamageType::EatWater, "Hunger"});
        Play(3);
        // Ten hours pass while he is dead. Counted from his death the time of peace would be long
        // over, so it has to begin when he wakes.
        rt::TrustedClock::Advance(36000);
        TimeIs(kMidnight);
        EXPECT_FALSE(Guest()) << "nobody comes to the dead";
        if (wakes == std::string("where he fell"))
            PlayerMainCharacterController::Instance->Reanimate();
        else if (wakes == std::string("at home"))
            AfterDeath::GoHome();
        else
            Quit(), Start("Level01");
        Play(0.5f);
        // The minutes add up: after 14 nobody may come, after 2 more, which makes 16, somebody has
        // to. Each round goes through noon, since a night that is already running brings nobody
        // new.
        for (const auto& [minutes, comes] : {std::pair{14, false}, {2, true}}) {
            rt::TrustedClock::Advance(60.0 * minutes);
            TimeIs(kNoon);
            Control().chanceBool = true;
            TimeIs(kMidnight);
            EXPECT_EQ(Guest() != nullptr, comes) << minutes;
        }
    }
}

TEST_F(NightGuest, StaysAwayFromABaseThatLeavesNoRoom) {
    Begin();
    // Puts 81 objects on a grid with 8 between neighbours. Inside it no point is more than about
    // 5.7 from the nearest, well under the 14 that a guest keeps from what is built.
    for (int x = -32; x <= 32; x += 8)
        for (int z = -32; z <= 32; z += 8) {
            rt::Object& built = rt::Create("Built");
            built.SetTag("Destructible");
            built.transform.SetPosition({x, 0, z});
        }
    TimeIs(kMidnight);
    EXPECT_FALSE(Guest());
}

// Where he comes home to, for one.
TEST_F(NightGuest, ComesFarFromTheHeroAlsoWhereNothingIsBuilt) {
    Begin(false);
    // With the hero at the origin, the length of the guest's position is also his distance from
    // the hero.
    MoveHero({0, 0, 0});
    TimeIs(kMidnight);
    ASSERT_TRUE(Guest());
    EXPECT_GT(glm::length(Guest()->object->transform.Position()), 14);
}

// The ground at a shut door may be that behind it.
TEST_F(NightGuest, ComesToTheOnlyDoorOfAShutHouse) {
    Begin(false);
    using enum Cell::Positions;
    // Closes a block of two by two cells with eight pieces, four in each pass. The one door comes
    // in the first pass, in cell 12, 11; all the rest are walls.
    for (const int next : {0, 1}) {
        Build(ItemName::Building_Wall1, 12 + next, 10, Left);
        Build(next ? ItemName::Building_Wall1 : ItemName::Building_Door1, 12 + next, 11, Right);
        Build(ItemName::Building_Wall1, 12, 10 + next, Bottom);
        Build(ItemName::Building_Wall1, 13, 10 + next, Top);
    }
    Redraw();
    MoveHero({0, 0, 0});
    TimeIs(kMidnight);
    ASSERT_TRUE(Guest());
    const Vec3 door = NightGuestsControl::FindDoorInBuildings().at(0)->transform.Position();
    // Starts above what counts as near and keeps the least distance of the whole minute, since he
    // may have walked on by the end.
    float nearest = 100;
    for (int second = 0; second < 60; ++second) {
        TimeIs(kMidnight);
        Play(1);
        nearest = std::min(nearest, glm::distance(door, Guest()->object->transform.Position()));
    }
    EXPECT_LT(nearest, 6);
}

TEST_F(NightGuest, GoesFromDoorToDoorAndLeavesInTheMorning) {
    Begin();
    ASSERT_EQ(NightGuestsControl::FindDoorInBuildings().size(), 2u);
    PlayerMainCharacterController::IsInvisibleGenomActive = true;
    TimeIs(kMidnight);
    ASSERT_TRUE(Guest());
    // Holds each door's place once, when he has first come within 6 of it. The loop ends as soon
    // as both are in, or after 240 seconds.
    std::vector<Vec3> near;
    for (int second = 0; second < 240 && near.size() < 2; ++second) {
        TimeIs(kMidnight);
        Play(1);
        for (const auto& door : NightGuestsControl::FindDoorInBuildings()) {
            const Vec3 place = door->transform.Position();
            if (glm::distance(place, Guest()->object->transform.Position()) < 6 &&
                std::ranges::find(near, place) == near.end())
                near.push_back(place);
        }
    }
    EXPECT_EQ(near.size(), 2u);
    TimeIs(kNoon);
    for (int second = 0; second < 60 && Guest(); ++second)
        Play(1);
    EXPECT_FALSE(Guest());
}

// Behind it he stood until morning, as near as his gun reaches, and the hero counted as hunted all night.
TEST_F(NightGuest, ComesRoundTheWallBehindWhichHeIs) {
    Begin(false);
    for (const int along : {11, 12, 13})
        Build(ItemName::Building_Wall1, along, 10, Cell::Positions::Left);
    Redraw();
    // Taken as the middle one of the three walls, so that he has to go round an end whichever side
    // he chooses.
    rt::Object* wall = rt::FindTagged("Destructible").at(1);
    TimeIs(kMidnight);
    ASSERT_TRUE(Guest());
    const Vec3 middle = wall->transform.Position(), aside = wall->transform.Forward();
    // The hero stands close behind the wall and the guest three steps before it, in line, so that
    // the straight shot is blocked.
    MoveHero(middle + aside);
    Guest()->object->Get<rt::NavAgent>()->Warp(middle - 3.f * aside);
    const float health = PlayerState::Instance->HP;
    for (int second = 0; second < 15 && PlayerState::Instance->HP == health; ++second) {
        TimeIs(kMidnight);
        Play(1);
    }
    // A loss of more than 3 is asked for, because hunger alone also takes a little.
    EXPECT_LT(PlayerState::Instance->HP, health - 3);
}

TEST_F(NightGuest, ShootsWhomHeReachesAndDiesOnce) {
    Begin();
    TimeIs(kMidnight);
    ASSERT_TRUE(Guest());
    rt::Object* guest = Guest()->object;
    MoveHero(guest->transform.Position() + Vec3(0, 0, 4));
    const float health = PlayerState::Instance->HP;
    for (int i = 0; i < 5; ++i) {
        TimeIs(kMidnight);
        Play(1);
    }
    EXPECT_LT(PlayerState::Instance->HP, health);
    guest->Get<EnemyCharacterController>()->TakeDamage({1000, DamageType::Hit, "Player"});
    Play(0.5f);
    auto& loot = *guest->GetInChildren<BoxTrigger>();
    // Slots of the box can be empty, so it is enough that one holds something.
    EXPECT_TRUE(std::ranges::any_of(loot.items(), [](const ItemPtr& item) { return bool(item); }));
    // Known contents replace the random loot. The box is then looked for by its place after the
    // return: it has to be stored, although the guest himself is not.
    loot.SetItems({NewItem(ItemName::Heal_Bandage)});
    const Vec3 place = loot.object->transform.Position();
    ComeHome();
    EXPECT_FALSE(Guest());
    EXPECT_TRUE(std::ranges::any_of(rt::FindAll<BoxTrigger>(), [place](const BoxTrigger* box) {
        return box->isLoot && glm::distance(box->object->transform.Position(), place) < 1;
    }));
}
