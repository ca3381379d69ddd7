/*
 * Builds a base from a JSON object that maps the names of items to lists of cells, one building
 * item for each cell. The store is touched last: a missing file, broken JSON or an unreadable cell
 * throws before that, and the old base stays.
 */
#include "devtools/sample_base.hpp"

#include "building/building_model.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/format.hpp"

#include <nlohmann/json.hpp>

#include <stdexcept>

namespace game {
using namespace rt;

namespace {

// "19,21_Top" gives mapJ 19, mapI 21 and the side Top. In "20,21" no underscore is found, so line
// becomes the length of the text, the second number runs to the end and the position keeps its
// default.
Cell CellOf(const std::string& place) { // as Cell::Key writes it; the side only where it matters
    const auto comma = place.find(','), line = std::min(place.find('_'), place.size());
    Cell cell;
    cell.mapJ = ParseInt(place.substr(0, comma)).value();
    cell.mapI = ParseInt(place.substr(comma + 1, line - comma - 1)).value();
    if (line < place.size())
        cell.position = EnumFrom<Cell::Positions>(place.substr(line + 1)).value();
    return cell;
}

} // namespace

void StoreSampleBase(const std::string& name) {
    const auto text = Content::Read("developer/" + name + ".json");
    if (!text)
        throw std::runtime_error("there is no sample base " + name);
    const auto all = nlohmann::json::parse(*text);
    BuildingCollection base;
    for (const auto& [what, places] : all.items())
        for (const std::string place : places)
            base.buildingItems.emplace_back(fmt::format("Sample_{}_{}", what, place),
                                            *InventoryManager::GetBuildingBlueprint(what), CellOf(place),
                                            0.f);
    BuildingModel::StoreAnother(base);
}

} // namespace game
