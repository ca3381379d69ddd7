/*
 * Finds a neighbour's house by building and step: 3 and 1 give the record "Building3/Step1" under
 * "Neighbor", which HasStep looks for and GetLocationFile loads.
 */
#include "worldmap/houses/neighbor_house.hpp"

#include "runtime/storage/load_once.hpp"

namespace game::Neighbor {

static std::string NameOf(int building, int step) {
    return "Building" + std::to_string(building) + "/Step" + std::to_string(step);
}

bool HasStep(int building, int step) {
    return rt::Content::Exists(rt::AssetFile("Neighbor", NameOf(building, step)));
}

const Location* GetLocationFile(int building, int step) {
    return rt::LoadRecordOnce<Location>("Neighbor", NameOf(building, step));
}

} // namespace game::Neighbor
