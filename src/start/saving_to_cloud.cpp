/*
 * While enabled, polls the cloud controller's saving status and passes each change it sees on to
 * the animator.
 */
#include "start/saving_to_cloud.hpp"

#include "runtime/animation/animation.hpp"

namespace game::SaveToCloud {
using namespace rt;

REGISTER_COMPONENT(SavingToCloud)

void SavingToCloud::OnEnable() {
    polling = StartRoutine(Poll());
}
void SavingToCloud::OnDisable() {
    polling.Stop();
}

Routine SavingToCloud::Poll() {
    co_await Seconds{0.5f};
    for (;;) {
        const SavingStatus status = GPG_LoadSaveController::Instance().GetSavingStatus();
        // An unchanged status takes both pauses, so the next look comes after a second instead of
        // half of one.
        if (status == rodaStatus)
            co_await Seconds{0.5f};
        else
            Show(status);
        co_await Seconds{0.5f};
    }
}

void SavingToCloud::Show(SavingStatus status) {
    // Kept while disabled: after enabling, the same status isn't shown again.
    rodaStatus = status;
    const bool isShown = status == SavingStatus::InProcessing || status == SavingStatus::Error;
    _animator->object->SetActive(isShown);
    if (!isShown)
        return;
    _animator->SetBool("IsSaving", status == SavingStatus::InProcessing);
    _animator->SetBool("IsError", status == SavingStatus::Error);
}

} // namespace game::SaveToCloud
