#include "quests/guide/next_goal.hpp"

#include "core/difficulty_type.hpp"
#include "core/game_scenes.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "core/the_hero.hpp"
#include "core/this_place.hpp"
#include "crafting/craft_object.hpp"
#include "crafting/crafting_layout.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "locations/town/short_cut.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/guide/first_tool.hpp"
#include "quests/guide/for_raiders.hpp"
#include "quests/guide/left_there.hpp"
#include "quests/guide/left_thing.hpp"
#include "quests/guide/nearby.hpp"
#include "quests/guide/story_facts.hpp"
#include "quests/place_on_map.hpp"
#include "quests/story/find.hpp"
#include "quests/story/mia_quests.hpp"
#include "quests/story/sight.hpp"
#include "runtime/text/locale.hpp"
#include "trade/deal.hpp"
#include "worldmap/current_location.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/events/event_calendar.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/location_exit.hpp"
#include "worldmap/travel/traveller.hpp"

namespace game {
using namespace rt;

namespace {

using enum MiaQuestType;

std::string Listed(const char* term, const Needs& items) { // the first few; "" without any
    constexpr std::size_t most = 3;
    std::string things;
    std::size_t named = 0;
    for (const auto& [item, count] : items)
        if (named++ < most)
            things += (things.empty() ? "" : ", ") + ItemManager::database()[item].nameLocalize() + "\u00a0" +
                      std::to_string(count);
    if (named > most)
        things +=
            " " + Locale::Fill(Locale::TextOr("HUD/AndMore", ""), "count", std::to_string(named - most));
    return things.empty() ? "" : Locale::Fill(Locale::TextOr(term, ""), "things", things);
}

// What lies in his boxes and stations. He has none elsewhere, but uses what stands there.
std::string Ready(const Needs& stored) {
    const bool atHome = ActiveSceneName() == GameScenes::home || FindAll<CraftingLayout>().empty();
    return Listed(atHome ? "HUD/ReadyAtHome" : "HUD/Stored", stored);
}

std::string PlaceFirst(ItemName furniture) {
    return Locale::Fill(Locale::TextOr("HUD/PlaceFirst", "Place at home first: {[thing]}"), "thing",
                        ItemManager::database()[furniture].nameLocalize());
}

// Why it leads to a bench.
std::string AtStation(const StationWork& work) {
    return Locale::Fill(Listed("HUD/AtStation", {{work.item, work.count}}), "station",
                        ItemManager::database()[work.station].nameLocalize());
}

// And what the repair of that one takes.
Needs OfRepair(const Object* thing) {
    const auto* station = thing ? thing->Get<CraftObject>() : nullptr;
    return station && station->IsBroken() ? ForRepair(station->repairOptions) : Needs();
}

bool Fetches(const MiaQuest& step, const Needs& lacking) { // from another place
    return !step.source.scene.empty() && std::ranges::any_of(lacking, [](const auto& need) {
        return need.first != ItemName::Resources_PineLogs; // these grow at home
    });
}

bool TakesThings(const MiaQuest& step) { // that its own text doesn't count
    return step.type == Craft || step.type == CraftInPlant || step.type == Building ||
           step.type == BuildingRadio || step.type == CompleteQuestAdventurer || step.type == RepairOilPump;
}

std::string TextOf(const MiaQuest& step, const Needs& lacking) {
    if (WaitsForLevel(step))
        return Locale::Fill(Locale::Fill(Locale::TextOr("HUD/ReachLevel", ""), "level",
                                         std::to_string(EventCalendar::leastLevel)),
                            "now", std::to_string(PlayerState::Instance->LVL));
    if (const auto station = ToPlace(step))
        return PlaceFirst(*station);
    const bool elsewhere = step.count > 0 && !step.location.scene.empty() && !IsHere(step.location);
    const bool sees = (IsHere(step.location) && StillToSee(step.index)) || StillToFind(step.index);
    std::string text = elsewhere
                           ? Locale::Fill(Locale::TextOr("HUD/GoTo", ""), "place", PlaceName(step.location))
                           : Counted(step.shortMessage + (sees ? "_Here" : ""), step);
    if (const int left = step.type == Kill_All && IsHere(step.location) ? LivingEnemies() : 0)
        text += " (" + std::to_string(left) + ")";
    // Its own text counts what he carries: of what lies ready elsewhere nothing more is missing.
    if (TakesThings(step) || (step.type == ItemsInInventory && !StoredFor(step).empty()))
        text += Missing(lacking);
    if (const CraftingBlueprint* tool = LacksTool(step) ? RecipeFor(step) : nullptr)
        text += Missing({{tool->resultItems.front().item, 1}});
    if (const CraftingBlueprint* deal = step.type == ExchangeWithTrader ? Deal::Said("Trader") : nullptr) {
        Needs asked;
        for (const ItemAmountRow& row : deal->requiredItems)
            asked[row.item] += row.amount;
        text += Listed("HUD/TraderWants", asked);
    }
    return text;
}

// Where the rest lies, when nothing of it is here.
std::string FoundIn(const MiaQuest& step, const Needs& lacking) {
    return TakesThings(step) && !IsHere(step.source) && !ToPlace(step) && Fetches(step, lacking)
               ? Locale::Fill(Locale::TextOr("HUD/FoundIn", ""), "place", PlaceName(step.source))
               : "";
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
    // Luck decides how much he finds where it sends him, but he doesn't come in vain.
    void LayOut() {
        const NextGoal& goal = Goal();
        Needs sought = goal.lacking;
        sought.erase(ItemName::Resources_PineLogs); // these grow at home
        const Needs lies = AllHere();
        Object* box = Nearby::Unsearched();
        if (!box || !ThisPlace::Stands() || ThisPlace::ComesBack() || !IsHere(goal.step.source) ||
            sought.empty() ||
            std::ranges::any_of(sought, [&](const auto& need) { return lies.contains(need.first); }))
            return;
        for (std::uint32_t half = (sought.begin()->second + 1) / 2; half > 0; --half)
            box->Get<BoxTrigger>()->AddItem(sought.begin()->first);
    }
    void WorkOut() {
        Nearby::led = std::exchange(goal_, {}).thing;
        const MiaQuest* asked = MiaQuests::Instance ? MiaQuests::Instance->CurrentQuest() : nullptr;
        if (asked && MiaQuests::Said.Empty() && MiaQuests::Instance->HasNews()) {
            if (!TakesHome(*asked))
                HearHer();
            return;
        }
        const bool awaitsDeath = asked && MiaQuests::Instance->AwaitsDeath();
        if (!asked || (asked->status != MiaQuestStatus::Agree &&
                       asked->status != MiaQuestStatus::AnimationPickupRadio && !awaitsDeath))
            return;
        goal_.step = awaitsDeath ? RowFor(StoryFact::Fallen, *asked) : FirstFor(*asked);
        goal_.step.status = awaitsDeath ? MiaQuestStatus::Agree : asked->status;
        if (auto made = IsForRaiders(goal_.step) ? NextForRaiders(goal_.step) : std::nullopt)
            goal_.step = std::move(*made);
        if (const auto left = goal_.Asked() ? FindLeft(goal_.step) : std::nullopt)
            return Fetch(*left);
        goal_.lacking = StillNeeded(goal_.step);
        goal_.emptied = SeekElsewhere(goal_.step, goal_.lacking);
        if (!goal_.Asked()) {
            goal_.text = TextOf(goal_.step, goal_.lacking);
            return;
        }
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
        const FirstTool tool = leadsAway ? FindFirstTool(goal_.step, goal_.lacking) : FirstTool();
        if (tool.IsFirst()) {
            here = tool.here;
            if (tool.recipe)
                goal_.recipe = tool.recipe;
            if (tool.atHome)
                goal_.place = kHome;
            for (const auto& [part, count] : tool.lacking)
                goal_.lacking[part] += count;
        }
        goal_.text = TextOf(goal_.step, goal_.lacking);
        if (tool.recipe)
            goal_.text += Listed("HUD/FirstMake", {{tool.recipe->resultItems.front().item, 1}});
        if (!ToPlace(goal_.step))
            goal_.stored = StoredFor(goal_.step);
        goal_.stored.insert(tool.stored.begin(), tool.stored.end());
        if (!goal_.lacking.empty())
            goal_.text += Ready(goal_.stored);
        if (leadsAway && !tool.IsFirst())
            goal_.text += FoundIn(goal_.step, goal_.lacking);
        goal_.thing = here.thing;
        goal_.button = here.button;
        if (here.thing && ShortCut_TaunCity::Behind(*here.thing))
            goal_.text += Locale::TextOr("HUD/BlowsUp", "");
        if (const auto work = NextAtStation(goal_.step))
            goal_.text += AtStation(*work);
        const auto [lacking, stored] = Split(OfRepair(station));
        goal_.forRepair = lacking;
        if (const auto* own = goal_.forRepair.empty() ? nullptr : OwnStation(goal_.step)) {
            goal_.text += Missing({{own->resultItems.front().item, 1}}); // cheaper than the repair
            goal_.recipe = own;
            goal_.forRepair.clear();
            goal_.thing = nullptr;
            goal_.button = "Actions/Craft";
            return;
        }
        goal_.text += Listed("HUD/ForRepair", goal_.forRepair);
        if (Object* part = WhereItLies(goal_.forRepair))
            goal_.thing = part;
        if (!goal_.lacking.empty() || !goal_.forRepair.empty())
            return; // he first goes for the rest
        if (Object* box = Nearby::Kept(stored))
            goal_.thing = box;
        goal_.stored.insert(stored.begin(), stored.end());
        goal_.text += Ready(goal_.stored);
    }
    void Fetch(const LeftThing& left) {
        goal_.step.goal.clear();
        goal_.step.description = "HUD/FetchMine_About";
        goal_.stored = {{left.item, 1}};
        goal_.text = Listed("HUD/FetchMine", goal_.stored);
        goal_.place = left.place;
        goal_.thing = left.here;
        if (left.here)
            return;
        goal_.text += ". " + Locale::Fill(Locale::TextOr("HUD/GoTo", ""), "place", left.name);
        if (TheHero::object)
            goal_.thing = Nearby::WayOut(left.place.scene);
    }
    // On the map, where she can't tell him what comes next: what he has made there stands at home.
    bool TakesHome(const MiaQuest& done) {
        const CraftingBlueprint* made =
            done.type == Craft && !done.items.empty() ? ByHand(done.items.front().itemId) : nullptr;
        if (!made || made->constructionType != CraftingBlueprint::ConstructionTypes::Furniture ||
            InventoryManager::GetItemCount(made->resultItems.front().item) == 0)
            return false;
        goal_.step = done;
        goal_.step.status = MiaQuestStatus::Agree;
        goal_.step.alsoAt.clear();
        goal_.text = PlaceFirst(made->resultItems.front().item);
        goal_.place = kHome;
        return true;
    }
    void HearHer() { // in whatever place he comes to first
        goal_.step.status = MiaQuestStatus::Agree;
        goal_.step.description = "Quest_popup/MiaCalls";
        goal_.text = Locale::TextOr("Quest_popup/MiaCalls_Short", "");
        const FindWayToLocation* next = Traveller::Instance && Traveller::Instance->Way()
                                            ? Traveller::Instance->Destination()
                                        : CurrentLocation::Instance ? CurrentLocation::Instance->Place()
                                                                    : nullptr;
        if (const auto* entrance = next ? next->Entrance() : nullptr)
            goal_.place = {entrance->nameLocation, "", entrance->difficulty};
    }
    const MiaQuest& FirstFor(const MiaQuest& step) const {
        for (const StoryFact fact : step.needs)
            if (const MiaQuest& row = RowFor(fact, step); &row != &step && !IsSo(fact, step))
                return FirstFor(row);
        return step;
    }
    const MiaQuest& RowFor(StoryFact fact, const MiaQuest& step) const { // the step itself when there is none
        const auto row = std::ranges::find(first_, fact, &MiaQuest::brings);
        return row == first_.end() ? step : *row;
    }
    std::vector<MiaQuest> first_;
    NextGoal goal_;
    bool old_ = true, untold_ = true;
};
REGISTER_COMPONENT(StoryGuide)

const bool kTellsBoxes = BoxWindow::IsAskedFor.Answer([](ItemName item) {
    const NextGoal& goal = NextGoal::Now();
    return goal.lacking.contains(item) || goal.stored.contains(item) || goal.forRepair.contains(item);
});

} // namespace

std::string Missing(const Needs& lacking) {
    return Listed("HUD/Missing", lacking);
}

QuestLocation PlaceOf(const MiaQuest& step, const Needs& lacking) {
    if (WaitsForLevel(step))
        return {}; // wherever he likes
    if (ToPlace(step) || NextAtStation(step) || (lacking.empty() && !StoredFor(step).empty()))
        return kHome;
    if (IsForRaiders(step))
        return RaidersPlace();
    const QuestLocation& goal = Fetches(step, lacking)        ? step.source
                                : step.location.scene.empty() ? step.way
                                                              : step.location;
    const bool gone = goal.scene == kRaidersScene && !kEventPlaces[kRaiderCamp].OnMap();
    return gone ? kHome : goal;
}

const NextGoal& NextGoal::Now() {
    static const NextGoal none;
    StoryGuide* guide = StoryGuide::Instance.Get();
    return guide ? guide->Goal() : none;
}

} // namespace game
