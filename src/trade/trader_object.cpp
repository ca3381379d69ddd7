/*
 * Sets up a person to talk to, and passes each interaction on to the TriggerBase beside him, if
 * there is one.
 */
#include "trade/trader_object.hpp"

#include "inventory/trigger_base.hpp"
#include "inventory/trigger_range_handler.hpp"

namespace game {

REGISTER_COMPONENT(TraderObject)

TraderObject::TraderObject() {
    interactionType = InteractionType::None; // a word is enough
    MinimumInteractionDistance = 0.7f;
    MaximumInteractionDistance = 1.8f;
}

void TraderObject::OnCreate() {
    object->SetTag("Bench");
    // With the 1.8 set above this gives 2.25, so whoever talks from the farthest place allowed is
    // still within the trigger's range.
    object->GetOrAdd<TriggerRangeHandler>().useRange = MaximumInteractionDistance * 1.25f;
}

void TraderObject::ApplyIteraction() {
    InteractionObject::ApplyIteraction();
    if (auto* trigger = object->Get<TriggerBase>())
        trigger->Use();
}

} // namespace game
