/*
 * Puts deer beside the fight fixture's hero and checks when they run, stop and die. PutDeer builds
 * a deer from its two controllers and runs the world briefly, and the tests then sneak, walk or
 * strike and compare positions and states. Fleeing has to end in Idle, both in the open and where
 * there is no way out.
 */
#include "enemies/fight.hpp"

#include "enemies/fauna_character_controller.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/render/environment.hpp"

using namespace game;
using rt::Vec3;

namespace {

struct Game : Fight {
    FaunaCharacterController& PutDeer(Vec3 place) {
        rt::Object& object = Put<FaunaMovementController, FaunaCharacterController>("Deer", place);
        object.SetActive(true);
        Play(0.1f);
        return *object.Get<FaunaCharacterController>();
    }
};

} // namespace

TEST_F(Game, ADeerFleesFromStepsAndBlows) {
    // He must sneak before the deer is put there, since PutDeer already plays 0.1 seconds.
    SetSneaking(true);
    auto& deer = PutDeer({0, 0, 1});
    Play(1);
    EXPECT_NEAR(Distance(deer, *hero), 1, 0.1f) << "he sneaks";
    SetSneaking(false);
    Play(6);
    EXPECT_GT(Distance(deer, *hero), 5);
    EXPECT_EQ(deer.MovementController()->State, CharacterState::Idle);

    const float before = Distance(deer, *hero);
    EXPECT_EQ(deer.TakeDamage({30, DamageType::Shoot, "Player"}), 30);
    Play(1);
    EXPECT_GT(Distance(deer, *hero), before + 1);
    deer.LootContainer = &rt::Create("Loot");
    deer.LootContainer->SetActive(false);
    // 30 and 70 make 100 points, which is expected to kill it and to switch its loot on.
    deer.TakeDamage({70, DamageType::Shoot, "Player"});
    EXPECT_TRUE(deer.IsDead());
    EXPECT_TRUE(deer.LootContainer->Active());
    const Vec3 body = deer.object->transform.Position();
    Play(2);
    EXPECT_EQ(deer.object->transform.Position(), body);
}

TEST_F(Game, ADeerInACornerStays) {
    MoveHero({37, 0, 37});
    // Fleeing from (37, 37) would take it further towards +x and +z, into the corner.
    auto& deer = PutDeer({39.5f, 0, 39.5f});
    deer.TakeDamage({1, DamageType::Hit, "Player"});
    Play(1);
    EXPECT_LT(glm::distance(deer.object->transform.Position(), Vec3(39.5f, 0, 39.5f)), 0.5f);
    EXPECT_EQ(deer.MovementController()->State, CharacterState::Idle);
}
