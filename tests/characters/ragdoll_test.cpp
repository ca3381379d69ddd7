// What is left of a body: limp, in pieces, sinking.
#include "characters/dismember_enemy_controller.hpp"
#include "characters/falling_object.hpp"
#include "characters/ragdoll_die.hpp"
#include "core/item_names.hpp"
#include "inventory/box_trigger.hpp"
#include "runtime/math/random.hpp"
#include "runtime/physics/settle.hpp"
#include "runtime/scene/content.hpp"

#include <gtest/gtest.h>

using namespace game;
using namespace rt;

namespace {

struct Body_ : testing::Test {
    World world;
    Object* body = nullptr;

    void SetUp() override {
        // A fixed seed makes each run fall the same way, which the narrow bounds on heights below
        // rely on.
        Random::Seed(3);
        Object& ground = Create("Ground");
        auto& floor = ground.Add<BoxCollider>();
        floor.centre = {0, -0.5f, 0};
        floor.size = {40, 1, 40};
        body = &Instantiate(*LoadTemplate("Enemy/Zombie_new"), {2, 0, 3}, FromYaw(70));
        Wait(0.1f);
    }
    void Wait(float seconds) {
        // Counts down in steps of 0.02 and stops half a step early, so that rounding adds or drops
        // no frame: 0.1 gives five frames.
        for (; seconds > 0.01f; seconds -= 0.02f)
            world.Frame(0.02f);
    }
    float HeightOf(Bone bone) const { return body->Get<SkinnedRenderer>()->BoneMatrix(bone)[3].y; }
    // Names the cut-off pieces in the order they hang under their common parent. The list is empty
    // while that parent doesn't exist.
    static std::vector<std::string> Pieces() {
        std::vector<std::string> names;
        if (const Object* all = FindObject("PartsOfEnemy"))
            for (const Object* piece : all->Children())
                names.push_back(piece->Name());
        return names;
    }
};
using Limp = Body_;
using Cut = Body_;
using Names = std::vector<std::string>;

} // namespace

TEST_F(Limp, LiesInTheFirstPictureOfAPlaceThatComesBack) {
    auto& limp = *body->Get<RagdollDie>();
    limp.EnableRagdoll();
    // The bodies are settled by a direct call and their physics is taken away before another frame
    // runs. The pose has to hold without them afterwards.
    SettleBodies(134, 0.03f);
    limp.DeleteRagdollPhysic();
    Wait(0.1f);
    EXPECT_LT(HeightOf(Head), 0.7f);
}

TEST_F(Limp, FallsFromItsPoseAndIsStillAfterNineTenthsOfTheDelay) {
    auto& limp = *body->Get<RagdollDie>();
    const float head = HeightOf(Head);
    limp.EnableRagdoll();
    EXPECT_NEAR(HeightOf(Head), head, 0.02f) << "begins as it stood";
    // The message carries a delay of 5 seconds, nine tenths of which are 4.5. The waits below look
    // at 4.4 seconds, when the bodies are still there, and at 4.6, when they are gone.
    body->SendMessage("DeleteRagdollPhysic", 5.f);
    Wait(2);
    EXPECT_LT(HeightOf(Head), 0.7f);
    EXPECT_LT(HeightOf(Hips), 0.7f);
    EXPECT_GT(HeightOf(Hips), 0);
    const Body& trunk = *limp.loader->rigidbodies[0];
    // The drag grows with the delay: 0.05 + 0.04 * 5 = 0.25.
    EXPECT_NEAR(trunk.drag, 0.05f + 0.04f * 5, 0.001f);
    Wait(2.4f);
    EXPECT_TRUE(limp.loader->rigidbodies[0]);
    Wait(0.2f);
    EXPECT_TRUE(body->GetAllInChildren<Body>().empty());
    EXPECT_TRUE(body->GetAllInChildren<Joint>().empty());
    const float lies = HeightOf(Head);
    Wait(1);
    // Compared exactly, because with no bodies or joints left nothing may move the pose any more.
    EXPECT_EQ(HeightOf(Head), lies);
}

TEST_F(Limp, IsNotStoppedBeforeItLies) {
    auto& limp = *body->Get<RagdollDie>();
    limp.EnableRagdoll();
    body->SendMessage("DeleteRagdollPhysic", 5.f);
    // Stops 0.2 seconds short of the 4.5 at which a body at rest would lose its physics.
    Wait(4.3f);
    for (const auto& part : limp.loader->rigidbodies)
        part->SetVelocity({0, 6, 0}); // it slips off a trunk, or something bursts beside it
    Wait(0.4f);
    // At 4.7 seconds the usual moment has passed, yet the hips are still in the air, so the
    // physics must have stayed on.
    EXPECT_GT(HeightOf(Hips), 0.7f);
    Wait(5);
    EXPECT_LT(HeightOf(Hips), 0.5f);
    EXPECT_TRUE(body->GetAllInChildren<Body>().empty());
}

