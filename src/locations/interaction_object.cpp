/*
 * Holds the shared behaviour of usable things: defaults for unset fields, entry in the location's
 * list on start, and one store of room answers. That store and the fallback icon are static, so a
 * change made through one object counts for all of them.
 */
#include "locations/interaction_object.hpp"

#include "characters/resource_controller.hpp"
#include "locations/location_settings.hpp"

#include <algorithm>

namespace game {
using namespace rt;

const Transform& InteractionObject::GetObjectPoint() const {
    return ObjectPoint ? ObjectPoint->transform : object->transform;
}

const std::vector<RequiredInstrument>& InteractionObject::GetRequiredInstruments() {
    // Filled on first request, which keeps the promise that callers never get an empty list.
    if (RequiredInstrument.empty())
        RequiredInstrument.push_back(game::RequiredInstrument::None);
    return RequiredInstrument;
}

void InteractionObject::ApplyIteraction() {
    Used(ItemSourceName());
}

ResourceController* InteractionObject::GetResourceController() {
    if (!_rc)
        _rc = object->Get<ResourceController>();
    return _rc.Get();
}

bool InteractionObject::AskForRoom(ItemName item, std::uint32_t amount, const std::function<bool()>& fits) {
    const std::pair stack(item, amount);
    // A refusal is remembered like a consent. Two things giving 3 of one item run fits once
    // between them; one giving 4 is a different key and asks anew.
    const auto known = rooms_.find(stack);
    return known != rooms_.end() ? known->second : rooms_.emplace(stack, fits()).first->second;
}

void InteractionObject::OnStart() {
    if (!LocationSettings::Instance)
        return;
    auto& all = LocationSettings::Instance->Interactables;
    const Ref<IInteractable> self(this);
    // Keeps the object from being listed twice.
    if (std::ranges::find(all, self) == all.end())
        all.push_back(self);
}

void InteractionObject::UseIcon(const char* sprite) {
    if (InteractionIcon.name.empty())
        InteractionIcon.name = sprite;
}

} // namespace game
