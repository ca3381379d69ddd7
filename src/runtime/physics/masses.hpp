// Falling bodies and their joints, and the obstacles about them.
#pragma once

#include "runtime/physics/volume.hpp"

#include <btBulletDynamicsCommon.h>

namespace rt {

// One enabled Body. What the game asks for is kept here and handed over at the next step.
struct Mass {
    explicit Mass(Body& b) : body(b) {}

    struct Part {
        const Volume* volume; // only compared: it may be gone
        Vec3 place;           // from the body's object, without its scale
        Quat turn;
        std::unique_ptr<btConvexShape> shape;
    };

    Body& body;
    std::vector<Part> parts;
    std::unique_ptr<btCompoundShape> shape; // of several parts
    std::unique_ptr<btRigidBody> rigid;
    Vec3 centre{0};       // of gravity, from the object
    unsigned version = 0; // of the object's transform as last exchanged
    bool stale = true;    // to be built anew
    float builtMass = 0;
    bool builtKinematic = false, builtGravity = false;

    Vec3 velocity{0}, spin{0};
    Vec3 impulse{0}, force{0}, torque{0};
    bool thrown = false; // velocity, impulse, force or torque are to be handed over

    bool Falls() const { return rigid && !builtKinematic; }
};

struct Link { // one enabled Joint
    explicit Link(Joint& j) : joint(j) {}
    Joint& joint;
    Mass *a = nullptr, *b = nullptr;
    std::unique_ptr<btTypedConstraint> constraint;
};

class Masses {
public:
    explicit Masses(VolumeTree& tree);
    ~Masses();

    void Add(Mass& mass) { masses_.push_back(&mass); }
    void Remove(Mass& mass);
    void Add(Link& link) { links_.push_back(&link); }
    void Remove(Link& link);
    bool Empty() const { return masses_.empty(); }

    void ObjectMoved(Mass& mass);                          // by code, or by the last step
    bool Fits(const Mass& mass, const Volume& part) const; // stands where it was when the mass was built
    void ObstacleChanged(Volume& volume);                  // comes back in its new form when a body is near
    void WakeNear(const Volume& volume);                   // before and after it moves, comes or goes
    void Step(float step);

private:
    void Build(Mass& mass);
    void Drop(Mass& mass); // from the simulation
    void Prepare(Mass& mass, float step);
    void Tie(Link& link);
    void Untie(Link& link);
    void Surround(const Mass& mass, float step);
    std::unique_ptr<Obstacle> PutUp(std::shared_ptr<btCollisionShape> shape, const btTransform& place);
    void DropObstacle(Volume& volume);
    void WriteBack();
    bool Tied(const Mass& mass) const;

    VolumeTree& tree_;
    btDefaultCollisionConfiguration configuration_;
    btCollisionDispatcher dispatcher_{&configuration_};
    btDbvtBroadphase broadphase_;
    btSequentialImpulseConstraintSolver solver_;
    btDiscreteDynamicsWorld world_{&dispatcher_, &broadphase_, &solver_, &configuration_};
    std::vector<Mass*> masses_;
    std::vector<Link*> links_;
    std::vector<Volume*> obstacles_;
};

} // namespace rt
