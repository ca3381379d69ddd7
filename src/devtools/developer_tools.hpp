#pragma once

#include "runtime/scene/world.hpp"

namespace game {

// F10 brings up the developer's window, wherever the player is.
class DeveloperTools : public rt::Component {
public:
    rt::Ref<rt::Object> window;

    static void StayIn(rt::World& world); // in each of its scenes

    void OpenOrClose();
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    DESCRIBE(DeveloperTools, (rt::Component), window, OpenOrClose)

private:
    // Only home has somebody who shows and hides windows for UIAssistant.
    void OpenWindow(rt::Ref<rt::Object> which, bool isCloseOthers);
    void CloseWindow(rt::Ref<rt::Object> which);
};

} // namespace game
