// What the hub does when the scene changes.
#include "core/game.hpp"
#include "core/game_manager.hpp"
#include "core/move_hero.hpp"
#include "core/offers_condition.hpp"
#include "core/saving.hpp"
#include "core/stored_value.hpp"
#include "core/visited_place.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>

namespace game {
using namespace rt;

void GameManager::LoadScene(const std::string& sceneName) {
    PlayerPrefsExtend::Save();
    MoveHero(SceneToEnter{sceneName}); // only now: the place was saved under its own name
    rt::LoadScene("IntermediateScene");
}

void GameManager::OnSceneLoaded(const std::string& scene) {
    if (scene == GameScenes::home && !OffersCondition::WasInHomeLocation())
        OffersCondition::SetIsFirstTimeInHomeLocation(true);
    // That the key is there says that the player has been there.
    if (scene == "TipOffFromRaiders" && !OffersCondition::kWasEnteredInRaidsLocation.Exists())
        OffersCondition::kWasEnteredInRaidsLocation.Set(1);
    const bool hasBunker = std::ranges::find(withBoonkerScenes, scene) != withBoonkerScenes.end();
    if (hasBunker && !kArrivaledToBunker.Exists())
        kArrivaledToBunker.Set(0);
    Game::SceneEntered(scene);
}

} // namespace game
