// Finding places and ways on the mesh.
#include "runtime/navigation/nav_mesh.hpp"

#include <algorithm>
#include <cmath>
#include <limits>

namespace rt {

namespace {

// Polygons span hills and hollows: a point of the mesh may lie this far from the ground it stands for.
constexpr float kHeightError = 2.2f;

// Looks at polygons and keeps the place that is nearest once it is put on the ground.
struct NearestPlace : dtPolyQuery {
    const NavMesh& mesh;
    const dtNavMeshQuery& query;
    Vec3 wanted;
    float climb, distance;
    Place place{};

    NearestPlace(const NavMesh& m, const dtNavMeshQuery& q, Vec3 point, float step, float radius)
        : mesh(m), query(q), wanted(point), climb(step), distance(radius + 1e-3f) {}
    void process(const dtMeshTile*, dtPoly**, dtPolyRef* polygons, int count) override {
        for (int i = 0; i < count; ++i) {
            Vec3 point;
            query.closestPointOnPoly(polygons[i], &wanted.x, &point.x, nullptr);
            Vec3 away = mesh.OnGround(point) - wanted;
            away.y = std::max(0.0f, std::abs(away.y) - climb);
            if (const float length = glm::length(away); length < distance) {
                distance = length;
                place = {polygons[i], point};
            }
        }
    }
};

} // namespace

Place NavMesh::Locate(Vec3 point, float radius) const {
    const Vec3 reach{radius, radius + kHeightError, radius};
    NearestPlace nearest(*this, *query_, point, walker_.climb, radius);
    query_->queryPolygons(&point.x, &reach.x, &filter_, &nearest);
    return nearest.place;
}

Vec3 NavMesh::OnGround(Vec3 point, float height) const {
    const auto floor = ground_.HeightAt({point.x, height, point.z}, walker_.height);
    if (floor && std::abs(*floor - point.y) <= kHeightError)
        point.y = *floor;
    return point;
}

bool NavMesh::Straight(const Place& from, Vec3 to) const {
    dtPolyRef crossed[128];
    dtRaycastHit hit{};
    hit.path = crossed;
    hit.maxPath = 128;
    if (dtStatusFailed(query_->raycast(from.polygon, &from.point.x, &to.x, &filter_, 0, &hit)) ||
        hit.t < 0.9999f)
        return false;
    float height = to.y; // the ray runs flat: it may end below or above the point
    if (hit.pathCount > 0)
        query_->getPolyHeight(crossed[hit.pathCount - 1], &to.x, &height);
    return std::abs(height - to.y) <= kHeightError + walker_.climb;
}

Place NavMesh::Moved(const Place& from, Vec3 to) const {
    dtPolyRef crossed[32];
    int count = 0;
    Place end;
    if (dtStatusFailed(query_->moveAlongSurface(from.polygon, &from.point.x, &to.x, &filter_, &end.point.x,
                                                crossed, &count, 32)) ||
        count == 0)
        return from;
    end.polygon = crossed[count - 1];
    query_->getPolyHeight(end.polygon, &end.point.x, &end.point.y);
    return end;
}

// On the seam of two tiles a step may belong to neither, and would end at a wall far off: then one a hair
// beside it gets on.
Place NavMesh::Slide(const Place& from, Vec3 to) const {
    constexpr float hair = 0.002f; // metres
    const auto left = [to](const Place& place) {
        return std::hypot(to.x - place.point.x, to.z - place.point.z);
    };
    const Vec3 aside =
        Vec3(to.z - from.point.z, 0, from.point.x - to.x) * (hair / std::max(left(from), hair));
    Place end = from;
    for (const Vec3 aim : {to, to + aside, to - aside}) {
        if (const Place moved = Moved(from, aim); left(moved) < left(end))
            end = moved;
        if (left(end) <= hair)
            break;
    }
    // Where an obstacle ends on a seam, the edge isn't known as a wall that one can slide along. Seams follow
    // the axes.
    if (end.point == from.point)
        for (const Vec3 aim : {Vec3(to.x, to.y, from.point.z), Vec3(from.point.x, to.y, to.z)})
            if (const Place moved = Moved(from, aim); left(moved) < left(end))
                end = moved;
    return end;
}

void NavMesh::Aim(Vec3 goal) {
    if (goal_.revision == revision_ && goal_.asked == goal)
        return;
    goal_ = {revision_, goal, Locate(goal, 1)};
    if (!goal_.place) {
        goal_.place = Locate(goal, 4);
        goal_.beyond = true;
    }
}

Path NavMesh::FindPath(const Place& from, Vec3 goal) {
    Aim(goal);
    if (!from || !goal_.place)
        return {};
    Path path{goal_.beyond ? PathStatus::Partial : PathStatus::Complete, {from.point}};
    Place end = goal_.place;
    if (const int island = IslandOf(from.polygon); island != IslandOf(end.polygon)) {
        if (goal_.cutOffFrom != island) {
            goal_.cutOffFrom = island;
            goal_.nearest = NearestOnIsland(island, goal);
        }
        path.status = PathStatus::Partial;
        end = goal_.nearest;
    }
    if (!Straight(from, end.point)) {
        constexpr int most = 512;
        dtPolyRef polygons[most];
        int count = 0, corners = 0;
        query_->initSlicedFindPath(from.polygon, end.polygon, &from.point.x, &end.point.x, &filter_,
                                   DT_FINDPATH_ANY_ANGLE);
        int looked = 0;
        query_->updateSlicedFindPath(std::numeric_limits<int>::max(), &looked);
        searched_ += static_cast<unsigned>(looked);
        query_->finalizeSlicedFindPath(polygons, &count, most);
        if (count == 0)
            return {};
        if (polygons[count - 1] != end.polygon) { // too long for the search: as far as it got
            path.status = PathStatus::Partial;
            query_->closestPointOnPoly(polygons[count - 1], &end.point.x, &end.point.x, nullptr);
        }
        Vec3 points[most];
        query_->findStraightPath(&from.point.x, &end.point.x, polygons, count, &points[0].x, nullptr, nullptr,
                                 &corners, most);
        for (int i = 1; i < corners - 1; ++i)
            path.corners.push_back(points[i]);
    }
    path.corners.push_back(end.point);
    return path;
}

} // namespace rt
