/*
 * Keeps position, rotation and scale relative to the parent and works out the world matrix only
 * when asked. Setters of world values convert them into the parent's space and end in the local
 * setters, whose Changed() marks this object and those below it stale. Matrix() then rebuilds
 * parents first and caches the result.
 */
#include "runtime/scene/object.hpp"

#include <glm/gtc/matrix_transform.hpp>

#include <utility>

namespace rt {

// Matrix() refreshes the parents first, so nothing fresh lies beneath a stale object and the walk
// can stop there. The list is let go after one entry; a follower has to call ReportMoves() again.
void Transform::Changed() {
    ++version_;
    if (stale_)
        return; // whatever lies below is stale already, or was never asked for
    stale_ = true;
    if (moves_)
        std::exchange(moves_, nullptr)->emplace_back(object_);
    for (Object* child : object_.Children())
        child->transform.Changed();
}

void Transform::SetLocalPosition(Vec3 p) {
    position_ = p;
    Changed();
}
void Transform::SetLocalRotation(Quat r) {
    rotation_ = r;
    Changed();
}
void Transform::SetLocalScale(Vec3 s) {
    scale_ = s;
    Changed();
}
void Transform::SetLocal(Vec3 p, Quat r, Vec3 s) {
    position_ = p;
    rotation_ = r;
    scale_ = s;
    Changed();
}

const Mat4& Transform::Matrix() const {
    if (stale_) {
        // The columns are the turned axes stretched by the scale, then the position: scale acts
        // first, then rotation, then the shift.
        const glm::mat3 turn = glm::mat3_cast(rotation_);
        const Mat4 local(Vec4(turn[0] * scale_.x, 0), Vec4(turn[1] * scale_.y, 0),
                         Vec4(turn[2] * scale_.z, 0), Vec4(position_, 1));
        matrix_ = object_.Parent() ? object_.Parent()->transform.Matrix() * local : local;
        stale_ = false;
    }
    return matrix_;
}

Quat Transform::Rotation() const {
    return object_.Parent() ? object_.Parent()->transform.Rotation() * rotation_ : rotation_;
}

Vec3 Transform::Scale() const {
    return object_.Parent() ? object_.Parent()->transform.Scale() * scale_ : scale_;
}

void Transform::SetPosition(Vec3 p) {
    SetLocalPosition(object_.Parent() ? object_.Parent()->transform.ToLocal(p) : p);
}
void Transform::SetRotation(Quat r) {
    SetLocalRotation(object_.Parent() ? glm::inverse(object_.Parent()->transform.Rotation()) * r : r);
}
void Transform::SetScale(Vec3 s) {
    const Vec3 above = object_.Parent() ? object_.Parent()->transform.Scale() : Vec3(1);
    // Asking for 6 under a parent of 2 gives 3; a parent's 0 can't be divided out, so that axis
    // gets 0.
    for (int i = 0; i < 3; ++i)
        s[i] = above[i] == 0 ? 0 : s[i] / above[i];
    SetLocalScale(s);
}

void Transform::LookAt(Vec3 point) {
    const Vec3 way = point - Position();
    if (glm::dot(way, way) > 0)
        SetForward(way);
}

void Transform::Turn(Vec3 axis, float degrees) {
    SetLocalRotation(rotation_ * glm::angleAxis(glm::radians(degrees), glm::normalize(axis)));
}

void Transform::TurnAround(Vec3 point, Vec3 axis, float degrees) {
    const Quat turn = glm::angleAxis(glm::radians(degrees), glm::normalize(axis));
    const Vec3 place = point + turn * (Position() - point);
    // Multiplied from the left, the turn is about a world axis; Turn() multiplies from the right
    // for an own axis.
    SetRotation(turn * Rotation());
    SetPosition(place);
}

Vec3 Transform::ToLocal(Vec3 worldPoint) const {
    return Vec3(glm::inverse(Matrix()) * Vec4(worldPoint, 1));
}

} // namespace rt
