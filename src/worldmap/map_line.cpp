#include "worldmap/map_line.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(MapLine)

void MapLine::OnLateUpdate() {
    auto& line = object->GetOrAdd<LineRenderer>();
    line.points.clear();
    for (const Vec3 point : points)
        line.points.push_back(object->Parent() ? object->Parent()->transform.ToWorld(point) : point);
}

} // namespace game
