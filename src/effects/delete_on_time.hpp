/*
 * Lets whoever spawns an object limit its life: StartDelete schedules the destruction of the whole
 * object, not just of this component.
 */
#pragma once

#include "runtime/scene/world.hpp"

namespace game {

class DeleteOnTime : public rt::Component {
public:
    void StartDelete(float timeOfLife) { rt::Destroy(object, timeOfLife); } // seconds
    DESCRIBE(DeleteOnTime, (rt::Component), StartDelete)
};

} // namespace game
