/*
 * Plays a randomly picked sound at a place.
 */
#include "rpglayer/sounds.hpp"

#include "runtime/audio/audio.hpp"
#include "runtime/math/random.hpp"

namespace game::rpg {

void PlayOneOf(const Sounds& sounds, rt::Vec3 place) {
    if (sounds.empty())
        return;
    // The upper bound has to be exclusive: three sounds allow 0 to 2.
    const auto& chosen =
        sounds[static_cast<std::size_t>(rt::Random::Int(0, static_cast<int>(sounds.size())))];
    if (!chosen.name.empty())
        rt::PlaySoundAt(chosen.name, place);
}

} // namespace game::rpg
