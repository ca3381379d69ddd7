/*
 * Turns the height function of a ground mesh into solid Bullet blocks, so that falling bodies can
 * rest on hills above the flat land box. HillsOn picks out walkable box colliders with a ground
 * mesh and keeps one finished shape per mesh name, which later calls share.
 */
#include "runtime/physics/hills.hpp"

#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/mesh.hpp"
#include "runtime/render/render.hpp"

#include <BulletCollision/CollisionShapes/btCompoundShape.h>
#include <BulletCollision/CollisionShapes/btConvexHullShape.h>

#include <algorithm>
#include <array>
#include <map>

namespace rt {

namespace {

constexpr int kCell = 2; // metres

struct HillBlocks : btCompoundShape { // of solid blocks: small things fall through a mere surface
    std::vector<std::unique_ptr<btConvexHullShape>> blocks;

    HillBlocks(const std::string& mesh, int half) {
        std::vector<btVector3> before, corners; // two rows of them, along x
        // The first row only fills `before`; each later row closes a strip of blocks with it. A
        // half size of 10 gives 11 corners a row and at most 10 * 10 blocks.
        for (int z = -half; z <= half; z += kCell, std::swap(before, corners)) {
            corners.clear();
            for (int x = -half; x <= half; x += kCell) {
                const auto east = static_cast<float>(x), north = static_cast<float>(z);
                corners.emplace_back(east, GroundHeight(east, north, mesh), north);
            }
            for (std::size_t i = 1; i < before.size(); ++i)
                AddBlock({before[i - 1], before[i], corners[i - 1], corners[i]});
        }
    }

private:
    void AddBlock(const std::array<btVector3, 4>& corners) {
        // A cell with no corner above 1 cm is left to the flat box.
        if (std::ranges::none_of(corners, [](const btVector3& corner) { return corner.y() > 0.01f; }))
            return;
        auto block = std::make_unique<btConvexHullShape>();
        for (const btVector3& corner : corners) {
            block->addPoint(corner, false);
            block->addPoint(btVector3(corner.x(), -1, corner.z()), false);
        }
        block->setMargin(0);
        block->recalcLocalAabb();
        // Bullet keeps a bare pointer to the child, so `blocks` must own it as long as this shape
        // lives.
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
    // The name alone is the key: the first collider to ask fixes the extent, and its x size serves
    // for z too.
    static std::map<std::string, std::shared_ptr<HillBlocks>> lands;
    auto& land = lands[shown->mesh.name];
    if (!land)
        land = std::make_shared<HillBlocks>(shown->mesh.name, static_cast<int>(box->size.x / 2));
    return land;
}

} // namespace rt
