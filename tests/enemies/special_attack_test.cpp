/*
 * Tries out the enemies' special attacks: their turns, the slam, the shot and the healing kind. An
 * attack is added to an enemy or comes with its template, is usually listed in the mover's
 * SpecialAttacksList, and the world runs until isPerforming shows that it has begun. The tests
 * then move the hero or put cover in the way and count the recorded blows.
 */
#include "enemies/fight.hpp"
#include "enemies/red_ring.hpp"

#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "enemies/enemy_special_character_controller.hpp"
#include "enemies/shoot_attack.hpp"
#include "enemies/slam_attack.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/storage/files.hpp"

using namespace game;

namespace {

// An attack without any effect that counts its beginnings and cancellations. It lasts until the
// test calls End or the enemy cancels it, so the test decides how long the turn is held.
struct Trick : SpecialAttackController {
    int begun = 0, cancelled = 0;
    bool CanPerformAttack() override { return SkillCooldownTimer > SkillCooldown; }
    void PerformAttack() override { ++begun, isPerforming = true; }
    void CancelAttack() override { ++cancelled, isPerforming = false; }
    // Clears the flag first and then reports completion, which gives the next attack its turn.
    void End() {
        isPerforming = false;
        SpecialCompleted();
    }
    DESCRIBE(Trick, (SpecialAttackController))
};

} // namespace

TEST_F(Fight, OneSpecialAttackAtATimeInTheirOrder) {
    auto& enemy = PutEnemy({0, 0, 1}, 180);
    auto& first = enemy.object->Add<Trick>();
    auto& second = enemy.object->Add<Trick>();
    first.SkillCooldown = second.SkillCooldown = 1;
    Mover(enemy).SpecialAttacksList = {&first, &second};
    Play(0.9f);
    EXPECT_EQ(first.begun, 0) << "the first use waits too";
    // By now both cooldowns have long passed, and still the second has to wait, because the first
    // hasn't ended.
    Play(2);
    EXPECT_EQ(first.begun, 1);
    EXPECT_EQ(second.begun, 0);
    const std::size_t blows = hero->blows.size();
    first.End();
    Play(0.5f);
    EXPECT_EQ(first.begun, 1);
    EXPECT_EQ(second.begun, 1);
    // One blow is allowed for the moment between the two attacks.
    EXPECT_LE(hero->blows.size(), blows + 1) << "no usual blow meanwhile";
    enemy.Die();
    // Only the attack that is under way at its death is cancelled. The first had already ended.
    EXPECT_EQ(first.cancelled, 0);
    EXPECT_EQ(second.cancelled, 1);
}

TEST_F(Fight, ASlamHurtsWhoStaysInItsMarkUnlessAShutDoorHidesHim) {
    // The shut door comes last because it isn't removed afterwards: it would hide the hero in any
    // case that followed.
    for (const auto& [leaves, hidden] : {std::pair(false, false), {true, false}, {false, true}}) {
        SCOPED_TRACE(leaves);
        SCOPED_TRACE(hidden);
        hero->object->SetTag("Player");
        hero->object->GetOrAdd<rt::CapsuleCollider>().trigger = true;
        MoveHero({0, 0, 0});
        hero->blows.clear();
        auto& enemy = PutEnemy({0, 0, 1.2f}, 180);
        // Usual blows go on as well, so the slams are told apart below by source and damage.
        enemy.HitDamage = 1;
        auto& volume = enemy.object->Add<rt::SphereCollider>();
        volume.trigger = true;
        volume.radius = 3;
        auto& slam = enemy.object->Add<SlamAttack>();
        slam.SkillCooldown = 0.5f;
        Mover(enemy).SpecialAttacksList = {&slam};
        for (int i = 0; i < 300 && !slam.isPerforming; ++i)
            world.Frame(kFrame);
        ASSERT_TRUE(slam.isPerforming);
        // He goes only after the slam has begun. What counts is where he is when it lands, and 8
        // metres is far outside the radius of 3.
        if (leaves)
            MoveHero({8, 0, 0});
        if (hidden)
            Instantiate(*rt::LoadTemplate("Doors/Jammed"), {0, 0, 0.6f}, rt::FromYaw(0));
        Play(2);
        int slams = 0;
        for (const DamageInfo& blow : hero->blows)
            slams += blow.source == "Slam" && blow.damage == slam.SlamDamage;
        EXPECT_EQ(slams, leaves || hidden ? 0 : 1);
        Play(1);
        EXPECT_LT(slam.SkillCooldownTimer, 2) << "it has ended";
        Destroy(enemy.object);
        Play(kFrame);
    }
}

