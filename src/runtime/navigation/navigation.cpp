/*
 * Answers questions about walkable ground and lets the components report themselves to the world's
 * Navigation. The free functions first find a Place for a loose point, and without a mesh or a
 * place their answer is empty. Asking for the mesh may build it or work in changed obstacles
 * first.
 */
#include "runtime/navigation/navigation.hpp"

#include "runtime/navigation/system.hpp"

#include <algorithm>
#include <limits>

namespace rt {

REGISTER_COMPONENT(NavSurface)
REGISTER_COMPONENT(WalkableMesh)
REGISTER_COMPONENT(NavAgent)
REGISTER_COMPONENT(NavObstacle)

namespace {
constexpr float kUnknown = std::numeric_limits<float>::max();
}

float Path::Length() const {
    if (corners.size() < 2)
        return kUnknown;
    float length = 0;
    for (std::size_t i = 1; i < corners.size(); ++i)
        length += glm::distance(corners[i - 1], corners[i]);
    return length;
}

std::optional<Vec3> NearestWalkable(Vec3 point, float radius) {
    const NavMesh* mesh = Navigation::Current().Mesh();
    const Place place = mesh ? mesh->Locate(point, radius) : Place{};
    return place ? std::optional(mesh->OnGround(place.point)) : std::nullopt;
}

Path FindPath(Vec3 from, Vec3 to) {
    NavMesh* mesh = Navigation::Current().Mesh();
    if (!mesh)
        return {};
    // With no mesh within about a metre of the start the Place is empty, and the path comes back
    // Invalid, without corners.
    Path path = mesh->FindPath(mesh->Locate(from, 1), to);
    // Corners lie on the polygons, which follow the ground only roughly.
    for (Vec3& corner : path.corners)
        corner = mesh->OnGround(corner);
    return path;
}

bool WalkableLine(Vec3 from, Vec3 to) {
    const NavMesh* mesh = Navigation::Current().Mesh();
    const Place place = mesh ? mesh->Locate(from, 0.5f) : Place{};
    return place && mesh->Straight(place, to);
}

void NavSurface::OnStart() {
    Rebuild();
}
void NavSurface::OnDestroy() {
    Navigation::Current().Remove(*this);
}
void NavSurface::Rebuild() {
    Navigation::Current().Build(*this);
}

void NavObstacle::OnEnable() {
    Navigation::Current().Add(*this);
}
void NavObstacle::OnDisable() {
    Navigation::Current().Remove(*this);
}

} // namespace rt
