// The turret above the old command post, as it ships, in each stage of its fight.
#include "app/at_home.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "core/travel_state.hpp"
#include "enemies/slam_attack.hpp"
#include "enemies/turret_boss/turret_boss_encounter.hpp"
#include "enemies/turret_boss/turret_controller.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_orders.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "hero/tap_to_walk.hpp"
#include "hero/under_finger.hpp"
#include "inventory/box_trigger.hpp"
#include "items/inventory_manager.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/traps/shoot_area.hpp"
#include "locations/turret_power.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/mesh.hpp"
#include "runtime/render/render.hpp"
#include "runtime/scene/content.hpp"

using namespace game;
using Boss = TurretBossCharacterController;
using rt::Vec3;

namespace {

// Takes the turret through sleep, show, battle and death, and checks its marks, its chest, taps on
// it and the sentries. Come sets whether the battle may start and then loads the place again
// through ComeBack, so the flag stands before the scene does. ComeBack saves and reloads, which
// makes objects from before stale; that is why Turret and Encounter search anew at each call. It
// also switches the infected and a sentry off, so that they don't join in. Tests that need no show
// call StartBossBattle themselves.
struct TurretBoss : AtHome {
    void Come(bool unlocked = true) {
        Enter("CKS");
        kStartTurretBossBattle.Set(unlocked);
        ComeBack();
    }
    void ComeBack() { // as from another place
        Device::Save();
        TravelState::Instance->SetCurrentLocation("CKS");
        rt::LoadScene("CKS");
        Play(0.5f);
        rt::FindObject("Infected")->SetActive(false);
        if (auto* sentry = rt::FindFirst<TurretController>())
            sentry->object->SetActive(false);
    }
    static Boss& Turret() { return *rt::FindFirst<Boss>(); }
    static TurretBossEncounter& Encounter() { return *rt::FindFirst<TurretBossEncounter>(); }
    static PlayerMainCharacterController& Hero() { return *PlayerMainCharacterController::Instance; }
    // Puts him there at once, so he crosses nothing on the way, and gives the game 0.2 s to notice
    // him.
    void Walk(Vec3 place) {
        Hero().object->Get<rt::NavAgent>()->Warp(place);
        Play(0.2f);
    }
    static bool HudShown() { return rt::FindObject("Hud")->Get<rt::Canvas>()->Enabled(); }
    static bool LootShown() { return Turret().Loot->Active(); }
    void Hit(int damage) { Turret().TakeDamage({damage, DamageType::Hit, "Player", Hero().object}); }
    // Opening and closing is enough for the chest to count as looked into, which decides whether
    // its loot outlasts a renewal of the place.
    void LookInto(BoxTrigger& box) {
        box.Use();
        Play(0.1f);
        box.UnUse();
    }
    // Sets health to 100 whatever it was, so the checks after it can reckon from a full bar.
    void KeepAlive() { PlayerState::Instance->SaveHP(100); }
    static int Marks() { return static_cast<int>(rt::FindAll<AttackPointSettings>().size()); }
};

} // namespace

TEST_F(TurretBoss, SleepsUntilTheGeneratorRuns) {
    Come(false);
    // The spot that starts the show in the next test, where the flag is set.
    Walk({1, 0, -4});
    EXPECT_FALSE(Encounter().Showing());
    Hit(1000);
    EXPECT_EQ(Turret().EncounterState(), Boss::Idle) << "below its lids nothing hurts it";
}

