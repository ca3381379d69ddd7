#pragma once

#include "runtime/scene/component.hpp"
#include "runtime/scene/signal.hpp"

namespace rt {
class LocalisedText;
}

namespace game {

// The back key leads one step out: out of building, out of the topmost window, and at last to the question
// whether to end the game.
class ExitGame : public rt::Component {
public:
    rt::Ref<rt::Object> Exit_popup, BlackBg; // the question; what darkens the screen below it, if anything
    rt::Ref<rt::LocalisedText> nextStart;    // tells where he goes on

    static inline rt::Signal<const std::string&> Decided; // "Exit", once all is saved, or "Cancel"

    // Whoever closes the window while the disk refuses is asked first: true. Closed once more it is meant.
    static bool AsksBeforeLoss();

    void Exit();
    void Stay();
    void OnCreate() override;
    void OnUpdate() override;
    DESCRIBE(ExitGame, (rt::Component), Exit_popup, BlackBg, nextStart, Exit, Stay)
};

} // namespace game
