// What the adventurer and the raiders ask for. The numbers of all values here are stored.
#pragma once

#include "core/item_name.hpp"
#include "quests/quest_location.hpp"
#include "runtime/render/assets.hpp"

#include <vector>

namespace game {

enum class QuestType {
    Dynamic,         // the adventurer's: a drawn thing in a drawn place
    DynamicLocation, // a drawn place only
    Static,
    TakeItem, // the raiders': things brought to them
    Kill_All, // nobody is left alive in the place
    Kill_Zikhtel,
    Kill_Headcrab,
    Kill_Flush,
    CompleteQuestAdventurer,
    Craft,
    GetCoordinates, // the others are done: the raid is theirs to propose
    ShareLoot
};
BOOST_DESCRIBE_ENUM(QuestType, Dynamic, DynamicLocation, Static, TakeItem, Kill_All, Kill_Zikhtel,
                    Kill_Headcrab, Kill_Flush, CompleteQuestAdventurer, Craft, GetCoordinates, ShareLoot)

enum class QuestStatus {
    In,       // can be given
    Out,      // not before another one's thing has been found
    Agree,    // runs
    TakeItem, // found, to be handed over
    Success
};
enum class QuestStarter { None, Adventurer, Raiders, Mia };
BOOST_DESCRIBE_ENUM(QuestStarter, None, Adventurer, Raiders, Mia)
enum class QuestGroup { None, Red, Yellow, Green }; // of raider quests, the hardest first
BOOST_DESCRIBE_ENUM(QuestGroup, None, Red, Yellow, Green)

struct QuestThing {
    ItemName index = kNoItem;
    int blueprint = -1; // the trade by which it is handed over
    bool operator==(const QuestThing&) const = default;
    DESCRIBE(QuestThing, (), index, blueprint)
};

struct Task {
    std::string message, messageShort; // terms
    QuestType type = QuestType::Static;
    QuestLocation location; // without a scene: anywhere
    QuestThing item;
    int count = 0, countFact = 0; // wanted, and done so far
    QuestStatus status = QuestStatus::In;
    QuestStarter stater = QuestStarter::None;
    QuestGroup group = QuestGroup::None;
    int price = 0;                      // gold that spares a raider quest
    int weight = 0;                     // how often the raiders choose it
    rt::Asset<rt::Sprite> picture;      // of what has to be killed, or where
    std::vector<QuestLocation> grounds; // where those live whom they want killed, or what it takes is

    bool Running() const { return status == QuestStatus::Agree || status == QuestStatus::TakeItem; }
};

} // namespace game
