// Short notices to the player: why something was refused, what has been made.
#pragma once

#include "runtime/scene/signal.hpp"
#include "runtime/services/clock.hpp"

#include <string>

namespace game {

class InventoryMessage {
public:
    std::string _title, _message; // terms, or the texts themselves
    std::vector<std::string> parameters;

    InventoryMessage(std::string title, std::string message)
        : _title(std::move(title)), _message(std::move(message)) {}
    virtual ~InventoryMessage() = default;
    std::string title() const; // with "{0}", "{1}" ... filled in, like the message
    std::string message() const;
    virtual void Show(std::vector<std::string> with = {});

private:
    std::string Filled(const std::string& term) const;
};

class InventoryNoticeMessage : public InventoryMessage {
public:
    using InventoryMessage::InventoryMessage;
    rt::DateTime time;     // when it was shown last
    float duration = 2.5f; // seconds
    void Show(std::vector<std::string> with = {}) override;

    // The notice window listens; without one nothing is seen.
    static inline rt::Signal<const InventoryNoticeMessage&> Shown;
};

// The notices that rules show. Parameters: the item's name, its description, then what the text asks for.
struct LangDatabase {
    struct Notice : InventoryNoticeMessage {
        explicit Notice(const char* name) : InventoryNoticeMessage("{0}", std::string("Notices/") + name) {}
    };
    Notice craftingDontLearnBlueprint{"craftingDontLearnBlueprint"};
    Notice itemCannotBeDropped{"itemCannotBeDropped"};
    Notice itemCannotBeStored{"itemCannotBeStored"};
    Notice itemCannotBeUsed{"itemCannotBeUsed"};
    Notice itemCannotBeUsedLevelToLow{"itemCannotBeUsedLevelToLow"}; // {2}: the level
    Notice itemIsInCooldown{"itemIsInCooldown"};                     // {2}: seconds left
    Notice itemCannotBeUsedToLowStat{"itemCannotBeUsedToLowStat"};   // {2}: which, {3}: how much
    Notice collectionDoesNotAllowType{"collectionDoesNotAllowType"};
    Notice collectionFull{"collectionFull"};     // {2}: the whole text
    Notice backpackIsNeeded{"backpackIsNeeded"}; // {2}: how many places his bag has without it
    Notice collectionExceedingMaxWeight{"collectionExceedingMaxWeight"}; // {2}: the collection
    Notice userNotEnoughGold{"userNotEnoughGold"};                       // {2}: how many, {3}: the price
    Notice stationHasNoUse{"stationHasNoUse"};
    Notice stationTakesNoMore{"stationTakesNoMore"};
    Notice craftingFailed{"craftingFailed"};
    Notice craftingDontHaveRequiredItems{"craftingDontHaveRequiredItems"};
    Notice craftingCannotStatNotValid{"craftingCannotStatNotValid"};
    Notice vendorCannotSellItem{"vendorCannotSellItem"};
};

} // namespace game
