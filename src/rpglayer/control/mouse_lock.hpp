#pragma once

namespace game::rpg {

// Whether the pointer is caught for aiming. This game never does it: asking for it changes nothing.
struct MouseLock {
    static bool MouseLocked() { return false; }
    static void SetMouseLocked(bool) {}
};

} // namespace game::rpg
