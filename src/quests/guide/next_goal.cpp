#include "quests/guide/next_goal.hpp"

#include "core/difficulty_type.hpp"
#include "core/game_scenes.hpp"
#include "core/item_names.hpp"
#include "core/the_hero.hpp"
#include "core/this_place.hpp"
#include "core/time_left.hpp"
#include "crafting/craft_object.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "items/inventory_manager.hpp"
#include "locations/town/short_cut.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/guide/first_tool.hpp"
#include "quests/guide/for_raiders.hpp"
#include "quests/guide/goal_text.hpp"
#include "quests/guide/left_there.hpp"
#include "quests/guide/nearby.hpp"
#include "quests/guide/recipes.hpp"
#include "quests/guide/story_facts.hpp"
#include "quests/radio/radio_stations.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/story/find.hpp"
#include "quests/story/mia_quests.hpp"
#include "quests/story/sight.hpp"
#include "runtime/text/locale.hpp"
#include "trade/deal.hpp"
#include "worldmap/current_location.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/location_exit.hpp"
#include "worldmap/travel/traveller.hpp"

namespace game {
using namespace rt;

namespace {

using enum MiaQuestType;

bool AtHome() {
    return ActiveSceneName() == GameScenes::home;
}

Needs OfRepair(const Object* thing) {
    const auto* station = thing ? thing->Get<CraftObject>() : nullptr;
    return station && station->IsBroken() ? ForRepair(station->repairOptions) : Needs();
}

// From another place. Logs grow at home; but who has no axe may have picked up all that lay there.
bool Fetches(const MiaQuest& step, const Needs& lacking) {
    return !step.source.scene.empty() && std::ranges::any_of(lacking, [](const auto& need) {
        return need.first != ItemName::Resources_PineLogs || !HasAlready(MiaQuestCheckItems::Axe);
    });
}

bool TakesThings(const MiaQuest& step) { // that its own text doesn't count
    return step.type == Craft || step.type == CraftInPlant || step.type == Building ||
           step.type == BuildingRadio || step.type == CompleteQuestAdventurer || step.type == RepairOilPump;
}

Needs Common(Needs some, const Needs& wanted) {
    std::erase_if(some, [&](const auto& one) { return !wanted.contains(one.first); });
    return some;
}

// What he comes to first, wherever he is going.
QuestLocation NextPlace() {
    const FindWayToLocation* next = Traveller::Instance && Traveller::Instance->Way()
                                        ? Traveller::Instance->Destination()
                                    : CurrentLocation::Instance ? CurrentLocation::Instance->Place()
                                                                : nullptr;
    const auto* entrance = next ? next->Entrance() : nullptr;
    return entrance ? QuestLocation(entrance->nameLocation, "", entrance->difficulty) : QuestLocation();
}

// Stands beside the story.
class StoryGuide : public Component {
public:
    static constexpr int order = 190; // the arrows that follow are turned later in the frame
    static inline Ref<StoryGuide> Instance;

