#pragma once

#include "core/difficulty_type.hpp"
#include "core/transport.hpp"

namespace game {

// A place begun by its name, as "./play Level02", has neither a way there nor a choice on the map. The
// settings say what it is like instead.
struct GameDesignSettings {
    DifficultyType customSceneDifficulty = DifficultyType::Easy;
    Transport customTransport = Transport::None; // by which the hero arrives

    static GameDesignSettings Read();
    void Apply() const; // before the place's first frame
    DESCRIBE(GameDesignSettings, (), customSceneDifficulty, customTransport)
};

} // namespace game
