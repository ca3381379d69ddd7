#pragma once

#include "runtime/scene/component.hpp"

namespace rt {
class LocalisedText;
}

namespace game {

// The window in which the player sets up the game.
class SettingsPopup : public rt::Component {
public:
    static inline rt::Ref<SettingsPopup> Instance;
    static inline rt::Signal<bool> Closed;   // whether he has changed something
    rt::Ref<rt::LocalisedText> locationName; // where the player is
    bool settingsChanging = false;           // something was switched, by the switches' own set-up too

    void OnClickButtonSave(); // to the cloud
    void ChangeCurrentSetings() { settingsChanging = true; }
    void OnCreate() override;
    DESCRIBE(SettingsPopup, (rt::Component), locationName, OnClickButtonSave, ChangeCurrentSetings)

private:
    void ShowPlace() const;
};

} // namespace game
