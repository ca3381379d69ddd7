/*
 * Turns a sleeping limb into a loose piece that tumbles. OnCreate sets up its physics and removes
 * what held it; TakeMesh then splits the skin between body and limb, and OnLateUpdate lets the
 * skin follow the falling bones. withBleeding must be set before the object wakes, since OnCreate
 * reads it.
 */
#include "characters/dismembers_part.hpp"

#include "characters/ragdoll_die.hpp"
#include "runtime/render/particles.hpp"
#include "runtime/scene/content.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(DismembersPart)

void DismembersPart::OnCreate() {
    Fill(*object);
    for (const auto& body : rigidbodies)
        if (body) {
            body->angularDrag = startAngularDrag;
            body->drag = drag;
        }
    for (const auto& collider : colliders)
        if (collider) {
            collider->object->layer = kLayerLimp;
            collider->ShapeChanged();
        }
    for (const auto& hidden : componentsOnDeactive)
        if (hidden)
            hidden->SetActive(false);
    for (const auto& joint : deactiveJoints)
        Destroy(joint.Get());
    for (const auto& body : deactiveRigidbodies)
        Destroy(body.Get());
    for (const auto& collider : deactiveColliders)
        Destroy(collider.Get());
    if (withBleeding)
        StartRoutine(Bleed());
    // Only this component goes, not the object: OnDestroy then takes away joints and bodies, and
    // the limb stays where it lies.
    Destroy(this, timeFade);
}

void DismembersPart::TakeMesh(SkinnedRenderer& body) {
    // The object's name tells the limb's first bone; with a name that is no bone, the body keeps
    // its whole skin.
    const int first = BoneByName(object->Name());
    if (first < 0)
        return;
    const BoneSet limb = WithAllBelow(static_cast<Bone>(first));
    bones_.Find(*object);
    bones_.TakePlaces(body);
    SkinnedRenderer& skin = object->Add<SkinnedRenderer>();
    skin.mesh = body.mesh;
    skin.material = body.material;
    skin.tint = body.tint;
    skin.pose = body.pose;
    // Both draw the same mesh: the limb hides all but itself, the body hides the limb. Adding to
    // the body's set keeps limbs cut earlier hidden.
    skin.hidden = ~limb;
    body.hidden |= limb;
    skin_ = skin;
    bones_.Move(skin);
}

void DismembersPart::OnUpdate() {
    for (const auto& body : rigidbodies)
        if (body)
            body->angularDrag += Time().delta * 0.8f;
}

void DismembersPart::OnLateUpdate() {
    if (skin_)
        bones_.Move(*skin_);
}

void DismembersPart::OnDestroy() {
    for (const auto& joint : joints)
        Destroy(joint.Get());
    for (const auto& body : rigidbodies)
        Destroy(body.Get());
}

Routine DismembersPart::Bleed() {
    const Object* blood = bloodPoint && TemplateExists("Blood") ? LoadTemplate("Blood") : nullptr;
    if (!blood)
        co_return;
    co_await Seconds{0.5f};
    // bloodPoint is asked again because it may have gone during the wait.
    for (int i = 0; i < countBlood && bloodPoint; ++i) {
        const Vec3 at = bloodPoint->transform.Position();
        Object& mark = Instantiate(*blood, {at.x, heightBlood, at.z}, Quat(1, 0, 0, 0));
        for (Particles* drops : mark.GetAllInChildren<Particles>())
            drops->Play();
        Destroy(&mark, timeLifeBlood);
    }
}

} // namespace game