    const NextGoal& Goal() {
        if (std::exchange(old_, false))
            WorkOut();
        return goal_;
    }
    void LookAgain() { old_ = untold_ = true; }
    void OnCreate() override {
        Instance = this;
        steps_ = ReadStory();
        first_ = ReadStoryFirst();
        MiaQuests::Changed.Add(*this, [this] { LookAgain(); });
        InventoryManager::Given.Add(*this, [this](const InventoryItemBase&) { LookAgain(); });
        Locale::Changed().Add(*this, [this] { LookAgain(); });
    }
    void OnStart() override {
        CallEvery("LookAgain", 0, 1);          // the hero walks on, and so do others
        CallLater([this] { LayOut(); }, 0.1f); // once all stands
    }
    void OnLateUpdate() override {
        if (std::exchange(untold_, false))
            NextGoal::Changed();
    }
    DESCRIBE(StoryGuide, (Component), LookAgain)

private:
    // Luck decides how much he finds where he is sent, but he doesn't come in vain.
    void LayOut() {
        const NextGoal& goal = Goal();
        Object* box = Nearby::Unsearched();
        if (!box || !ThisPlace::Stands() || ThisPlace::ComesBack())
            return;
        if (IsHere(goal.step.spare)) { // what a laboratory takes lies nowhere else, but for locked rooms
            Needs sought = goal.lacking;
            sought.erase(ItemName::Resources_BrainsOfZombies);
            for (const auto& [item, count] : sought)
                for (std::uint32_t i = Nearby::Holding({{item, count}}) ? 1 : 0; i < count; ++i)
                    box->Get<BoxTrigger>()->AddItem(item);
            return;
        }
        LayOut(goal.step, goal.lacking, *box->Get<BoxTrigger>());
        if (!RaiderQuests::Instance)
            return;
        const QuestBook& book = RaiderQuests::Instance->book; // it sends him too, whatever the story asks
        for (const int i : book.Numbers())
            if (auto made = book[i].Running() ? ToMakeForRaiders(book[i]) : std::nullopt) {
                const Needs lacking = StillNeeded(*made);
                SeekElsewhere(*made, lacking);
                LayOut(*made, lacking, *box->Get<BoxTrigger>());
            }
    }
    static void LayOut(const MiaQuest& step, Needs sought, BoxTrigger& box) {
        sought.erase(ItemName::Resources_PineLogs); // these grow at home
        const Needs lies = AllHere();
        if (!IsHere(step.source) || sought.empty() || std::ranges::any_of(sought, [&](const auto& need) {
                return lies.contains(need.first) || Nearby::AllGrows(step, Needs{need});
            }))
            return;
        for (std::uint32_t half = (sought.begin()->second + 1) / 2; half > 0; --half)
            box.AddItem(sought.begin()->first);
    }

    // First it decides all, then it says it.
    void WorkOut() {
        const OneLook look;
        Nearby::led = std::exchange(goal_, {}).thing;
        const MiaQuest* asked = MiaQuests::Instance ? MiaQuests::Instance->CurrentQuest() : nullptr;
        if (asked && MiaQuests::Said.Empty() && MiaQuests::Instance->HasNews())
            HearHer(*asked);
        else if (asked && ChooseStep(*asked))
            FindTheWay();
        if (const auto left = goal_.begins >= NextGoal::Says::ToFetch ? TimeToShare() : std::nullopt)
            goal_.hoursToShare = HoursBegun(static_cast<int>(*left));
        goal_.text = TextOf(goal_);
    }

    // On the map she can't tell him what comes next: that he hears in whatever place he comes to first. But
    // what he has made there for his home stands there before.
    void HearHer(const MiaQuest& done) {
        const CraftingBlueprint* made =
            done.type == Craft && !done.items.empty() ? ByHand(done.items.front().itemId) : nullptr;
        if (made && made->constructionType == CraftingBlueprint::ConstructionTypes::Furniture &&
            InventoryManager::GetItemCount(made->resultItems.front().item) > 0) {
            goal_.step = done;
            goal_.step.alsoAt.clear();
            goal_.begins = NextGoal::Says::ToPlace;
            goal_.furniture = made->resultItems.front().item;
            goal_.place = kHome;
        } else {
            goal_.step.description = "Quest_popup/MiaCalls";
            goal_.begins = NextGoal::Says::ThatSheCalls;
            goal_.place = NextPlace();
        }
        goal_.step.status = MiaQuestStatus::Agree;
    }

