// Shows the way on with the story: an arrow over the nearest thing that its step asks for, one at the
// screen's edge while that is out of view, and one over the button that serves when all is at hand.
#include "building/mechanism.hpp"
#include "core/game_scenes.hpp"
#include "core/raider_status.hpp"
#include "core/the_hero.hpp"
#include "crafting/craft_object.hpp"
#include "crafting/crafting_layout.hpp"
#include "effects/map_canvas_controller.hpp"
#include "enemies/loot_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/ui_window.hpp"
#include "items/inventory_manager.hpp"
#include "locations/bus_hint.hpp"
#include "locations/container_object.hpp"
#include "locations/doors/card_access_object.hpp"
#include "locations/hinted_pick_up.hpp"
#include "locations/location_settings.hpp"
#include "locations/visitor.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/mia_quests.hpp"
#include "quests/story/mia_story.hpp"
#include "quests/story/sight.hpp"
#include "quests/story/still_needed.hpp"
#include "quests/tutorial/tutorial_pointer.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"
#include "worldmap/location_exit.hpp"
#include "worldmap/off_screen_indicator.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

namespace {

using enum MiaQuestType;

constexpr const char* kRaiderCampScene = "RaiderCamp";

Vec3 Hero() {
    return TheHero::object ? TheHero::object->transform.Position() : Vec3(0);
}

// Of those, the nearest to which a way leads. Only the first few are tried: a search costs time.
Object* Nearest(std::vector<Object*> things) {
    const Vec3 hero = Hero();
    std::ranges::sort(things, {},
                      [hero](const Object* one) { return glm::distance(one->transform.Position(), hero); });
    for (std::size_t i = 0; i < std::min<std::size_t>(things.size(), 4); ++i) {
        const auto ground = NearestWalkable(things[i]->transform.Position(), 2);
        if (ground && FindPath(hero, *ground).status == PathStatus::Complete)
            return things[i];
    }
    return nullptr;
}

// The exit to that scene, though its door may be locked yet; else one that can be reached.
Object* WayOut(std::string_view scene = {}) {
    std::vector<Object*> exits;
    for (const LocationExit* exit : FindAll<LocationExit>()) {
        if (!scene.empty() && exit->SceneNameTo == scene)
            return exit->object;
        exits.push_back(exit->object);
    }
    return Nearest(exits);
}

Object* Gathered(const MiaQuest& step, const Needs& needs) {
    std::vector<Object*> things;
    Visitor* hero = Visitor::Instance.Get();
    if (!hero || !LocationSettings::Instance)
        return nullptr;
    for (const auto& thing : LocationSettings::Instance->Interactables)
        if (thing && thing->CanInteract() && ObjectOf(*thing).Active() && Serves(step, needs, *thing) &&
            hero->CanInteract(*thing))
            things.push_back(&ObjectOf(*thing));
    for (const BoxTrigger* box : FindAll<BoxTrigger>()) // that he has looked into
        if (!box->firstCheck &&
            std::ranges::any_of(needs, [box](const auto& need) { return box->Holds(need.first); }))
            things.push_back(box->object);
    return Nearest(things);
}

std::vector<Object*> Living(const char* kind) {
    std::vector<Object*> enemies;
    for (const auto* enemy : FindAll<LootCharacterController>())
        if (enemy->object->Tag() == "Enemy" // the dead of earlier visits lie there without it
            && !enemy->IsDead() && (!kind || enemy->LocalizationNameKey == kind))
            enemies.push_back(enemy->object);
    return enemies;
}

Object* Hunted(const char* kind) {
    return Nearest(Living(kind));
}

std::vector<Object*> UnsearchedBoxes(const std::string& name = "") {
    std::vector<Object*> boxes;
    for (const BoxTrigger* box : FindAll<BoxTrigger>())
        if (name.empty() ? box->firstCheck && !box->isLoot : box->_uniqueName == name)
            boxes.push_back(box->object);
    return boxes;
}

Object* Unsearched(const std::string& name) {
    return Nearest(UnsearchedBoxes(name));
}

// The nearest box he hasn't looked into, also behind walls: there he cuts his way.
Object* BehindWalls() {
    const auto boxes = UnsearchedBoxes();
    const auto nearest = std::ranges::min_element(boxes, {}, [hero = Hero()](const Object* box) {
        return glm::distance(box->transform.Position(), hero);
    });
    return nearest == boxes.end() ? nullptr : *nearest;
}

bool LeadsTo(Vec3 place) {
    const auto ground = NearestWalkable(place, 0.5f);
    return ground && FindPath(Hero(), *ground).status == PathStatus::Complete;
}

// A shut door with him on one side, and behind it what he can't reach yet.
Object* ShutDoor(bool withItsCard) {
    for (const DoorObject* door : FindAll<DoorObject>()) {
        const auto& sides = door->GetInteractionPositions();
        const auto* locked = dynamic_cast<const CardAccessObject*>(door);
        if (door->IsOpen() || sides.size() != 2 || !sides[0].InteractionPosition ||
            !sides[1].InteractionPosition ||
            (locked && withItsCard && InventoryManager::GetItemCount(locked->AccessCard) == 0) ||
            (!door->CanInteract() && !dynamic_cast<const DoorObject_TriggerOpen*>(door)))
            continue;
        if (LeadsTo(sides[0].InteractionPosition->transform.Position()) !=
            LeadsTo(sides[1].InteractionPosition->transform.Position()))
            return door->object;
    }
    return nullptr;
}

Object* Opens(ItemWindow window) {
    const UIWindow* wanted = UIWindow::Find(window);
    for (const TriggerBase* thing : FindAll<TriggerBase>())
        if (wanted && thing->window() && thing->window()->object == wanted->object)
            return thing->object;
    return nullptr;
}

Object* Unassembled(std::string_view machine) {
    for (const MechanismTrigger* thing : FindAll<MechanismTrigger>())
        if (thing->object->Name().starts_with(machine))
            return thing->object;
    return nullptr;
}

Object* Station(ItemName product) {
    std::vector<Object*> stations;
    for (const CraftingLayout* station : FindAll<CraftingLayout>())
        if (std::ranges::any_of(station->Category().blueprints, [product](const CraftingBlueprint& recipe) {
                return !recipe.resultItems.empty() && recipe.resultItems.front().item == product;
            }))
            stations.push_back(station->object);
    return Nearest(stations);
}

Object* BrokenStation() {
    std::vector<Object*> broken;
    for (const CraftObject* station : FindAll<CraftObject>())
        if (station->IsBroken())
            broken.push_back(station->object);
    return Nearest(broken);
}

// Where something is being made, or waits to be taken.
Object* InWork() {
    std::vector<Object*> stations;
    for (const CraftingLayout* station : FindAll<CraftingLayout>())
        if (!station->Materials().isEmpty() || !station->Results().isEmpty())
            stations.push_back(station->object);
    return Nearest(stations);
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
        const float height = goal->Get<LocationExit>() ? 3.3f : 2.1f; // above the sign of a way out
        mark_->transform.SetPosition(goal->transform.Position() +
                                     kUp * (height + 0.12f * static_cast<float>(std::sin(Time().now * 4))));
    }
    void Look() {
        const MiaQuest* step = MiaQuests::Instance ? MiaQuests::Instance->FirstToDo() : nullptr;
        const char* button = nullptr;
        arrow->target =
            step && step->status == MiaQuestStatus::Agree && TheHero::object ? Goal(*step, button) : nullptr;
        const Object* shown = button ? object->Parent()->FindPath(button) : nullptr;
        pointer->PointAt(shown ? shown->Get<UiRect>() : nullptr);
    }
    DESCRIBE(WayToGoal, (Component), arrow, icon, pointer, Look)

private:
    // The thing to go to; or none, and the button to press.
    static Object* Goal(const MiaQuest& step, const char*& button) {
        const bool atHome = ActiveSceneName() == GameScenes::home;
        const bool withRaiders = step.location.scene == kRaiderCampScene ||
                                 step.way.scene == kRaiderCampScene ||
                                 (step.location.scene == kTipOff && // their boss tells where it is
                                  kRaiderStatus.Get() == RaiderStatus::RaidProposed);
        if (!atHome && ActiveSceneName() == kRaiderCampScene && kRaiderStatus.Get() != RaiderStatus::Working)
            if (Object* boss = withRaiders ? Opens(ItemWindow::raider) : nullptr)
                return boss;
        if (TakesRadio(step)) {
            Object* radio = atHome ? Opens(ItemWindow::radio) : WayOut();
            if (!radio && atHome) // a horde may have broken it
                button = "Actions/Build";
            return radio;
        }
        if (!step.location.scene.empty() && !IsHere(step.location))
            return WayOut(step.location.scene);
        const auto here = [&](Object* found) { // else where the map leads for it
            return found || step.way.scene.empty() || IsHere(step.way) ? found : WayOut();
        };
        const auto hunted = [](const char* kind) { // none left here: more of them live elsewhere
            Object* living = Hunted(kind);
            return living ? living : WayOut();
        };
        switch (step.type) {
        case CheckMail:
            button = "OpenStore";
            return nullptr;
        case VisitArea:
            return StillToSee(step.index);
        case Kill_Bloodless:
            return hunted("Bloodless");
        case Kill_Zikhtel:
            return hunted("Zikhtel");
        case Kill_All: {
            if (Object* enemy = Hunted(nullptr); enemy || LivingEnemies() == 0)
                return enemy;
            if (Object* door = ShutDoor(true))
                return door;
            Object* box = Unsearched(""); // the card may lie there
            if (Object* next = box ? box : ShutDoor(false))
                return next;
            const auto hidden = Living(nullptr); // behind something that isn't a door
            return hidden.empty() ? nullptr : hidden.front();
        }
        case LootContainers:
            return Unsearched("");
        case RaidersShare: { // first there has to be something to share
            Object* box = ActiveSceneName() == kTipOff ? BehindWalls() : nullptr;
            return here(box);
        }
        case CutDownTrees:
        case HarvestStoneNodes:
            if (!LacksTool(step))
                return here(Gathered(step, {}));
            break;
        case BuildingRadio: {
            Object* set = atHome ? Unassembled("Furniture_Radio") : WayOut();
            if (!set && atHome)
                button = "Actions/Build";
            return set;
        }
        case RepairOilPump:
            return here(IsHere(step.way) ? BrokenStation() : nullptr);
        case CraftInPlant:
        case Pickup:
        case Craft:
        case ItemsInInventory:
        case Building:
            break;
        default:
            return step.addParam.empty() ? here(nullptr) : here(Unsearched(step.addParam));
        }
        if (ToPlace(step)) {
            if (!atHome)
                return WayOut();
            button = "Actions/Build";
            return nullptr;
        }
        if (const Needs needs = StillNeeded(step); !needs.empty()) {
            Object* thing = Gathered(step, needs);
            const bool liesHere = step.type == ItemsInInventory
                                      ? IsHere(step.source)
                                      : step.type == CraftInPlant && !atHome && IsHere(step.way);
            if (!thing && liesHere)
                thing = Unsearched(""); // there it lies in boxes and wrecks
            return thing ? thing : WayOut();
        }
        if (step.type == CraftInPlant) {
            if (!IsHere(step.way))
                return WayOut(step.way.scene);
            Object* station = Station(step.items.front().itemId);
            if (!station && atHome) // elsewhere it stands behind a door
                button = "Actions/Build";
            return station;
        }
        if (step.type == Building && !atHome)
            return WayOut();
        if (!StillNeeded(step, Looks::InBag).empty())
            if (Object* station = InWork())
                return station;
        button = step.type == Building ? "Actions/Build" : "Actions/Craft";
        return nullptr;
    }
    Ref<Object> mark_;
};
REGISTER_COMPONENT(WayToGoal)

} // namespace game
