/*
 * Turns the state of story, errands and raiders' tasks into what the quest windows show.
 * RunningQuests builds the rows, each with its next place, and DetailOf takes such a row back and
 * words it in full. Both read the current state on each call, so a row is tied to its quest by
 * starter and index, not by a pointer. For an errand, both choose place or wording by whether a
 * piece of the item lies in a box or is with the player.
 */
#include "quests/windows/quest_texts.hpp"

#include "core/game_scenes.hpp"
#include "core/location_name.hpp"

#include "core/difficulty_type.hpp"
#include "core/item_names.hpp"
#include "crafting/sources_of.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "quests/errands/quest.hpp"
#include "quests/guide/next_goal.hpp"
#include "quests/guide/recipes.hpp"
#include "quests/guide/still_needed.hpp"
#include "quests/place_on_map.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/houses/nairbor_show.hpp"

#include <algorithm>

namespace game {
using namespace rt;

namespace {

const QuestLocation kCamp{"Adventurer", "Places/Adventurer", DifficultyType::None}; // where he waits

std::string Said(const std::string& term) {
    return Locale::TextOr(term, "");
}

// The place comes from the errand passed in, which lets DetailOf name another one by passing a
// changed copy.
std::string Filled(const std::string& term, const Task& errand) {
    return Replace(Replace(Said(term), "{location}", PlaceName(errand.location)), "{item}",
                   ItemManager::database()[errand.item.index].nameLocalize());
}

std::optional<QuestLocation> OwnOneAt(const Task& errand) { // in a box of his, whether found or had before
    return KeptAt({{errand.item.index, 1}});
}

bool HasIt(const Task& errand) { // with him, if it lies nowhere: it may ride along
    return errand.status == QuestStatus::TakeItem ||
           (errand.Running() && Split({{errand.item.index, 1}}).lacking.empty());
}

} // namespace

// A line for each thing that the story's step still takes.
static std::string WhereTheyLie(const Needs& lacking) {
    // Each entry starts with a line break, so the result can be appended to a text as it is, and
    // it is empty when nothing is lacking. The no-break space holds name and count together; the
    // colon comes only with known sources.
    std::string all;
    for (const auto& [item, count] : lacking) {
        const ItemDefinition& thing = ItemManager::database()[item];
        const std::string sources = SourcesOf(thing);
        all += "\n" + thing.nameLocalize() + "\u00a0" + std::to_string(count) +
               (sources.empty() ? "" : ": " + sources);
    }
    return all;
}

// What his radio still lacks for the neighbours to answer.
static std::string WhereRadioPartsLie() {
    Needs wanted;
    // Without a recipe wanted stays empty, and so does the text. Amounts are added up, so a part
    // listed in two rows counts with both.
    if (const CraftingBlueprint* radio = ByHand(ItemName::FurnitureCompleted_ImprovedRadio))
        for (const ItemAmountRow& part : radio->requiredItems)
            wanted[part.item] += part.amount;
    return WhereTheyLie(Split(wanted).lacking);
}

std::string NoMoreAt(const QuestLocation& place) {
    return place.scene.empty()
               ? ""
               : "\n" + Locale::Fill(Said("Quest_popup/NoMoreThere"), "place", PlaceName(place));
}

std::string Description(const Task& errand) {
    return Filled(errand.message, errand);
}

std::string Goal(const Task& errand) {
    return Filled("Quest_popup/TaskConclusion", errand);
}

std::vector<QuestEntry> RunningQuests() {
    std::vector<QuestEntry> all;
    // Order matters: the list chooses the first entry when its old choice is gone, so the story's
    // goal comes before errands and raiders' tasks.
    if (const NextGoal& goal = NextGoal::Now(); goal.Asked()) {
        all.push_back({QuestStarter::Mia, -1, {"walkie"}, goal.text, goal.place});
        all.back().alsoAt = goal.step.alsoAt;
    }
    if (Quest::Instance) {
        const QuestBook& errands = Quest::Instance->book;
        for (const int i : errands.Numbers()) {
            const Task& errand = errands[i];
            if (!errand.Running())
                continue;
            const ItemDefinition& item = ItemManager::database()[errand.item.index];
            // Three cases: a piece in a box sends him to that box, without a tick; a piece with
            // him, and none in a box, sends him to the camp with a tick; otherwise he goes to the
            // errand's own place.
            const auto own = OwnOneAt(errand);
            const bool found = HasIt(errand) && !own;
            all.push_back({QuestStarter::Adventurer, i, item.icon, item.nameLocalize(),
                           found ? kCamp : own.value_or(errand.location), found, errands.SecondsLeft(i)});
        }
        // This row has no tick and no time limit, and it points to the camp.
        if (const auto lost = Quest::Instance->Lost())
            all.push_back({QuestStarter::Adventurer, *lost,
                           ItemManager::database()[errands[*lost].item.index].icon,
                           Filled("Quest_popup/Lost", errands[*lost]), kCamp});
    }
    if (RaiderQuests::Instance) {
        const QuestBook& raiders = RaiderQuests::Instance->book;
        for (const int i : raiders.Numbers())
            if (raiders[i].Running() || raiders[i].status == QuestStatus::Success)
                all.push_back(RaidersEntry(raiders, i));
    }
    return all;
}

QuestDetail DetailOf(const QuestEntry& quest) {
    if (quest.questStarter == QuestStarter::Mia) {
        const MiaQuest* asked = MiaQuests::Instance ? MiaQuests::Instance->CurrentQuest() : nullptr;
        const NextGoal& goal = NextGoal::Now();
        return {Said("Quest_popup/MiaName"),
                {"walkie"},
                goal.Asked() ? Said(goal.step.description) + WhereTheyLie(goal.lacking) +
                                   WhereTheyLie(goal.forRepair) +
                                   WhereTheyLie(Split(goal.askedByTrader).lacking) + NoMoreAt(goal.emptied)
                : asked ? Said(asked->description)
                        : "",
                goal.Asked() ? Counted(goal.step.goal, goal.step) : "",
                Said("Quest_popup/Prize_Mia_Label")};
    }
    // Mia's rows have returned above, so an index below 0 here is that of the default entry from
    // an empty list. It must be dealt with before the books are indexed further down.
    if (quest.questIndex < 0 && MiaQuests::Instance && MiaQuests::Instance->HasNews())
        return {Said("Quest_popup/MiaName"),
                {"walkie"},
                Said("Quest_popup/MiaCalls"),
                "",
                Said("Quest_popup/Prize_Mia_Label")};
    QuestDetail detail{Said("Quest_popup/Adventurer"),
                       {"icon:talk"},
                       "",
                       "",
                       Said("Quest_popup/Prize_Label"),
                       ItemManager::database()[ItemName::Resources_WeaponsBox2].icon};
    if (quest.questIndex < 0) {
        // Until the story is over the plain text for no task is used. After that kRadioImproved
        // decides, and a radio not yet improved adds the parts still lacking.
        const bool over = MiaQuests::Instance && MiaQuests::Instance->IsOver();
        detail.description = Said(!over                  ? "Quest_popup/NoneTask"
                                  : kRadioImproved.Get() ? "Quest_popup/NoneTask_After"
                                                         : "Quest_popup/NoneTask_Radio");
        if (over && !kRadioImproved.Get())
            detail.description += WhereRadioPartsLie();
        return detail;
    }
    if (quest.questStarter == QuestStarter::Raiders)
        return RaidersDetail(RaiderQuests::Instance->book[quest.questIndex]);
    const Task& errand = Quest::Instance->book[quest.questIndex];
    // own is looked up only for a running errand. With a piece in a box the full description stays
    // and the goal names that box. Otherwise a piece with him gives the TakeItem text, and an
    // errand that is neither running nor has its item with him gives Lost_About.
    const auto own = errand.Running() ? OwnOneAt(errand) : std::nullopt;
    const bool found = HasIt(errand);
    if ((found || !errand.Running()) && !own) { // or he has lost it
        detail.description = Said(found ? "Quest_popup/TakeItem" : "Quest_popup/Lost_About");
        return detail;
    }
    detail.description = Description(errand);
    detail.goal = Goal(errand);
    if (own) {
        // A copy, so that the errand in the book keeps its own location.
        Task there = errand;
        there.location = *own;
        detail.goal = Filled("Quest_popup/HasOne", there);
    }
    return detail;
}

} // namespace game
