// A hero who fights in a place as it ships, with the gear he is given, and what that costs him.
#pragma once

#include "core/device.hpp"
#include "core/difficulty_type.hpp"
#include "core/item_name.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/player_main_character_controller.hpp"
#include "runtime/scene/world.hpp"

namespace game {

struct Gear {
    ItemName weapon = kNoItem; // none: bare hands
    std::vector<ItemName> clothes;
};

struct FightingHero {
    QuietDevice device;
    rt::World world;
    const Gear gear;
    bool stepsAside = false; // from marked areas; else he holds the one button

    float seconds = 0, lost = 0; // of the fights so far; health
    int blows = 0;               // that struck, each of which wears his weapon

    FightingHero(const std::string& scene, DifficultyType difficulty, Gear with, std::uint64_t seed = 1);

    static PlayerMainCharacterController& Hero() { return *PlayerMainCharacterController::Instance; }
    void Play(float time);
    // None but he and what comes next is left there.
    void SendOthersAway();
    BaseCharacterController& Meet(const std::string& creature); // 5 m ahead, and it has seen him
    // Each lasts until they lie there, he can't reach them, or it has taken too long. Badly hurt he uses a
    // first aid kit; `lost` may thus be more than he has.
    void Fight(BaseCharacterController& enemy);
    void FightAll(); // one after another, wherever they are
    void Hold();     // his ground, against all who come

private:
    static float Away(const rt::Component& one);
    static EnemyCharacterController* Nearest();
    void TakeWeapon();
    void Step();
    bool StepAside();
    float reach_ = 2; // metres
    int left_ = 0;    // of his weapon
};

} // namespace game
