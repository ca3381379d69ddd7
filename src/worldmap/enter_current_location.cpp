#include "worldmap/enter_current_location.hpp"

#include "core/game_manager.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(HardandSceneNameOnBtn)
REGISTER_COMPONENT(EnterCurrentLocation)

void EnterCurrentLocation::LevelEnter() {
    if (GameManager::Instance && !nameLocation.empty())
        GameManager::Instance->LoadScene(nameLocation);
}

} // namespace game
