#pragma once

#include "core/messenger.hpp"

namespace game::UIAssistant {

// The game's interface hides while the camera shows something, and comes back.
inline void HideUI() {
    Messenger<>::Broadcast("HIDE_UI", DONT_REQUIRE_LISTENER);
}
inline void ShowUI() {
    Messenger<>::Broadcast("SHOW_UI", DONT_REQUIRE_LISTENER);
}

} // namespace game::UIAssistant
