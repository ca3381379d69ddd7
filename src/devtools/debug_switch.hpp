// What developers see in the game itself: shown and hidden by taps on a place that looks like nothing.
#pragma once

#include "runtime/scene/world.hpp"

namespace rt {
class Button;
class Text;
} // namespace rt

namespace game {

class FogOfWarPE2D;

class DebugActivate : public rt::Component {
public:
    static constexpr int kTaps = 7; // in any time

    std::vector<rt::Ref<rt::Object>> ObjectActivateArray;
    std::vector<std::string> ObjectActivateFromResourceArray; // templates of what stands beside the hero
    std::vector<rt::Ref<rt::Object>> Objects;                 // made of them
    int clickCount = 0;
    bool visible = false;

    void Activate(); // one tap
    DESCRIBE(DebugActivate, (rt::Component), ObjectActivateArray, ObjectActivateFromResourceArray, Activate)

private:
    void PutBesideHero();
};

// Keeps a button hidden until somebody else shows it.
class DebugButtonController : public rt::Component {
public:
    rt::Ref<rt::Button> DebugButton;
    void OnStart() override;
    void OnDestroy() override;
    DESCRIBE(DebugButtonController, (rt::Component), DebugButton)
};

// Leads to the test map.
class DebugLocationsContoller : public rt::Component {
public:
    rt::Ref<rt::Button> goToFogMapBtn;
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(DebugLocationsContoller, (rt::Component), goToFogMapBtn)
};

// Switches the fog of the map off and on. Only where there is any.
class DebugFogController : public rt::Component {
public:
    rt::Ref<rt::Button> onOffFogBtn;
    rt::Ref<FogOfWarPE2D> fogOfWarPE2D; // none: the scene's

    void OnOffFogBtnOnClick();
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    DESCRIBE(DebugFogController, (rt::Component), onOffFogBtn, fogOfWarPE2D)

private:
    rt::Ref<rt::Text> onOffFogBtnText;
    std::string onOffFogName;
};

} // namespace game
