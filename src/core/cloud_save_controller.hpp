// The way to the cloud for the rest of the game.
#pragma once

#include <string>

namespace game::CloudSaveController {

inline const std::string SaveName = "VellacordSaveSlot"; // a second slot adds "Added"
inline const std::string SaveNameIOS = "BrenxSaveSlot";

// With preSaveToLocal the open containers and the location are saved too; the save waits until both have been
// loaded.
void SaveGame(bool preSaveToLocal);

} // namespace game::CloudSaveController
