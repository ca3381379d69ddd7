/*
 * Works out where the raiders' quests send the hero and what he needs for them. RaidersPlace()
 * asks WayFor() about the running tasks in turn until one has a scene. WayFor() lets
 * ToMakeForRaiders() recast a task as a story step, so that the functions for such steps can serve
 * it, and otherwise picks a place by the task's type and by what he owns. TakeShare() looks for
 * goods valuable enough to earn reputation and enters them in a Reckoning.
 */
#include "quests/guide/for_raiders.hpp"

#include "core/difficulty_type.hpp"
#include "core/raider_status.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_definition.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/errands/quest.hpp"
#include "quests/guide/goal_here.hpp"
#include "quests/guide/next_goal.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/raiders/raider_ui.hpp"
#include "quests/story/mia_quests.hpp"
#include "worldmap/events/event_life.hpp"
#include "worldmap/events/event_place.hpp"

#include <algorithm>
#include <array>

namespace game {

static const QuestLocation kAdventurer{"Adventurer", "Places/Adventurer", DifficultyType::None},
    kCamp{kRaidersScene, "Destinations_Name/Raider", DifficultyType::None},
    kHouse{kTipOff, "Destinations_Name/Event", DifficultyType::None};

bool IsForRaiders(const MiaQuest& step) {
    return step.opens == ItemWindow::raider && kRaiderStatus.Get() == RaiderStatus::Working &&
           RaiderQuests::Instance;
}

// The item count is 0 here though CheckInventory() finds the thing. Seeks() then takes the wish as
// met, and WayFor() sends him to the camp.
bool Wears(const Task& task) {
    return task.type == QuestType::TakeItem && InventoryManager::GetItemCount(task.item.index) == 0 &&
           CheckInventory(std::array{task.item.index});
}

bool Seeks(const Task& task) {
    return task.type == QuestType::TakeItem && task.status != QuestStatus::Success && !Wears(task) &&
           static_cast<int>(InventoryManager::GetItemCount(task.item.index)) < task.count;
}

TaskWay WayFor(const Task& task) {
    if (auto made = task.Running() ? ToMakeForRaiders(task) : std::nullopt) {
        TaskWay way{.lacking = StillNeeded(*made)};
        way.emptied = SeekElsewhere(*made, way.lacking);
        // PlaceOf() gets the list with the task's own thing still in it, so this stays before the
        // erase.
        way.to = PlaceOf(*made, way.lacking);
        way.lacking.erase(task.item.index); // that stands in the task, with its count
        return way;
    }
    if (task.type == QuestType::ShareLoot && TargetAwaitsHim())
        return {kHouse};
    if (task.type == QuestType::ShareLoot) {
        Reckoning has;
        TakeShare(has);
        if (const Kept* left = FirstToVisit(has.taken))
            return {left->place};
    }
    if (task.type == QuestType::GetCoordinates || task.type == QuestType::ShareLoot ||
        (task.type == QuestType::TakeItem && !Seeks(task)))
        return {kCamp};
    if (Seeks(task)) // all of it is his: what lies nowhere rides along
        return {KeptAt({{task.item.index, static_cast<std::uint32_t>(task.count)}}).value_or(kCamp)};
    return {task.grounds.empty() ? task.location : task.grounds.front()};
}

// RaiderQuests::Instance is used unchecked, so it must exist; a true IsForRaiders() ensures that.
QuestLocation RaidersPlace() {
    const QuestBook& book = RaiderQuests::Instance->book;
    for (const int i : book.Numbers())
        if (const TaskWay way = book[i].Running() ? WayFor(book[i]) : TaskWay(); !way.to.scene.empty())
            return way.to;
    // This matters while the adventurer pauses: ToMakeForRaiders() then returns nothing, and a
    // task without grounds or location gives a way without a scene.
    const bool waits = std::ranges::any_of(book.Numbers(), [&](int i) {
        return book[i].Running() && book[i].type == QuestType::CompleteQuestAdventurer;
    });
    return waits ? kAdventurer : QuestLocation(); // he says how long he has no errand
}

std::optional<float> TimeToShare() {
    const auto camp = EventLife(kEventPlaces[kRaiderCamp]).Left();
    if (!camp || kRaiderStatus.Get() != RaiderStatus::SentOut)
        return {};
    return kTargetWaits.Get() ? std::min(*camp, kTimeForTarget) : *camp; // it begins when he looks at the map
}

// What he lives and fights with he keeps.
static float WorthOfLoot(const Needs::value_type& some) {
    // The price is asked of a single new item and multiplied by the count. Kinds other than Plain
    // are worth 0 and so add nothing to a share.
    const ItemPtr one = NewItem(some.first);
    return one->definition.kind == ItemKind::Plain ? one->Coins() * static_cast<float>(some.second) : 0;
}

static bool IsShare(const Needs& things) {
    float worth = 0;
    for (const auto& some : things)
        worth += WorthOfLoot(some);
    return RaiderUI::ReputationFor(worth / RaiderUI::coinsForOne) > 0;
}

void TakeShare(Reckoning& has) {
    std::vector<Kept> all = AllHis();
    const auto isWithHim = [](const Kept& one) { // what rides along he takes into his hands in their camp
        return one.keeper == Keeper::Bag ||
               (one.keeper == Keeper::Cargo && one.place.scene != kHome.scene && !IsHere(kCamp));
    };
    // One load with him that is a share by itself settles it, and has stays untouched. The loads
    // are judged one by one, not added together.
    if (std::ranges::any_of(all, [&](const Kept& one) { return isWithHim(one) && IsShare(one.ready); }))
        return;
    Needs atHome;
    for (const Kept& one : all)
        if (one.place.scene == kHome.scene)
            for (const auto& [item, count] : one.ready)
                atHome[item] += count;
    all.push_back(InMail());                // there is what he left in a house that is gone
    const auto rank = [](const Kept& one) { // none: he isn't sent there for it
        const int keeper = one.keeper == Keeper::Body    ? (one.place.scene == kTipOff ? 4 : 3)
                           : one.keeper == Keeper::Cargo ? 2
                           : one.keeper == Keeper::Mail  ? 1
                                                         : 0;
        return keeper > 0 && IsShare(one.ready) ? keeper : 0;
    };
    // max_element() returns the first of equals, which is the nearest, as AllHis() lists the
    // nearest first. If no entry ranks above 0, the goods at home are tried.
    const auto left = std::ranges::max_element(all, {}, rank);
    if (rank(*left) > 0) {
        std::erase_if(left->ready, [](const auto& some) { return WorthOfLoot(some) == 0; });
        return void(has.taken.push_back(*left));
    }
    // Kinds that don't make a share by themselves drop out, and of the rest the most numerous is
    // taken: of 40 and 25 pieces, the 40.
    std::erase_if(atHome, [](const auto& some) { return !IsShare({some}); });
    const auto most = std::ranges::max_element(atHome, {}, &Needs::value_type::second);
    if (most == atHome.end())
        return;
    std::uint32_t enough = 1;
    // This ends at the latest at the whole count, which has just passed IsShare().
    while (!IsShare({{most->first, enough}}))
        ++enough;
    has.Rest(most->first, enough);
}

std::optional<MiaQuest> ToMakeForRaiders(const Task& task, MiaQuest step) {
    const bool brings = task.type == QuestType::TakeItem,
               errand = task.type == QuestType::CompleteQuestAdventurer;
    if ((!brings && !errand && task.type != QuestType::Craft) || (brings && !Seeks(task)))
        return {};
    step.location = {};
    step.alsoAt.clear();
    step.brings = StoryFact::None; // they are served only by what is made or brought now
    if (errand) {
        const Quest* adventurer = Quest::Instance.Get();
        if (!adventurer || (!adventurer->Current() && adventurer->PauseLeft() > 0)) // he has none now
            return {};
        step.type = MiaQuestType::CompleteQuestAdventurer;
        step.opens = ItemWindow::trader;
        step.way = kAdventurer;
        return step;
    }
    // max() comes before the cast, since a negative rest would wrap: 10 wanted and 4 done give 6,
    // 10 wanted and 12 done give 0.
    auto count = static_cast<std::uint32_t>(std::max(0, task.count - task.countFact));
    if (brings) {
        // Only what Split() reports as lacking is left to find. If that is nothing, no step is
        // returned and WayFor() sends him to where the thing is kept.
        const Needs lacking = Split({{task.item.index, count}}).lacking;
        count = lacking.empty() ? 0 : lacking.begin()->second;
    }
    step.type = MiaQuestType::Craft;
    // Type and items are set before RecipeFor() is called, as it is handed this step.
    step.items = {{task.item.index, static_cast<int>(count)}};
    const CraftingBlueprint* recipe = brings ? nullptr : RecipeFor(step);
    if (count == 0 || (!brings && !recipe))
        return {};
    if (recipe) // one that he finds doesn't count, also while he has no skill point to learn it
        step.items.front().blueprintId = recipe->_ID;
    step.opens = ItemWindow::None;
    step.way = kHome;
    step.source = task.grounds.empty() ? QuestLocation{} : task.grounds.front();
    if (task.grounds.size() > 1)
        step.alsoAt.push_back(task.grounds.back());
    return step;
}

} // namespace game
