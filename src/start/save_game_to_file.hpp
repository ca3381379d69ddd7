#pragma once

#include "runtime/scene/binding.hpp"

namespace game {

// For a button: writes the snapshot of the store to a file that the player can keep.
class SaveGameToFile : public rt::Component {
public:
    static constexpr const char* fileName = "game.sav"; // in the data directory
    rt::Action saved;                                   // the file is written
    void Save();
    DESCRIBE(SaveGameToFile, (rt::Component), saved, Save)
};

} // namespace game
