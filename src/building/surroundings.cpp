// How the base and the place around it get along.
#include "building/building_assistant.hpp"
#include "building/placement.hpp"
#include "core/game_scenes.hpp"
#include "core/the_hero.hpp"
#include "items/crafting_blueprint.hpp"
#include "locations/see_through.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/render.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;
using Constructions = CraftingBlueprint::ConstructionTypes;

namespace {

// An object counts as below itself. If `above` is empty, the climb ends at the top and the answer
// is no.
bool IsBelow(const Object* object, const Ref<Object>& above) {
    while (object && object != above)
        object = object->Parent();
    return object;
}

// Whoever only walks by is no obstacle, not even dead or in parts: the horde falls where he has to mend his
// walls.
bool BarsPlace(const Object& thing, const Ref<Object>& base) {
    return !thing.GetInParents<NavAgent>() && !IsBelow(&thing, base) &&
           !IsBelow(&thing, GameScenes::GetParentOfTag("PartsOfEnemy"));
}

bool IsObstacle(const Collider& collider, const Ref<Object>& base) {
    return !collider.trigger && !collider.object->Get<WalkableMesh>() && BarsPlace(*collider.object, base);
}

} // namespace

static Cell* CellAt(BuildingGrid& grid, Vec3 fromCorner) { // none: beside the land
    // Rounded down before the cast, which would cut towards zero: -0.3 cells has to become -1,
    // beside the land, and not cell 0.
    return grid.Find(static_cast<int>(std::floor(fromCorner.z / grid.cellHeight)),
                     static_cast<int>(std::floor(fromCorner.x / grid.cellWidth)));
}

bool BuildingAssistant::IsOnLand(Vec3 place) const {
    // Without a grid or a model there are no bounds to check, so any place will do.
    return !gridCont || !model() || CellAt(model()->grid, place - gridCont->transform.Position());
}

void BuildingAssistant::MarkObstacles() {
    if (!gridCont || !model())
        return;
    BuildingGrid& grid = model()->grid;
    const Vec3 corner = gridCont->transform.Position();
    const float slack = 0.2f; // a branch may reach over
    const Vec2 half(grid.cellOffsetX - slack, grid.cellOffsetZ - slack);
    for (Cell& cell : grid.cells) {
        const Vec3 centre = corner + Vec3(cell.PosX, 1, cell.PosZ);
        // The sphere reaches the corners of the shrunken cell and therefore beyond its sides:
        // offsets of 1 give halves of 0.8 and a radius of about 1.13. The box test on x and z
        // below sorts out what lies only in that surplus; the y of `half` is the depth.
        cell.isPlacedSomeResource =
            std::ranges::any_of(OverlapSphere(centre, glm::length(half)), [&](const Collider* collider) {
                const Vec3 from = collider->BoundsMin() - centre, to = collider->BoundsMax() - centre;
                return from.x < half.x && to.x > -half.x && from.z < half.y && to.z > -half.y &&
                       IsObstacle(*collider, object);
            });
    }
    // Has to follow the loop above, which overwrites the mark of each cell, while this one only
    // adds marks. These things need no collider; the cell that holds their position is taken.
    for (const Object* thing : FindTagged("Resource")) // loose stones, plants: nothing to run into
        if (BarsPlace(*thing, object)) {
            if (Cell* cell = CellAt(grid, thing->transform.Position() - corner))
                cell->isPlacedSomeResource = true;
        }
    ShowWhatIsFree();
}

// For a wall it depends on the side: the preview finds one.
void BuildingAssistant::ShowWhatIsFree() {
    if (!gridCont || !model())
        return;
    // Made once and used for all cells. Without furniture in hand, a cell shows as free if no
    // obstacle is marked on it.
    std::optional<Placement> furniture;
    if (currentBlueprint && IsFurniture(*currentBlueprint))
        furniture.emplace(*model(), *currentBlueprint);
    for (Object* drawn : gridCont->Children())
        if (auto* controller = drawn->Get<CellController>(); controller && controller->cell)
            controller->Show(furniture ? furniture->IsBuildingPermitted(*controller->cell, true)
                                       : !controller->cell->isPlacedSomeResource);
}

