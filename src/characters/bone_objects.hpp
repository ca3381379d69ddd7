#pragma once

#include "runtime/animation/pose.hpp"
#include "runtime/scene/ref.hpp"
#include "runtime/scene/routine.hpp"

namespace rt {
class Object;
class SkinnedRenderer;
} // namespace rt

namespace game {

// Objects named as bones, "Head" or "ArmL", that fall on their own and carry the skin of a character along.
class BoneObjects {
public:
    void Find(rt::Object& root); // it and all below it
    void TakePlaces(const rt::SkinnedRenderer& from) const;
    void Move(rt::SkinnedRenderer& skin) const; // bones without an object keep their turn
    const rt::Ref<rt::Object>& operator[](std::size_t bone) const { return objects_[bone]; }

private:
    std::array<rt::Ref<rt::Object>, rt::BoneCount> objects_;
};

} // namespace game
