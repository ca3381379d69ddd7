#pragma once

#include "runtime/math/math.hpp"
#include "runtime/scene/kind.hpp"

namespace rt {
struct Sound;
}

namespace game::rpg {

using Sounds = std::vector<rt::Asset<rt::Sound>>;

// One of them by chance; silence without any.
void PlayOneOf(const Sounds& sounds, rt::Vec3 place);

} // namespace game::rpg
