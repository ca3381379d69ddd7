// The game in its window.
#pragma once

#include <string>

namespace app {

int Play(const std::string& firstScene); // until the player leaves; the program's exit code

} // namespace app
