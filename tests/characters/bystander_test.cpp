/*
 * Checks that a trader ducks and watches an infected one that comes near, and returns to his
 * former pose when it is gone.
 */
#include "characters/field.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/scene/content.hpp"

#include <gtest/gtest.h>

namespace game {
namespace {
using namespace rt;

struct Bystanders : ::Field {};

TEST_F(Bystanders, TradersDuckWhileInfectedAreNear) {
    Object& trader = Instantiate(*LoadTemplate("Characters/Trader"), {20, 0, 20}, FromYaw(0));
    Play(1);
    EXPECT_FALSE(trader.Get<Animator>()->GetBool("Sneaking"));
    Object& infected = Instantiate(*LoadTemplate("Enemy/Zombie_new"), {25, 0, 20}, FromYaw(0));
    Play(1.5f);
    EXPECT_TRUE(trader.Get<Animator>()->GetBool("Sneaking"));
    // The infected one stands 5 away along x, while the trader was set up facing along z, so he
    // must have turned.
    EXPECT_GT(trader.transform.Forward().x, 0.9f) << "he keeps an eye on it";
    Destroy(&infected);
    Play(3);
    EXPECT_FALSE(trader.Get<Animator>()->GetBool("Sneaking"));
    EXPECT_GT(trader.transform.Forward().z, 0.9f) << "he turns back to his goods";
}

} // namespace
} // namespace game
