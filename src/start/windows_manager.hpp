#pragma once

#include "runtime/scene/object.hpp"

namespace game {

// Sees that the player has a name, and holds the main menu's windows, of which at most one is shown.
class WindowsManager : public rt::Component {
public:
    std::vector<rt::Ref<rt::Object>> windows; // known by their names
    std::string scene;                        // that was active at the start

    void WindowActivate(const std::string& nameWindow); // "" hides them all
    void SetPlayerName();                               // takes what the name window's field says
    void NamePopUpRun();

    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(WindowsManager, (rt::Component), windows, WindowActivate, SetPlayerName, NamePopUpRun)

private:
    void StartChoice();
};

} // namespace game