void BuildingAssistant::HidePlants() {
    if (undergrowth.empty() || !buildingsCont)
        return;
    BuildingGrid& grid = model()->grid;
    // One flag for each cell, at the place the cell has in the grid's own list; the pointer
    // differences below rely on that.
    std::vector<bool> covered(grid.cells.size());
    for (const BuildingItem& item : model()->GetAllBuildingItems()) {
        const CraftingBlueprint* blueprint = item.BuildingInventoryItem();
        // Walls stand on the edges and cover no ground. Anything else covers its whole footprint,
        // from the opposite cell up to its own, both included; parts beside the land are skipped.
        if (blueprint && blueprint->constructionType != Constructions::Construction)
            for (int j = item.OppositeCellJ(); j <= item.cellJ; ++j)
                for (int i = item.OppositeCellI(); i <= item.cellI; ++i)
                    if (const Cell* cell = grid.Find(j, i))
                        covered[static_cast<std::size_t>(cell - grid.cells.data())] = true;
    }
    const Vec3 corner = buildingsCont->transform.Position(), cellSize(grid.cellWidth, 1, grid.cellHeight);
    // A plant without a mesh is judged by its position alone, as a box without size.
    const auto reachesIn = [&](const Object& plant) {
        const auto* shown = plant.GetInChildren<MeshRenderer>(true);
        const Bounds bounds =
            shown ? shown->WorldBounds() : Bounds{plant.transform.Position(), plant.transform.Position()};
        // Turns the bounds into a range of cells, both ends included. With cells 2 wide, a plant
        // from 3.5 to 4.2 reaches into columns 1 and 2, and one covered cell is enough.
        const Vec3 from = glm::floor((bounds.min - corner) / cellSize),
                   to = glm::floor((bounds.max - corner) / cellSize);
        for (int j = static_cast<int>(from.z); j <= static_cast<int>(to.z); ++j)
            for (int i = static_cast<int>(from.x); i <= static_cast<int>(to.x); ++i)
                if (const Cell* cell = grid.Find(j, i);
                    cell && covered[static_cast<std::size_t>(cell - grid.cells.data())])
                    return true;
        return false;
    };
    // Sets both states, so these plants come back when the floor over them is gone.
    for (const Ref<Object>& group : undergrowth)
        if (group)
            for (Object* plant : group->Children())
                if (plant->Tag() != "Resource")
                    plant->SetActive(!reachesIn(*plant));
    for (Object* thing : FindTagged("Resource")) // those that he could gather are gone for good
        if (const auto* shown = thing->Get<MeshRenderer>();
            shown && shown->material.name == "leaves" && reachesIn(*thing))
            thing->SetActive(false);
}

// Only walls near him have to watch whether they hide him.
void BuildingAssistant::ThinWallsAround(Vec3 place) {
    // OnUpdate calls this again only after he has moved more than 1 from the place noted here.
    // Walls within 4 of him are therefore still watched in between, which leaves a margin to the
    // 5.
    constexpr float near = 5;
    for (const BuildingItemGameObject& built : buildedItemsGO)
        if (auto* watcher = built.buildingItemGO->GetInChildren<SeeThrough>(true))
            watcher->SetEnabled(glm::distance(built.buildingItemGO->transform.Position(), place) < near);
    wallsThinnedAround_ = place;
}

void BuildingAssistant::OnUpdate() {
    const Object* hero = TheHero::object.Get();
    // Measured from where the walls were last thinned, not from the last frame, so slow walking
    // adds up as well.
    if (hero && !isBuildingMode && glm::distance(hero->transform.Position(), wallsThinnedAround_) > 1)
        ThinWallsAround(hero->transform.Position());
}

} // namespace game
