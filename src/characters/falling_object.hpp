#pragma once

#include "runtime/scene/world.hpp"

namespace game {

// A dead body that sinks into the ground and is gone after half a minute. What it still held stays in a sack.
class FallingObject : public rt::Component {
public:
    void Activate() { StartRoutine(Sink()); }
    DESCRIBE(FallingObject, (rt::Component), Activate)

private:
    rt::Routine Sink();
    void LeaveLoot() const; // in a sack
};

} // namespace game
