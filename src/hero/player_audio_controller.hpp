#pragma once

#include "runtime/scene/routine.hpp"
#include "sound/sounds_step_on_surface.hpp"

namespace game {

// The hero's steps. He is the one who hears.
class PlayerAudioController : public rt::Component {
public:
    std::vector<SoundStepOnSurfaceOnScenes> soundsStepOnScenes;
    SoundsStepOnSurface gravelStep; // in all other scenes

    // Clips call these.
    void OnStepFootLeft() { OnStepFoot(1); }
    void OnStepFootRight() { OnStepFoot(1); }
    void OnStepFootLeftSquat() { OnStepFoot(0.5f); }
    void OnStepFootRightSquat() { OnStepFoot(0.5f); }
    const SoundsStepOnSurface& GetSoundStep() const;

    void OnStart() override;
    DESCRIBE(PlayerAudioController, (rt::Component), soundsStepOnScenes, gravelStep, OnStepFootLeft,
             OnStepFootRight, OnStepFootLeftSquat, OnStepFootRightSquat)

private:
    void OnStepFoot(float loudness);
    rt::Routine PreloadAudioClips();

    double lastStep_ = -1; // real time, seconds
    std::size_t indexSound_ = 0;
};

} // namespace game
