// Rocks close the near way out of a location, by difficulty.
#include "core/game_manager.hpp"

namespace game {
using namespace rt;

class LocationRockInit : public Component {
public:
    Ref<Object> Rocks, ExitLocation, ExitLocationLarge;

    void OnCreate() override {
        if (!GameManager::Instance)
            return;
        const bool hard = GameManager::Instance->difficulty == DifficultyType::Hard;
        if (Rocks && !hard)
            Rocks->SetActive(false);
        if (ExitLocationLarge)
            ExitLocationLarge->SetActive(hard);
        if (ExitLocation)
            ExitLocation->SetActive(!hard);
    }
    DESCRIBE(LocationRockInit, (Component), Rocks, ExitLocation, ExitLocationLarge)
};
REGISTER_COMPONENT(LocationRockInit)

} // namespace game
