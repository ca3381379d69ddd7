// What hurts in a place: once for each source and moment, and only who is there.
#include "enemies/fight.hpp"
#include "enemies/red_ring.hpp"
#include "hero/player_movement_controller.hpp"

#include "core/news.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "enemies/turret_defense_controller.hpp"
#include "locations/traps/electric_damage.hpp"
#include "locations/traps/explosive_container.hpp"
#include "locations/traps/fan_generator.hpp"
#include "locations/traps/gas.hpp"
#include "locations/traps/shoot_area.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/environment.hpp"

using namespace game;
using rt::Vec3;

namespace {

// The hero starts at kAway, well outside any zone put around the origin, and one short Play lets
// that position take hold before a test begins. Tests then move him in and out and count the
// recorded blows by their source.
struct Dangers : Fight {
    void SetUp() override {
        Fight::SetUp();
        hero->object->SetTag("Player");
        hero->object->GetOrAdd<rt::CapsuleCollider>().trigger = true;
        MoveHero(kAway);
        Play(0.1f);
    }
    static constexpr Vec3 kAway{10, 0, 0};

    // Makes a trigger sphere of radius 2 with a T on the same object. The collider is added first,
    // so the volume is already there when T arrives.
    template<class T> T& Zone(Vec3 at = Vec3(0)) {
        rt::Object& object = rt::Create("Zone");
        object.transform.SetPosition(at);
        auto& volume = object.Add<rt::SphereCollider>();
        volume.trigger = true;
        volume.radius = 2;
        return object.Add<T>();
    }
    // Compares the whole source name, so "Smoke" and "ToxicGas" are counted apart.
    int Blows(const std::string& source) const {
        return static_cast<int>(std::ranges::count(hero->blows, source, &DamageInfo::source));
    }
    // How often within the seconds.
    int Hurt(float seconds, const std::string& source) {
        // Clearing first makes each result cover only its own stretch of time. Blows may be asked
        // afterwards for another source in that same stretch.
        hero->blows.clear();
        Play(seconds);
        return Blows(source);
    }
};

} // namespace

TEST_F(Dangers, AZoneHurtsAtOnceThenEachSecond) {
    Zone<SmokeDamage>();
    MoveHero({0, 0, 0});
    // The blows fall at 0, 1, 2 and 3 seconds, which makes four in 3.5.
    EXPECT_EQ(Hurt(3.5f, "Smoke"), 4);
    EXPECT_EQ(hero->blows[0].damage, 6);
    MoveHero(kAway);
    EXPECT_EQ(Hurt(2, "Smoke"), 0);
    MoveHero({0, 0, 0});
    // Entering again hurts at once, without waiting for the next full second.
    EXPECT_EQ(Hurt(0.3f, "Smoke"), 1);
    MoveHero(kAway);
    Play(0.1f);
    MoveHero({0, 0, 0});
    // Coming back after a short absence gives blows at 0 and 1 seconds. A beat still running from
    // the earlier visit would add to them.
    EXPECT_EQ(Hurt(1.5f, "Smoke"), 2) << "one beat, not two";
}

TEST_F(Dangers, OverlappingZonesOfOneSourceHurtOnce) {
    auto& weak = Zone<SmokeHarm>();
    // Two zones share a source and differ in damage. Each second must bring one blow, and of the
    // larger damage, 9.
    Zone<SmokeHarm>({0.5f, 0, 0}).Damage = 9;
    Zone<SmokeDamage>({0, 0, 0.5f}); // another source
    // A second volume on the same object means he is inside it twice, which must not double the
    // blows.
    weak.object->Add<rt::BoxCollider>().trigger = true;
    MoveHero({0, 0, 0});
    EXPECT_EQ(Hurt(2.5f, "ToxicGas"), 3);
    // Smoke keeps its own count: both sources strike at 0, 1 and 2 seconds.
    EXPECT_EQ(Blows("Smoke"), 3);
    for (const DamageInfo& blow : hero->blows)
        EXPECT_EQ(blow.damage, blow.source == "Smoke" ? 6 : 9);
}

TEST_F(Dangers, WhereTwoLiveWiresMeetOneStrikes) {
    Zone<ElectricDamage>();
    auto& first = Zone<ElectricDamage>({1, 0, 0});
    MoveHero({0.5f, 0, 0});
    EXPECT_EQ(Hurt(1.5f, "Electric"), 2);
    // One of the two wires goes while he stands in both. The other must carry on at the same pace,
    // with two blows in the next two seconds.
    Destroy(first.object);
    EXPECT_EQ(Hurt(2, "Electric"), 2);
}

