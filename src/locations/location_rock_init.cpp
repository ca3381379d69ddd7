// Rocks close the near way out of a location, by difficulty.
#include "core/difficulty_type.hpp"
#include "core/location_name.hpp"
#include "core/travel_state.hpp"
#include "runtime/scene/world.hpp"

namespace game {
using namespace rt;

// Picks the way out once, at creation: the large exit on Hard, the other one on the remaining
// difficulties.
class LocationRockInit : public Component {
public:
    Ref<Object> Rocks, ExitLocation, ExitLocationLarge;

    void OnCreate() override {
        // Without a travel state the scene's own setting stays.
        if (!TravelState::Instance)
            return;
        const bool hard = TravelState::Instance->difficulty == DifficultyType::Hard;
        // Rocks are hidden here but never shown, so for Hard they must be active in the scene.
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
