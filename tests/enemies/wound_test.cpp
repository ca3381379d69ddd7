/*
 * Strikes fresh enemies under different values of EnemyArmorChange, set before each enemy is made,
 * and checks what gets through.
 */
#include "enemies/fight.hpp"
#include "runtime/render/environment.hpp"

using namespace game;

TEST_F(Fight, ArmourKeepsAPartOfTheDamageOff) {
    struct Case {
        int armour, damage, dealt;
    };
    // Armour is a percentage here: 50 leaves 2.5 of 5, which counts as 3, and 0.5 of 1, which
    // counts as 1.
    for (const Case& c : {Case{30, 10, 7}, Case{120, 10, 0}, Case{-20, 10, 10}, Case{50, 5, 3},
                          Case{50, 1, 1}, Case{0, 0, 0}}) {
        SCOPED_TRACE(c.armour);
        location->EnemyArmorChange = c.armour;
        auto& enemy = PutEnemy({20, 0, 20});
        Play(kFrame);
        EXPECT_EQ(enemy.TakeDamage({c.damage, DamageType::Shoot, "Player"}), c.dealt);
        EXPECT_EQ(enemy.Health, enemy.StartHealth - c.dealt);
        EXPECT_EQ(enemy.TakenDamageFromHit, 0);
        Destroy(enemy.object);
    }
}
