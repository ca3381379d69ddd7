/*
 * Raises the animator's error flag and, when the error clip ends, lowers it and has loadScript
 * show the parent panel.
 */
#include "start/process_animaion_controller.hpp"

#include "runtime/animation/animation.hpp"
#include "runtime/text/log.hpp"
#include "start/init_load.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(ProcessAnimaionController)

Animator& ProcessAnimaionController::Animated() {
    if (!_animator)
        _animator = object->Get<Animator>();
    return *_animator;
}

void ProcessAnimaionController::ShowError() {
    Animated().SetBool(Error, true);
}

void ProcessAnimaionController::OnEndAnimationError() {
    // Without a raised flag the call only logs, and the panels stay as they are.
    if (!Animated().GetBool(Error)) {
        Log::Error("Error!");
        return;
    }
    Animated().SetBool(Error, false);
    loadScript->SetActiveCloudPanels(parent);
}

} // namespace game
