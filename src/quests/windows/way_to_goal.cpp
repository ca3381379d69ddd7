// Shows the way on with the story: an arrow over the nearest thing that its step asks for, one at the
// screen's edge while that is out of view, and one over the button that serves when all is at hand.
#include "building/anothers_wall_object.hpp"
#include "core/game_scenes.hpp"
#include "core/raider_status.hpp"
#include "core/the_hero.hpp"
#include "effects/map_canvas_controller.hpp"
#include "locations/bus_hint.hpp"
#include "locations/container_object.hpp"
#include "locations/hinted_pick_up.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/story/find.hpp"
#include "quests/story/mia_quests.hpp"
#include "quests/story/nearby.hpp"
#include "quests/story/sight.hpp"
#include "quests/tutorial/tutorial_pointer.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/scene/content.hpp"
#include "worldmap/location_exit.hpp"
#include "worldmap/off_screen_indicator.hpp"

#include <cmath>

namespace game {
using namespace rt;

namespace {

using enum MiaQuestType;

constexpr const char* kRaiderCampScene = "RaiderCamp";

struct Goal { // a thing to go to, or a button of the HUD to press; neither: nothing can be shown
    Object* thing = nullptr;
    const char* button = nullptr;
};
constexpr Goal kOpenStore{.button = "OpenStore"}, kBuild{.button = "Actions/Build"},
    kCraft{.button = "Actions/Craft"};

bool AtHome() {
    return ActiveSceneName() == GameScenes::home;
}

// What stands in the base, or has to be built there.
Goal InBase(Object* standing) {
    if (!AtHome())
        return {Nearby::WayOut()};
    return standing ? Goal{standing} : kBuild;
}

// What is found in this place; else the map leads to where the step can be done.
Goal Here(const MiaQuest& step, Object* found) {
    return {found || step.way.scene.empty() || IsHere(step.way) ? found : Nearby::WayOut()};
}

Goal ToInfected(const char* kind) {
    Object* living = Nearby::Hunted(kind);
    return {living ? living : Nearby::WayOut()}; // more of them live elsewhere
}

Goal ToAnyInfected() {
    if (Object* enemy = Nearby::Hunted(); enemy || LivingEnemies() == 0)
        return {enemy};
    if (Object* door = Nearby::ShutDoor(true))
        return {door};
    Object* box = Nearby::Unsearched(); // the card may lie there
    if (Object* next = box ? box : Nearby::ShutDoor(false))
        return {next};
    const auto hidden = Nearby::Living(); // behind something that isn't a door
    return {hidden.empty() ? nullptr : hidden.front()};
}

// Gathers for it, then makes it, by hand or in a station, and puts up what can stand.
Goal ToMake(const MiaQuest& step) {
    if (ToPlace(step))
        return InBase(nullptr);
    if (const Needs needs = StillNeeded(step); !needs.empty()) {
        Object* thing = Nearby::Gathered(step, needs);
        const bool liesHere = step.type == ItemsInInventory
                                  ? IsHere(step.source)
                                  : step.type == CraftInPlant && !AtHome() && IsHere(step.way);
        if (!thing && liesHere)
            thing = Nearby::Unsearched(); // there it lies in boxes and wrecks
        return {thing ? thing : Nearby::WayOut()};
    }
    if (step.type == CraftInPlant) {
        if (!IsHere(step.way))
            return {Nearby::WayOut(step.way.scene)};
        Object* station = Nearby::Station(step.items.front().itemId);
        return station || !AtHome() ? Goal{station} : kBuild; // elsewhere it stands behind a door
    }
    if (step.type == Building && !AtHome())
        return {Nearby::WayOut()};
    if (!StillNeeded(step, Looks::InBag).empty())
        if (Object* station = Nearby::InWork())
            return {station};
    return step.type == Building ? kBuild : kCraft;
}

// Their boss comes before all that is done with them.
Object* RaidersBoss(const MiaQuest& step) {
    if (ActiveSceneName() != kRaiderCampScene || kRaiderStatus.Get() == RaiderStatus::Working ||
        TheHouseComesFirst(step))
        return nullptr;
    const bool withRaiders = step.location.scene == kRaiderCampScene || step.way.scene == kRaiderCampScene ||
                             (step.location.scene == kTipOff && // he tells where it is
                              kRaiderStatus.Get() == RaiderStatus::RaidProposed);
    return withRaiders ? Nearby::Opens(ItemWindow::raider) : nullptr;
}

Goal GoalOf(const MiaQuest& step) {
    if (Object* boss = RaidersBoss(step))
        return {boss};
    if (TakesRadio(step))
        return InBase(Nearby::Opens(ItemWindow::radio)); // a horde may have broken it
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
    case LootContainers:
        return {Nearby::Unsearched()};
    case RaidersShare: { // first there has to be something to share
        Object* find = StillToFind(step.index);
        return Here(step, find ? &Nearby::OnTheWayTo(*find) : nullptr);
    }
    case CutDownTrees:
    case HarvestStoneNodes:
        return LacksTool(step) ? ToMake(step) : Here(step, Nearby::Gathered(step, {}));
    case BuildingRadio:
        return InBase(Nearby::Unassembled("Furniture_Radio"));
    case RepairOilPump:
        return Here(step, IsHere(step.way) ? Nearby::BrokenStation() : nullptr);
    case CraftInPlant:
    case Pickup:
    case Craft:
    case ItemsInInventory:
    case Building:
        return ToMake(step);
    default:
        return Here(step, step.addParam.empty() ? nullptr : Nearby::Unsearched(step.addParam));
    }
}

// The first car has arrows of its own, for a time.
bool LedTo(const Object& goal) {
    const auto* box = goal.Get<ContainerObject>();
    const BusHint* hint = box ? box->BusHintObject.Get() : nullptr;
    return hint &&
           ((hint->HintArrow && hint->HintArrow->Active()) || (hint->BusArrow && hint->BusArrow->Active()));
}

} // namespace

