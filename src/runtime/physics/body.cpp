/*
 * Game code's requests to a body are parked here until the next physics step. Setters write into
 * the attached Mass and mark it thrown, which makes Masses::Prepare hand the values to Bullet.
 * With no Mass attached, requests are dropped and Velocity reads zero.
 */
#include "runtime/physics/physics_system.hpp"

namespace rt {

REGISTER_COMPONENT(Body)
REGISTER_COMPONENT(Joint)

void Body::OnEnable() {
    Physics::Get().Add(*this);
}
void Body::OnDisable() {
    Physics::Get().Remove(*this);
}

Vec3 Body::Velocity() const {
    return mass_ ? mass_->velocity : Vec3(0);
}
void Body::SetVelocity(Vec3 velocity) {
    if (!mass_)
        return;
    mass_->velocity = velocity;
    mass_->thrown = true;
}
void Body::SetKinematic(bool on) {
    kinematic = on;
}
void Body::AddForce(Vec3 force) {
    if (!mass_)
        return;
    mass_->force += force;
    mass_->thrown = true;
}
void Body::AddImpulse(Vec3 impulse) {
    if (!mass_)
        return;
    mass_->impulse += impulse;
    mass_->thrown = true;
}
void Body::AddTorque(Vec3 torque) {
    if (!mass_)
        return;
    mass_->torque += torque;
    mass_->thrown = true;
}
void Body::AddExplosion(float strength, Vec3 centre, float radius, float upward) {
    if (!mass_)
        return;
    const Vec3 middle = object->transform.Position() + object->transform.Rotation() * mass_->centre;
    const float distance = glm::distance(middle, centre);
    if (distance >= radius)
        return;
    // `upward` bends only the direction; the fall-off uses the true distance. Strength 100 and
    // radius 4 at distance 1 give 100 * (1 - 1/4) = 75.
    const Vec3 way = middle - (centre - kUp * upward);
    const float size = glm::length(way);
    AddForce((size > 0 ? way / size : kUp) * strength * (1 - distance / radius));
}
bool Body::Sleeping() const {
    // Requests not yet handed over and a pending rebuild count as awake.
    return mass_ && mass_->rigid && !mass_->thrown && !mass_->stale && !mass_->rigid->isActive();
}

void Joint::OnEnable() {
    Physics::Get().Add(*this);
}
void Joint::OnDisable() {
    Physics::Get().Remove(*this);
}

} // namespace rt
