#pragma once

#include "runtime/text/locale.hpp"

namespace game {

// In the player's language; by its LocalizationNameKey.
inline std::string CreatureName(const std::string& key) {
    return rt::Locale::TextOr("NPCs/" + key, key);
}

} // namespace game
