// Which things of a scene make up the ground.
#include "runtime/navigation/system.hpp"
#include "runtime/navigation/tiles.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/mesh.hpp"
#include "runtime/render/render.hpp"

#include <algorithm>

namespace rt {

namespace {

// A single moving or carving component up the hierarchy leaves the object out, so a plain collider
// hung below a body adds no ground either.
bool StandsStill(const Object& object) {
    return !object.GetInParents<NavObstacle>() && !object.GetInParents<NavAgent>() &&
           !object.GetInParents<Body>();
}

// Ground tells floor from ceiling by winding alone, so each triangle is brought to the outward
// order first. Indices left over after the last full three are ignored.
void AddMesh(Ground& ground, const MeshData& mesh, const Mat4& matrix) {
    const bool mirrored = glm::determinant(glm::mat3(matrix)) < 0;
    for (std::size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        const Vertex &a = mesh.vertices[mesh.indices[i]], &b = mesh.vertices[mesh.indices[i + 1]],
                     &c = mesh.vertices[mesh.indices[i + 2]];
        const Vec3 side = glm::cross(b.position - a.position, c.position - a.position);
        // The winding is compared with the summed vertex normals in the mesh's own space, before
        // the matrix can flip anything.
        const bool inward = glm::dot(side, a.normal + b.normal + c.normal) < 0;
        const Vec3 p(matrix * Vec4(a.position, 1)), q(matrix * Vec4(b.position, 1)),
            r(matrix * Vec4(c.position, 1));
        // A mirroring matrix reverses the winding once more. A triangle wound inward and also
        // mirrored comes out right by itself, so the corners are swapped when exactly one of the
        // two holds.
        inward != mirrored ? ground.Add(p, r, q) : ground.Add(p, q, r);
    }
}

// A box takes the whole matrix, while round shapes take a world centre and sizes scaled by hand
// and stand upright however the object is turned. Other kinds of collider add nothing.
void AddCollider(Ground& ground, const Collider& collider) {
    const Transform& at = collider.object->transform;
    const Vec3 scale = glm::abs(at.Scale());
    const float width = std::max(scale.x, scale.z);
    if (auto* box = dynamic_cast<const BoxCollider*>(&collider)) {
        ground.AddBox(at.Matrix(), box->centre, box->size);
    } else if (auto* ball = dynamic_cast<const SphereCollider*>(&collider)) {
        ground.AddRound(at.ToWorld(ball->centre), ball->radius * std::max(width, scale.y), 0);
    } else if (auto* capsule = dynamic_cast<const CapsuleCollider*>(&collider)) {
        const float radius = capsule->radius * width;
        // The collider's height includes both caps, AddRound wants half of the straight part:
        // height 2 and radius 0.5 at scale 1 give 0.5. A capsule shorter than its caps becomes a
        // ball.
        ground.AddRound(at.ToWorld(capsule->centre), radius,
                        std::max(0.0f, capsule->height * scale.y / 2 - radius));
    }
}

} // namespace

Ground GatherGround(const NavSurface& surface) {
    Ground ground;
    for (Collider* collider : FindAll<Collider>())
        if (!collider->trigger && collider->ActiveAndEnabled() && StandsStill(*collider->object))
            AddCollider(ground, *collider);
    for (WalkableMesh* walkable : FindAll<WalkableMesh>()) {
        // The walkable shape is the one the renderer shows; without a renderer or a mesh in it,
        // the object is passed over.
        const auto* shown = walkable->object->Get<MeshRenderer>();
        if (const MeshData* mesh = shown ? shown->mesh.Get() : nullptr; mesh && walkable->ActiveAndEnabled())
            AddMesh(ground, *mesh, walkable->object->transform.Matrix());
    }
    const Vec3 overhang(TileGrid::tileSize, 0, TileGrid::tileSize); // the last tiles reach past the surface
    // The surface is a box along the world axes round the object's position; rotation and scale of
    // the object do not count.
    ground.KeepWithin(surface.object->transform.Position() - surface.size / 2.0f,
                      surface.object->transform.Position() + surface.size / 2.0f + overhang);
    return ground;
}

} // namespace rt
