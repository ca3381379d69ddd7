#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// Stands in the first scene: numbers and dates have one form on every device, also for libraries that go by
// the language of the process. And who has switched the sounds off hears none from the first screen on.
class ApplicationDefaultsSetup : public rt::Component {
public:
    static constexpr int order = -1000;
    void OnCreate() override;
    DESCRIBE(ApplicationDefaultsSetup, (rt::Component))
};

} // namespace game
