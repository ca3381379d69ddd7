/*
 * Opens a keypad for a door and waits for its outcome. ApplyIteraction starts one routine, which
 * makes the panel, hands it the code, and follows it until it is solved or closed.
 */
#include "locations/puzzles/locked_door_object.hpp"

#include "locations/puzzles/code_lock.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/scene/world.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(LockedDoorObject)

void LockedDoorObject::ApplyIteraction() {
    InteractionObject::ApplyIteraction();
    // passUI is set while a keypad is open, so a second try does not open another.
    if (!passUI && PasswordPopUp)
        StartRoutine(ShowPassEnter(Password));
}

Routine LockedDoorObject::ShowPassEnter(std::string code) {
    passUI = Instantiate(*PasswordPopUp);
    const Ref<CodeLock> keypad = passUI->Get<CodeLock>();
    const Ref<Panel> panel = passUI->Get<Panel>();
    // CodeLock takes the length of its line from the password when it starts.
    keypad->password = code; // before its start
    panel->Show();
    // Ends on the right code, on closing, or when the panel is gone.
    while (panel && panel->shown && !keypad->unlock)
        co_await NextFrame{};
    if (keypad && keypad->unlock) {
        onUnlock.Invoke();
        co_await Seconds{0.8f}; // to read that it was right
    }
    if (panel)
        panel->Hide();
    co_await Seconds{0.25f};
    if (passUI)
        Destroy(passUI.Get());
    // Lets him open the keypad again.
    passUI = nullptr;
}

} // namespace game
