#pragma once

#include "runtime/audio/audio.hpp"

namespace rt {

float GroupVolume(std::string_view group); // from 0

} // namespace rt