TEST_F(TurretBoss, RisesOnceIsFoughtAndStaysDead) {
    Come();
    EXPECT_FALSE(Encounter().Showing()) << "he stands outside";
    Hero().Auto();
    Walk({1, 0, -4});
    ASSERT_TRUE(Encounter().Showing());
    EXPECT_FALSE(Hero().AutoPlay().AutoFlag()) << "he would go on unseen, and before the sentry";
    EXPECT_FALSE(HudShown());
    // The show has two ends to check: after 12 seconds the display is back while the turret is
    // still idle, and 3 seconds later the battle is on.
    Play(12);
    EXPECT_TRUE(HudShown());
    EXPECT_EQ(Turret().EncounterState(), Boss::Idle);
    Play(3);
    EXPECT_EQ(Turret().EncounterState(), Boss::Battle);

    rt::Random::Seed(1);
    ComeBack(); // in the middle of it
    EXPECT_EQ(Turret().EncounterState(), Boss::Battle);
    Play(7);
    EXPECT_EQ(Marks(), 0) << "he has as long to look round as anywhere";
    Walk({1, 0, -4});
    EXPECT_FALSE(Encounter().Showing()) << "no show under fire";
    KeepAlive();
    Play(1);
    EXPECT_LT(Turret().DistanceToPlayer, 10);
    EXPECT_FALSE(LootShown());
    // Without armour in the way, one blow of 130 against 320 health has to carry it straight to
    // stage 3, not just one stage on.
    Turret().Armor = 0;
    Turret().Health = 320;
    Hit(130);
    EXPECT_EQ(Turret().Stage(), 3) << "both reactors at once";
    Hit(1000);
    EXPECT_EQ(Turret().EncounterState(), Boss::Dead);
    ASSERT_TRUE(LootShown());
    auto& loot = *Turret().Loot->Get<BoxTrigger>();
    EXPECT_TRUE(loot.Holds(ItemName::Weapons_AK47));
    LookInto(loot);
    // The bandage replaces the loot, so that after the reload one can tell a chest that was kept
    // from one that was filled again.
    loot.SetItems({NewItem(ItemName::Heal_Bandage)});

    ComeBack();
    EXPECT_EQ(Turret().EncounterState(), Boss::Dead);
    Walk({1, 0, -4});
    Play(15);
    EXPECT_FALSE(Encounter().Showing());
    EXPECT_EQ(Marks(), 0);
    ASSERT_TRUE(LootShown());
    EXPECT_TRUE(Turret().Loot->Get<BoxTrigger>()->Holds(ItemName::Heal_Bandage));
    EXPECT_FALSE(Turret().Loot->Get<BoxTrigger>()->Holds(ItemName::Weapons_AK47)) << "only once";

    SetOutFor("Locations");
    LocationSaverLoader::Renew("LocationSaveCKS");
    // The second visit shows that the chest, found empty after the renewal, is also saved and
    // loaded as empty.
    for (const char* visit : {"to the new place", "after that"}) {
        ComeBack();
        const auto items = Turret().Loot->Get<BoxTrigger>()->items();
        EXPECT_TRUE(std::ranges::none_of(items, [](const ItemPtr& item) { return bool(item); })) << visit;
    }
}

TEST_F(TurretBoss, ItsChestHoldsAllItsLootOnALaterVisitToo) {
    // Empty slots are null pointers, so this counts the slots that hold something and not the size
    // of the chest.
    const auto things = [] {
        const auto items = Turret().Loot->Get<BoxTrigger>()->items();
        return std::ranges::count_if(items, [](const ItemPtr& item) { return item != nullptr; });
    };
    Come();
    ComeBack();
    Turret().StartBossBattle();
    Hit(10000);
    ASSERT_TRUE(LootShown());
    const auto all = things();
    EXPECT_GT(all, 7) << "more than what always lies in it";
    ComeBack();
    EXPECT_EQ(things(), all);
    const auto comeToTheNewPlace = [&] {
        SetOutFor("Locations");
        LocationSaverLoader::Renew("LocationSaveCKS");
        ComeBack();
    };
    // Renewed before he has looked into the chest, so the loot must still be there. After LookInto
    // the same renewal has to leave it empty.
    comeToTheNewPlace();
    EXPECT_GT(things(), 7) << "he fell or fled before he could look into it";
    LookInto(*Turret().Loot->Get<BoxTrigger>());
    comeToTheNewPlace();
    EXPECT_EQ(things(), 0);
}

