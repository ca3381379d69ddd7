#pragma once

#include "runtime/scene/ref.hpp"

namespace game {

// Hears what the hero does in a place, and calls the infected. None is made yet, so callers ask first whether
// there is one.
class NoiseController {
public:
    static inline rt::Ref<NoiseController> Instance;
    virtual ~NoiseController() = default;
    virtual void ActivateHuntEnemies() = 0; // all of the place come for the hero
};

} // namespace game
