#pragma once

#include "runtime/text/locale.hpp"

namespace game::rpg {

// The layer's texts stand in the code in English; content/text/rpg has them in the other languages.
inline std::string Caption(std::string_view english) {
    return rt::Locale::TextOr("Rpg/" + std::string(english), english);
}

} // namespace game::rpg
