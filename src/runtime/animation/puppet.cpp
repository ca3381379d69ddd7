/*
 * Gathers the skinned renderers of an object tree and writes poses and curve values into it. Look
 * must come before the writes; it searches the first time and after a Rebind, and then also drops
 * the bound fields. Fields are bound at a clip's first write, so a path that isn't found is logged
 * once for each binding, not in each frame.
 */
#include "runtime/animation/puppet.hpp"

#include "runtime/animation/animation.hpp"
#include "runtime/render/render.hpp"

namespace rt {

void Puppet::Find(Object& object, bool root) {
    if (!root && (object.Get<Animator>() || object.Get<ClipPlayer>()))
        return; // moved by its own clips
    for (SkinnedRenderer* skin : object.GetAll<SkinnedRenderer>())
        skins_.push_back(skin);
    for (Object* child : object.Children())
        Find(*child, false);
}

void Puppet::Look(Object& root) {
    if (bound_)
        return;
    skins_.clear();
    fields_.clear();
    Find(root, true);
    bound_ = true;
}

void Puppet::WritePose(const Pose& pose) {
    for (auto& skin : skins_)
        if (SkinnedRenderer* s = skin.Get())
            s->pose = pose;
}

void Puppet::WriteFields(Object& root, const Clip& clip, double rounds, float share) {
    if (clip.fields.empty())
        return;
    auto [entry, isNew] = fields_.try_emplace(&clip);
    if (isNew)
        for (const FieldTrack& track : clip.fields)
            entry->second.emplace_back(root, track.path);
    // The bound fields stand in the order of clip.fields, so that list must stay as it is until
    // they are bound anew.
    for (std::size_t i = 0; i < clip.fields.size(); ++i)
        entry->second[i].Write(clip.fields[i].curve, clip.SecondsAt(rounds), share);
}

bool RaiseEvent(const Ref<Component>& owner, const ClipEvent& event) {
    Component* component = owner.Get();
    if (!component || !component->ActiveAndEnabled() || component->object->Dying())
        return false;
    component->object->SendMessage(event.call, event.argument, false);
    // The call may have destroyed the owner or switched it off, so the earlier pointer can't be
    // relied on.
    component = owner.Get();
    return component && component->ActiveAndEnabled() && !component->object->Dying();
}

} // namespace rt
