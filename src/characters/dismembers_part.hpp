#pragma once

#include "characters/body_parts.hpp"
#include "characters/bone_objects.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/render.hpp"

namespace game {

// A limb that fell off. Its object sleeps below the body until the cut, then it tumbles, bleeds once and
// stays.
class DismembersPart : public rt::Component, public BodyParts {
public:
    static constexpr float timeFade = 10; // seconds until it lies still for good
    static constexpr float drag = 0.3f, startAngularDrag = 0.4f;
    static constexpr int countBlood = 1;
    static constexpr float timeLifeBlood = 7, heightBlood = 1; // seconds, metres

    rt::Ref<rt::Object> bloodPoint;
    bool withBleeding = false;
    std::vector<rt::Ref<rt::Joint>> deactiveJoints; // held it to the body
    std::vector<rt::Ref<rt::Body>> deactiveRigidbodies;
    std::vector<rt::Ref<rt::Collider>> deactiveColliders;
    std::vector<rt::Ref<rt::Object>> componentsOnDeactive; // hidden at the cut

    rt::Body* GetMainRigidbody() const { return rigidbodies.empty() ? nullptr : rigidbodies[0].Get(); }
    void TakeMesh(rt::SkinnedRenderer& body); // the limb's share of the body's skin, as it is posed now

    void OnCreate() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnDestroy() override;
    DESCRIBE(DismembersPart, (rt::Component, BodyParts), bloodPoint, deactiveJoints, deactiveRigidbodies,
             deactiveColliders, componentsOnDeactive)

private:
    rt::Routine Bleed();

    BoneObjects bones_;
    rt::Ref<rt::SkinnedRenderer> skin_;
};

} // namespace game
