// A wall that falls is heard all over the place.
#include "building/anothers_wall_object.hpp"
#include "enemies/noise/noise_controller.hpp"

namespace game {

namespace {

const int falls = AnothersWallObject::CameDown.Add([](const AnothersWallObject& wall) {
    if (NoiseController::Instance)
        NoiseController::Instance->IncreasedNoiseLevel(wall.Noise);
});

} // namespace

} // namespace game
