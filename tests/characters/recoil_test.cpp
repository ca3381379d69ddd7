/*
 * Hits an enemy at x = 2 twice and reads its renderer: the tint must brighten, the spine must
 * lean, and the tint must come back exactly.
 */
#include "characters/recoil.hpp"
#include "enemies/fight.hpp"
#include "runtime/render/environment.hpp"

using namespace game;

TEST_F(Fight, ABlowLightsABodyUpAndThrowsItBackForAMoment) {
    auto& enemy = PutEnemy({2, 0, 0});
    Play(0.5f);
    auto* skin = enemy.object->Get<rt::SkinnedRenderer>();
    const float before = skin->tint.r;
    for (int blow = 0; blow < 2; ++blow) { // the second falls while the first still shows
        enemy.TakeDamage({1, DamageType::Shoot, "Player", hero->object});
        Play(0.05f);
        EXPECT_GT(skin->tint.r, before * 1.5f);
    }
    // The spine's rotation is relative to the body, so the body's own turns it into the world's.
    const rt::Vec3 up = skin->pose.rotation[rt::Spine] * rt::kUp;
    EXPECT_GT((enemy.object->transform.Rotation() * up).x, 0.1f); // away from the hero
    Play(0.5f);
    EXPECT_EQ(skin->tint.r, before);
}
