// Things that turn, shake or drift by themselves.
#include "runtime/animation/animation.hpp"
#include "runtime/math/random.hpp"

#include <glm/gtc/constants.hpp>

#include <cmath>
#include <limits>

namespace game {
using namespace rt;

class ShakeTheObject : public Component {
public:
    Ref<Object> objectToShake; // none: its own
    float period = 1;          // seconds
    Vec3 shakeDirections{0};   // metres to either side

    void OnStart() override {
        if (!objectToShake)
            objectToShake = object;
        if (period <= std::numeric_limits<float>::denorm_min())
            period = 1;
        startPos = objectToShake->transform.Position();
    }
    void OnUpdate() override {
        const double turn = std::fmod(Time().now / period, 1.0) * glm::two_pi<double>();
        objectToShake->transform.SetPosition(startPos + shakeDirections * static_cast<float>(std::sin(turn)));
    }
    DESCRIBE(ShakeTheObject, (Component), objectToShake, period, shakeDirections)

private:
    Vec3 startPos{0};
};
REGISTER_COMPONENT(ShakeTheObject)

// Drifts a little, each copy in its own way.
class RandomPosition : public Component {
public:
    float x = 1, y = 2, z = 3; // how far

    void OnStart() override { phase = {Random::Float(0, x), Random::Float(0, y), Random::Float(0, z)}; }
    void OnUpdate() override {
        const float dt = Time().delta;
        const Vec3 wave = glm::sin(phase + static_cast<float>(std::fmod(Time().now, glm::two_pi<double>())));
        object->transform.SetPosition(object->transform.Position() + wave * Vec3(x, y, z) * dt * dt);
    }
    DESCRIBE(RandomPosition, (Component), x, y, z)

private:
    Vec3 phase{0};
};
REGISTER_COMPONENT(RandomPosition)

// Turns about one axis of its own.
class Rotate : public Component {
public:
    float RotationSpeed = 0; // degrees a second
    Vec3 Axis{0, 1, 0};

    void OnUpdate() override { object->transform.Turn(Axis, RotationSpeed * Time().delta); }
    DESCRIBE(Rotate, (Component), RotationSpeed, Axis)
};
REGISTER_COMPONENT(Rotate)

class RotateObj : public Rotate {
public:
    DESCRIBE(RotateObj, (Rotate))
};
REGISTER_COMPONENT(RotateObj)

// Turns about all its axes at once.
class Rotation : public Component {
public:
    Vec3 RotationAxis{0}; // degrees a second

    void OnUpdate() override {
        Transform& place = object->transform;
        place.SetLocalRotation(place.LocalRotation() * FromEuler(RotationAxis * Time().delta));
    }
    DESCRIBE(Rotation, (Component), RotationAxis)
};
REGISTER_COMPONENT(Rotation)

// The same, and back to where it began once it is switched off.
class TurningObject : public Rotation {
public:
    void OnEnable() override { _rot = object->transform.LocalRotation(); }
    void OnDisable() override { object->transform.SetLocalRotation(_rot); }
    DESCRIBE(TurningObject, (Rotation))

private:
    Quat _rot{1, 0, 0, 0};
};
REGISTER_COMPONENT(TurningObject)

// Moves for two seconds, rests for two.
class JackController : public Component {
public:
    void OnStart() override { StartRoutine(Work()); }
    DESCRIBE(JackController, (Component))

private:
    Routine Work() {
        auto* animator = object->Get<Animator>();
        for (bool move = true; animator; move = !move) {
            co_await Seconds{2};
            animator->SetBool("explosion", false);
            animator->SetBool("move", move);
        }
    }
};
REGISTER_COMPONENT(JackController)

} // namespace game