TEST_F(TurretBoss, ItsWreckHidesItsChestFromNoSide) {
    Come();
    Turret().StartBossBattle();
    // Time to come up before it is killed. Head and chest are measured only after another 1.5
    // seconds, once the wreck has had time to settle.
    Play(6.5f);
    Hit(10000);
    Play(1.5f);
    const Vec3 head = Turret().TurretHead->transform.Position(), chest = Turret().Loot->transform.Position();
    constexpr float hood = 0.8f; // metres above the head's middle
    for (const Vec3 place : {Vec3(-3.6f, 0, -9.8f), Vec3(-6.5f, 0, -7), Vec3(-1.2f, 0, -7)}) {
        Walk(place);
        Play(1.5f);
        const Vec3 eye = rt::Camera::Main()->object->transform.Position();
        // Follows the line from the camera to the chest and takes its height where it passes the
        // head's z. With the eye at y 10, z -20, the chest at y 0, z 0 and the head at z -5, that
        // is 15 / 20 = 0.75 of the way, at y 2.5. A head at y 1.5 needs more than 2.3, so the
        // chest would be seen over it.
        EXPECT_GT(glm::mix(eye, chest, (head.z - eye.z) / (chest.z - eye.z)).y, head.y + hood) << place.x;
    }
}

// Beside its column a tap sent him onto the ground behind it, under its rockets.
TEST_F(TurretBoss, ATapOnItsGunsMeansItAndOneOnItsPadTheGround) {
    Come();
    // The battle is started and then loaded again, so he arrives in the middle of it and no show
    // takes over the camera.
    Turret().StartBossBattle();
    ComeBack();
    const rt::Object& gun = *Turret().TurretHead;
    for (const Vec3 place : {Vec3(1, 0, -4), Vec3(-1.4f, 0, -9.2f), Vec3(-3.6f, 0, -10)}) {
        Walk(place);
        KeepAlive();
        Play(3);
        // Turns a place into a point on the screen and sends a ray back through it, as a finger
        // there would. What counts is the enemy this finds, not what was aimed at.
        const auto means = [](Vec3 spot) {
            const rt::Camera& camera = *rt::Camera::Main();
            return EnemyUnder(camera.ScreenRay(rt::Vec2(camera.WorldToScreen(spot)))) == &Turret();
        };
        for (const char* part : {"Tilt", "Tilt/RocketsL", "Tilt/RocketsR"})
            EXPECT_TRUE(means(gun.FindPath(part)->Get<rt::MeshRenderer>()->WorldBounds().Centre()))
                << part << " from " << place.x;
        // A point on the pad in the turret's own axes, low and off the column, which has to mean
        // the ground.
        EXPECT_FALSE(means(Turret().object->transform.ToWorld({1.4f, 0.17f, -1.4f}))) << place.x;
    }
}

TEST_F(TurretBoss, WhoGoesPastItWaitsDuringTheShow) {
    // The tap is tried first, as the key is pressed and not let go in this test.
    for (const bool byKey : {false, true}) {
        Come();
        Walk({1, 0, -12});
        if (byKey)
            rt::Input::FeedKey("W", true);
        else
            Hero().object->Get<PlayerMovementController>()->MoveTo({1, 0, 6}, 0.3f);
        Play(8);
        ASSERT_TRUE(Encounter().Showing());
        // He set out from z -12 towards z 6, so staying below -7 means that he was held up within
        // the first 5 m.
        EXPECT_LT(Hero().object->transform.Position().z, -7) << (byKey ? "by key" : "by tap");
    }
}

TEST_F(TurretBoss, WhoDiesInTheShowSeesIt) {
    Come();
    Walk({1, 0, -4});
    Play(4);
    ASSERT_TRUE(Encounter().Showing());
    Hero().TakeDamage({100000, DamageType::Hit, "Infected"});
    Play(0.2f);
    EXPECT_TRUE(HudShown());
    EXPECT_FALSE(Encounter().Showing());
    // His death cuts the show short, and the turret must not be left asleep by that: it goes
    // straight into battle.
    EXPECT_EQ(Turret().EncounterState(), Boss::Battle);
}

