/*
 * Runs falling bodies in a Bullet world and keeps them in step with the scene's transforms. A step
 * rebuilds masses whose settings or parts changed, hands over requests, ties joints, puts up
 * obstacles around awake bodies, simulates, and writes the results back. Scenery enters the Bullet
 * world only near awake bodies and leaves once nothing is awake. Transform versions tell moves
 * made by game code from those written here.
 */
#include "runtime/physics/masses.hpp"

#include "runtime/physics/hills.hpp"
#include "runtime/physics/physics_system.hpp"

#include <algorithm>
#include <cmath>

namespace rt {

namespace {

constexpr float kGravity = -9.81f;
constexpr float kFastestSpin = 12;   // radians a second; faster looks broken and tears joints
constexpr float kJointStiffness = 4; // least angular drag of joined bodies: limbs are no free hinges
constexpr float kHighestHill = 2;
constexpr float kJump = 1; // metres a step from which a kinematic body is placed, not moved

// Bullet puts a body's origin at its centre of gravity, so the object's place is shifted by the
// turned centre. WriteBack undoes the same shift.
btTransform PlaceOf(const Mass& mass) {
    const Transform& transform = mass.body.object->transform;
    const Quat turn = transform.Rotation();
    return btTransform(ToBullet(turn), ToBullet(transform.Position() + turn * mass.centre));
}

// The order of the tests tells the kinds apart: no radius is a box, a radius without half height a
// sphere. Bullet's capsule height leaves out the caps: radius 0.3 and half.y 0.6 give a height of
// 1.2, or 1.8 over all.
std::unique_ptr<btConvexShape> MakeShape(const Shape& shape) {
    if (shape.radius == 0)
        return std::make_unique<btBoxShape>(ToBullet(glm::max(shape.half, Vec3(0.005f))));
    if (shape.half.y == 0)
        return std::make_unique<btSphereShape>(shape.radius);
    return std::make_unique<btCapsuleShape>(shape.radius, 2 * shape.half.y);
}

// A weight for averaging centres, not a true volume: it multiplies the half sizes of the
// surrounding box. The lower limit keeps the sum above zero for flat shapes.
float Bulk(const Shape& shape) {
    const Vec3 size = shape.half + shape.radius;
    return std::max(size.x * size.y * size.z, 1e-9f);
}

// Bullet multiplies speed by (1 - damping)^step, so this form makes it fall as exp(-drag * time).
// A drag of 1 gives 0.632 and leaves about 37% after a second.
float Damping(float drag) { // the share of speed lost in a second
    return 1 - std::exp(-std::max(drag, 0.f));
}

} // namespace

Masses::Masses(VolumeTree& tree) : tree_(tree) {
    world_.setGravity({0, kGravity, 0});
    // Bullet then refreshes the bounds of active objects only, which is why ObjectMoved updates
    // them by hand.
    world_.setForceUpdateAllAabbs(false);
    gDeactivationTime = 1; // seconds of rest before a body sleeps
}

Masses::~Masses() = default;

void Masses::Remove(Mass& mass) {
    Drop(mass);
    std::erase(masses_, &mass);
}

void Masses::Remove(Link& link) {
    Untie(link);
    std::erase(links_, &link);
}

// Constraints refer to the rigid body and the rigid body to its shapes, so they go in that order.
// Velocity, spin and pending requests stay in the Mass for a rebuild; the links stay listed, and
// Tie joins them again at the next step.
void Masses::Drop(Mass& mass) {
    for (Link* link : links_)
        if (link->a == &mass || link->b == &mass)
            Untie(*link);
    if (mass.rigid)
        world_.removeRigidBody(mass.rigid.get());
    mass.rigid.reset();
    mass.shape.reset();
    mass.parts.clear();
}

// Asks the joints themselves, not their constraints, because Build has just removed those through
// Drop.
bool Masses::Tied(const Mass& mass) const {
    return std::any_of(links_.begin(), links_.end(), [&](const Link* link) {
        return link->joint.connected == &mass.body || link->joint.object == mass.body.object;
    });
}

void Masses::Build(Mass& mass) {
    const bool wasKinematic = mass.builtKinematic;
    Drop(mass);
    const Body& body = mass.body;
    mass.stale = false;
    mass.builtMass = body.mass;
    mass.builtKinematic = body.kinematic;
    mass.builtGravity = body.gravity;
    // WriteBack skips kinematic masses, so the spin held here dates from before that time. The
    // velocity is kept, as SetVelocity may have set it for the release.
    if (wasKinematic)
        mass.spin = Vec3(0);

    const Vec3 origin = body.object->transform.Position();
    const Quat back = glm::conjugate(body.object->transform.Rotation());
    float bulk = 0;
    mass.centre = Vec3(0);
    for (const Collider* collider : body.object->GetAllInChildren<Collider>()) {
        const Volume* volume = Physics::VolumeOf(*collider);
        // Colliders that belong to another body further down, and those that are not solid, are no
        // part of this mass.
        if (!volume || volume->mass != &mass || !volume->solid)
            continue;
        const Shape& shape = volume->shape;
        mass.parts.push_back(
            {volume, back * (shape.centre - origin), back * shape.rotation, MakeShape(shape)});
        mass.centre += mass.parts.back().place * Bulk(shape);
        bulk += Bulk(shape);
    }
    // Bulks 1 and 3 at x = 0 and x = 4 put the centre at 12 / 4 = 3. A kinematic body with neither
    // parts nor joints needs no rigid body at all.
    if (!mass.parts.empty())
        mass.centre /= bulk;
    else if (body.kinematic && !Tied(mass))
        return;

    const bool bumps = !mass.parts.empty();
    // The ball only supplies a shape and inertia; the zero collision mask below keeps it from
    // touching anything.
    if (!bumps) // it falls and turns all the same
        mass.parts.push_back({nullptr, Vec3(0), Quat(1, 0, 0, 0), std::make_unique<btSphereShape>(0.25f)});
    btCollisionShape* shape = mass.parts[0].shape.get();
    // A single unturned part already has its middle at the centre of gravity and is used directly,
    // which also keeps the shape convex for the fast-motion check below. The absolute value is
    // needed because q and -q are the same turn.
    if (mass.parts.size() > 1 || std::abs(mass.parts[0].turn.w) < 1 - 1e-6f) {
        mass.shape = std::make_unique<btCompoundShape>();
        for (auto& part : mass.parts)
            mass.shape->addChildShape(btTransform(ToBullet(part.turn), ToBullet(part.place - mass.centre)),
                                      part.shape.get());
        shape = mass.shape.get();
    }
    // Bullet takes zero mass to mean immovable, so a body that should fall gets at least a gram.
    const float weight = body.kinematic ? 0 : std::max(body.mass, 1e-3f);
    btVector3 inertia(0, 0, 0);
    if (weight > 0)
        shape->calculateLocalInertia(weight, inertia);

    btRigidBody::btRigidBodyConstructionInfo info(weight, nullptr, shape, inertia);
    info.m_startWorldTransform = PlaceOf(mass);
    info.m_friction = 0.7f;
    info.m_rollingFriction = 0.02f;
    const bool tied = Tied(mass);
    info.m_additionalDamping = tied; // calms the last trembling of a heap of limbs
    // Without gravity a slow drift is real motion, so the thresholds are far lower there.
    info.m_linearSleepingThreshold = body.gravity ? 0.3f : 0.01f;
    info.m_angularSleepingThreshold = tied ? 1.5f : body.gravity ? 0.6f : 0.01f;
    mass.rigid = std::make_unique<btRigidBody>(info);
    mass.version = body.object->transform.Version();
    using Filter = btBroadphaseProxy;
    if (body.kinematic) {
        mass.rigid->setCollisionFlags(mass.rigid->getCollisionFlags() |
                                      btCollisionObject::CF_KINEMATIC_OBJECT);
        world_.addRigidBody(mass.rigid.get(), Filter::KinematicFilter, bumps ? Filter::DefaultFilter : 0);
        return;
    }
    // A box 0.2 thick is swept once it moves more than 0.1 in a step, with a ball of radius 0.08.
    // Compound shapes are not convex and go without.
    if (shape->isConvex()) { // fast ones must not pass through a floor
        btVector3 low, high;
        shape->getAabb(btTransform::getIdentity(), low, high);
        const btVector3 size = high - low;
        const float thinnest = size[size.minAxis()];
        mass.rigid->setCcdMotionThreshold(thinnest / 2);
        mass.rigid->setCcdSweptSphereRadius(thinnest * 0.4f);
    }
    world_.addRigidBody(mass.rigid.get(), Filter::DefaultFilter, bumps ? Filter::AllFilter : 0);
    // Has to follow addRigidBody, which sets the world's gravity on the body.
    if (!body.gravity)
        mass.rigid->setGravity({0, 0, 0});
    mass.rigid->setLinearVelocity(ToBullet(mass.velocity));
    mass.rigid->setAngularVelocity(ToBullet(mass.spin));
}

void Masses::Prepare(Mass& mass, float step) {
    const Body& body = mass.body;
    // The fields of Body are public and raise no notice when changed, so they are compared with
    // the built values at every step.
    if (mass.stale || body.mass != mass.builtMass || body.kinematic != mass.builtKinematic ||
        body.gravity != mass.builtGravity)
        Build(mass);
    if (mass.Falls()) {
        btRigidBody& rigid = *mass.rigid;
        const bool tied = rigid.getNumConstraintRefs() > 0;
        rigid.setDamping(Damping(body.drag),
                         Damping(tied ? std::max(body.angularDrag, kJointStiffness) : body.angularDrag));
        if (mass.thrown) {
            rigid.activate();
            // Velocity is set first, since the impulses add to it. A force acts for one step: 10
            // over 0.02 s is an impulse of 0.2, which adds 0.1 m/s to a mass of 2.
            rigid.setLinearVelocity(ToBullet(mass.velocity));
            rigid.applyCentralImpulse(ToBullet(mass.impulse + mass.force * step));
            rigid.applyTorqueImpulse(ToBullet(mass.torque * step));
        }
        const float spin = rigid.getAngularVelocity().length();
        if (spin > kFastestSpin)
            rigid.setAngularVelocity(rigid.getAngularVelocity() * (kFastestSpin / spin));
    }
    // Cleared for kinematic masses too, so requests made meanwhile do not burst out on release.
    mass.impulse = mass.force = mass.torque = Vec3(0);
    mass.thrown = false;
}

void Masses::Untie(Link& link) {
    if (link.constraint)
        world_.removeConstraint(link.constraint.get());
    link.constraint.reset();
    link.a = link.b = nullptr;
}

void Masses::Tie(Link& link) {
    const Joint& joint = link.joint;
    const Body* own = joint.object->Get<Body>();
    const Body* other = joint.connected.Get();
    Mass* b = own ? Physics::MassOf(*own) : nullptr;
    Mass* a = other ? Physics::MassOf(*other) : nullptr;
    // Drop clears both ends, so a rebuilt body fails this test and is tied anew.
    if (link.constraint && link.a == a && link.b == b)
        return;
    Untie(link);
    if (!a || !b || a == b || !a->rigid || !b->rigid)
        return;
    // The limb twists about the line from the joint to its middle, and swings about the two others.
    const btVector3 pivot = ToBullet(joint.object->transform.ToWorld(joint.anchor));
    // Runs from the joint to the limb's centre of gravity; when the two coincide, up is taken
    // instead of normalizing a zero vector.
    btVector3 along = b->rigid->getWorldTransform().getOrigin() - pivot;
    along = along.length2() > 1e-8f ? along.normalized() : btVector3(0, 1, 0);
    const btTransform frame(shortestArcQuat(btVector3(1, 0, 0), along), pivot);
    // Both frames come from one world frame, so the pose at this moment becomes the zero from
    // which swing and twist are limited. Tying again later takes the pose of that time.
    auto constraint = std::make_unique<btConeTwistConstraint>(
        *a->rigid, *b->rigid, a->rigid->getWorldTransform().inverse() * frame,
        b->rigid->getWorldTransform().inverse() * frame);
    const float swing = glm::radians(std::clamp(joint.swing, 0.f, 175.f));
    constraint->setLimit(swing, swing, glm::radians(std::clamp(joint.twist, 0.f, 175.f)));
    // The flag stops the two joined bodies from colliding with each other.
    world_.addConstraint(constraint.get(), true);
    link.constraint = std::move(constraint);
    link.a = a;
    link.b = b;
}

void Masses::ObjectMoved(Mass& mass) {
    const unsigned version = mass.body.object->transform.Version();
    if (!mass.rigid || version == mass.version)
        return;
    mass.version = version;
    const btTransform place = PlaceOf(mass), &before = mass.rigid->getWorldTransform();
    const float jump = place.getOrigin().distance(before.getOrigin());
    // Too small a change to matter; returning here avoids waking a resting body.
    if (jump < 1e-5f && std::abs(place.getRotation().dot(before.getRotation())) > 1 - 1e-6f)
        return;
    mass.rigid->setWorldTransform(place);
    // Bullet works out a kinematic body's speed from the gap between these two transforms: 0.1 m
    // in a 0.02 s step pushes others at 5 m/s. Closing the gap after a jump of over a metre keeps
    // a teleport from hitting like a blow.
    if (mass.Falls() || jump > kJump)
        mass.rigid->setInterpolationWorldTransform(place);
    mass.rigid->activate(true);
    world_.updateSingleAabb(mass.rigid.get());
}

// Compares in the body's own frame, so moving the whole body changes nothing, while shifting a
// part by a millimetre does. Sizes are not compared. A volume that is not among the parts never
// fits.
bool Masses::Fits(const Mass& mass, const Volume& volume) const {
    const Transform& transform = mass.body.object->transform;
    const Quat back = glm::conjugate(transform.Rotation());
    const Vec3 place = back * (volume.shape.centre - transform.Position());
    for (const auto& part : mass.parts)
        if (part.volume == &volume)
            return glm::distance(part.place, place) < 1e-3f &&
                   std::abs(glm::dot(part.turn, back * volume.shape.rotation)) > 1 - 1e-5f;
    return false;
}

// Leaves `obstacles_` alone, because Step calls this while walking that list; ObstacleChanged
// takes the entry out itself.
void Masses::DropObstacle(Volume& volume) {
    for (auto* obstacle : {&volume.obstacle, &volume.hills})
        if (*obstacle) {
            world_.removeCollisionObject(&(*obstacle)->object);
            obstacle->reset();
        }
}

void Masses::ObstacleChanged(Volume& volume) {
    if (!volume.obstacle)
        return;
    DropObstacle(volume);
    std::erase(obstacles_, &volume);
}

// A sleeping body does not notice its support leaving or something arriving. The 0.1 margin also
// reaches bodies that rest against the volume without overlapping it.
void Masses::WakeNear(const Volume& volume) {
    if (masses_.empty() || (volume.mass && volume.mass->Falls()))
        return;
    tree_.Near(volume.shape, 0.1f, [](Volume& other) {
        if (other.mass && other.mass->Falls())
            other.mass->rigid->activate();
    });
}

std::unique_ptr<Obstacle> Masses::PutUp(std::shared_ptr<btCollisionShape> shape, const btTransform& place) {
    auto obstacle = std::make_unique<Obstacle>();
    obstacle->shape = std::move(shape);
    btCollisionObject& object = obstacle->object;
    object.setCollisionShape(obstacle->shape.get());
    object.setWorldTransform(place);
    object.setCollisionFlags(btCollisionObject::CF_STATIC_OBJECT);
    object.setFriction(0.7f);
    object.forceActivationState(ISLAND_SLEEPING);
    // Static obstacles meet only bodies in the default group, so kinematic ones pass through them.
    world_.addCollisionObject(&object, btBroadphaseProxy::StaticFilter, btBroadphaseProxy::DefaultFilter);
    return obstacle;
}

void Masses::Surround(const Mass& mass, float step) {
    btVector3 low, high;
    mass.rigid->getAabb(low, high);
    // Without this, a body high on a hill would not reach the flat box through which the hill is
    // put up.
    low.setY(low.y() - kHighestHill); // they stand on the box of their land
    const Shape room{.centre = FromBullet((low + high) / 2), .half = FromBullet((high - low) / 2)};
    // Twice the way covered in one step, plus a little: at 10 m/s and 0.02 s this is 0.2 + 0.4 =
    // 0.6.
    const float margin = 0.2f + 2 * step * mass.rigid->getLinearVelocity().length();
    tree_.Near(room, margin, [&](Volume& volume) {
        if (volume.obstacle || !volume.solid || volume.mass)
            return;
        const btQuaternion turn = ToBullet(volume.shape.rotation);
        volume.obstacle = PutUp(MakeShape(volume.shape), btTransform(turn, ToBullet(volume.shape.centre)));
        // Hill corners are measured from the object's position, not from the box's centre.
        if (auto hills = HillsOn(volume.collider))
            volume.hills = PutUp(std::move(hills),
                                 btTransform(turn, ToBullet(volume.collider.object->transform.Position())));
        obstacles_.push_back(&volume);
    });
}

void Masses::Step(float step) {
    // Every mass is prepared before any link is tied, since Tie needs the finished rigid bodies of
    // both ends.
    for (std::size_t i = 0; i < masses_.size(); ++i)
        Prepare(*masses_[i], step);
    for (Link* link : links_)
        Tie(*link);
    bool awake = false;
    for (Mass* mass : masses_)
        if (mass->Falls() && mass->rigid->isActive()) {
            awake = true;
            Surround(*mass, step);
        }
    if (!awake) {
        for (Volume* volume : std::exchange(obstacles_, {}))
            DropObstacle(*volume);
        // No simulation runs now to close the gap between the two transforms. Left open, it would
        // add up over idle steps and count as one huge speed at the next simulated one.
        for (Mass* mass : masses_)
            if (mass->rigid && mass->builtKinematic)
                mass->rigid->setInterpolationWorldTransform(mass->rigid->getWorldTransform());
        return;
    }
    // Zero substeps makes Bullet advance once by exactly `step`, without splitting or saving up
    // time.
    world_.stepSimulation(step, 0);
    WriteBack();
}

// Version 0 forces a write for awake bodies. If a child is written before its parent, the parent's
// write moves it and changes its version, so the next pass puts it back; the loop ends after a
// pass without writes. A sleeping body carried along by its parent is put back the same way.
void Masses::WriteBack() {
    for (Mass* mass : masses_)
        if (mass->Falls() && mass->rigid->isActive())
            mass->version = 0; // to be written
    // A body below another moves along when that one is written, so it is written again.
    for (bool again = true; again;) {
        again = false;
        for (Mass* mass : masses_) {
            Transform& transform = mass->body.object->transform;
            if (!mass->Falls() || mass->version == transform.Version())
                continue;
            const btTransform& place = mass->rigid->getWorldTransform();
            const Quat turn = FromBullet(place.getRotation());
            transform.SetRotation(turn);
            transform.SetPosition(FromBullet(place.getOrigin()) - turn * mass->centre);
            transform.Matrix(); // from here on every further move shows in the version
            mass->version = transform.Version();
            mass->velocity = FromBullet(mass->rigid->getLinearVelocity());
            mass->spin = FromBullet(mass->rigid->getAngularVelocity());
            again = true;
        }
    }
}

} // namespace rt
