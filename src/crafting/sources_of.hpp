#pragma once

#include <string>

namespace game {

struct ItemDefinition;

// Where a material comes from, for the player: the wild places and finds that its text names, then the first
// recipe that yields it. "": nobody knows.
std::string SourcesOf(const ItemDefinition& item);

} // namespace game
