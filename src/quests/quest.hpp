#pragma once

#include "runtime/scene/ref.hpp"

#include <cstdint>
#include <string>

namespace game {

enum class ToggleType { Task, Quest, Note }; // pages of the list of quests

// The player's quests. None are made yet, so callers ask first whether there is one.
class Quest {
public:
    static inline rt::Ref<Quest> Instance;
    virtual ~Quest() = default;
    virtual bool IsFoundQuestItem(int item) = 0; // a running quest looks for it here
    virtual int GetBlueprint() { return -1; } // by which the adventurer takes what was found; -1: nothing yet
    virtual void QuestFinish() {}             // he has it
    virtual void QuestDelete() = 0;           // the running one, after a death: it can be taken again
    virtual void RaiderQuestKillFinish(const std::string& enemy) = 0; // killed, by its LocalizationNameKey
    virtual void RaiderQuestCraftFinish(std::uint32_t item) { (void)item; } // made by hand
    virtual int NumberQuests() = 0;                                         // open ones
    virtual int NumberTasks() = 0;                                          // of this day
    virtual void OpenListWnd(ToggleType page) = 0;
};

// The journal of notes found in the places.
struct NoteWindow {
    static constexpr int NONES_MAX = 17; // its chapters
};

} // namespace game
