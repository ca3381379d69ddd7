#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// Closes what the player uses on this object when he has gone too far from it.
class TriggerRangeHandler : public rt::Component {
public:
    float useRange = 2; // metres on the ground

    void OnUpdate() override;
    DESCRIBE(TriggerRangeHandler, (rt::Component), useRange)
};

} // namespace game
