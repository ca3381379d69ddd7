// The steps of the story told over the radio. They stand in content/quests/story.json, a line a step; what is
// not named there has the value that it has here:
//
//   {"quests": [
//       {"index": 5, "type": "Craft", "briefing": [1], "keyAction": "CraftAxe", "checkItems": "Axe",
//        "items": [{"itemId": "Weapons_StoneAxe", "count": 1, "blueprintId": 3}]},
//       {"index": 20, "type": "VisitArea", "briefing": [1, 2],
//        "location": {"scene": "Level02", "title": "Destinations_Name/Pinery", "difficulty": "Easy"}}
//   ]}
//
// "briefing" names the messages by number: 2 of step 5 is the term "Quest_popup/MiaQuestMsg_05_2", and 9 is
// what is said when it is done. The other texts of step 5 are "Quest_popup/MiaQuest_ShortMessage_05",
// "..._Goal_05" and "..._Description_05".
//
// "needs" names what has to be so before the step can be done. As long as it isn't, the player is told to do
// what the row of "first" says that "brings" it about, which may have needs of its own, from rows above it.
#pragma once

#include "core/item_name.hpp"
#include "core/mia_quest_type.hpp"
#include "inventory/item_window.hpp"
#include "quests/quest_location.hpp"

#include <algorithm>
#include <vector>

namespace game {

enum class MiaQuestStatus { // stored by name
    None,
    AnimationPickupRadio, // the first step: the hero is about to find the radio
    Briefing,
    Agree, // taken: what the hero does counts
    Success,
    NextQuest,
    CompletedBefore, // the thing was made before anybody asked for it
    Completed
};
BOOST_DESCRIBE_ENUM(MiaQuestStatus, None, AnimationPickupRadio, Briefing, Agree, Success, NextQuest,
                    CompletedBefore, Completed)

enum class MiaQuestKeyAction { // what happens when a step begins
    None,
    Radio,
    CarSearch,
    SpawnWalker,
    HintWoodStone,
    LookMail,
    HintYucca,
    CraftAxe,
    PickupBerries,
    CraftBag,
    CraftPickAxe,
    HarvestStoneNodes,
    HintBuilding,
    SpawnHumanitarianAid,
    SpawnPlaneCrash,
    SpawnVendor,
    SpawnCarAccident,
    CutTree
};
BOOST_DESCRIBE_ENUM(MiaQuestKeyAction, None, Radio, CarSearch, SpawnWalker, HintWoodStone, LookMail,
                    HintYucca, CraftAxe, PickupBerries, CraftBag, CraftPickAxe, HarvestStoneNodes,
                    HintBuilding, SpawnHumanitarianAid, SpawnPlaneCrash, SpawnVendor, SpawnCarAccident,
                    CutTree)

enum class MiaQuestCheckItems { // who already has such a thing is spared the step
    None,
    Axe,
    Berries,
    Bag,
    Pickaxe,
    Radio,
    AngleGrinder,
    GasCutting,
    Bonfire,
    Box,
    MeltingPlant,
    CarpentryTable
};
BOOST_DESCRIBE_ENUM(MiaQuestCheckItems, None, Axe, Berries, Bag, Pickaxe, Radio, AngleGrinder, GasCutting,
                    Bonfire, Box, MeltingPlant, CarpentryTable)

enum class StoryFact { // what may have to be so before a step can be done
    None,
    RadioMade, // in the bag or at home
    RadioPlaced,
    RadioWorks,
    RaidersCalm,  // else they are on their way to his home
    RaidersOnAir, // else they call again some day
    RaidersCalled,
    GrinderMade, // or found, as the cutter
    CutterMade,
    HouseKnown, // the one of the raiders' tip
    HouseSearched,
    Fallen // whom the step is silent for
};
BOOST_DESCRIBE_ENUM(StoryFact, None, RadioMade, RadioPlaced, RadioWorks, RaidersCalm, RaidersOnAir,
                    RaidersCalled, GrinderMade, CutterMade, HouseKnown, HouseSearched, Fallen)

struct ItemMiaQuest {
    ItemName itemId = kNoItem;
    int count = 0, countFact = 0; // wanted, and counted so far
    int blueprintId = -1;         // the recipe that makes it
    bool Satisfied() const { return countFact >= count; }
    DESCRIBE(ItemMiaQuest, (), itemId, count, countFact, blueprintId)
};

struct MiaQuest {
    int index = 0;                                       // joins stored progress to the table
    std::vector<std::string> messagesIn, messagesFinish; // terms
    std::string goal, description, shortMessage;         // terms
    MiaQuestType type = MiaQuestType::None;
    std::vector<ItemMiaQuest> items;
    int count = 0, countFact = 0;
    MiaQuestStatus status = MiaQuestStatus::None;
    QuestLocation location;
    QuestLocation way;                 // for a step without one: where the map of the world leads
    std::vector<QuestLocation> alsoAt; // and where else it can be done, or its things are found
    QuestLocation source;              // where it leads as long as things for the step are lacking
    QuestLocation spare;               // whose boxes too hold what those beside the step's station hold
    std::string addParam;              // name of the box that has to be searched
    std::string station;               // where it is made, or what has to be mended, by its _uniqueName
    int repairs = 0;                   // the _ID of that repair's recipe
    MiaQuestKeyAction keyAction = MiaQuestKeyAction::None;
    MiaQuestCheckItems checkItems = MiaQuestCheckItems::None;
    ItemWindow opens = ItemWindow::None; // of the thing at which it is done
    std::vector<StoryFact> needs;
    StoryFact brings = StoryFact::None; // only of a row of "first"
    // Steps by index: with which one who knows the game goes on, and after which the story rests until the
    // next place when what this one checks for stands.
    int experienced = 0, rests = 0;
    std::string silentFor; // by its LocalizationNameKey: until one has fallen, she doesn't thank him

    bool HasItems() const { return std::ranges::all_of(items, &ItemMiaQuest::Satisfied); }
    DESCRIBE(MiaQuest, (), index, messagesIn, messagesFinish, goal, description, shortMessage, type, items,
             count, countFact, status, location, way, alsoAt, source, spare, addParam, station, repairs,
             keyAction, checkItems, opens, needs, brings, experienced, rests, silentFor)
};

// A text of it with what it asks for, and how much of that is done, in place of "{[count]}" and the like.
std::string Counted(const std::string& term, const MiaQuest& quest);

// The table as the game has it, sorted by index. Faults are named with their place, and the rest is read.
std::vector<MiaQuest> ReadStory(std::vector<std::string>* faults = nullptr);
std::vector<MiaQuest> ReadStoryFirst(); // the rows of "first"

} // namespace game
