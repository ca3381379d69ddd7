#include "quests/windows/quest_texts.hpp"

#include "core/game_scenes.hpp"
#include "core/location_name.hpp"

#include "core/item_names.hpp"
#include "items/item_database.hpp"
#include "quests/errands/quest.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/story/mia_quests.hpp"
#include "quests/story/still_needed.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/events/event_place.hpp"

#include <algorithm>

namespace game {
using namespace rt;

namespace {

const QuestLocation kCamp{"Adventurer", "Places/Adventurer", DifficultyType::None}; // where he waits

// Where the story leads now. What the raiders know of can be reached only through them, and they through the
// radio at home.
QuestLocation WayOf(const MiaQuest& step) {
    const bool lacks =
        !step.source.scene.empty() && std::ranges::any_of(StillNeeded(step), [](const auto& need) {
            return need.first != ItemName::Resources_PineLogs; // these grow at home
        });
    QuestLocation goal = lacks ? step.source : step.location.scene.empty() ? step.way : step.location;
    if (TheHouseComesFirst(step))
        goal.scene = kTipOff;
    if (goal.scene == kTipOff && !kEventPlaces[kRaidersTarget].OnMap())
        goal = {"RaiderCamp", "Destinations_Name/Raider", DifficultyType::None};
    if (goal.scene == "RaiderCamp" && !kEventPlaces[kRaiderCamp].OnMap())
        goal = {GameScenes::home, "Destinations_Name/Home", DifficultyType::None};
    return goal;
}

std::string Said(const std::string& term) {
    return Locale::TextOr(term, "");
}

std::string Filled(const std::string& term, const Task& errand) {
    return Replace(Replace(Said(term), "{location}", PlaceName(errand.location)), "{item}",
                   ItemManager::database()[errand.item.index].nameLocalize());
}

} // namespace

std::string PlaceName(const QuestLocation& location) {
    // Two places may share a name: one lies below the other.
    const bool below = location.scene.ends_with("_floor1");
    return Said(location.title) + (below ? ", " + Said("Quest_popup/Below") : "");
}

std::string Description(const Task& errand) {
    return Filled(errand.message, errand);
}

std::string Goal(const Task& errand) {
    return Filled("Quest_popup/TaskConclusion", errand);
}

std::vector<QuestEntry> RunningQuests() {
    std::vector<QuestEntry> all;
    MiaQuests* story = MiaQuests::Instance.Get();
    const MiaQuest* step = story && story->NumberTasks() > 0 ? story->FirstToDo() : nullptr;
    if (step) {
        all.push_back({QuestStarter::Mia, -1, {"walkie"}, story->ShortMessage(), WayOf(*step)});
        all.back().alsoAt = step->alsoAt;
    }
    if (Quest::Instance) {
        const QuestBook& errands = Quest::Instance->book;
        for (const int i : errands.Numbers()) {
            const Task& errand = errands[i];
            if (!errand.Running())
                continue;
            const ItemDefinition& item = ItemManager::database()[errand.item.index];
            const bool found = errand.status == QuestStatus::TakeItem;
            all.push_back({QuestStarter::Adventurer, i, item.icon, item.nameLocalize(),
                           found ? kCamp : errand.location, found, errands.SecondsLeft(i)});
        }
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
        MiaQuests* story = MiaQuests::Instance.Get();
        const MiaQuest* step = story ? story->CurrentQuest() : nullptr;
        return {Said("Quest_popup/MiaName"),
                {"walkie"},
                step ? Said(step->description) : "",
                step ? Counted(story->FirstToDo()->goal, *story->FirstToDo()) : "",
                Said("Quest_popup/Prize_Mia_Label")};
    }
    QuestDetail detail{
        Said("Quest_popup/Adventurer"), {"icon:talk"}, "", "", Said("Quest_popup/Prize_Label")};
    if (quest.questIndex < 0) {
        detail.description = Said("Quest_popup/NoneTask");
        return detail;
    }
    if (quest.questStarter == QuestStarter::Raiders)
        return RaidersDetail(RaiderQuests::Instance->book[quest.questIndex]);
    const Task& errand = Quest::Instance->book[quest.questIndex];
    detail.description =
        errand.status == QuestStatus::TakeItem ? Said("Quest_popup/TakeItem") : Description(errand);
    detail.goal = Goal(errand);
    return detail;
}

} // namespace game
