#pragma once

#include <BulletCollision/CollisionShapes/btCollisionShape.h>

#include <memory>

namespace rt {

class Collider;

// The hills that stand on the flat box of a scene's land, for what falls on them. None: it is no land.
std::shared_ptr<btCollisionShape> HillsOn(const Collider& collider);

} // namespace rt
