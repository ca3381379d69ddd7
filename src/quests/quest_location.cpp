/*
 * Both constructors set the difficulty, which, unlike the two strings, would otherwise start with
 * no defined value.
 */
#include "quests/quest_location.hpp"

#include "core/difficulty_type.hpp"

namespace game {

QuestLocation::QuestLocation() : difficulty(DifficultyType::None) {}

QuestLocation::QuestLocation(std::string where, std::string called, DifficultyType danger)
    : scene(std::move(where)), title(std::move(called)), difficulty(danger) {}

} // namespace game
