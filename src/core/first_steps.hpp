#pragma once

#include "core/stored_value.hpp"

#include <string>

namespace game {

inline constexpr StoredValue<bool> kFlagTutorial{"FlagTutorial", true}; // he hasn't left the start bunker yet
inline constexpr StoredValue<bool> kFlagTraining{"FlagTraining"};       // the next start is on the map
inline constexpr StoredValue<bool> kNeverLeftHome{"isHomeLocationFirstExit", true};
// Mia tells a beginner over the radio what to do next: nobody else has to.
inline constexpr StoredValue<bool> kMiaQuestsOn{"MiaQuestsOn", true};
// The start bunker's hatch falls shut behind him.
inline constexpr StoredValue<bool> kFlagAnimateCloseHatch{"FlagAnimateCloseHatch"};

// The scene in which the game goes on when it is started again.
std::string SceneOfNextStart();

} // namespace game
