#pragma once

#include "core/difficulty_type.hpp"
#include "runtime/scene/component.hpp"

namespace rt {
class Panel;
}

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
    static inline rt::Signal<const std::string&> Entering; // the scene's name; nothing is saved yet

    rt::Ref<rt::Panel> LoadSceneBg; // covers the map meanwhile

    void LevelEnter();
    DESCRIBE(EnterCurrentLocation, (rt::Component), LoadSceneBg, LevelEnter)

private:
    bool enters_ = false; // once is enough
};

} // namespace game
