// The colliders at play, in a tree by place: what a ray or a moving volume may touch is found without asking
// all.
#pragma once

#include "runtime/physics/physics.hpp"
#include "runtime/physics/shape.hpp"

#include <BulletCollision/BroadphaseCollision/btDbvt.h>
#include <BulletCollision/CollisionDispatch/btCollisionObject.h>
#include <BulletCollision/CollisionShapes/btCollisionShape.h>

#include <memory>

namespace rt {

inline btVector3 ToBullet(Vec3 v) {
    return {v.x, v.y, v.z};
}
inline btQuaternion ToBullet(Quat q) {
    return {q.x, q.y, q.z, q.w};
}
inline Vec3 FromBullet(const btVector3& v) {
    return {v.x(), v.y(), v.z()};
}
inline Quat FromBullet(const btQuaternion& q) {
    return Quat(q.w(), q.x(), q.y(), q.z());
}

// What falling bodies bump against. Made only near them: most of a scene never needs it.
struct Obstacle {
    std::shared_ptr<btCollisionShape> shape;
    btCollisionObject object;
};

struct Volume {
    explicit Volume(Collider& c) : collider(c) {}

    Collider& collider;
    Shape shape;
    Mass* mass = nullptr; // that it belongs to
    btDbvtNode* leaf = nullptr;
    std::unique_ptr<Obstacle> obstacle, hills; // the second over the first, where it is land
    bool solid = false;                        // not a trigger when last looked at
    bool settled = false;                      // has been through a physics step
    bool moves = false;                        // has moved since, so it is no scenery
    bool touching = false;                     // may stand in the list of contacts
    bool changed = false;                      // since the last look at contacts
};

class VolumeTree {
public:
    void Place(Volume& volume) {
        btDbvtVolume box = BoxOf(volume.shape);
        if (volume.leaf)
            tree_.update(volume.leaf, box);
        else
            volume.leaf = tree_.insert(box, &volume);
    }
    void Remove(Volume& volume) {
        if (volume.leaf)
            tree_.remove(volume.leaf);
        volume.leaf = nullptr;
    }
    void Tidy() { tree_.optimizeIncremental(4); } // a little a step keeps it balanced

    // Calls f(Volume&) for each whose bounds touch those of the shape, grown by a margin. f must not change
    // the tree.
    template<class F> void Near(const Shape& shape, float margin, F&& f) {
        btDbvtVolume box = BoxOf(shape);
        box.Expand(btVector3(margin, margin, margin));
        Found<F> found(f);
        tree_.collideTV(tree_.m_root, box, found);
    }
    template<class F> void Along(Vec3 from, Vec3 to, F&& f) {
        Found<F> found(f);
        btDbvt::rayTest(tree_.m_root, ToBullet(from), ToBullet(to), found);
    }

private:
    template<class F> struct Found final : btDbvt::ICollide {
        explicit Found(F& f) : call(f) {}
        void Process(const btDbvtNode* node) override { call(*static_cast<Volume*>(node->data)); }
        F& call;
    };
    static btDbvtVolume BoxOf(const Shape& shape) {
        return btDbvtVolume::FromCE(ToBullet(shape.centre), ToBullet(shape.BoundsHalf()));
    }
    btDbvt tree_;
};

} // namespace rt