class WayToGoal : public Component {
public:
    static constexpr int order = OffScreenIndicator::order + 1; // the arrow is turned, its icon stays upright
    Ref<OffScreenIndicator> arrow;
    Ref<Object> icon;
    Ref<TutorialPointer> pointer;

    void OnStart() override {
        mark_ = Instantiate(*LoadTemplate("Locations/GoalMark"));
        mark_->SetActive(false);
        MiaQuests::Changed.Add(*this, [this] { Look(); });
        CallEvery("Look", 0, 1);
    }
    void OnLateUpdate() override {
        const Object* goal = arrow->target.Get();
        arrow->object->SetActive(goal);
        icon->SetActive(arrow->Points());
        SetTurn(*icon, 0);
        const auto* hinted = goal ? goal->Get<HintedPickUp>() : nullptr;
        const bool marked = hinted && hinted->hintArrow && hinted->hintArrow->Active();
        mark_->SetActive(goal && !marked && !LedTo(*goal));
        if (!goal)
            return;
        const bool high = goal->Get<LocationExit>() || goal->Get<AnothersWallObject>(); // a sign, a roof
        const float height = high ? 3.3f : 2.1f;
        mark_->transform.SetPosition(goal->transform.Position() +
                                     kUp * (height + 0.12f * static_cast<float>(std::sin(Time().now * 4))));
    }
    void Look() {
        const MiaQuest* step = MiaQuests::Instance ? MiaQuests::Instance->FirstToDo() : nullptr;
        const bool asked = step && step->status == MiaQuestStatus::Agree && TheHero::object;
        const Goal goal = asked ? GoalOf(*step) : Goal{};
        arrow->target = goal.thing;
        const Object* shown = goal.button ? object->Parent()->FindPath(goal.button) : nullptr;
        pointer->PointAt(shown ? shown->Get<UiRect>() : nullptr);
    }
    DESCRIBE(WayToGoal, (Component), arrow, icon, pointer, Look)

private:
    Ref<Object> mark_;
};
REGISTER_COMPONENT(WayToGoal)

} // namespace game
