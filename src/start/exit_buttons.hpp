// The buttons that leave the game from the pop-ups of the start scene.
#pragma once

#include "runtime/scene/component.hpp"

namespace game {

class ExitGameNoInternet : public rt::Component {
public:
    void Exit();
    DESCRIBE(ExitGameNoInternet, (rt::Component), Exit)
};

// While it is active, the end of the game also opens the game's page in the app store.
class ExitGameIfNeedUpdate : public rt::Component {
public:
    void Exit();
    void OnQuit() override;
    DESCRIBE(ExitGameIfNeedUpdate, (rt::Component), Exit)
};

} // namespace game
