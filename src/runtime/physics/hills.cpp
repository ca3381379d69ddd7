#include "runtime/physics/hills.hpp"

#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/mesh.hpp"
#include "runtime/render/render.hpp"

#include <BulletCollision/CollisionShapes/btCompoundShape.h>
#include <BulletCollision/CollisionShapes/btConvexHullShape.h>

#include <algorithm>
#include <map>

namespace rt {

namespace {

constexpr int kCell = 2; // metres

struct Land : btCompoundShape { // of solid blocks: small things fall through a mere surface
    std::vector<std::unique_ptr<btConvexHullShape>> blocks;

    Land(const std::string& mesh, int half) {
        for (int x = -half; x < half; x += kCell)
            for (int z = -half; z < half; z += kCell)
                AddBlock(mesh, x, z);
    }

private:
    void AddBlock(const std::string& mesh, int left, int near) {
        auto block = std::make_unique<btConvexHullShape>();
        float highest = 0;
        for (const int x : {left, left + kCell})
            for (const int z : {near, near + kCell}) {
                const btVector3 foot(static_cast<float>(x), 0, static_cast<float>(z));
                const float height = GroundHeight(foot.x(), foot.z(), mesh);
                highest = std::max(highest, height);
                block->addPoint(foot + btVector3(0, height, 0), false);
                block->addPoint(foot - btVector3(0, 1, 0), false);
            }
        if (highest < 0.01f)
            return;
        block->setMargin(0);
        block->recalcLocalAabb();
        addChildShape(btTransform::getIdentity(), block.get());
        blocks.push_back(std::move(block));
    }
};

} // namespace

std::shared_ptr<btCollisionShape> HillsOn(const Collider& collider) {
    const auto* shown = collider.object->Get<WalkableMesh>() ? collider.object->Get<MeshRenderer>() : nullptr;
    const auto* box = dynamic_cast<const BoxCollider*>(&collider);
    if (!shown || !box || !shown->mesh.name.starts_with("ground"))
        return nullptr;
    static std::map<std::string, std::shared_ptr<Land>> lands;
    auto& land = lands[shown->mesh.name];
    if (!land)
        land = std::make_shared<Land>(shown->mesh.name, static_cast<int>(box->size.x / 2));
    return land;
}

} // namespace rt
