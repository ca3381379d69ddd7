#pragma once

#include "core/mia_quest_type.hpp"
#include "runtime/scene/ref.hpp"

#include <cstdint>
#include <string>

namespace game {

enum class MiaQuestStatus {
    None,
    AnimationPickupRadio,
    Briefing,
    Agree, // taken: what the hero does counts
    Success,
    NextQuest,
    CompletedBefore,
    Completed
};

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
    virtual void CloseQuest(const std::string& parameter, MiaQuestType type) { (void)parameter, (void)type; }
};

} // namespace game
