#pragma once

#include "core/location_name.hpp"
#include "runtime/scene/component.hpp"

namespace game {

// On "ButtonEnterLocation" of a place on the map: the scene behind it. Without a name it can't be entered
// yet.
class HardandSceneNameOnBtn : public rt::Component {
public:
    std::string nameLocation;
    DifficultyType difficulty = DifficultyType::None;
    DESCRIBE(HardandSceneNameOnBtn, (rt::Component), nameLocation, difficulty)
};

// Leads from the map into the place where the hero stands.
class EnterCurrentLocation : public rt::Component {
public:
    std::string nameLocation;
    DifficultyType difficulty = DifficultyType::None;

    void LevelEnter();
    DESCRIBE(EnterCurrentLocation, (rt::Component), nameLocation, difficulty, LevelEnter)
};

} // namespace game