TEST_F(Fight, TheFirstWhoMarksHisBlowSaysWhatTheRingMeans) {
    // The lesson is given once and remembered under this key, so an earlier run could otherwise
    // keep it silent.
    PlayerPrefsExtend::DeleteKey("KnowsRedRing");
    int told = 0;
    const int listener = News::Urgent.Add([&told](const std::string&) { ++told; });
    PutEnemy({0, 0, 20}, 180, "Enemy/Zombie_heavy");
    Play(0.5f);
    EXPECT_EQ(told, 0) << "he hasn't met him yet";
    // With the first enemy nothing is told after 0.2 seconds and one message after a full second.
    // The second enemy must add none.
    for (const float x : {-4.f, 4.f}) {
        PutEnemy({x, 0, 4}, 180, "Enemy/Zombie_heavy");
        Play(0.2f);
        EXPECT_EQ(told, x < 0 ? 0 : 1) << "first he reads that he is seen";
        Play(0.8f);
        EXPECT_EQ(told, 1);
    }
    // The listener holds a reference to the local counter and must not outlive it.
    News::Urgent.Remove(listener);
}

// Both ways: nobody outside is hurt, and nobody is safe inside. So too of a kind that is made up.
TEST_F(Fight, ASlamReachesAsFarAsItsRedRing) {
    hero->object->SetTag("Player");
    GiveHisWidth(*hero->object);
    const std::string folder = rt::Files::DataDirectory() + "/wide";
    // A kind made only of data: it inherits Zombie_heavy and changes the scale and the sphere's
    // radius, so the ring is also tested on a size that no shipped template has to have.
    ASSERT_TRUE(rt::Files::Write(folder + "/templates/Enemy/Wide.json", R"({"template": "Enemy/Zombie_heavy",
        "scale": 1.5, "components": {"SphereCollider": {"radius": 3}}})"));
    ASSERT_TRUE(rt::Content::Mount(folder));
    for (const char* kind : {"Big_Mostr_new", "Palach_new", "Bunker_mutant", "HalloweenDancer",
                             "Zombie_heavy", "Fierce_heavy", "Wide"})
        for (const bool inside : {true, false}) {
            SCOPED_TRACE(kind);
            MoveHero({-9, 0, 0});
            auto& slam =
                *PutEnemy({0, 0, 0}, 0, (std::string("Enemy/") + kind).c_str()).object->Get<SlamAttack>();
            // Without its mover the enemy neither walks nor chooses an attack, and the test alone
            // decides when the slam starts and lands.
            slam.object->Get<EnemyMovementController>()->SetEnabled(false);
            Play(0.1f);
            slam.PerformAttack();
            const float ring = RadiusOfRing(*slam.SpriteAreaVisualizer);
            // With a ring of 3 metres he stands at 2.9 or 3.1. Outside, his body of radius 0.35
            // still overlaps the edge by 0.25 and yet he must not be hurt, so his middle decides.
            MoveHero({inside ? ring - 0.1f : ring + 0.1f, 0, 0});
            Play(0.1f);
            const auto& growing = *slam.AreaVisualizer->FindBelow("Fill")->Get<rt::SpriteRenderer>();
            EXPECT_LT(RadiusOfRing(growing), ring / 2) << "it fills until he strikes";
            hero->blows.clear();
            slam.SlamPerformed();
            // The flag is compared as a number: exactly one blow inside, none outside.
            EXPECT_EQ(hero->blows.size(), inside) << ring;
            Destroy(slam.object);
            Play(0.1f);
        }
    // Unmounted so that the made-up kind doesn't stay for later tests.
    rt::Content::Unmount(folder);
}

