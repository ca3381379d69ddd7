/*
 * Places the hero in the field and changes his state through his movement controller. Whether an
 * enemy hunts is read from that enemy's own movement controller.
 */
#include "enemies/fight.hpp"

#include "enemies/enemy_movement_controller.hpp"
#include "hero/player_movement_controller.hpp"

void Fight::SetUp() {
    Field::SetUp();
    rt::Object& object = Put<game::PlayerMovementController, Hero>("Hero", {0, 0, 0});
    object.SetActive(true);
    hero = object.Get<Hero>();
    // The world steps once with the hero in it before a test puts any enemy there.
    world.Frame(kFrame);
}

void Fight::SetSneaking(bool on) {
    hero->object->Get<game::PlayerMovementController>()->isSneaking = on;
}

void Fight::SetDead() {
    hero->object->Get<game::PlayerMovementController>()->SetDead(true);
}

bool Fight::Hunts(const game::BaseCharacterController& enemy) {
    return Mover(enemy).isHunting;
}

game::EnemyMovementController& Fight::Mover(const game::BaseCharacterController& enemy) {
    return *enemy.object->Get<game::EnemyMovementController>();
}