TEST_F(Dangers, AZoneMayAppearAroundHimAndVanish) {
    auto& zone = Zone<SmokeDamage>();
    zone.object->SetActive(false);
    MoveHero({0, 0, 0});
    EXPECT_EQ(Hurt(1, "Smoke"), 0);
    // He hasn't moved, so a zone that is switched on around him must find him without his walking
    // in.
    zone.object->SetActive(true);
    EXPECT_EQ(Hurt(1.5f, "Smoke"), 2);
    // Since no exit is raised, the zone can't count on being told that he left and has to notice
    // that its volume is off.
    zone.object->Get<rt::Collider>()->SetEnabled(false); // raises no exit
    EXPECT_EQ(Hurt(2, "Smoke"), 0);
    // Switching the volume on again counts as a new entry and strikes at once.
    zone.object->Get<rt::Collider>()->SetEnabled(true);
    EXPECT_EQ(Hurt(0.5f, "Smoke"), 1);
    Destroy(zone.object);
    EXPECT_EQ(Hurt(2, "Smoke"), 0);
}

TEST_F(Dangers, TheDeadAreLeftAloneAlsoOnceTheyStandUp) {
    Zone<SmokeDamage>();
    MoveHero({0, 0, 0});
    Play(0.5f);
    SetDead();
    EXPECT_EQ(Hurt(2, "Smoke"), 0);
    // Standing up inside the smoke doesn't start the blows again. He first has to leave the zone
    // and come back, as the last steps show.
    hero->object->Get<PlayerMovementController>()->SetDead(false);
    EXPECT_EQ(Hurt(2, "Smoke"), 0);
    MoveHero(kAway);
    Play(0.1f);
    MoveHero({0, 0, 0});
    EXPECT_EQ(Hurt(0.5f, "Smoke"), 1);
}

TEST_F(Dangers, AShotLandsOnWhoIsThereThen) {
    auto& blast = Zone<AttackDamage>();
    blast.object->SetActive(false);
    // Each case gives where he stands when the shot begins, where he stands 0.4 seconds later, and
    // the blows expected. Only the second place decides: whoever walks out is spared, whoever
    // walks in is hit.
    for (const auto& [from, to, blows] :
         {std::tuple(Vec3(0), Vec3(0), 1), {Vec3(0), kAway, 0}, {kAway, Vec3(0), 1}}) {
        MoveHero(from);
        blast.object->SetActive(true);
        Play(0.4f);
        MoveHero(to);
        EXPECT_EQ(Hurt(2, "Explosive"), blows);
        // Switching the object off readies it for the next case, since it is switching it on that
        // starts a shot.
        blast.object->SetActive(false);
    }
}

TEST_F(Dangers, ShotsFromAfarAreMarkedBeforeTheyLand) {
    // Each row gives the type of attack, where the hero stands, and how many blows reach him. Type
    // 3 appears twice because it strikes at one of its two places and spares the other.
    struct {
        int type;
        Vec3 hero;
        int blows;
    } cases[] = {{0, {0, 0, 0}, 1}, {1, {0, 0, 0}, 1}, {2, {0, 0, 3}, 1},
                 {3, {0, 0, 5}, 1}, {3, {4, 0, 0}, 0}, {4, {0, 0, 0}, 0}};
    for (const auto& [type, place, blows] : cases) {
        SCOPED_TRACE(type);
        auto& point = *Instantiate(*rt::LoadTemplate("Traps/AttackPoint"), Vec3(0), rt::FromYaw(0))
                           .Get<AttackPointSettings>();
        MoveHero(place);
        Play(0.1f);
        point.ShowAttackArea(type);
        // The first 0.95 seconds pass without harm, which is his warning; the blow must come
        // within the second after that.
        EXPECT_EQ(Hurt(0.95f, "Explosive"), 0);
        EXPECT_EQ(Hurt(1, "Explosive"), blows) << "where two blasts meet, one counts";
        // Destroy doesn't take effect on the spot as DestroyNow does, so a short Play clears the
        // old point away before the next case.
        Destroy(point.object);
        Play(0.1f);
    }
}

