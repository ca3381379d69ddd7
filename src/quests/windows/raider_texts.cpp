// What the list says of the raiders' tasks.
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "quests/errands/quest_book.hpp"
#include "quests/guide/for_raiders.hpp"
#include "quests/guide/goal_text.hpp"
#include "quests/place_on_map.hpp"
#include "quests/windows/quest_texts.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/events/event_life.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {
using namespace rt;

namespace {

std::string Said(const std::string& term) {
    return Locale::TextOr(term, "");
}

// Tasks of these types show a count in their row and the item's icon, and pass on no grounds as
// further places.
bool IsOfThings(const Task& task) {
    return task.type == QuestType::TakeItem || task.type == QuestType::Craft;
}

// What was handed over or bought off counts in full, whatever the bag holds now.
int Progress(const Task& task) {
    if (task.status == QuestStatus::Success)
        return task.count;
    // TakeItem counts what is held now, so its progress can fall again; the other types use the
    // stored countFact.
    return task.type == QuestType::TakeItem
               ? static_cast<int>(InventoryManager::GetItemCount(task.item.index))
               : task.countFact;
}

std::string Filled(const std::string& term, const Task& task) {
    std::string text = Replace(Said(term), "{[count]}", std::to_string(task.count));
    // Capped for display: 7 held of 5 wanted reads as 5.
    text = Replace(text, "{[countFact]}", std::to_string(std::min(Progress(task), task.count)));
    text = Replace(text, "{[location]}", PlaceName(task.location));
    return task.item.index == kNoItem
               ? text
               : Replace(text, "{[item]}", ItemManager::database()[task.item.index].nameLocalize());
}

// Where those live whom they want killed, or what they want is found.
std::string Places(const Task& task, const TaskWay& way) {
    std::string places;
    // A task that seeks something, or a running Craft task, names the single place in way.to.
    // Other tasks of things name none, and the rest join their grounds, so A and B give " (A, B)".
    // With no name there are no brackets either.
    if (Seeks(task) || (task.type == QuestType::Craft && task.Running()))
        places = PlaceName(way.to);
    else if (!IsOfThings(task))
        for (const QuestLocation& ground : task.grounds)
            places += (places.empty() ? "" : ", ") + PlaceName(ground);
    return places.empty() ? "" : " (" + places + ")";
}

Asset<Sprite> Icon(const Task& task) {
    switch (task.type) {
    case QuestType::TakeItem:
    case QuestType::Craft:
        return ItemManager::database()[task.item.index].icon;
    case QuestType::CompleteQuestAdventurer:
        return {"icon:talk"};
    case QuestType::GetCoordinates:
        return {"icon:map"};
    case QuestType::ShareLoot:
        return {"icon:scales"};
    default:
        return task.picture;
    }
}

// When their camp goes, their tasks go with it.
std::optional<double> TimeFor(const QuestBook& raiders, int number) {
    // The shorter time wins, and a camp time below 0 counts as 0: 600 seconds for the task and 250
    // for the camp give 250, while -3 for the camp gives 0. If either is absent the task's own
    // value is returned, which may itself be none.
    const auto task = raiders.SecondsLeft(number);
    const auto camp = raiders[number].type == QuestType::ShareLoot
                          ? TimeToShare()
                          : EventLife(kEventPlaces[kRaiderCamp]).Left();
    return task && camp ? std::min<double>(*task, std::max(0.f, *camp)) : task;
}

} // namespace

QuestEntry RaidersEntry(const QuestBook& raiders, int index) {
    const Task& task = raiders[index];
    std::string text = Filled(task.messageShort, task);
    // With 5 wanted, holding 2 adds 2/5 and holding 7 adds 5/5.
    if (IsOfThings(task))
        text += fmt::format(" -\u00a0{}/{}", std::min(Progress(task), task.count), task.count);
    const TaskWay way = WayFor(task);
    text += Places(task, way);
    // A finished task keeps its row and gets a tick, but loses its place, its countdown and its
    // further grounds.
    const bool done = task.status == QuestStatus::Success;
    return {QuestStarter::Raiders,
            index,
            Icon(task),
            text,
            done ? QuestLocation{} : way.to,
            done,
            done ? std::nullopt : TimeFor(raiders, index),
            done || IsOfThings(task) ? std::vector<QuestLocation>() : task.grounds};
}

QuestDetail RaidersDetail(const Task& task) {
    // The other message is used only when kTargetWaits is false and the target is off the map as
    // well.
    const bool houseGone =
        task.type == QuestType::ShareLoot && !kTargetWaits.Get() && !kEventPlaces[kRaidersTarget].OnMap();
    const std::string message = houseGone ? "Raiders/Quest_17_HouseGone" : task.message;
    QuestDetail detail{Said("Raiders/Raider_Name"), {"skull"}, Filled(message, task), "", ""};
    detail.ofRaiders = task.type != QuestType::ShareLoot; // who has been to the house can't back out
    // These two types keep the defaults from here on: no prize, no goal, no price to skip and
    // nothing to hand over.
    if (task.type == QuestType::GetCoordinates || task.type == QuestType::ShareLoot)
        return detail;
    detail.prize = Said("Raiders/CompleteAllQuest_Label");
    const TaskWay way = WayFor(task);
    detail.goal = Filled(IsOfThings(task) ? "Raiders/YourMission" : task.messageShort, task) +
                  Places(task, way) + Missing(way.lacking);
    detail.description += NoMoreAt(way.emptied);
    // Returning before price and toHandOver are set means that a finished task offers neither
    // skipping nor handing over. The new text also replaces the line added by NoMoreAt.
    if (task.status == QuestStatus::Success) {
        detail.description = Said("Raiders/Quest_Success");
        return detail;
    }
    detail.price = task.price;
    if (Wears(task))
        detail.description += "\n" + Said("Raiders/TakeOff");
    detail.toHandOver = task.type == QuestType::TakeItem;
    // For 5 wanted, 4 held leaves the hand-over button disabled and 5 enables it.
    detail.enough = Progress(task) >= task.count;
    return detail;
}

} // namespace game
