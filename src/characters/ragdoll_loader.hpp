#pragma once

#include "characters/body_parts.hpp"
#include "characters/bone_objects.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/render.hpp"

namespace game {

// The parts of a body that can go limp: objects named as its bones, asleep until then. Stands on their root,
// below the character.
class RagdollLoader : public rt::Component, public BodyParts {
public:
    void TakeSkin();  // puts the parts where the body's bones are now; from here on they move the skin
    void MoveSkin();  // to where the bones lie now
    void LeaveSkin(); // the pose of its clips comes back little by little

    void OnLateUpdate() override;
    DESCRIBE(RagdollLoader, (rt::Component, BodyParts))

private:
    BoneObjects bones_;
    rt::Ref<rt::SkinnedRenderer> skin_; // while it is limp or rises
    rt::Pose lay_;                      // how, before it rose
    float rises_ = -1;                  // seconds; below 0: it doesn't
};

} // namespace game
