/*
 * Asks the player whether he wants the tutorial, keeps the answer in stored values and acts on it.
 * Without an answer, OnStart and OnUpdate both lead to WindowDialogActive, which waits until
 * nothing is in the way. The dialog's buttons end in AcceptStatus, and from there, or straight
 * from OnStart once an answer is stored, Begin applies it. Begin reads the stored answer, so that
 * must be written before it runs.
 */
#include "quests/tutorial/tutorial_switcher_on_off.hpp"

#include "core/hints.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/saving.hpp"
#include "hero/player_movement_controller.hpp"
#include "inventory/ui_window.hpp"
#include "locations/doors/door_object.hpp"
#include "locations/visitor.hpp"
#include "quests/tutorial/collider_trigger.hpp"
#include "quests/tutorial/tutorial4_bunker_starting.hpp"
#include "quests/tutorial/tutorial_progress.hpp"
#include "runtime/interface/rect.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(TutorialSwitcherOnOff)

namespace {
constexpr float kOpening = 32; // seconds
} // namespace

void TutorialSwitcherOnOff::OnCreate() {
    if (!kTutorial.Exists()) // kept when the bunker was a single room
        PlayerPrefsExtend::DeleteKey("LocationSavebunker_starting");
}

void TutorialSwitcherOnOff::OnStart() {
    // The wait is 32 seconds while kFirstStart holds and 1 second otherwise.
    if (!kResponseReceived.Get())
        CallLater([this] { WindowDialogActive(); }, kFirstStart.Get() ? kOpening : 1);
    else
        CallLater([this] { Begin(); }, 0); // after the place has come back
}

// Who walks doesn't watch the opening any longer: he is asked at once.
void TutorialSwitcherOnOff::OnUpdate() {
    const auto* hero = PlayerMovementController::Instance.Get();
    // asked_ keeps this check from starting a new chain of retries each frame.
    if (!asked_ && !kResponseReceived.Get() && hero && hero->State == CharacterState::Moving &&
        !Visitor::IsArriving)
        WindowDialogActive();
}

void TutorialSwitcherOnOff::WindowDialogActive() {
    // The timer from OnStart still fires after walking has brought the question forward, so a
    // dialog that is open or already answered ends the call here.
    if (dialog->shown || kResponseReceived.Get())
        return;
    asked_ = true;
    if (UIWindow::PlayerInputBlocked() || (tutorial4BunkerStarting && tutorial4BunkerStarting->isEnemyNear))
        return CallLater([this] { WindowDialogActive(); }, 1);
    dialog->Show();
}

void TutorialSwitcherOnOff::AcceptStatus(bool accepted) {
    kTutorialAccept.Set(accepted);
    kFirstStart.Set(false);
    kResponseReceived.Set(true);
    PlayerPrefsExtend::Save();
    dialog->Hide();
    Begin();
}

void TutorialSwitcherOnOff::Begin() const {
    if (!kTutorialAccept.Get())
        SwitchOff();
    if (!Hints::Done(Hint::Joystick))
        Hints::Ask(Hint::Joystick);
}

void TutorialSwitcherOnOff::SwitchOff() const {
    // A refusal is applied again on later starts, because OnStart calls Begin whenever an answer
    // is stored.
    if (tutorial4BunkerStarting)
        tutorial4BunkerStarting->SetEnabled(false);
    for (ColliderTrigger* target : FindAll<ColliderTrigger>()) {
        if (target->door) // what it takes to open it is no riddle to him
            target->door->OpenDoor();
        target->SetEnabled(false);
    }
    Tutorial4BunkerStarting::DoorInteractibleState(true);
}

} // namespace game
