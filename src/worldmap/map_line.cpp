/*
 * Redraws a line in every late update from points given on the map, turned into world positions.
 */
#include "worldmap/map_line.hpp"

#include "runtime/render/render.hpp"
#include "runtime/scene/world.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(MapLine)

void MapLine::OnLateUpdate() {
    if (!map_)
        map_ = FindObjectAt("MapCanvas/Map");
    auto& line = object->GetOrAdd<LineRenderer>();
    // Copied afresh, since converting converted points would add the scroll again.
    line.points = points;
    for (Vec3& point : line.points)
        point = map_ ? map_->transform.ToWorld(point) : point;
}

} // namespace game
