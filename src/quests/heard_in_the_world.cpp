// What quests, the story and the first steps count of what happens in the world.
#include "building/building_assistant.hpp"
#include "characters/base_movement_controller.hpp"
#include "crafting/crafting_window_standard.hpp"
#include "enemies/halloween/halloween_dancer.hpp"
#include "enemies/loot_character_controller.hpp"
#include "enemies/turret_boss/turret_controller.hpp"
#include "hero/after_death.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_fight.hpp"
#include "items/crafting_blueprint.hpp"
#include "locations/hinted_pick_up.hpp"
#include "locations/location_settings.hpp"
#include "locations/mining_object.hpp"
#include "locations/pine_tree_object.hpp"
#include "locations/town/shift_hero_position.hpp"
#include "quests/errands/quest.hpp"
#include "quests/guide/next_goal.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/story/mia_quests.hpp"
#include "quests/tutorial/tutorial4_bunker_starting.hpp"
#include "runtime/interface/rect.hpp"
#include "trade/deal.hpp"
#include "worldmap/events/timer_destroy_locations.hpp"
#include "worldmap/location_exit.hpp"

namespace game {

namespace {

using Death = LootCharacterController::Death;

// Raider tasks hear of each kill, infected or not; the story and the first steps filter for the
// infected in their own handlers.
const int killsForTasks = LootCharacterController::Killed.Add([](const Death& death) {
    if (RaiderQuests::Instance)
        RaiderQuests::Instance->RaiderQuestKillFinish(death.kind);
});

// The dancer reports its defeat by a signal of its own, which feeds the same count as ordinary
// kills.
const int theHostOfTheBall = HalloweenDancerCharacterController::Beaten.Add([](const std::string& kind) {
    if (RaiderQuests::Instance)
        RaiderQuests::Instance->RaiderQuestKillFinish(kind);
});

const int killsForTheStory = LootCharacterController::Killed.Add([](const Death& death) {
    if (MiaQuests::Instance && death.infected)
        MiaQuests::Instance->MiaQuestKillFinish(death.kind);
});

// This signal carries only the kind, so there is no test for infection as with other enemies.
const int turretsForTheStory = TurretController::Destroyed.Add([](const std::string& kind) {
    if (MiaQuests::Instance)
        MiaQuests::Instance->MiaQuestKillFinish(kind);
});

const int killsOfABeginner = LootCharacterController::Killed.Add([](const Death& death) {
    if (Tutorial4BunkerStarting::Instance && death.infected)
        Tutorial4BunkerStarting::Instance->EnemyDied();
});

// A sight may come without an enemy, and a dead one must not be measured, so both are ruled out
// before its distance and state are read.
const int enemiesOfABeginner = HeroFight::EnemySeen.Add([](const EnemySight& sight) {
    if (Tutorial4BunkerStarting::Instance && sight.enemy && !sight.enemy->IsDead())
        Tutorial4BunkerStarting::Instance->DistanceToEnemy(sight.enemy->DistanceToPlayer,
                                                           sight.enemy->MovementController()->State);
});

// Logs, stones and berries are asked for by their number; yucca, by what the bag holds.
const int finds = PickUpObject::Taken.Add([](const PickUpObject::Find& find) {
    MiaQuests* story = MiaQuests::Instance.Get();
    if (!story)
        return;
    const auto item = find.item;
    // Yucca is asked first, and its branch has the bag looked through instead of passing on a
    // number. A find that is none of these three kinds changes nothing here.
    if (dynamic_cast<const YuccaObject*>(&find.thing))
        story->MiaQuestCheckItemsInInvetory();
    else if (dynamic_cast<const BushObject*>(&find.thing) ||
             dynamic_cast<const PineLogPickUpObject*>(&find.thing))
        story->MiaQuestCraftPickupFinish(item, find.count);
});

// By hand the first thing that a recipe gives counts, as one each time; a station's goods count by their
// amount.
const int crafts = OnItemCrafted.Add([](const ItemCrafted& crafted) {
    // An example by hand: a recipe gives 2 at a time and 6 are made, so the count becomes 6 / 2 =
    // 3. Raider tasks are then told three times, the story once with 3. From a station the 6 goes
    // to the story unchanged, and raider tasks hear nothing.
    std::uint32_t count = crafted.amount;
    if (crafted.byHand) {
        // This relies on a recipe made by hand having at least one result, with an amount above
        // zero, since it is divided by below.
        const ItemAmountRow& first = crafted.blueprint.resultItems.front();
        // A recipe's further results end here; otherwise one making would be counted once for each
        // of them.
        if (crafted.item != first.item)
            return;
        count /= first.amount; // with a full bag he may make all of them at once
        // The call takes no number, so it is repeated for each making. Without raider quests the
        // loop ends at once.
        for (std::uint32_t i = 0; RaiderQuests::Instance && i < count; ++i)
            RaiderQuests::Instance->RaiderQuestCraftFinish(crafted.item);
    }
    if (MiaQuests::Instance)
        MiaQuests::Instance->MiaQuestCraftPickupFinish(crafted.item, count);
});

// Nothing, once he has all that the step takes.
const bool wishes = HeroAutoPlay::Wished.Answer([]() -> HeroWork::Wish {
    const NextGoal& goal = NextGoal::Now();
    // Felling trees and breaking stones go on though nothing is lacking, as long as he has the
    // tool. For other steps an empty list of lacking things ends the wish.
    const bool atWork =
        goal.step.type == MiaQuestType::CutDownTrees || goal.step.type == MiaQuestType::HarvestStoneNodes;
    if (!goal.Asked() || (goal.lacking.empty() && (!atWork || LacksTool(goal.step))))
        return {};
    // The goal is asked for again at each thing instead of being captured, so the wish follows a
    // goal that changes meanwhile.
    return [](const IInteractable& thing) { return NextGoal::Now().Wants(thing); };
});

// 0 stands for no recipe.
const bool recipe = CraftingWindowStandard::Wished.Answer(
    [] { return NextGoal::Now().recipe ? NextGoal::Now().recipe->_ID : 0; });

// Closing the list makes the story check its crafting step, whether or not something was made.
const int recipesClosed = CraftingWindowStandard::Closed.Add([] {
    if (MiaQuests::Instance)
        MiaQuests::Instance->MiaQuestCraftCheckFinish();
});

const int built = BuildingAssistant::Finished.Add([] {
    if (MiaQuests::Instance)
        MiaQuests::Instance->MiaQuestCheckBuildings();
});

const int theRadio = WalkieObject::Taken.Add([] {
    if (MiaQuests::Instance)
        MiaQuests::Instance->FinishAnimationPickupRadio();
});

// Iron mines are mining objects too, so they have to be excluded by name or they would count as
// stone nodes.
const int harvests = ResourceNode::Harvested.Add([](const ResourceNode& node) {
    if (!MiaQuests::Instance)
        return;
    if (dynamic_cast<const PineTreeObject*>(&node))
        MiaQuests::Instance->MiaHarvestFinish(MiaQuestType::CutDownTrees);
    else if (dynamic_cast<const MiningObject*>(&node) && !dynamic_cast<const IronMineObject*>(&node))
        MiaQuests::Instance->MiaHarvestFinish(MiaQuestType::HarvestStoneNodes);
});

// 0 tells the deal that there is no errand.
const bool errands =
    Deal::Errand.Answer([] { return Quest::Instance ? Quest::Instance->GetBlueprint() : 0; });

const bool awaited = Deal::Awaited.Answer([] { return MiaQuests::Awaits(MiaQuestType::ExchangeWithTrader); });

// The errand is finished first and the story told afterwards. One deal reports one type only: an
// errand's deal does not count as an exchange with the trader.
const int deals = Deal::Done.Add([](const Deal& deal) {
    if (Quest::Instance && deal.ForErrand())
        Quest::Instance->QuestFinish();
    if (MiaQuests::Instance)
        MiaQuests::Instance->MiaQuestCheckQuestAdventurerTrader(
            deal.ForErrand() ? MiaQuestType::CompleteQuestAdventurer : MiaQuestType::ExchangeWithTrader);
});

// Only the errand is dropped here; story steps and raider tasks are not touched by this handler.
const int lostByDeath = AfterDeath::GoingHome.Add([] {
    if (Quest::Instance)
        Quest::Instance->QuestDelete();
});

const int arrivals = LocationSettings::Entered.Add([] {
    if (MiaQuests::Instance)
        MiaQuests::Instance->MiaQuestVisitAreaFinish();
});

// An exit closes a step only if it carries a type; with None it is an ordinary way out. The type
// identifies the step, as the box's name does for searched boxes.
const int departures = LocationExit::Left.Add([](const LocationExit& exit) {
    if (MiaQuests::Instance && exit.miaQuestType != MiaQuestType::None)
        MiaQuests::Instance->CloseQuest("", exit.miaQuestType);
});

// Changing floors within a place follows the same rule as leaving it by an exit.
const int floors = ShiftHeroPosition::Leaving.Add([](const ShiftHeroPosition& change) {
    if (MiaQuests::Instance && change.miaQuestType != MiaQuestType::None)
        MiaQuests::Instance->CloseQuest("", change.miaQuestType);
});

// The place is compared by address, so the signal has to pass the entry of kEventPlaces itself; a
// copy with equal contents would not match.
const int camps = TimerDestroyLocations::Vanished.Add([](const EventPlace& place) {
    if (RaiderQuests::Instance && &place == &kEventPlaces[kRaiderCamp])
        RaiderQuests::Instance->ClearQuestsRaiders();
});

} // namespace

} // namespace game