TEST_F(Dangers, AShotFromAfarReachesAsFarAsItsRedRing) {
    GiveHisWidth(*hero->object);
    for (const bool inside : {true, false}) {
        auto& point = *Instantiate(*rt::LoadTemplate("Traps/AttackPoint"), Vec3(0), rt::FromYaw(0))
                           .Get<AttackPointSettings>();
        Play(0.1f);
        point.ShowAttackArea(0);
        // The radius is read from the ring as drawn, so the test follows the template's size. He
        // is then put 0.1 inside or outside it, which catches a blast that differs from its mark.
        const float ring = RadiusOfRing(*point.object->GetInChildren<rt::SpriteRenderer>());
        MoveHero({inside ? ring - 0.1f : ring + 0.1f, 0, 0});
        // The bool stands for the number of blows, 1 inside and 0 outside.
        EXPECT_EQ(Hurt(2, "Explosive"), inside) << ring;
        Destroy(point.object);
        Play(0.1f);
    }
}

TEST_F(Dangers, ACarBlowsUpAsFarAsItsRedRing) {
    GiveHisWidth(*hero->object);
    for (const bool inside : {true, false}) {
        auto& car = *Instantiate(*rt::LoadTemplate("Resource/ExplosiveCar"), Vec3(0), rt::FromYaw(0))
                         .Get<ExplosiveContainer>();
        Play(0.1f);
        car.StartCountdown();
        // The ring is measured after the countdown has started and before he is moved, so he
        // stands at the chosen distance well before the blast.
        const float ring = RadiusOfRing(*car.ExplosiveRange->Get<rt::SpriteRenderer>());
        MoveHero({inside ? ring - 0.1f : ring + 0.1f, 0, 0});
        EXPECT_EQ(Hurt(2, car.ObjectName), inside) << ring;
        Destroy(car.object);
        Play(0.1f);
    }
}

TEST_F(Dangers, StakesHurtEachOnceWhoRunsIntoThem) {
    rt::Object& stakes = Instantiate(*rt::LoadTemplate("Traps/Stakes"), Vec3(0), rt::FromYaw(0));
    auto& enemy = PutEnemy({0, 0, 0});
    // The enemy is given a body of its own for the stakes to meet. Both stand in them for a whole
    // second, and each must be hurt just once.
    enemy.object->Add<rt::CapsuleCollider>().trigger = true;
    const int health = enemy.StartHealth;
    MoveHero({0, 0, 0});
    EXPECT_EQ(Hurt(1, "Stakes"), 1);
    EXPECT_EQ(health - enemy.Health, 20);
    Destroy(&stakes);
}

TEST_F(Dangers, ACarBlowsUpOnceWithAllWhoStandThere) {
    const auto put = [&] {
        return Instantiate(*rt::LoadTemplate("Resource/ExplosiveCar"), Vec3(0), rt::FromYaw(0))
            .Get<ExplosiveContainer>();
    };
    std::vector<std::string> told;
    // The listener writes into a local vector, so it is removed before the test ends.
    const int listener = News::Urgent.Add([&](const std::string& news) { told.push_back(news); });
    ExplosiveContainer* car = put();
    auto& enemy = PutEnemy({0, 0, 3}, 180);
    // Set before the first frame, so that the enemy starts with 500 and is left with 420 after the
    // blast of 80.
    enemy.StartHealth = 500;
    MoveHero({1.5f, 0, 0});
    Play(0.1f);
    // The second use must not start a second countdown; one blow in all is expected further down.
    car->ApplyIteraction();
    car->ApplyIteraction();
    // The stages follow one another: until half a second before InteractionTime is over nothing
    // hurts, after 1.9 seconds more there is still no blow, and it falls within the next 0.3. That
    // puts it between 1.4 and 1.7 seconds after InteractionTime.
    EXPECT_EQ(Hurt(car->InteractionTime - 0.5f, car->ObjectName), 0);
    EXPECT_TRUE(car->ExplosiveRange->Active()) << "marked for two seconds";
    EXPECT_EQ(Hurt(1.9f, car->ObjectName), 0) << "time to run";
    EXPECT_TRUE(car->ExplosiveLight->Active());
    EXPECT_TRUE(car->Charge->Active());
    EXPECT_EQ(Hurt(0.3f, car->ObjectName), 1);
    EXPECT_EQ(enemy.StartHealth - enemy.Health, 80);
    EXPECT_FALSE(car->canInteract);
    EXPECT_FALSE(car->Charge->Active());
    // A burnt-out car must not go off again. The seven seconds also give the second piece of news
    // time to arrive.
    car->ApplyIteraction();
    EXPECT_EQ(Hurt(7, car->ObjectName), 0);
    News::Urgent.Remove(listener);
    ASSERT_EQ(told.size(), 2u) << "that he must run, and later how to know such a car";
    EXPECT_NE(told[1].find("on its roof"), std::string::npos) << told[1];
    Destroy(car->object);

    car = put(); // taken away while it ticks
    car->StartCountdown();
    Play(1);
    // The car goes during the countdown, so nothing of it may still strike afterwards.
    Destroy(car->object);
    EXPECT_EQ(Hurt(2, "Explosive"), 0);
}

