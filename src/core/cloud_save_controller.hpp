// The way to the cloud for the rest of the game.
#pragma once

#include "runtime/scene/signal.hpp"

#include <string>

namespace game::CloudSaveController {

inline const std::string SaveName = "VellacordSaveSlot"; // a second slot adds "Added"
inline const std::string SaveNameIOS = "BrenxSaveSlot";

inline rt::Signal<bool> Saving; // as SaveGame is called; the clouds listen

// With preSaveToLocal the open containers and the location are saved too; the save waits until both have been
// loaded.
inline void SaveGame(bool preSaveToLocal) {
    Saving(preSaveToLocal);
}

} // namespace game::CloudSaveController
