#include "quests/guide/nearby.hpp"

#include "building/anothers_wall_object.hpp"
#include "building/building_controller.hpp"
#include "building/mechanism.hpp"
#include "core/game_scenes.hpp"
#include "core/the_hero.hpp"
#include "crafting/craft_object.hpp"
#include "crafting/crafting_layout.hpp"
#include "enemies/boss_fight/boss_fight.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/hero_work.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/ui_window.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "locations/doors/bunker_door.hpp"
#include "locations/doors/card_access_object.hpp"
#include "locations/doors/door_pc_lock.hpp"
#include "locations/doors/portal_enter.hpp"
#include "locations/doorway.hpp"
#include "locations/location_settings.hpp"
#include "locations/puzzles/locked_door_object.hpp"
#include "locations/town/shift_hero_position.hpp"
#include "locations/town/short_cut.hpp"
#include "locations/traps/explosive_container.hpp"
#include "locations/visitor.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/navigation/navigation.hpp"
#include "worldmap/location_exit.hpp"

#include <algorithm>

namespace game {
using namespace rt;

namespace {

Vec3 Hero() {
    return TheHero::object ? TheHero::object->transform.Position() : Vec3(0);
}

float Away(const Object& thing) {
    return glm::distance(thing.transform.Position(), Hero());
}

float Way(Vec3 place, float radius) { // metres
    const auto ground = NearestWalkable(place, radius);
    if (ground && glm::distance(Hero(), *ground) < 0.1f)
        return 0;
    const Path way = ground ? FindPath(Hero(), *ground) : Path();
    return way.status == PathStatus::Complete ? way.Length() : Path().Length();
}

// To where he uses it, by the shortest way.
float OnFoot(const Object& thing) {
    const float none = Path().Length();
    float least = none;
    if (const auto* used = thing.Get<IInteractable>())
        for (const InteractionPoint& one : used->GetInteractionPositions())
            if (one.InteractionPosition)
                least = std::min(least, Way(one.InteractionPosition->transform.Position(), 0.6f));
    if (least < none)
        return least;
    const Vec3 place = thing.transform.Position();
    const float away = Away(thing);
    if (away < 1.5f) // he stands beside it
        return away;
    return std::min(Way(place + (Hero() - place) / away, 0.6f), Way(place, 2)); // on his side of it
}

// One side of it is enough.
bool Reaches(const Object& thing) {
    const auto* used = thing.Get<IInteractable>();
    if (used && Visitor::Instance)
        return Visitor::Instance->Reaches(*used);
    const auto ground = NearestWalkable(thing.transform.Position(), 2);
    return ground && FindPath(Hero(), *ground).status == PathStatus::Complete;
}

// Behind a shut door that opens by itself for him.
bool IsIndoors(const Object& thing) {
    const auto* used = thing.Get<IInteractable>();
    const auto* work = TheHero::Get<HeroWork>();
    if (used && work)
        return work->BeforeItsDoor(*used).has_value();
    const auto ground = NearestWalkable(thing.transform.Position(), 2);
    return ground && Doorway::Between(Hero(), *ground);
}

bool LeadsTo(Vec3 place) {
    const auto ground = NearestWalkable(place, 0.5f);
    return ground && FindPath(Hero(), *ground).status == PathStatus::Complete;
}

} // namespace

// Only the first few are tried: a search costs time. The one to which the star
// leads stays until another is clearly nearer, or he would turn round at each step.
Object* Nearby::Nearest(std::vector<Object*> things) {
    constexpr float clearly = 0.75f;
    const Object* led = Nearby::led.Get();
    std::ranges::sort(things, {}, [led](const Object* one) { return one == led ? 0 : Away(*one); });
    things.resize(std::min<std::size_t>(things.size(), 12));
    Object* nearest = nullptr;
    float least = 0;
    for (Object* thing : things) {
        if ((nearest && Away(*thing) >= least) || !Reaches(*thing))
            continue;
        const float way = OnFoot(*thing) * (thing == led ? clearly : 1);
        if (!nearest || way < least) {
            nearest = thing;
            least = way;
        }
    }
    if (nearest || FindAll<Doorway>().empty())
        return nearest;
    const auto found = std::ranges::find_if(things, [](const Object* one) { return IsIndoors(*one); });
    return found == things.end() ? nullptr : *found;
}

Object* Nearby::WayOut(std::string_view scene) {
    Object* wanted = nullptr;
    std::vector<Object*> toMap, others; // a bunker's hatch is no way out of its yard
    for (const LocationExit* exit : FindAll<LocationExit>()) {
        if (!scene.empty() && exit->SceneNameTo == scene)
            wanted = exit->object;
        const auto* portal = exit->object->Get<PortalEnter>();
        if (!portal || portal->CanInteract()) // else it is still without power
            (exit->SceneNameTo == GameScenes::map ? toMap : others).push_back(exit->object);
    }
    Object* nearest = Nearest(toMap);
    if (!nearest)
        nearest = Nearest(others);
    if (!nearest)
        nearest = WayDown(MiaQuestType::None); // or up: that completes no step
    if (!nearest)
        if (Object* door = DoorBehindHim())
            return door;
    return wanted ? wanted : nearest;
}

// A car that blows up when he searches it.
static bool IsWired(const BoxTrigger& box) {
    return box.object->GetInChildren<ExplosiveContainer>() != nullptr;
}

static bool IsSearched(const BoxTrigger& box) {
    return !box.firstCheck;
}

static bool HidesSomething(const BoxTrigger& box) { // from him
    return !IsSearched(box) && !box.isLoot && !IsWired(box);
}

// What his boxes at home hold was reckoned as his before anything was called lacking.
static bool HoldsMore(const BoxTrigger& box) {
    return !KeepsHis(box);
}

static std::vector<Object*> BoxesWith(const Needs& needs, bool (*counts)(const BoxTrigger&) = HoldsMore) {
    std::vector<Object*> boxes;
    for (const BoxTrigger* box : FindAll<BoxTrigger>())
        if (counts(*box) && !IsWired(*box) &&
            std::ranges::any_of(needs, [box](const auto& need) { return box->Holds(need.first); }))
            boxes.push_back(box->object);
    return boxes;
}

Object* Nearby::Gathered(const MiaQuest& step, const Needs& needs) {
    std::vector<Object*> things;
    Visitor* hero = Visitor::Instance.Get();
    if (!hero || !LocationSettings::Instance)
        return nullptr;
    for (const auto& thing : LocationSettings::Instance->Interactables)
        if (thing && thing->CanInteract() && ObjectOf(*thing).Active() && Serves(step, needs, *thing) &&
            hero->CanInteract(*thing))
            things.push_back(&ObjectOf(*thing));
    const std::vector<Object*> boxes =
        BoxesWith(needs, [](const BoxTrigger& box) { return IsSearched(box) && HoldsMore(box); });
    things.insert(things.end(), boxes.begin(), boxes.end());
    return Nearest(things);
}

bool Nearby::AllGrows(const MiaQuest& step, const Needs& needs) {
    const auto& things = LocationSettings::Instance->Interactables;
    return std::ranges::all_of(needs, [&](const auto& need) {
        return std::ranges::any_of(
            things, [&](const auto& thing) { return thing && Serves(step, Needs{need}, *thing); });
    });
}

Object* Nearby::Nearer(Object* one, Object* other) {
    if (!one || !other)
        return one ? one : other;
    Object* nearest = Nearest({one, other});
    return nearest ? nearest : one;
}

std::vector<Object*> Nearby::Living(const char* kind) {
    std::vector<Object*> enemies;
    for (const auto* enemy : FindAll<EnemyCharacterController>())
        if (enemy->object->Tag() == "Enemy" // the dead of earlier visits lie there without it
            && !enemy->IsDead() && (!kind || enemy->LocalizationNameKey == kind))
            enemies.push_back(enemy->object);
    return enemies;
}

Object* Nearby::Hunted(const char* kind) {
    const std::vector<Object*> all = Living(kind);
    std::vector<Object*> hunters = all;
    std::erase_if(
        hunters, [](const Object* enemy) { return !enemy->Get<EnemyCharacterController>()->hunter.Hunts(); });
    Object* hunter = Nearest(hunters);
    return hunter ? hunter : Nearest(all);
}

Object* Nearby::Unsearched(const std::string& name) {
    std::vector<Object*> boxes;
    for (const BoxTrigger* box : FindAll<BoxTrigger>())
        if (name.empty() ? HidesSomething(*box) : box->_uniqueName == name)
            boxes.push_back(box->object);
    return Nearest(boxes);
}

Object* Nearby::Holding(const Needs& needs) {
    return Nearest(BoxesWith(needs));
}

Object* Nearby::HisWith(const Needs& needs) {
    std::vector<Kept> all = AllHis();
    std::erase_if(all, [&](const Kept& one) {
        return std::ranges::none_of(needs, [&](const auto& need) { return one.ready.contains(need.first); });
    });
    return KeeperOf(all);
}

Object* Nearby::KeeperOf(const std::vector<Kept>& some) {
    std::vector<Object*> keepers;
    for (const Kept& one : some)
        if (one.here)
            keepers.push_back(one.here.Get());
    Object* reached = Nearest(keepers);
    const bool isWalledUp = !reached && !keepers.empty() && ActiveSceneName() == GameScenes::home;
    return isWalledUp ? keepers.front() : reached; // by himself: he knows the way
}

Object* Nearby::Carrying(const Needs& needs) {
    std::vector<Object*> carriers = Living();
    std::erase_if(carriers, [&](const Object* enemy) {
        const auto& body = enemy->Get<EnemyCharacterController>()->LootContainer;
        const auto* box = body ? body->Get<BoxTrigger>() : nullptr;
        return !box || std::ranges::none_of(box->content,
                                            [&](const ItemInit& item) { return needs.contains(item.item); });
    });
    return Nearest(carriers);
}

std::vector<Object*> Nearby::AllHolding(const Needs& needs) {
    return BoxesWith(needs);
}

Object* Nearby::WiredCar(const std::vector<Object*>& behind) {
    for (const ShortCut_TaunCity* fuse : FindAll<ShortCut_TaunCity>()) {
        const auto* data = ShortCutController_TaunCity::Find(fuse->ShortCutID);
        const auto* bars = data && data->Unbrokencar ? data->Unbrokencar->Get<NavObstacle>() : nullptr;
        if (!bars || fuse->IsOpen())
            continue;
        constexpr float beside = 0.6f; // metres
        const Vec3 aside{bars->size.x / 2 + beside, 0, 0}, ahead{0, 0, bars->size.z / 2 + beside};
        std::vector<Vec3> shutOff;
        bool reached = false;
        for (const Vec3 side : {aside, -aside, ahead, -ahead})
            if (const auto ground = NearestWalkable(bars->object->transform.ToWorld(side), beside))
                LeadsTo(*ground) ? void(reached = true) : shutOff.push_back(*ground);
        const auto leads = [](Vec3 from, Vec3 to, float within) {
            const auto ground = NearestWalkable(to, within);
            return ground && FindPath(from, *ground).status == PathStatus::Complete;
        };
        for (const Object* thing : behind) {
            const Vec3 place = thing->transform.Position();
            if (reached && std::ranges::any_of(shutOff, [&](Vec3 side) { // or to that side of a large box
                    return leads(side, place, 1.2f) ||
                           leads(side, place + glm::normalize(side - place), 0.6f);
                }))
                return bars->object;
        }
    }
    return nullptr;
}

Object& Nearby::OnTheWayTo(Object& thing) {
    const auto front = NearestWalkable(thing.transform.Position(), 1.2f);
    if (!front || LeadsTo(*front))
        return thing;
    const AnothersWallObject* quietest = nullptr;
    for (const AnothersWallObject* wall : FindAll<AnothersWallObject>()) {
        if (!wall->CanInteract() || (quietest && wall->Noise >= quietest->Noise))
            continue;
        const Transform& place = wall->object->transform;
        const Vec3 aside = place.Rotation() * Vec3(0, 0, 0.75f);
        for (const float side : {1.f, -1.f}) {
            const auto inside = NearestWalkable(place.Position() + aside * side, 0.2f);
            if (inside && FindPath(*inside, *front).status == PathStatus::Complete &&
                LeadsTo(place.Position() - aside * side))
                quietest = wall;
        }
    }
    return quietest ? *quietest->object : thing;
}

// He stands on one side of it.
static bool Parts(const DoorObject& door) {
    const auto& sides = door.GetInteractionPositions();
    return !door.IsOpen() && sides.size() == 2 && sides[0].InteractionPosition &&
           sides[1].InteractionPosition &&
           LeadsTo(sides[0].InteractionPosition->transform.Position()) !=
               LeadsTo(sides[1].InteractionPosition->transform.Position());
}

// It fell shut behind him.
static bool HasBeenThrough(const DoorObject& door) {
    return !door.hiddenRoomObjects.empty() &&
           std::ranges::none_of(door.hiddenRoomObjects,
                                [](const auto& cover) { return cover && cover->Active(); });
}

Object* Nearby::ShutDoor(bool withItsCard) {
    for (const DoorObject* door : FindAll<DoorObject>()) {
        const auto* locked = dynamic_cast<const CardAccessObject*>(door);
        if ((locked && withItsCard && InventoryManager::GetItemCount(locked->AccessCard) == 0) ||
            (withItsCard && door->object->Get<BossFight>()) || // nobody is sent to fight him in vain
            !door->whyShut.empty())                            // others open once he comes
            continue;
        if (!HasBeenThrough(*door) && Parts(*door))
            return door->object;
    }
    return nullptr;
}

Object* Nearby::SeenCard() {
    for (const DoorObject* door : FindAll<DoorObject>())
        if (const auto* locked = dynamic_cast<const CardAccessObject*>(door);
            locked && InventoryManager::GetItemCount(locked->AccessCard) == 0 && !HasBeenThrough(*door) &&
            Parts(*door))
            if (Object* box = Nearest(BoxesWith({{locked->AccessCard, 1}}, IsSearched)))
                return box;
    return nullptr;
}

Object* Nearby::DoorBehindHim() {
    for (const DoorObject* door : FindAll<DoorObject>())
        if (door->CanInteract() && HasBeenThrough(*door) && Parts(*door))
            return door->object;
    return nullptr;
}

Object* Nearby::DoorBeforeHim(std::vector<Object*> behind) {
    for (const BoxTrigger* box : FindAll<BoxTrigger>())
        if (HidesSomething(*box))
            behind.push_back(box->object);
    for (const DoorObject* door : FindAll<DoorObject>()) {
        if (!door->CanInteract() || !HasBeenThrough(*door) || !Parts(*door))
            continue;
        for (const InteractionPoint& side : door->GetInteractionPositions()) {
            const Vec3 beyond = side.InteractionPosition->transform.Position();
            const auto isThere = [beyond](const Object* thing) {
                const auto ground = NearestWalkable(thing->transform.Position(), 1.2f);
                return ground && FindPath(beyond, *ground).status == PathStatus::Complete;
            };
            if (!LeadsTo(beyond) && std::ranges::any_of(behind, isThere))
                return door->object;
        }
    }
    return nullptr;
}

Object* Nearby::Keypad() {
    std::vector<Object*> shut;
    for (const LockedDoorObject* keypad : FindAll<LockedDoorObject>())
        if (const auto* door = keypad->object->Get<BunkerDoor>(); door && !door->IsOpen())
            shut.push_back(keypad->object);
    for (const DoorPCLock* terminal : FindAll<DoorPCLock>())
        if (!terminal->IsOpen())
            shut.push_back(terminal->object);
    return Nearest(shut);
}

Object* Nearby::WayDown(MiaQuestType floor) {
    std::vector<Object*> ways;
    for (const ShiftHeroPosition* change : FindAll<ShiftHeroPosition>())
        if (change->miaQuestType == floor)
            ways.push_back(change->object);
    return Nearest(ways);
}

Object* Nearby::PortalTo(const Object& thing) {
    std::vector<const ShiftHeroPosition*> portals;
    for (const ShiftHeroPosition* portal : FindAll<ShiftHeroPosition>())
        if (portal->appearPosition)
            portals.push_back(portal);
    const auto arrival = [](const ShiftHeroPosition* portal) {
        return portal->appearPosition->transform.Position();
    };
    const auto itsFloor = std::ranges::min_element(portals, {}, [&](const ShiftHeroPosition* portal) {
        return glm::distance(arrival(portal), thing.transform.Position());
    });
    if (itsFloor == portals.end() || Way(arrival(*itsFloor), 1) < Path().Length())
        return nullptr;
    std::vector<Vec3> ends{arrival(*itsFloor)}; // and the portals from which one gets there
    for (std::size_t i = 0; i < ends.size(); ++i) {
        const Vec3 end = ends[i];
        const auto ground = NearestWalkable(end, 2);
        for (const ShiftHeroPosition*& portal : portals) {
            if (!portal || !ground ||
                (arrival(portal) != end && FindPath(arrival(portal), *ground).status != PathStatus::Complete))
                continue;
            if (Reaches(*portal->object))
                return portal->object;
            ends.push_back(portal->object->transform.Position());
            portal = nullptr;
        }
    }
    return nullptr;
}

Object* Nearby::Opens(ItemWindow window) {
    const UIWindow* wanted = UIWindow::Find(window);
    for (const TriggerBase* thing : FindAll<TriggerBase>())
        if (wanted && thing->window() && thing->window()->object == wanted->object)
            return thing->object;
    return nullptr;
}

Object* Nearby::Unassembled(std::string_view machine) {
    for (const MechanismTrigger* thing : FindAll<MechanismTrigger>())
        if (const auto* part = thing->object->Get<BuildingController>();
            part && part->buildingItem && part->buildingItem->blueprintName == machine)
            return thing->object;
    return nullptr;
}

static bool Makes(const CraftingBlueprint& recipe, ItemName product) {
    return !recipe.resultItems.empty() && recipe.resultItems.front().item == product;
}

Object* Nearby::Begun(ItemName product) {
    Object* begun = nullptr;
    std::uint32_t most = 0;
    for (const CraftingLayout* station : FindAll<CraftingLayout>()) {
        std::uint32_t laidIn = 0;
        for (const ItemPtr& one : station->Materials().GetItems())
            if (std::ranges::any_of(station->Category().blueprints, [&](const CraftingBlueprint& recipe) {
                    return Makes(recipe, product) &&
                           std::ranges::count(recipe.requiredItems, one->ID(), &ItemAmountRow::item) > 0;
                }))
                laidIn += one->currentStackSize;
        if (laidIn > most) {
            most = laidIn;
            begun = station->object;
        }
    }
    return begun;
}

Object* Nearby::Station(ItemName product) {
    std::vector<Object*> stations;
    for (const CraftingLayout* station : FindAll<CraftingLayout>())
        if (std::ranges::any_of(station->Category().blueprints, [product](const CraftingBlueprint& recipe) {
                return Makes(recipe, product);
            }))
            stations.push_back(station->object);
    std::vector<Object*> atWork = stations;
    std::erase_if(atWork, [product](const Object* station) {
        const auto& bench = *station->Get<CraftingLayout>();
        const auto made = bench.MakesUnseen();
        return bench.Results().GetItemCount(product) == 0 &&
               (made.item != product || made.ready + made.coming == 0);
    });
    if (Object* makesIt = Nearest(atWork))
        return makesIt;
    std::vector<Object*> whole = stations; // he may have built one rather than mended the old
    std::erase_if(whole, [](const Object* station) {
        const auto* bench = station->Get<CraftObject>();
        return bench && bench->IsBroken();
    });
    if (Object* begun = Begun(product); std::ranges::find(whole, begun) != whole.end())
        return begun;
    if (Object* serves = Nearest(whole))
        return serves;
    const auto his = std::ranges::find_if(
        whole, [](const Object* station) { return station->Get<BuildingController>() != nullptr; });
    return his != whole.end() ? *his : Nearest(stations); // farther in, or walled up: he knows the way
}

Object* Nearby::BrokenStation() {
    std::vector<Object*> broken;
    for (const CraftObject* station : FindAll<CraftObject>())
        if (station->IsBroken())
            broken.push_back(station->object);
    return Nearest(broken);
}

Object* Nearby::InWork() {
    std::vector<Object*> stations;
    for (const Kept& one : AllHis())
        if (one.here && !one.coming.empty())
            stations.push_back(one.here.Get());
    return Nearest(stations);
}

} // namespace game