TEST_F(TurretBoss, WhoFightsItRunsByOneTapOnTheWayOut) {
    Come();
    Turret().StartBossBattle();
    for (const Vec3 from : {Vec3(-1.5f, 0, -7), Vec3(0, 0, -3)}) {
        Walk(from);
        Play(1);
        GoTo(*rt::FindObject("WayBack"));
        Play(2);
        // More than 5 m in a straight line within 2 seconds takes over 2.5 m a second.
        EXPECT_GT(glm::distance(Hero().object->transform.Position(), from), 5);
    }
}

TEST_F(TurretBoss, MarksWhereItStrikesAndRepeatsItselfSeldom) {
    Come();
    Encounter().object->SetActive(false); // it sleeps on, so it does only what is asked here
    struct Case {
        Boss::Attacks attack;
        int marks;
        float weight; // after one use
        float seconds;
    };
    // The waits differ because an attack with several areas needs longer until all its marks lie
    // there together. They are counted at that moment.
    for (const Case& c : {Case{Boss::OneArea, 1, 5, 0.1f}, Case{Boss::TwoAreas, 2, 10, 1.7f},
                          Case{Boss::FourAreas, 4, 10, 2.5f}, Case{Boss::Line, 1, 7.5f, 0.1f}}) {
        Walk({3, 0, -4});
        KeepAlive();
        Turret().Attack(c.attack);
        Play(c.seconds);
        EXPECT_EQ(Marks(), c.marks) << c.attack;
        EXPECT_FLOAT_EQ(Turret().Weight(c.attack), c.weight);
        // Read before he leaves, so a hit in the 4.5 seconds at the far spot would show. The
        // attack after the loop is the counterpart: he stays, and must lose health.
        const float health = PlayerState::Instance->HP;
        Walk({3, 0, 12}); // who walks off is safe
        Play(4.5f);
        EXPECT_EQ(PlayerState::Instance->HP, health) << c.attack;
    }
    Walk({3, 0, -4});
    KeepAlive();
    Turret().Attack(Boss::OneArea);
    Play(2.2f);
    EXPECT_LT(PlayerState::Instance->HP, 100) << "who stays isn't";
}

// Of its rockets, and of whoever stamps.
TEST_F(TurretBoss, RedRingsLieOverSlopingGround) {
    Come();
    const rt::Transform& land = rt::FindObject("Ground")->transform;
    // Goes round the edge of the ring in steps of 0.25 radians, 25 points in all, and keeps the
    // largest height of ground above ring. A ring of size 4 is tried 2 m from its middle. Ground
    // at 0.30 over a point at 0.27 gives 0.03, which passes the limit of 0.05; a negative value
    // means that the ring lies clear above the ground.
    const auto buried = [&](const rt::Object& ring) { // metres, at most
        float most = -1;
        for (float turn = 0; turn < 6.2f; turn += 0.25f) {
            const float edge = ring.Get<rt::SpriteRenderer>()->size.x / 2;
            const Vec3 spot = ring.transform.ToWorld(Vec3(std::cos(turn), std::sin(turn), 0) * edge),
                       at = land.ToLocal(spot);
            most = std::max(most, rt::GroundHeight(at.x, at.z, "ground_radar") - spot.y);
        }
        return most;
    };
    for (const Vec3 spot : {Vec3(0, 0, 19), Vec3(-14, 0, -9), Vec3(17, 0, 4)}) {
        Walk(*rt::NearestWalkable(spot, 3));
        const Vec3 here = Hero().object->transform.Position();
        auto& point = Instantiate(*rt::LoadTemplate("Traps/AttackPoint"), here, rt::FromYaw(0));
        point.Get<AttackPointSettings>()->ShowAttackArea(0);
        auto& heavy = Instantiate(*rt::LoadTemplate("Enemy/Zombie_heavy"), here, rt::FromYaw(30));
        auto& stamp = *heavy.Get<SlamAttack>();
        // Shown by hand, without a stamp, as only the lie of the ring matters here.
        stamp.AreaVisualizer->SetActive(true);
        Play(0.1f);
        EXPECT_LT(buried(*point.FindBelow("Ring")), 0.05f) << here.x << ", " << here.z;
        EXPECT_LT(buried(*stamp.AreaVisualizer), 0.05f) << here.x << ", " << here.z;
    }
}

