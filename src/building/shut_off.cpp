/*
 * Tests a planned thing by setting up an invisible copy of its obstacles and searching paths
 * around it. The constructor opens the doors and lifts what is to be ignored, and then notes what
 * can be reached; By puts the copy on a cell and asks for the same goals again. The destructor
 * undoes the changes to the scene, so an instance should live no longer than the trial.
 */
#include "building/shut_off.hpp"

#include "building/base_drawing.hpp"
#include "building/building_parts.hpp"
#include "building/placement.hpp"
#include "core/the_hero.hpp"
#include "hero/hero_work.hpp"
#include "locations/i_interactable.hpp"
#include "locations/location_settings.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

namespace {

// Paths begin at walkable ground within a metre of where the hero arrives, or at the hero himself
// if there is none. A path that gets only part of the way doesn't count.
bool LeadsTo(Vec3 goal) {
    constexpr float aside = 1; // metres
    const auto* place = LocationSettings::Instance.Get();
    const Object* arrives = place ? place->PlayerSpawnPosition.Get() : nullptr;
    const auto yard = arrives ? NearestWalkable(arrives->transform.Position(), aside) : std::nullopt;
    return FindPath(yard.value_or(TheHero::object->transform.Position()), goal).status ==
           PathStatus::Complete;
}

// One place from which the hero can work on the thing is enough. What can't be interacted with is
// never reached.
bool IsReached(const BuildingItemGameObject& built) {
    const auto* thing = built.buildingItemGO->Get<IInteractable>();
    return thing && std::ranges::any_of(TheHero::Get<HeroWork>()->PlacesAt(*thing), LeadsTo);
}

void CopyBody(const Object& from, Object& to) {
    if (const auto* its = from.Get<NavObstacle>()) {
        auto& obstacle = to.Add<NavObstacle>();
        obstacle.centre = its->centre;
        obstacle.size = its->size;
    }
    if (const auto* its = from.Get<BoxCollider>(); its && !its->trigger) { // nobody reaches through it
        auto& solid = to.Add<BoxCollider>();
        solid.centre = its->centre;
        solid.size = its->size;
    }
}

} // namespace

ShutOff::ShutOff(BuildingAssistant& base, const CraftingBlueprint& placed, float angle, const Object* stands)
    : base_(base), placed_(placed), angle_(angle) {
    if (!TheHero::Get<HeroWork>())
        return;
    Object& shape = Create("Shape", base.buildingsCont.Get());
    // Inactive from the start, or the copy would stand in the way while the present state is
    // measured.
    shape.SetActive(false);
    const Object& source = TemplateOf(placed);
    const auto* leaf = source.GetInChildren<BuildingDoorController>(true);
    // The part that bars a doorway is left out of the copy, so a new door is tried out as open,
    // like the others.
    CopyObjects(source, shape,
                [opens = leaf ? leaf->passageWay.Get() : nullptr](const Object& from, Object& to) {
                    if (&from != opens)
                        CopyBody(from, to);
                });
    shape_ = shape;
    // Only barriers that were active are noted, so that the destructor doesn't shut a door that
    // stood open.
    for (const BuildingDoorController* door : FindAll<BuildingDoorController>())
        if (door->passageWay && door->passageWay->ActiveSelf()) {
            door->passageWay->SetActive(false);
            shutDoors_.push_back(door->passageWay);
        }
    if (stands)
        for (NavObstacle* its : stands->GetAllInChildren<NavObstacle>())
            if (its->Enabled()) {
                its->SetEnabled(false);
                lifted_.push_back(*its);
            }
    // Only goals with a way to them now are kept; what was cut off before is not blamed on the new
    // thing.
    const auto leadsTo = [this](const Object& goal, float aside, int row, int column) {
        if (const auto ground = NearestWalkable(goal.transform.Position(), aside); ground && LeadsTo(*ground))
            ways_.push_back({*ground, row, column});
    };
    if (base.wayOut)
        leadsTo(*base.wayOut, 2, 0, 0);
    // Keeps addresses of the base's own entries, so these must stay where they are as long as this
    // object lives.
    for (const BuildingItemGameObject& built : base.GetBuildedItemsGO())
        if (built.buildingItemGO.Get() != stands && IsReached(built))
            reached_.push_back(&built);
        else if (const CraftingBlueprint* floor = built.buildingItem->BuildingInventoryItem();
                 floor && floor->constructionType == CraftingBlueprint::ConstructionTypes::Floor)
            leadsTo(*built.buildingItemGO, 0.2f, built.buildingItem->cellJ, built.buildingItem->cellI);
}

ShutOff::~ShutOff() {
    for (const Ref<Object>& door : shutDoors_)
        door->SetActive(true);
    for (const Ref<NavObstacle>& its : lifted_)
        its->SetEnabled(true);
    if (shape_)
        Destroy(shape_.Get());
}

std::string ShutOff::By(const Cell& cell) const {
    if (!shape_)
        return "";
    const auto nobodyGetsTo = [](const CraftingBlueprint& thing) {
        return Replace(Locale::TextOr("Building_Popup/ShutsOff", "Then nobody gets to this: {0}"), "{0}",
                       thing.nameLocalize());
    };
    StandAt(*shape_, placed_, cell, angle_, base_.model()->grid);
    const bool furniture = IsFurniture(placed_);
    // Asked while the copy is still inactive, as its own obstacle would otherwise block the spot
    // it stands on.
    if (furniture && !LeadsTo(shape_->transform.Position()))
        return nobodyGetsTo(placed_);
    // Floor under the furniture needn't be reached any more. The footprint runs from the cell
    // towards lower numbers: with 2 rows and 1 column at row 5, column 3, it takes rows 4 and 5 of
    // column 3.
    const auto isBelow = [&](const Way& way) {
        return furniture && way.row <= cell.mapJ && way.row > cell.mapJ - placed_.row &&
               way.column <= cell.mapI && way.column > cell.mapI - placed_.col;
    };
    // Both searches must finish before the copy is switched off again; only then may the method
    // return, or the copy would go on blocking the scene.
    shape_->SetActive(true);
    const auto lost = std::ranges::find_if_not(
        reached_, [](const BuildingItemGameObject* built) { return IsReached(*built); });
    const bool bars =
        std::ranges::any_of(ways_, [&](const Way& way) { return !isBelow(way) && !LeadsTo(way.ground); });
    shape_->SetActive(false);
    if (lost != reached_.end())
        return nobodyGetsTo(*(*lost)->buildingItem->BuildingInventoryItem());
    return bars ? Locale::TextOr("Building_Popup/BarsWay", "Then nobody gets in or out here any more") : "";
}

} // namespace game
