#pragma once

#include "core/hook.hpp"
#include "quests/story/mia_quest.hpp"
#include "runtime/scene/signal.hpp"

#include <cstdint>
#include <string>

namespace game {

// The story told over the radio: what the game tells it. A place may have none, so callers ask first.
class MiaQuests {
public:
    static inline rt::Ref<MiaQuests> Instance;
    static inline rt::Signal<const std::string&> Said; // a message: it stands until the next one or silence
    static inline rt::Signal<> FellSilent;
    static inline rt::Signal<> Changed;                    // another step, or some way on with it
    static inline rt::Signal<const MiaQuest&> Taken, Done; // a step
    static inline rt::Signal<> BegunLater;                 // an experienced player was spared the first steps
    static inline Hook<bool()> MailboxEmpty;
    virtual ~MiaQuests() = default;

    virtual void ShowNextMessage() = 0; // the player has read this one
    virtual void MiaHarvestFinish(MiaQuestType type) = 0;
    virtual void MiaQuestCraftPickupFinish(ItemName item, std::uint32_t count = 1) = 0;
    virtual void MiaQuestCraftCheckFinish() = 0; // the list of recipes was closed
    virtual void MiaQuestCheckItemsInInvetory() = 0;
    virtual void MiaQuestCheckBuildings() = 0; // the window of building was closed
    virtual void FinishAnimationPickupRadio() = 0;
    virtual void MiaQuestKillFinish(const std::string& enemy) = 0; // killed, by its LocalizationNameKey
    virtual void MiaQuestVisitAreaFinish() = 0;                    // the hero has come to a place
    virtual int GetCurrentQuestStatus(MiaQuestStatus status) = 0;  // the first such quest; -1: none
    virtual void MiaQuestCheckQuestAdventurerTrader(MiaQuestType type) = 0; // he has traded
    virtual void MiaQuestCheckMailFinish() = 0;                             // the mailbox was read
    virtual void CloseQuest(const std::string& parameter, MiaQuestType type) = 0;
    virtual int NumberTasks() = 0;                                 // steps taken and not yet done
    virtual const MiaQuest* CurrentQuest() = 0;                    // none before it has begun
    virtual const MiaQuest* FirstToDo() { return CurrentQuest(); } // or an earlier step that it takes again
    virtual std::string ShortMessage() = 0;                        // what to do now, and how far it is done
};

} // namespace game
