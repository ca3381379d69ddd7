// A wall that falls is heard all over the place. Who cuts into one that will call the infected is told so
// while it still stands.
#include "building/anothers_wall_object.hpp"
#include "core/news.hpp"
#include "enemies/noise/noise_controller.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

namespace {

Ref<const AnothersWallObject> warnedOf;

const int blows = AnothersWallObject::Struck.Add([](const AnothersWallObject& wall) {
    const NoiseController* noise = NoiseController::Instance.Get();
    if (!noise || &wall == warnedOf.Get() || !noise->WouldCall(wall.Noise))
        return;
    warnedOf = &wall;
    News::Urgent(Locale::TextOr("Noise/WillBeHeard", "The infected will hear this fall"));
});

const int falls = AnothersWallObject::CameDown.Add([](const AnothersWallObject& wall) {
    NoiseController* noise = NoiseController::Instance.Get();
    if (!noise)
        return;
    const int waves = noise->activatedWaves;
    noise->IncreasedNoiseLevel(wall.Noise);
    if (noise->activatedWaves > waves)
        News::Urgent(Locale::TextOr("Noise/Heard", "They have heard it and are coming"));
});

} // namespace

} // namespace game
