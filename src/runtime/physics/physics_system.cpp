/*
 * Keeps one tree of collider volumes in step with the scene, for the masses and contacts that work
 * from it. Adding, moving or changing an object only puts it in a queue; UpToDate empties the
 * queues, and Refresh compares each volume with its collider and passes on what differs. A physics
 * step therefore brings everything up to date both before and after the masses move, and looks at
 * contacts last.
 */
#include "runtime/physics/physics_system.hpp"

#include "runtime/physics/settle.hpp"

namespace rt {

void Physics::Add(Collider& collider) {
    collider.volume_ = new Volume(collider);
    collider.object->transform.ReportMoves(&moved_);
    pending_.emplace_back(collider); // its creator may still set fields
    unsettled_.emplace_back(collider);
}

void Physics::Remove(Collider& collider) {
    // Clearing the pointer first makes a second removal do nothing, and lets UpToDate skip this
    // collider if it is still queued.
    std::unique_ptr<Volume> volume(std::exchange(collider.volume_, nullptr));
    if (!volume)
        return;
    contacts_.Remove(*volume);
    tree_.Remove(*volume);
    if (volume->mass)
        volume->mass->stale = true;
    masses_.ObstacleChanged(*volume);
    if (volume->solid)
        masses_.WakeNear(*volume);
}

void Physics::Add(Body& body) {
    body.mass_ = new Mass(body);
    masses_.Add(*body.mass_);
    body.object->transform.ReportMoves(&moved_);
    for (Collider* collider : body.object->GetAllInChildren<Collider>(true))
        LookAgain(*collider);
}

void Physics::Remove(Body& body) {
    UpToDate(); // a part that was just taken off must no longer count as this body's
    std::unique_ptr<Mass> mass(std::exchange(body.mass_, nullptr));
    if (!mass)
        return;
    for (Collider* collider : body.object->GetAllInChildren<Collider>(true))
        if (collider->volume_ && collider->volume_->mass == mass.get()) {
            // The mass dies at the end of this method, so no volume may keep pointing to it.
            // Looking again lets the collider find a body further up.
            collider->volume_->mass = nullptr;
            LookAgain(*collider);
        }
    masses_.Remove(*mass);
}

void Physics::Add(Joint& joint) {
    joint.link_ = new Link(joint);
    masses_.Add(*joint.link_);
}

void Physics::Remove(Joint& joint) {
    if (std::unique_ptr<Link> link{std::exchange(joint.link_, nullptr)})
        masses_.Remove(*link);
}

Mass* Physics::FindMass(const Object& object) const {
    if (masses_.Empty())
        return nullptr;
    for (const Object* o = &object; o; o = o->Parent())
        if (const Body* body = o->Get<Body>(); body && body->mass_)
            return body->mass_;
    return nullptr;
}

void Physics::Refresh(Volume& volume) {
    const Shape shape = ShapeOf(volume.collider);
    Mass* const mass = FindMass(*volume.collider.object);
    const bool solid = !volume.collider.trigger;
    // The leaf is asked for too, so that a new volume gets its place in the tree even if nothing
    // else differs.
    if (volume.leaf && shape == volume.shape && mass == volume.mass && solid == volume.solid)
        return;

    const bool resized = shape.half != volume.shape.half || shape.radius != volume.shape.radius;
    volume.moves |=
        volume.settled && (shape.centre != volume.shape.centre || shape.rotation != volume.shape.rotation);
    // This must come before the shape is overwritten, as it concerns the old place; the call at
    // the end does the same for the new one.
    if (volume.leaf && volume.solid)
        masses_.WakeNear(volume);
    volume.shape = shape;
    if (mass != volume.mass || solid != volume.solid || resized)
        for (Mass* changed : {mass, volume.mass})
            if (changed)
                changed->stale = true;
    if (mass && solid && !masses_.Fits(*mass, volume))
        mass->stale = true;
    volume.mass = mass;
    volume.solid = solid;
    tree_.Place(volume);
    contacts_.Changed(volume);
    masses_.ObstacleChanged(volume);
    if (solid)
        masses_.WakeNear(volume);
}

VolumeTree& Physics::UpToDate() {
    // The list is taken away first, so moves reported during the loop gather in a new one.
    for (const auto& ref : std::exchange(moved_, {})) {
        Object* object = ref.Get();
        if (!object)
            continue;
        bool listen = false;
        for (Component* c : object->Components()) {
            if (auto* body = detail::As<Body>(*c); body && body->mass_) {
                masses_.ObjectMoved(*body->mass_);
                listen = true;
            } else if (auto* collider = detail::As<Collider>(*c); collider && collider->volume_) {
                Refresh(*collider->volume_);
                listen = true;
            }
        }
        object->transform.ReportMoves(listen ? &moved_ : nullptr);
    }
    for (const auto& collider : std::exchange(pending_, {}))
        if (collider && collider->volume_)
            Refresh(*collider->volume_);
    return tree_;
}

void Physics::OnPhysicsStep(float step) {
    // Colliders added during the step stay out of this list and wait for the next one. Those in it
    // are settled only after the second UpToDate, so their first fall does not count as having
    // moved.
    const auto fresh = std::exchange(unsettled_, {});
    pending_.insert(pending_.end(), fresh.begin(), fresh.end());
    UpToDate();
    masses_.Step(step);
    UpToDate();
    for (const auto& collider : fresh)
        if (collider && collider->volume_)
            collider->volume_->settled = true;
    tree_.Tidy();
    contacts_.Step(tree_);
}

void Physics::Settle(int steps, float step) {
    UpToDate();
    for (int i = 0; i < steps && !masses_.Empty(); ++i) {
        masses_.Step(step);
        UpToDate();
    }
}

void SettleBodies(int steps, float step) {
    Physics::Get().Settle(steps, step);
}

} // namespace rt
