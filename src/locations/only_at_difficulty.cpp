// Parts of a place that are there at some difficulties only.
#include "core/difficulty_type.hpp"
#include "core/location_name.hpp"
#include "core/travel_state.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>

namespace game {
using namespace rt;

class OnlyAtDifficulty : public Component {
public:
    static constexpr int order = -980; // what is below never comes alive elsewhere
    std::vector<DifficultyType> difficulties;

    void OnCreate() override {
        DifficultyType now = TravelState::Instance ? TravelState::Instance->difficulty : DifficultyType::None;
        if (now == DifficultyType::None) // nobody has chosen one
            now = DifficultyType::Easy;
        if (std::ranges::find(difficulties, now) == difficulties.end())
            object->SetActive(false);
    }
    DESCRIBE(OnlyAtDifficulty, (Component), difficulties)
};
REGISTER_COMPONENT(OnlyAtDifficulty)

} // namespace game
