#include "quests/guide/goal_here.hpp"

#include "building/building_assistant.hpp"
#include "core/difficulty_type.hpp"
#include "core/game_scenes.hpp"
#include "core/item_names.hpp"
#include "core/the_hero.hpp"
#include "core/this_place.hpp"
#include "locations/location_settings.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/errands/quest.hpp"
#include "quests/guide/for_raiders.hpp"
#include "quests/guide/left_there.hpp"
#include "quests/guide/nearby.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/story/find.hpp"
#include "quests/story/mia_quests.hpp"
#include "quests/story/sight.hpp"
#include "runtime/scene/scene_change.hpp"
#include "worldmap/location_exit.hpp"

#include <algorithm>

namespace game {
using namespace rt;

namespace {

using enum MiaQuestType;

constexpr GoalHere kOpenStore{.button = "OpenStore"}, kCraft{.button = "Actions/Craft"};

bool AtHome() {
    return ActiveSceneName() == GameScenes::home;
}

// On his land: from the woods around it he is led there first.
GoalHere ToBuild() {
    const auto* base = BuildingAssistant::Instance.Get();
    const auto* place = LocationSettings::Instance.Get();
    if (base && place && TheHero::object && !base->IsOnLand(TheHero::object->transform.Position()))
        return {place->PlayerSpawnPosition.Get()};
    return {.button = "Actions/Build"};
}

// What stands in the base, or has to be built there.
GoalHere InBase(Object* standing) {
    if (!AtHome())
        return {Nearby::WayOut()};
    return standing ? GoalHere{standing} : ToBuild();
}

// What is found in this place; else the map leads to where the step can be done.
GoalHere Found(const MiaQuest& step, Object* found) {
    return {found || step.way.scene.empty() || IsHere(step.way) ? found : Nearby::WayOut()};
}

GoalHere ToInfected(const char* kind) {
    Object* living = Nearby::Hunted(kind);
    return {living ? living : Nearby::WayOut()}; // more of them live elsewhere
}

// To what is shut off as yet, such as those things.
Object* FurtherIn(const std::vector<Object*>& wanted = {}) {
    if (Object* car = Nearby::WiredCar(wanted))
        return car;
    if (Object* door = Nearby::ShutDoor(true))
        return door;
    if (Object* box = Nearby::SeenCard()) // he has left it there, or it is there anew
        return box;
    if (Object* box = Nearby::Unsearched()) // the card may lie there
        return box;
    if (Object* door = Nearby::DoorBeforeHim(wanted)) // or there, or the code
        return door;
    if (Object* door = Nearby::ShutDoor(false))
        return door;
    if (Object* keypad = Nearby::Keypad()) // he has seen by now what to type there
        return keypad;
    Object* door = Nearby::DoorBehindHim();
    return door == Nearby::WayOut() ? door : nullptr; // he is shut in
}

GoalHere ToAnyInfected() {
    if (Object* enemy = Nearby::Hunted(); enemy || LivingEnemies() == 0)
        return {enemy};
    const auto hidden = Nearby::Living();
    if (Object* next = FurtherIn(hidden))
        return {next};
    return {hidden.empty() ? nullptr : hidden.front()};
}

// What else its laboratory takes lies beside it.
bool LiesAtStation(const MiaQuest& step, const Needs& lacking) {
    return step.type == CraftInPlant && step.way.scene != GameScenes::home && LiesInBoxes(lacking);
}

// The boxes of that laboratory hold no more of it, until it is new again.
bool IsUsedUp(const QuestLocation& laboratory, Needs lacking) {
    lacking.erase(ItemName::Resources_BrainsOfZombies); // these lie in none
    if (!IsHere(laboratory))
        return AsLeft(laboratory).isKnown && !AsLeft(laboratory).Holds(lacking);
    const Needs here = AllHere();
    return std::ranges::none_of(lacking, [&](const auto& need) { return here.contains(need.first); });
}

// To what he has for it and doesn't carry: here, or the way there.
Object* HisBox(const MiaQuest& step) {
    const Reckoning has = Reckon(step);
    const Kept* next = FirstToVisit(has.taken);
    if (!next)
        return nullptr;
    if (next->IsFarAway())
        return Nearby::WayOut(next->place.scene);
    Object* box = Nearby::KeeperOf(has.taken);
    return box || AtHome() ? box : Nearby::WayOut();
}

// Gathers for it, then makes it, by hand or in a station, and puts up what can stand.
GoalHere ToMake(const MiaQuest& step, const Needs& lacking) {
    if (ToPlace(step))
        return InBase(nullptr);
    if (!lacking.empty()) {
        if (step.brings != StoryFact::None && !step.items.empty()) // he may have lost it here
            if (Object* box = WhereItLies({{step.items.front().itemId, 1}}))
                return {box};
        Object* thing = Nearby::Gathered(step, lacking);
        const bool liesHere = IsHere(step.source);
        if (liesHere && !Nearby::AllGrows(step, lacking)) { // there it lies in boxes and wrecks
            Object* holds = Nearby::Holding(lacking);       // nobody is sent to one after the other in vain
            thing = Nearby::Nearer(thing, holds || !LiesInBoxes(lacking) ? holds : Nearby::Unsearched());
        } else if (step.type == Building) {
            thing = Nearby::Nearer(thing, HisBox(step)); // the woodpile spares him many trees
        }
        if (!thing && liesHere)
            thing = WhereItLies(lacking);
        else if (!thing && !AtHome()) // there he knows what he has
            thing = Nearby::Holding(lacking);
        if (!thing)
            thing = Nearby::Carrying(lacking);
        return {thing ? thing : Nearby::WayOut(step.source.scene)};
    }
    if (step.type == CraftInPlant) {
        if (Object* box = HisBox(step))
            return {box};
        if (!IsHere(step.way))
            return {Nearby::WayOut(step.way.scene)};
        Object* station = Nearby::Station(step.items.front().itemId);
        if (!station && AtHome())
            return ToBuild();
        return {station ? station : FurtherIn()}; // it stands behind a door
    }
    if (step.type == Building && !AtHome())
        return {Nearby::WayOut()};
    if (Object* box = HisBox(step))
        return {box};
    if (const auto work = NextAtStation(step)) {
        Object* station = Nearby::Station(work->item);
        return station ? GoalHere{station} : AtHome() ? kCraft : GoalHere{Nearby::WayOut()};
    }
    const bool hasAll = StillNeeded(step, Looks::InBag).empty();
    if (!hasAll)
        if (Object* station = Nearby::InWork())
            return {station};
    if (step.type == Building)
        return ToBuild();
    return hasAll || AtHome() ? kCraft : GoalHere{}; // on the map: the rest lies elsewhere
}

GoalHere ToWhatIsSought(const MiaQuest& step, const Needs& lacking) {
    if (!IsHere(step.source))
        return {Nearby::WayOut(step.source.scene)}; // perhaps on another floor
    Object* next = Nearby::Holding(lacking);
    if (!next)
        next = FurtherIn(Nearby::AllHolding(lacking));
    return {next ? next : Nearby::WayOut()}; // he has used it up: it lies there anew when he comes back
}

// What one of the raiders' tasks takes here.
Object* ForRaiders(const Task& task) {
    if (Seeks(task))
        return Nearby::HisWith({{task.item.index, 1}});
    const bool brings = task.type == QuestType::TakeItem;
    if (!IsHere(WayFor(task).to) && (brings || std::ranges::none_of(task.grounds, IsHere)))
        return nullptr;
    if (brings)
        return Nearby::Opens(ItemWindow::raider);
    if (task.type == QuestType::Kill_All)
        return LivingEnemies() > 0 ? ToAnyInfected().thing : nullptr;
    const std::string kind = RaiderQuests::Hunted(task);
    return kind.empty() ? nullptr : Nearby::Hunted(kind.c_str());
}

GoalHere ToRaidersTasks() {
    const QuestBook& book = RaiderQuests::Instance->book;
    for (const int i : book.Numbers())
        if (book[i].Running())
            if (Object* thing = ForRaiders(book[i]))
                return {thing};
    const QuestLocation next = RaidersPlace(); // till they are done the boss has nothing more to say
    return {IsHere(next) ? Nearby::Opens(ItemWindow::trader) : Nearby::WayOut(next.scene)};
}

// The thing at which it is done: the radio at home, or the raiders' boss.
GoalHere ToWhatOpens(const MiaQuest& step) {
    if (IsForRaiders(step))
        return ToRaidersTasks();
    if (Object* box = HisBox(step)) // what he takes along
        return {box};
    const QuestLocation& place = step.location.scene.empty() ? step.way : step.location;
    if (!IsHere(place))
        return {Nearby::WayOut(place.scene)};
    Object* thing = Nearby::Opens(step.opens);
    return thing || !AtHome() ? GoalHere{thing} : ToBuild();
}

// From floor to floor of the bunker whose floors are one scene. Who came farther down before she asked goes
// up: only the way down from that floor counts.
Object* Deeper(MiaQuestType floor) {
    Object* way = floor == Kill_All_floor1 ? nullptr : Nearby::WayDown(Kill_All_floor2);
    if (!way)
        way = Nearby::WayDown(Kill_All_floor1);
    return way || floor == Kill_All_floor3 ? way : Nearby::WayDown(MiaQuestType::None);
}

} // namespace

std::optional<MiaQuest> NextForRaiders(const MiaQuest& step) {
    const QuestBook& book = RaiderQuests::Instance->book;
    std::optional<MiaQuest> first; // of those that lead anywhere
    bool leads = false;
    for (const int i : book.Numbers()) {
        if (!book[i].Running())
            continue;
        const auto made = ToMakeForRaiders(book[i], step);
        if (made && TheHero::object) {
            MiaQuest led = *made;
            const Needs lacking = StillNeeded(led);
            SeekElsewhere(led, lacking);
            const GoalHere here = FindGoalHere(led, lacking);
            if (here.button || (here.thing && !here.thing->Get<LocationExit>()))
                return made;
        } else if (TheHero::object && ForRaiders(book[i])) {
            return {};
        }
        if (!leads && !WayFor(book[i]).to.scene.empty()) {
            first = made;
            leads = true;
        }
    }
    return first;
}

QuestLocation SeekElsewhere(MiaQuest& step, const Needs& lacking) {
    QuestLocation emptied;
    const Task* errand = Quest::Instance ? Quest::Instance->Sought() : nullptr;
    if (errand && step.type == CompleteQuestAdventurer)
        step.source = errand->location;
    if (step.source.scene.empty())
        return emptied;
    Needs sought = lacking;
    if (HasAlready(MiaQuestCheckItems::Axe))
        sought.erase(ItemName::Resources_PineLogs); // these grow at home
    if (LiesAtStation(step, lacking)) {
        const bool isUsedUp = IsUsedUp(step.way, lacking);
        // A day passes till either laboratory is new. Meanwhile he finds it where the great creatures live.
        if (isUsedUp && IsUsedUp(step.spare, lacking))
            step.spare = WhereToSearch(step.source, step.alsoAt.front(), sought).next;
        step.source = isUsedUp ? step.spare : step.way;
    } else if (!sought.empty() && !step.alsoAt.empty()) {
        const SearchGround ground = WhereToSearch(step.source, step.alsoAt.front(), sought);
        step.source = ground.next;
        emptied = ground.emptied;
    }
    step.alsoAt.clear();
    return emptied;
}

Object* WayTo(Object& thing) {
    if (Object* reached = Nearby::Nearest({&thing}))
        return reached;
    Object* next = FurtherIn({&thing});
    return next ? next : Nearby::PortalTo(thing);
}

Object* WhereItLies(const Needs& lacking) {
    if (Object* box = Nearby::Holding(lacking))
        return box;
    const auto boxes = Nearby::AllHolding(lacking);
    return boxes.empty() ? nullptr : FurtherIn(boxes);
}

GoalHere FindGoalHere(const MiaQuest& step, const Needs& lacking) {
    if (WaitsForLevel(step)) {
        Object* grows = Nearby::Gathered(step, {});
        return {grows ? grows : Nearby::WayOut()};
    }
    if (step.type == CompleteQuestAdventurer && !lacking.empty()) // first what he has sent him for
        return ToWhatIsSought(step, lacking);
    if (step.opens != ItemWindow::None)
        return ToWhatOpens(step);
    if (!step.location.scene.empty() && !IsHere(step.location))
        return {Nearby::WayOut(step.location.scene)};
    switch (step.type) {
    case CheckMail:
        return kOpenStore;
    case VisitArea:
        return {StillToSee(step.index)};
    case Kill_Bloodless:
        return ToInfected("Bloodless");
    case Kill_Zikhtel:
        return ToInfected("Zikhtel");
    case Kill_All:
        return ToAnyInfected();
    case Kill_All_floor1:
    case Kill_All_floor2:   // done by going on down
    case Kill_All_floor3: { // by killing one of them
        Object* enemy = Nearby::Hunted(step.type == Kill_All_floor3 ? step.silentFor.c_str() : nullptr);
        Object* next = enemy ? enemy : Deeper(step.type);
        return next ? GoalHere{next} : ToAnyInfected();
    }
    case LootContainers: {
        Object* box = Nearby::Unsearched();
        return {box ? box : Nearby::WayOut()}; // emptied before she asked: another comes to the map
    }
    case RaidersShare: { // what there is to share
        Object* safe = BoxOfFind(step.index);
        return {safe ? &Nearby::OnTheWayTo(*safe) : nullptr};
    }
    case CutDownTrees:
    case HarvestStoneNodes:
        return LacksTool(step) ? ToMake(step, lacking) : Found(step, Nearby::Gathered(step, {}));
    case BuildingRadio:
        if (!lacking.empty())
            return ToMake(step, lacking);
        if (Object* box = HisBox(step))
            return {box};
        return InBase(Nearby::Unassembled("Furniture_Radio"));
    case RepairOilPump:
        if (!lacking.empty())
            return ToMake(step, lacking);
        if (Object* box = HisBox(step))
            return {box};
        return Found(step, IsHere(step.way) ? Nearby::BrokenStation() : nullptr);
    case CraftInPlant:
    case Pickup:
    case Craft:
    case ItemsInInventory:
    case Building:
        return ToMake(step, lacking);
    default:
        return Found(step, step.addParam.empty() ? nullptr : Nearby::Unsearched(step.addParam));
    }
}

} // namespace game