    // The step that she has asked for, or what has to be done before it. False: there is none.
    bool ChooseStep(const MiaQuest& asked) {
        const bool awaitsDeath = MiaQuests::Instance->AwaitsDeath();
        if (asked.status != MiaQuestStatus::Agree && asked.status != MiaQuestStatus::AnimationPickupRadio &&
            !awaitsDeath)
            return false;
        goal_.step = awaitsDeath ? RowFor(StoryFact::Fallen, asked) : FirstFor(asked);
        goal_.step.status = awaitsDeath ? MiaQuestStatus::Agree : asked.status;
        if (auto made = IsForRaiders(goal_.step) ? NextForRaiders(goal_.step) : std::nullopt)
            goal_.step = std::move(*made);
        if (goal_.step.brings == StoryFact::RaidersOnAir)
            goal_.step.count = HoursBegun(RadioStations::RaidersCallIn());
        return true;
    }
    const MiaQuest& FirstFor(const MiaQuest& step) const {
        for (const StoryFact fact : step.needs)
            if (const MiaQuest& row = RowFor(fact, step); &row != &step && !IsSo(fact, step))
                return FirstFor(row);
        const auto tasks = std::ranges::find(steps_, CompleteQuestsRaiders, &MiaQuest::type);
        const bool hasTasks = IsForRaiders(step) && tasks != steps_.end(); // that comes before all else there
        return hasTasks ? *tasks : step;
    }
    const MiaQuest& RowFor(StoryFact fact, const MiaQuest& step) const { // the step itself when there is none
        const auto row = std::ranges::find(first_, fact, &MiaQuest::brings);
        return row == first_.end() ? step : *row;
    }

    // The bench for it that neither stands nor is with him: he fetches his own.
    bool FetchesHisStation() {
        const auto station = goal_.Asked() ? MissingStation(goal_.step) : std::nullopt;
        if (!station)
            return false;
        const Needs wanted{{*station, 1}};
        const Stores his = Split(wanted);
        if (const Kept* left = FirstToVisit(his.taken))
            Fetch(*left, {left->here ? WayTo(*left->here) : Nearby::WayOut(left->place.scene)});
        else if (!Common(InMail().ready, wanted).empty())
            Fetch({.keeper = Keeper::Mail, .ready = wanted}, {.button = "OpenStore"});
        else
            return StillNeeded(goal_.step, Looks::InBag).empty() && MakesItAnew(*station);
        return true;
    }
    // As the story had him make the first one: that is the step now.
    bool MakesItAnew(ItemName station) {
        const auto made = std::ranges::find_if(steps_, [station](const MiaQuest& row) {
            return row.type == Craft && row.items.front().itemId == station;
        });
        if (made == steps_.end())
            return false;
        goal_.step = *made;
        goal_.step.status = MiaQuestStatus::Agree;
        return FetchesHisStation(); // a furnace takes boards, and these a bench
    }

