#pragma once

#include "runtime/audio/audio.hpp"

namespace game {

// The hero's steps on one kind of ground.
struct SoundsStepOnSurface {
    std::string name;
    float volume = 0.5f;
    std::vector<rt::Asset<rt::Sound>> ResourcesStepFoot; // in playing order
    std::vector<rt::Asset<rt::Sound>> AudiosStepFoot{};  // those, once the hero has loaded them
    DESCRIBE(SoundsStepOnSurface, (), name, volume, ResourcesStepFoot)
};

struct SoundStepOnSurfaceOnScenes : SoundsStepOnSurface {
    std::vector<std::string> playOnScenes; // in which these steps are heard
    DESCRIBE(SoundStepOnSurfaceOnScenes, (SoundsStepOnSurface), playOnScenes)
};

} // namespace game
