#pragma once

#include "runtime/audio/audio.hpp"

namespace game {

// Footsteps on one kind of ground. Their clips play in turn.
struct SoundsStepOnSurface {
    std::string name;
    float volume = 0.5f;
    std::vector<std::string> ResourcesStepFoot; // sounds
    bool loaded = false;                        // silent until then
    DESCRIBE(SoundsStepOnSurface, (), name, volume, ResourcesStepFoot)
};
struct SoundStepOnSurfaceOnScenes : SoundsStepOnSurface {
    std::vector<std::string> playOnScenes;
    DESCRIBE(SoundStepOnSurfaceOnScenes, (SoundsStepOnSurface), playOnScenes)
};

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
