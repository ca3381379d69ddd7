#pragma once

#include "quests/story/mia_quest.hpp"
#include "runtime/scene/ref.hpp"

#include <cstdint>
#include <string>

namespace game {

// The story told over the radio. None is made yet, so callers ask first whether there is one.
class MiaQuests {
public:
    static inline rt::Ref<MiaQuests> Instance;
    virtual ~MiaQuests() = default;

    virtual void MiaHarvestFinish(MiaQuestType type) = 0;
    virtual void MiaQuestCraftPickupFinish(std::uint32_t item, std::uint32_t count = 1) = 0;
    virtual void MiaQuestCraftCheckFinish() {} // the list of recipes was closed
    virtual void MiaQuestCheckItemsInInvetory() = 0;
    virtual void FinishAnimationPickupRadio() = 0;
    virtual void MiaQuestKillFinish(const std::string& enemy) = 0; // killed, by its LocalizationNameKey
    virtual void MiaQuestVisitAreaFinish() = 0;                    // the hero has come to a place
    virtual int GetCurrentQuestStatus(MiaQuestStatus status) = 0;  // the first such quest; -1: none
    virtual void MiaQuestCheckQuestAdventurerTrader(MiaQuestType type) { (void)type; } // he has traded
    virtual void MiaQuestCheckMailFinish() {}                                          // the mailbox was read
    virtual void CloseQuest(const std::string& parameter, MiaQuestType type) { (void)parameter, (void)type; }
    virtual int NumberTasks() { return 0; }                    // steps taken and not yet done
    virtual const MiaQuest* CurrentQuest() { return nullptr; } // none before it has begun
};

} // namespace game
