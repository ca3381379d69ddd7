#pragma once

#include "hero/after_death.hpp"
#include "runtime/scene/describe.hpp"
#include "runtime/scene/routine.hpp"

namespace rt {
class CanvasGroup;
class Panel;
class Text;
} // namespace rt

namespace game {

// What the HUD does when the hero has died: it saves what must survive, then offers two ways back, on the
// spot for a reanimator, or home with nothing.
class DeathScreen {
public:
    rt::Ref<rt::Panel> deathPopUp; // with the texts "aliverecTextTime" and "HelpTextReanimate"
    rt::Ref<rt::Text> textReanimator;
    rt::Ref<rt::CanvasGroup> callDrone;  // the button for it
    rt::Vec3 spawnPointDrone{10, 0, 10}; // from the hero

    static void SaveAfterDeath() { AfterDeath::Save(); }
    void ShowKiller(const std::string& killer); // a creature's name, or the word for what isn't alive
    void ShowTimeAlive(const std::string& alive);
    void ShowDeathPopup();
    void UpdateCountDroneDeadPopUp();
    void SetCountReanimator(int count);
    void ReanimateStart(); // its two buttons
    static void LoadHomeLocationAfterDeath() { AfterDeath::GoHome(); }

    DESCRIBE(DeathScreen, (), deathPopUp, textReanimator, callDrone, spawnPointDrone)

private:
    void Write(const char* text, const std::string& value) const;
};

} // namespace game