    // What it takes, and where that leads him.
    void FindTheWay() {
        if (FetchesHisStation())
            return;
        const Reckoning has = Reckon(goal_.step);
        goal_.lacking = StillNeeded(goal_.step);
        goal_.emptied = SeekElsewhere(goal_.step, goal_.lacking);
        goal_.keptAtHome = std::ranges::none_of(
            has.taken, [](const Kept& one) { return one.IsFarAway() || (one.here && !AtHome()); });
        if (!goal_.Asked())
            return ChooseWords(has);
        for (const Kept& left : has.taken) // his body or vehicle comes first: it holds his tools too
            if (left.here && !AtHome() && left.keeper != Keeper::Station)
                if (Object* way = WayTo(*left.here))
                    return Fetch(left, {way});
        for (const Kept& left : has.taken)
            if (left.keeper == Keeper::Mail)
                return Fetch(left, {.button = "OpenStore"});
        if (const Needs rare = Rare(); !rare.empty())
            if (const Needs there = Common(InMail().ready, rare); !there.empty())
                return Fetch({.keeper = Keeper::Mail, .ready = there}, {.button = "OpenStore"});
        goal_.recipe = FirstByHand(RecipeFor(goal_.step));
        goal_.place = PlaceOf(goal_.step, goal_.lacking);
        GoalHere here = TheHero::object ? FindGoalHere(goal_.step, goal_.lacking) : GoalHere{};
        bool leadsAway = !here.button && (!here.thing || here.thing->Get<LocationExit>());
        const Object* station = here.thing;
        if (leadsAway && goal_.step.type == CraftInPlant) { // he takes along what its repair will take
            const Object* its = Nearby::Station(goal_.step.items.front().itemId);
            if (Object* part = WhereItLies(Split(OfRepair(its)).lacking)) {
                here.thing = part;
                station = its;
                leadsAway = false;
            }
        }
        const Needs fells{{ItemName::Resources_PineLogs, 1}}; // whoever is to grow takes an axe to the trees
        const FirstTool tool =
            leadsAway ? FindFirstTool(goal_.step, WaitsForLevel(goal_.step) ? fells : goal_.lacking)
                      : FirstTool();
        const Kept* far = FirstToVisit(has.taken);
        if (leadsAway && !tool.IsFirst() && far && far->IsFarAway())
            return Fetch(*far, {Nearby::WayOut(far->place.scene)});
        goal_.firstMade = tool.item;
        if (tool.IsFirst())
            TakeFirst(tool, here);
        if (!ToPlace(goal_.step))
            goal_.stored = has.Stored();
        goal_.stored.insert(tool.stored.begin(), tool.stored.end());
        goal_.thing = here.thing;
        goal_.button = here.button;
        ChooseWords(has);
        goal_.elsewhere = leadsAway && !tool.IsFirst() && !goal_.missing.empty() &&
                          !IsHere(goal_.step.source) && !ToPlace(goal_.step) &&
                          Fetches(goal_.step, goal_.lacking);
        goal_.blowsUp = here.thing && ShortCut_TaunCity::Behind(*here.thing);
        goal_.work = NextAtStation(goal_.step);
        MindTheRepair(station);
    }
    void TakeFirst(const FirstTool& tool, GoalHere& here) {
        here = tool.here;
        if (tool.recipe) {
            goal_.recipe = tool.recipe;
            goal_.firstMade = tool.recipe->resultItems.front().item;
        }
        if (tool.atHome)
            goal_.place = kHome;
        for (const auto& [part, count] : tool.lacking)
            goal_.lacking[part] += count;
    }
    // What he lacks and would hardly find again: a tool of the story, or what a laboratory held.
    Needs Rare() const {
        const MiaQuest& step = goal_.step;
        if (TakesHisOwn(step) && !goal_.lacking.empty())
            return {{step.items.front().itemId, 1}};
        const bool isUsedUp = !step.spare.scene.empty() && step.source.scene == step.spare.scene;
        return isUsedUp ? goal_.lacking : Needs();
    }
    // Where he died, from a vehicle, or out of the mail: all that he needs of what lies there.
    void Fetch(const Kept& left, GoalHere here) {
        goal_.step.goal.clear();
        goal_.step.description = "HUD/FetchMine_About";
        goal_.step.alsoAt.clear();
        goal_.begins = NextGoal::Says::ToFetch;
        goal_.lacking.clear();
        goal_.emptied = {};
        goal_.stored = left.ready;
        goal_.place = left.place.scene.empty() ? NextPlace() : left.place;
        goal_.elsewhere = left.IsFarAway();
        goal_.thing = here.thing;
        goal_.button = here.button;
    }
    void MindTheRepair(const Object* station) {
        Stores parts = Split(OfRepair(station));
        for (const auto& [part, count] : Needs(parts.stored))
            if (!AtHome() && !Nearby::HisWith({{part, 1}}) && WhereItLies({{part, 1}})) {
                parts.lacking[part] += count; // it lies here too: he needn't go home for it
                parts.stored.erase(part);
            }
        goal_.forRepair = parts.lacking;
        if (Object* part = WhereItLies(goal_.forRepair))
            goal_.thing = part;
        else if (const Needs there = Common(InMail().ready, goal_.forRepair); !there.empty())
            return Fetch({.keeper = Keeper::Mail, .ready = there}, {.button = "OpenStore"});
        if (parts.stored.empty() || !goal_.lacking.empty() || !goal_.forRepair.empty())
            return; // he first goes for the rest
        goal_.stored.insert(parts.stored.begin(), parts.stored.end());
        if (Object* box = Nearby::HisWith(parts.stored)) {
            goal_.thing = box;
            goal_.keptAtHome &= AtHome();
        } else if (const Kept* there = FirstToVisit(parts.taken)) {
            goal_.place = there->place;
            goal_.thing = Nearby::WayOut(there->place.scene);
            if (there->IsFarAway())
                Fetch(*there, {goal_.thing.Get()});
        }
    }
    void ChooseWords(const Reckoning& has) {
        const MiaQuest& step = goal_.step;
        if (WaitsForLevel(step)) {
            goal_.begins = NextGoal::Says::ToReachLevel;
        } else if (const auto station = ToPlace(step)) {
            goal_.begins = NextGoal::Says::ToPlace;
            goal_.furniture = *station;
        } else {
            const bool away = step.count > 0 && !step.location.scene.empty() && !IsHere(step.location);
            goal_.begins = away ? NextGoal::Says::WhereToGo : NextGoal::Says::WhatToDo;
            goal_.seesIt = (IsHere(step.location) && StillToSee(step.index)) || StillToFind(step.index);
            if (step.type == Kill_All && IsHere(step.location))
                goal_.alive = LivingEnemies();
            // Its own text counts what he carries: of what lies ready elsewhere nothing more is missing.
            if (TakesThings(step) || (step.type == ItemsInInventory && !has.taken.empty()))
                goal_.missing = goal_.lacking;
            if (const CraftingBlueprint* tool = LacksTool(step) ? RecipeFor(step) : nullptr)
                goal_.missing = {{tool->resultItems.front().item, 1}};
            if (const CraftingBlueprint* deal =
                    step.type == ExchangeWithTrader ? Deal::Said("Trader") : nullptr)
                for (const ItemAmountRow& row : deal->requiredItems)
                    goal_.askedByTrader[row.item] += row.amount;
        }
    }

