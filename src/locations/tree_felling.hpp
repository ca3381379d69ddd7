#pragma once

#include "runtime/animation/animation.hpp"

namespace game {

// On the standing tree: lets it fall away from the hero.
class TreeFelling : public rt::Component {
public:
    bool flagFall = false;                 // set to begin
    rt::Ref<rt::Object> dirPointTransform; // the pivot at its foot that a clip turns
    rt::Vec3 dir{0};                       // where it falls

    void OnUpdate() override;
    DESCRIBE(TreeFelling, (rt::Component), flagFall, dirPointTransform)

private:
    bool flagFallSav = false;
};

} // namespace game
