#include "core/difficulty_type.hpp"
#include "core/location_name.hpp"
#include "core/travel_state.hpp"
#include "runtime/scene/world.hpp"

namespace game {
using namespace rt;

// One more source of radiation where the player has chosen the hardest way.
class RadiationController : public Component {
public:
    Ref<Object> radiationPrefab; // template; stands here

    void OnStart() override {
        const TravelState* hub = TravelState::Instance.Get();
        if (radiationPrefab && hub && hub->difficulty == DifficultyType::Hard)
            Instantiate(*radiationPrefab, object->transform.Position(), object->transform.Rotation());
    }
    DESCRIBE(RadiationController, (Component), radiationPrefab)
};
REGISTER_COMPONENT(RadiationController)

} // namespace game
