#pragma once

#include "runtime/math/math.hpp"
#include "runtime/render/render.hpp"

namespace game {

// Shows that a blow has landed: the body lights up for a moment and is thrown back from where it came.
class Recoil : public rt::Component {
public:
    float bend = 32; // degrees; 0 where the clips do it
    static void Show(const rt::Object& struck, const rt::Object* attacker); // nothing without a Recoil
    void OnLateUpdate() override;                                           // after the clips
    void OnDisable() override;
    DESCRIBE(Recoil, (rt::Component), bend)

private:
    struct Skin {
        rt::Ref<rt::SkinnedRenderer> renderer;
        rt::Colour tint;             // its own
        rt::Quat straight{}, bent{}; // its back before and after the last frame's bend
    };
    std::vector<Skin> skins_;
    rt::Vec3 axis_{1, 0, 0}; // that it bends about, in its own space
    float passed_ = 0;       // seconds
};

} // namespace game