TEST_F(Dangers, FansRepairedInTimeKeepTheGasOff) {
    auto& fans =
        *Instantiate(*rt::LoadTemplate("Traps/FanGenerator"), Vec3(0), rt::FromYaw(0)).Get<FanGenerator>();
    // At 2.4 he is near enough for the fans to become a trap; after the repair the same spot stays
    // free of gas for three seconds.
    MoveHero({0, 0, 2.4f});
    Play(1);
    EXPECT_EQ(fans.object->Tag(), "Trap");
    fans.Repaired();
    EXPECT_EQ(fans.object->Tag(), "DoorOpen");
    EXPECT_EQ(Hurt(3, "ToxicGas"), 0);
    MoveHero({0, 0, 1}); // who comes near sets them off again
    // Going from 2.4 to 1 starts a new countdown. No gas hurts him for 1.8 seconds, and at least
    // one blow must fall within the two after that.
    EXPECT_EQ(Hurt(1.8f, "ToxicGas"), 0);
    EXPECT_GE(Hurt(2, "ToxicGas"), 1);
    fans.Repaired();
    MoveHero(kAway);
    Play(0.1f);
    MoveHero({0, 0, 0.6f}); // touches the engine
    EXPECT_EQ(Hurt(3, "ToxicGas"), 0) << "once a visit";
}

TEST_F(Dangers, ATurretShootsTheFirstOfTheListBeforeIt) {
    // Turns a bearing and a distance into a point around the turret, which stands at the origin
    // and faces along z.
    const auto at = [](float degrees, float metres) { return rt::FromYaw(degrees) * Vec3(0, 0, metres); };
    auto& turret = *Instantiate(*rt::LoadTemplate("Traps/Turret"), Vec3(0), rt::FromYaw(0))
                        .Get<TurretDefenseController>();
    // One enemy is too far to the side at 30 degrees and one too far off at 9.5. Of the two left,
    // the one at 5 was made before the one at 3 and must be chosen, so order comes before
    // nearness.
    auto& aside = PutEnemy(at(30, 4));
    auto& farAway = PutEnemy(at(0, 9.5f));
    auto& first = PutEnemy(at(-20, 5));
    auto& nearer = PutEnemy(at(20, 3));
    for (auto* enemy : {&aside, &farAway, &first, &nearer}) {
        // Without their movement they keep the bearings and distances given above.
        enemy->object->Get<EnemyMovementController>()->SetEnabled(false);
        enemy->SetHealth(100);
    }
    Play(0.1f);
    EXPECT_EQ(turret.FindCurrentTarget(), &first);
    const rt::Transform& gun = turret.TurretHead->FindBelow("Gun")->transform;
    EXPECT_LT(gun.LocalPosition().z, -0.05f) << "it recoils";
    // Shots come every 0.3 seconds, so the 17th falls 16 * 0.3 = 4.8 seconds after the first. With
    // the 0.1 already played this stops at 4.7, just before it, and the next half second takes it
    // in.
    Play(0.3f * 16 - 0.2f);
    EXPECT_FALSE(first.IsDead());
    Play(0.5f);
    EXPECT_TRUE(first.IsDead()) << "by the 17th shot";
    EXPECT_EQ(turret.FindCurrentTarget(), &nearer);
    EXPECT_EQ(aside.Health, 100);
    EXPECT_EQ(farAway.Health, 100);
    // A blow as large as its StartHealth puts the turret out of action.
    turret.TakeDamage({turret.StartHealth, DamageType::Hit, "Explosive"});
    // The turret may have hit this enemy already, so his health is read only after the blow and
    // must then stay as it is.
    const int left = nearer.Health;
    Play(1);
    EXPECT_EQ(nearer.Health, left);
    EXPECT_LT(gun.Forward().y, -0.3f) << "it droops";
}
