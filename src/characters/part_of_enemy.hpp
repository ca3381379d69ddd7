#pragma once

#include "characters/dismembers_part.hpp"

namespace game {

// A limb that can be cut off. The piece it falls as is a hidden object named as the limb's first bone, "Head"
// or "ArmL".
struct PartOfEnemy {
    std::string name;
    float activeOnPercentHP = 0; // cut off when so little health is left, percent
    bool activeOnDie = false;
    rt::Ref<rt::SkinnedRenderer> meshAnimation; // the body it belongs to
    rt::Ref<DismembersPart> dismemberPart;
    rt::Vec3 forcePushOnRagdoll{0}, torquePushOnRagdoll{0}; // as the body looks; a kilogram
    bool isActive = false;                                  // it is off

    void Dismember(const rt::Transform& transform, bool withBleeding);
    static rt::Vec3 RotateVectorY(rt::Vec3 v, float angle); // degrees
    DESCRIBE(PartOfEnemy, (), name, activeOnPercentHP, activeOnDie, meshAnimation, dismemberPart,
             forcePushOnRagdoll, torquePushOnRagdoll)
};

} // namespace game