TEST_F(Fight, AShotIsSeenComingAndCoverStopsIt) {
    for (const bool hides : {false, true}) {
        SCOPED_TRACE(hides);
        hero->blows.clear();
        auto& enemy = PutEnemy({0, 0, 4}, 180);
        // Usual blows now carry no damage and can't be mistaken for the shot.
        enemy.HitDamage = 0;
        auto& shot = enemy.object->Add<ShootAttack>();
        shot.SkillCooldown = 0.2f;
        // The hero stands 4 metres off, within this range, so the enemy can attack from where it
        // is.
        Mover(enemy).CloseAttackRange = 4.5f;
        Mover(enemy).SpecialAttacksList = {&shot};
        for (int i = 0; i < 50 && !shot.isPerforming; ++i)
            world.Frame(kFrame);
        ASSERT_TRUE(shot.isPerforming);
        Play(0.4f);
        // The crate appears halfway between them 0.4 seconds after the start, and the shot is over
        // by 0.6. Cover therefore has to count when the shot is fired, not when it is begun.
        if (hides) {
            auto& crate = rt::Create("Crate");
            crate.transform.SetPosition({0, 1, 2});
            crate.Add<rt::BoxCollider>().size = {2, 2, 0.5f};
        }
        Play(0.2f);
        int hits = 0;
        for (const DamageInfo& blow : hero->blows)
            hits += blow.damage == shot.ShootDamage && blow.attacker == enemy.object;
        EXPECT_EQ(hits, hides ? 0 : 1);
        EXPECT_FALSE(shot.isPerforming);
        Destroy(enemy.object);
        Play(kFrame);
    }
}

TEST_F(Fight, TheSpecialKindHealsAndMayBeImmortal) {
    rt::Object& object = Put<EnemyMovementController, EnemySpecialCharacterController>("Called", {20, 0, 20});
    object.SetActive(true);
    auto& enemy = *object.Get<EnemySpecialCharacterController>();
    Play(kFrame);
    enemy.StartPeriodicityHealing();
    enemy.TakeDamage({15, DamageType::Hit, "Player"});
    EXPECT_FALSE(Mover(enemy).HasTakenDamage);
    Play(9.8f);
    // 100 less 15 is 85, and nothing is healed before ten seconds are over. Then come 10 points,
    // giving 95, and the next 10 stop at 100.
    EXPECT_EQ(enemy.Health, 85);
    Play(0.5f);
    EXPECT_EQ(enemy.Health, 95);
    Play(10);
    EXPECT_EQ(enemy.Health, 100);
    enemy.StopPeriodicityHealing();
    enemy.Armor = 110;
    // Taken as a percentage, 110 of 10 is 11, and 10 - 11 gives -1: armour above 100 isn't cut off
    // at zero damage.
    EXPECT_EQ(enemy.TakeDamage({10, DamageType::Hit, "Player"}), -1);
    enemy.Armor = 0;
    enemy.isImmortal = true;
    enemy.minHealth = 20;
    enemy.Health = 25;
    // 25 - 10 would leave 15, below the minimum of 20, and so the immortal one returns to full
    // health.
    enemy.TakeDamage({10, DamageType::Hit, "Player"});
    EXPECT_EQ(enemy.Health, 100);
    Play(11);
    enemy.isImmortal = false;
    enemy.TakeDamage({30, DamageType::Hit, "Player"});
    // Two healing periods pass, so a healing that still ran would have shown as 80 or more.
    Play(21);
    EXPECT_EQ(enemy.Health, 70) << "it no longer heals";
}
