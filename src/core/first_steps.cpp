/*
 * Start bunker below level 2 while the tutorial flag stands; otherwise the map for a living player
 * in training, else home.
 */
#include "core/first_steps.hpp"

#include "core/game_scenes.hpp"
#include "core/player_death.hpp"
#include "core/player_state.hpp"

namespace game {

std::string SceneOfNextStart() {
    if (kFlagTutorial.Get() && PlayerState::Instance->LVL < 2)
        return "bunker_starting";
    return kFlagTraining.Get() && !kDie.Get() ? GameScenes::map : GameScenes::home;
}

} // namespace game