// He strikes while no mark lies near him, and runs from each.
TEST_F(TurretBoss, IsBeatenWithAKatanaByWhoRunsFromTheMarks) {
    Come();
    rt::Random::Seed(2);
    using enum ItemName;
    for (const ItemName one : {Weapons_Katana, Clothes_KevlarBodyArmor, Clothes_KevlarPants,
                               Clothes_KevlarBoots, Clothes_KevlarHelmet}) {
        const ItemPtr item = NewItem(one);
        InventoryManager::AddItem(item);
        item->Use();
    }
    Walk({1, 0, -5});
    Turret().StartBossBattle();
    KeepAlive();
    const Vec3 there = Turret().object->transform.Position();
    auto* orders = Hero().object->Get<HeroOrders>();
    float seconds = 0, healed = 0, danger = 0;
    int seen = 0;
    for (; seconds < 180 && !Turret().IsDead() && !Hero().IsDead(); seconds += 0.1f) {
        const Vec3 here = Hero().object->transform.Position();
        const int marks = Marks();
        // Compares with the count of the step before and stores the new one in the same go. From 1
        // to 3 marks he runs, from 3 to 2 he doesn't, as that is only one going out.
        if (marks > std::exchange(seen, marks))
            danger = 2;
        if ((danger -= 0.1f) > 0) {
            orders->StopAttack();
            // The direction from the turret to him, turned by 110 degrees. The goal lies 5 m from
            // the turret that way, so he runs round it and not just back.
            const Vec3 aside = rt::FromYaw(110) * glm::normalize(Vec3(here.x - there.x, 0, here.z - there.z));
            // True only in the first step after a new mark, when `danger` has gone from 2 to 1.9;
            // the next step has 1.8. Ordered again each step, the goal would move on along with
            // him.
            if (danger > 1.85f)
                Hero().object->Get<PlayerMovementController>()->MoveTo(there + aside * 5.f, 0.3f);
        } else {
            orders->Attack(true, true);
        }
        if (PlayerState::Instance->HP < 40) { // a first aid kit
            healed += 60;
            PlayerState::Instance->SaveHP(PlayerState::Instance->HP + 60);
        }
        Play(0.1f);
    }
    EXPECT_TRUE(Turret().IsDead());
    EXPECT_GT(seconds, 20);
    // Three kits at most, at 60 each.
    EXPECT_LE(healed, 180);
}

TEST_F(TurretBoss, SentriesShootWhomTheySeeAndAreWholeAgain) {
    Come();
    // Asked for with `true` to find it although ComeBack has switched it off.
    auto& sentry = *rt::FindFirst<TurretController>(true);
    sentry.object->SetActive(true);
    const Vec3 there = sentry.object->transform.Position();
    Play(3);
    KeepAlive();
    Walk(there + Vec3(2.5f, 0, -4.3f));
    Play(1.8f);
    // Allows 81 to 95, so one to three hits of 6 pass. None at all would leave 100 and fail, and
    // so would four.
    EXPECT_NEAR(PlayerState::Instance->HP, 100 - 2 * 6, 7);
    int destroyed = 0;
    const int heard = TurretController::Destroyed.Add([&](const std::string&) { ++destroyed; });
    // The second blow falls on a sentry that is already destroyed, and must not announce it again.
    for (int i = 0; i < 2; ++i)
        sentry.TakeDamage({1000, DamageType::Hit, "Player"});
    TurretController::Destroyed.Remove(heard);
    EXPECT_EQ(destroyed, 1);
    EXPECT_EQ(sentry.Health, sentry.StartHealth);
    KeepAlive();
    // It has its full health back by now but has to stay quiet; only the return to the place below
    // makes it live again.
    Play(2);
    EXPECT_EQ(PlayerState::Instance->HP, 100);
    ComeBack();
    EXPECT_FALSE(rt::FindFirst<TurretController>(true)->IsDead());
}