    std::vector<MiaQuest> steps_, first_; // as the table has them
    NextGoal goal_;
    bool old_ = true, untold_ = true;
};
REGISTER_COMPONENT(StoryGuide)

const bool kTellsBoxes = BoxWindow::IsAskedFor.Answer([](ItemName item) {
    const NextGoal& goal = NextGoal::Now();
    return goal.lacking.contains(item) || goal.stored.contains(item) || goal.forRepair.contains(item);
});

} // namespace

QuestLocation PlaceOf(const MiaQuest& step, const Needs& lacking) {
    if (WaitsForLevel(step))
        return {}; // wherever he likes
    if (ToPlace(step) || NextAtStation(step))
        return kHome;
    if (IsForRaiders(step))
        return RaidersPlace();
    const Reckoning has = Reckon(step);
    if (const Kept* there = lacking.empty() ? FirstToVisit(has.taken) : nullptr)
        return there->place;
    const QuestLocation& goal = Fetches(step, lacking)        ? step.source
                                : step.location.scene.empty() ? step.way
                                                              : step.location;
    if (!lacking.empty() && (goal.scene.empty() || goal.scene == kHome.scene))
        return WhereItGrows(lacking);
    if (goal.scene.empty())
        return NextPlace(); // done anywhere
    return goal.scene == kRaidersScene && !kEventPlaces[kRaiderCamp].OnMap() ? kHome : goal;
}

const NextGoal& NextGoal::Now() {
    static const NextGoal none;
    StoryGuide* guide = StoryGuide::Instance.Get();
    return guide ? guide->Goal() : none;
}

} // namespace game
