// Colliders, rays and falling bodies. Works the same without a window.
#pragma once

#include "runtime/scene/world.hpp"

#include <optional>

namespace rt {

class Body;
struct Volume;
struct Mass;
struct Link;

// A volume on an object. Several may stand on one object; its tag and components are reached through
// `object`.
class Collider : public Component {
public:
    bool trigger = false; // only reports what enters; never stops anything
    Vec3 centre{0};       // relative to the object

    Vec3 BoundsMin() const;
    Vec3 BoundsMax() const;
    Vec3 ClosestPoint(Vec3 point) const; // the point itself when it lies inside
    void ShapeChanged(); // after a change of `trigger`, `centre` or a size once the collider has been at play

    void OnEnable() override;
    void OnDisable() override;

    DESCRIBE(Collider, (Component), trigger, centre)

private:
    friend class Physics;
    Volume* volume_ = nullptr; // while enabled
};

class BoxCollider : public Collider {
public:
    Vec3 size{1};
    DESCRIBE(BoxCollider, (Collider), size)
};
class SphereCollider : public Collider {
public:
    float radius = 0.5f;
    DESCRIBE(SphereCollider, (Collider), radius)
};
class CapsuleCollider : public Collider { // upright
public:
    float radius = 0.3f;
    float height = 1.8f; // with both caps
    DESCRIBE(CapsuleCollider, (Collider), radius, height)
};

// Bodies of living characters are trigger volumes: they enter and leave every other volume, and a ray that
// ignores trigger volumes passes through them.

// A mass: the colliders on its object and below it fall as one piece. Without one they stand still, or follow
// wherever code and agents move the object. Fields may change at any time.
class Body : public Component {
public:
    float mass = 1, drag = 0, angularDrag = 0.05f;
    bool kinematic = false, gravity = true;

    Vec3 Velocity() const;
    void SetVelocity(Vec3 velocity);
    void SetKinematic(bool on);
    void AddForce(Vec3 force);     // for the next step
    void AddImpulse(Vec3 impulse); // seen in Velocity() after the next step
    void AddTorque(Vec3 torque);   // for the next step
    // A force for the next step, falling to nothing at the radius; `upward` moves its source down to lift
    // things more.
    void AddExplosion(float strength, Vec3 centre, float radius, float upward = 0);
    bool Sleeping() const;

    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(Body, (Component), mass, drag, angularDrag, kinematic, gravity)

private:
    friend class Physics;
    Mass* mass_ = nullptr; // while enabled
};

// Ties this object's body to another one, as a limb to its trunk.
class Joint : public Component {
public:
    Ref<Body> connected;
    Vec3 anchor{0};               // relative to this object
    float swing = 50, twist = 25; // degrees

    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(Joint, (Component), connected, anchor, swing, twist)

private:
    friend class Physics;
    Link* link_ = nullptr; // while enabled
};

struct RayHit {
    Collider* collider;
    Vec3 point, normal;
    float distance;
};

inline constexpr unsigned kAllLayers = ~0u;
inline constexpr unsigned LayerBit(int layer) {
    return 1u << layer;
}

// The nearest hit. A collider that the ray starts in is not reported. Sees moves made earlier in the same
// frame.
std::optional<RayHit> CastRay(Vec3 from, Vec3 direction, float length, unsigned layers = kAllLayers,
                              bool ignoreTriggers = true);
std::vector<Collider*> OverlapSphere(Vec3 centre, float radius, unsigned layers = kAllLayers);

} // namespace rt
