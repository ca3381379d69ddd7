#pragma once

#include "runtime/scene/describe.hpp"

#include <string>

namespace game {

enum class DifficultyType;

// Where a quest sends the hero.
struct QuestLocation {
    std::string scene; // "": anywhere
    std::string title; // term of its name: "Destinations_Name/Pinery"
    DifficultyType difficulty;
    QuestLocation(); // anywhere
    QuestLocation(std::string scene, std::string title, DifficultyType difficulty);
    DESCRIBE(QuestLocation, (), scene, title, difficulty)
};

} // namespace game
