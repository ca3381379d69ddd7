/*
 * Turns toggles and their marks on and off, with one at a time on in a group. Clicks go through
 * Set, which turns the others off before this one on, then reports.
 */
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/world.hpp"

namespace rt {

REGISTER_COMPONENT(ToggleGroup)
REGISTER_COMPONENT(Toggle)

Toggle* ToggleGroup::Selected() const {
    for (Toggle* toggle : FindAll<Toggle>(true))
        if (toggle->on && toggle->group == this)
            return toggle;
    return nullptr;
}

void Toggle::OnStart() {
    SetSilently(on);
}

void Toggle::SetSilently(bool value) {
    on = value;
    if (mark)
        mark->SetEnabled(value);
}

void Toggle::Set(bool value) {
    if (on == value)
        return;
    if (value && group) {
        std::vector<Ref<Toggle>> others; // listeners may end some of them
        for (Toggle* toggle : FindAll<Toggle>(true))
            if (toggle != this && toggle->on && toggle->group == group)
                others.emplace_back(toggle);
        for (const Ref<Toggle>& other : others)
            if (other)
                other->Set(false);
    }
    SetSilently(value);
    // A listener of `changed` may end this toggle, so it is checked before `onChange` is touched.
    Ref<Toggle> self(this);
    changed(value);
    if (self)
        onChange.Invoke();
}

void Toggle::OnClick(const PointerEvent&) {
    if (!Usable() || (on && group && !group->mayHaveNone))
        return;
    Set(!on);
}

} // namespace rt
