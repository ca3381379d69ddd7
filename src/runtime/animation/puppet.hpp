// All that the clips of one object move: skinned renderers and fields, on it and below it.
#pragma once

#include "runtime/animation/clip.hpp"
#include "runtime/animation/moved_field.hpp"

#include <unordered_map>

namespace rt {

class SkinnedRenderer;

class Puppet {
public:
    void Rebind() { bound_ = false; } // the next look finds what is there then
    void Look(Object& root);          // before a frame's writing
    bool HasBones() const { return !skins_.empty(); }
    void WritePose(const Pose& pose);
    void WriteFields(Object& root, const Clip& clip, double rounds, float share);

private:
    void Find(Object& object, bool root);

    bool bound_ = false;
    std::vector<Ref<SkinnedRenderer>> skins_;
    std::unordered_map<const Clip*, std::vector<MovedField>> fields_;
};

// Calls the event's method on every component of the owner's object. False when the owner is then gone or
// asleep.
bool RaiseEvent(const Ref<Component>& owner, const ClipEvent& event);

} // namespace rt
