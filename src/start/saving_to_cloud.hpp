#pragma once

#include "runtime/scene/world.hpp"
#include "start/gpg_load_save_controller.hpp"

namespace rt {
class Animator;
}

namespace game::SaveToCloud {

// Shows that the game is being saved to the cloud, or that this failed. Stands above the animated object,
// which it hides while there is nothing to tell.
class SavingToCloud : public rt::Component {
public:
    rt::Ref<rt::Animator> _animator;
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(SavingToCloud, (rt::Component), _animator)

private:
    rt::Routine Poll();
    void Show(SavingStatus status);
    SavingStatus rodaStatus = SavingStatus::none; // the one last shown
    rt::RoutineHandle polling;
};

} // namespace game::SaveToCloud
