#pragma once

#include "core/item_name.hpp"
#include "runtime/scene/signal.hpp"

#include <cstdint>
#include <string>

namespace game {

enum class ToggleType { Task, Quest, Note }; // pages of the list of quests

// The player's quests, as the rest of the game needs them. A place may have none, so callers ask first.
class Quest {
public:
    static inline rt::Ref<Quest> Instance;
    static inline rt::Signal<> Changed; // one has begun, gone on or ended
    virtual ~Quest() = default;
    virtual bool IsFoundQuestItem(ItemName item) = 0; // a running quest looks for it here
    virtual int GetBlueprint() = 0; // by which the adventurer takes what was found; -1: nothing yet
    virtual void QuestFinish() = 0; // he has it
    virtual void QuestDelete() = 0; // the running one, after a death: it can be taken again
    virtual void RaiderQuestKillFinish(const std::string& enemy) = 0; // killed, by its LocalizationNameKey
    virtual void RaiderQuestCraftFinish(ItemName item) = 0;           // made by hand
    virtual int NumberQuests() = 0;                                   // open ones
    virtual int NumberTasks() = 0;                                    // of this day
    virtual void OpenListWnd(ToggleType page) = 0;
};

} // namespace game