TEST_F(Limp, GetsUpAgainWhenItIsRevived) {
    auto& limp = *body->Get<RagdollDie>();
    const float head = HeightOf(Head);
    limp.EnableRagdoll();
    Wait(2);
    const float lies = HeightOf(Head);
    limp.DisableRagdoll();
    Wait(0.02f);
    // One frame after the revival the head is still near where it lay. A second later it is back
    // near its standing height, so the pose is blended over time.
    EXPECT_NEAR(HeightOf(Head), lies, 0.1f) << "rises, doesn't jump up";
    Wait(1);
    EXPECT_NEAR(HeightOf(Head), head, 0.15f);
}

TEST_F(Cut, LimbsFallAsHealthDoesAndEachOnlyOnce) {
    auto& limbs = *body->Get<DismemberEnemyController>();
    // A disabled controller must ignore even the full 100 of 100. The empty list further down
    // covers this call as well as those with 0 and 54.
    limbs.SetEnabled(false);
    limbs.DismemberParts(100, 100);
    limbs.SetEnabled(true);
    limbs.DismemberParts(0, 100);
    limbs.DismemberParts(54, 100);
    EXPECT_EQ(Pieces(), Names{});
    // 55 of 100 is enough for the left arm. The call with 60 finds it already gone and must not
    // drop a second one.
    limbs.DismemberParts(55, 100);
    limbs.DismemberParts(60, 100);
    EXPECT_EQ(Pieces(), Names{"ArmL"});
    const Object& arm = *FindObject("PartsOfEnemy")->Children()[0];
    const auto& whole = *body->Get<SkinnedRenderer>();
    // The arm is a separate object now, so the body hides its own hand on that side and keeps the
    // other.
    EXPECT_TRUE(whole.hidden[HandL]);
    EXPECT_FALSE(whole.hidden[HandR]);
    // Column 3 of a bone's matrix is its place, so the piece starts exactly where the arm was on
    // the body.
    EXPECT_NEAR(glm::distance(arm.transform.Position(), Vec3(whole.BoneMatrix(ArmL)[3])), 0, 0.01f);
    EXPECT_NEAR(glm::distance(Vec3(arm.Get<SkinnedRenderer>()->BoneMatrix(ForearmL)[3]),
                              Vec3(whole.BoneMatrix(ForearmL)[3])),
                0, 0.01f)
        << "bent as it was";
    Wait(1.5f);
    EXPECT_LT(arm.transform.Position().y, 0.6f);
    Wait(9);
    // The piece loses its physics after a while but stays in the scene.
    EXPECT_FALSE(arm.Get<Body>());
    EXPECT_EQ(Pieces().size(), 1u);
}

TEST_F(Cut, IsPushedTheWayTheBodyLooks) {
    // A quarter turn about the vertical leaves the 2 upwards alone and lays the 3 along the x
    // axis.
    const Vec3 pushed = PartOfEnemy::RotateVectorY({0, 2, 3}, 90), forward = FromYaw(90) * Vec3(0, 2, 3);
    EXPECT_NEAR(glm::distance(pushed, forward), 0, 1e-5f);
}

TEST_F(Limp, SinksAwayInHalfAMinuteAfterSevenSecondsAndLeavesItsLoot) {
    // The reference turns false once the object is destroyed, which a plain pointer couldn't show.
    Ref<Object> sinking = *body;
    auto& loot = *body->GetInChildren<BoxTrigger>(true);
    loot.object->SetActive(true);
    // The empty slot must not reach the sack, which is expected to hold one item.
    loot.SetItems({NewItem(ItemName::Food_Meat, 2), nullptr});
    body->Add<FallingObject>().Activate();
    Wait(6.9f);
    EXPECT_EQ(body->transform.Position().y, 0);
    // Now 26.9 seconds have passed, 19.9 of them sinking. A depth of 1 means about 0.05 a second.
    Wait(20);
    EXPECT_NEAR(body->transform.Position().y, -1, 0.02f);
    // This makes 37.3 seconds, just past the 7 of waiting and 30 of sinking.
    Wait(10.4f);
    EXPECT_FALSE(sinking);
    const Object* sack = FindObject("Dropped(Clone)");
    ASSERT_TRUE(sack);
    EXPECT_NEAR(glm::distance(sack->transform.Position(), Vec3(2, 0, 3)), 0, 0.1f);
    ASSERT_EQ(sack->Get<BoxTrigger>()->items().size(), 1u);
}
