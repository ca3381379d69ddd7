// Where an object stands: kept relative to its parent, asked for in the world.
#pragma once

#include "runtime/math/math.hpp"
#include "runtime/scene/ref.hpp"

#include <vector>

namespace rt {

class Object;

class Transform {
public:
    explicit Transform(Object& object) : object_(object) {}

    const Vec3& LocalPosition() const { return position_; }
    const Quat& LocalRotation() const { return rotation_; }
    const Vec3& LocalScale() const { return scale_; }
    void SetLocalPosition(Vec3 p);
    void SetLocalRotation(Quat r);
    void SetLocalScale(Vec3 s);
    void SetLocal(Vec3 p, Quat r, Vec3 s);

    Vec3 Position() const { return Vec3(Matrix()[3]); }
    Quat Rotation() const;
    Vec3 Scale() const;
    void SetPosition(Vec3 p);
    void SetRotation(Quat r);
    void SetScale(Vec3 s);

    Vec3 Euler() const { return ToEuler(Rotation()); } // degrees, 0 up to 360
    Vec3 LocalEuler() const { return ToEuler(rotation_); }
    void SetEuler(Vec3 degrees) { SetRotation(FromEuler(degrees)); }
    float Yaw() const { return Euler().y; }

    Vec3 Forward() const { return Rotation() * kForward; }
    Vec3 Right() const { return Rotation() * kRight; }
    Vec3 Up() const { return Rotation() * kUp; }
    void SetForward(Vec3 direction) { SetRotation(LookRotation(direction)); }
    void LookAt(Vec3 point);
    void Turn(Vec3 axis, float degrees);                   // about an own axis
    void TurnAround(Vec3 point, Vec3 axis, float degrees); // about a world axis through a point

    const Mat4& Matrix() const; // local to world
    Vec3 ToWorld(Vec3 localPoint) const { return Vec3(Matrix() * Vec4(localPoint, 1)); }
    Vec3 ToLocal(Vec3 worldPoint) const;

    // Rises whenever the place in the world may have changed; compare it instead of the matrix.
    unsigned Version() const { return version_; }
    // For the one system that follows places (physics): at its next move the object joins the list, once a
    // call.
    void ReportMoves(std::vector<Ref<Object>>* list) { moves_ = list; }

private:
    friend class Object;
    void Changed();

    Object& object_;
    Vec3 position_{0}, scale_{1};
    Quat rotation_{1, 0, 0, 0};
    mutable Mat4 matrix_{1};
    mutable bool stale_ = true;
    unsigned version_ = 1;
    std::vector<Ref<Object>>* moves_ = nullptr;
};

} // namespace rt
