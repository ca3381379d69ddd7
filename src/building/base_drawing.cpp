/*
 * Puts the parts and roofs of a base into a container, working from blueprints, cells and the
 * base's model. DrawBuilding finds the template, makes a copy, names it after its cell and has
 * StandAt place it. DrawRoofs works out the rooms first, turns them into shingles and then makes
 * an object for each one that is left.
 */
#include "building/base_drawing.hpp"

#include "building/roof_parts.hpp"
#include "building/roofs.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/scene/content.hpp"

#include <fmt/format.h>

#include <stdexcept>

namespace game {
using namespace rt;

// A blueprint without a result and a result without a template end alike, in an exception.
// DrawBuilding relies on this: it reads resultItems[0] without a test of its own afterwards.
const Object& TemplateOf(const CraftingBlueprint& blueprint) {
    const Object* source =
        blueprint.resultItems.empty()
            ? nullptr
            : LoadTemplate(fmt::format("Built/{}", EnumName(blueprint.resultItems[0].item)));
    if (!source)
        throw std::runtime_error("nothing shows " + blueprint.name());
    return *source;
}

// The cells lie towards the lower indices.
void StandAt(Object& drawn, const CraftingBlueprint& blueprint, const Cell& cell, float angle,
             const BuildingGrid& grid) {
    // The given cell is the one with the highest indices, so the middle lies back from it: 3
    // columns at an offset of 0.5 move it by 1, and a single column not at all. A wall takes its
    // shift and turn from the cell's side and ignores the angle; other things turn only if the
    // blueprint lets them.
    const bool wall = blueprint.constructionType == CraftingBlueprint::ConstructionTypes::Construction;
    const Vec3 middle(cell.PosX - static_cast<float>(blueprint.col - 1) * grid.cellOffsetX, 0,
                      cell.PosZ - static_cast<float>(blueprint.row - 1) * grid.cellOffsetZ);
    const Vec3 turned(0, blueprint.isRotate ? angle : 0, 0);
    drawn.transform.SetLocalPosition(middle + (wall ? cell.DeltaPosition() : Vec3(0)));
    drawn.transform.SetLocalRotation(FromEuler(wall ? cell.DeltaRotation() : turned));
}

Object& DrawBuilding(const CraftingBlueprint& blueprint, const Cell& cell, float angle,
                     const BuildingGrid& grid, Object* container) {
    Object& drawn = Instantiate(TemplateOf(blueprint), container);
    drawn.SetName(fmt::format("{0}_{1},{2}_{3}", ItemManager::database()[blueprint.resultItems[0].item].name,
                              cell.mapJ, cell.mapI, EnumName(cell.position)));
    StandAt(drawn, blueprint, cell, angle, grid);
    return drawn;
}

void DrawRoofs(const BuildingModel& base, const Object& shingle, Object& container) {
    // The shingles GetInternalRoomKeys names are taken out before anything is drawn, so no objects
    // are made for them.
    Shingles shingles = CreateRoofShingle(ReorganizeRooms(CalculateRooms(base)), base.grid);
    for (const RAInternalRoomKey& inside : GetInternalRoomKeys(shingles))
        shingles.Remove(inside.key);
    shingles.ForEach([&](const std::string&, const std::vector<RoofShingleItem>& roof) {
        for (const RoofShingleItem& one : roof) {
            std::string sides;
            for (const Cell::Positions side : one.positions)
                sides += (sides.empty() ? "" : ",") + std::string(EnumName(side));
            Object& drawn = Instantiate(shingle, &container);
            drawn.SetName(fmt::format("roofShingle_{0},{1}_{2}", one.cellJ, one.cellI, sides));
            // Only x and z come from the shingle; the height stays that of the template.
            drawn.transform.SetLocalPosition({one.posX, drawn.transform.LocalPosition().y, one.posZ});
            if (auto* controller = drawn.Get<RoofShingleController>())
                controller->Show(one.positions);
        }
    });
}

} // namespace game
