#pragma once

#include "rpglayer/screens/style_manager.hpp"

namespace game::rpg {

// A door that the player can be asked to enter. It only covers the screen for a moment: whoever hears of it
// takes him on.
class Teleporter : public rt::Component {
public:
    static inline rt::Signal<rt::Object&> Entered; // by the player

    InterfaceSkin skin;
    std::string DoorName, SceneNameToGo, DoorID = "D1";
    rt::Vec3 SpawnOffset{0};
    bool ShowGUI = true;
    bool entering = false; // he stands before it
    rt::Ref<rt::Object> player;

    void Enter(); // may be called every frame

    void OnTriggerEnter(rt::Collider& other) override;
    void OnGui() override;
    DESCRIBE(Teleporter, (rt::Component), skin, DoorName, SceneNameToGo, DoorID, SpawnOffset, ShowGUI, Enter)
};

} // namespace game::rpg
