#pragma once

#include "core/difficulty_type.hpp"
#include "runtime/scene/describe.hpp"

#include <string>

namespace game {

// Where a quest sends the hero.
struct QuestLocation {
    std::string scene; // "": anywhere
    std::string title; // term of its name: "Destinations_Name/Pinery"
    DifficultyType difficulty = DifficultyType::None;
    DESCRIBE(QuestLocation, (), scene, title, difficulty)
};

} // namespace game
