// Names of an enumeration that content adds to those of the code: a new item or place needs no compiler.
#pragma once

#include "runtime/scene/kind.hpp"

#include <vector>

namespace game {

// `names` and behind them what content/names.json holds for `enumeration`. Saved games hold the numbers, so
// each stands in the file: the next free one.
std::vector<rt::Kind::Name> WithNewNames(const char* enumeration, std::vector<rt::Kind::Name> names);

} // namespace game
