// A field with a hero who stands, sneaks and dies as the test wants, and enemies from their template.
#pragma once

#include "characters/damage_info.hpp"
#include "characters/field.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/player_main_character_controller.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/scene/content.hpp"

namespace game {
class EnemyMovementController;
}

// Enemies act on the hero as they would in play, but he only writes down what reaches him, so a
// test can go on after any number of blows.
struct Fight : Field {
    struct Hero : game::PlayerMainCharacterController {
        std::vector<game::DamageInfo> blows;
        int armour = 0; // points off each blow
        // Returns what gets through: a blow of 20 against armour 3 gives 17. It isn't held at
        // zero, and no health is taken off.
        int TakeDamage(const game::DamageInfo& blow) override {
            blows.push_back(blow);
            return blow.damage - armour;
        }
        // Empty on purpose of the override: the base class's own update doesn't run for this hero.
        void OnUpdate() override {}
        DESCRIBE(Hero, (game::PlayerMainCharacterController))
    };
    Hero* hero = nullptr;

    void SetUp() override;
    // The flag is static and would otherwise leak into the next test.
    void TearDown() override { game::PlayerMainCharacterController::IsInvisibleGenomActive = false; }

    void MoveHero(rt::Vec3 place) { hero->object->Get<rt::NavAgent>()->Warp(place); }
    void SetSneaking(bool on);
    void SetDead();

    // The template must carry an EnemyCharacterController, because the result is dereferenced
    // unchecked.
    game::EnemyCharacterController& PutEnemy(rt::Vec3 place, float yaw = 0,
                                             const char* kind = "Enemy/Zombie_new") {
        return *Instantiate(*rt::LoadTemplate(kind), place, rt::FromYaw(yaw))
                    .Get<game::EnemyCharacterController>();
    }
    static bool Hunts(const game::BaseCharacterController& enemy); // the hero
    static game::EnemyMovementController& Mover(const game::BaseCharacterController& enemy);
    static float Distance(const rt::Component& a, const rt::Component& b) {
        return glm::distance(a.object->transform.Position(), b.object->transform.Position());
    }
};
