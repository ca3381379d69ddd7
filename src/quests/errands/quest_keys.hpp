// What is kept of the adventurer besides his list of quests.
#pragma once

#include "core/stored_value.hpp"

namespace game {

inline constexpr StoredValue<bool> kQuestActive{"QuestActive"}; // something of the list has been accepted
inline constexpr StoredValue<int> kQuestCurrentIndex{"QuestCurrentIndex", -1}; // offered or running
inline constexpr StoredValue<int> kQuestPreviousIndex{"QuestPreviousIndex"};   // the last one that was done
inline constexpr StoredValue<int> kQuestLost{"QuestLost", -1};   // ended by death or time, until the next one
inline constexpr StoredValue<int> kQuestCount{"numberAllQuest"}; // his and the raiders'
inline constexpr StoredValue<int> kQuestLimit{"QuestLimit"};     // done since his last pause
inline constexpr const char* kQuestNext = "QuestNext";           // a date: the end of his pause

} // namespace game
