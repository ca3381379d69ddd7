#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// Leads to another scene whoever enters a trigger volume on the same object, if he is the hero.
class LocationExit : public rt::Component {
public:
    std::string SceneNameTo;
    bool flagSaved = false; // has led away: once is enough

    void ExitFromLocation();
    void OnTriggerEnter(rt::Collider& other) override;
    DESCRIBE(LocationExit, (rt::Component), SceneNameTo, ExitFromLocation)
};

} // namespace game
