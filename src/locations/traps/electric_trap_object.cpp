/*
 * Runs a sparking wire whose repair is remembered in the player prefs under its unique name.
 * OnCreate reads that mark to decide whether it starts armed; DisableTrap switches it off and
 * writes the mark.
 */
#include "locations/traps/electric_trap_object.hpp"

#include "core/player_prefs_x.hpp"
#include "locations/doors/repair_trigger.hpp"
#include "runtime/text/log.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(ElectricTrapObject)

void ElectricTrapObject::OnCreate() {
    interactionType = InteractionType::Interacting;
    if (_uniqueName.empty())
        Log::Error("{} has no unique name: its repair won't last", object->Name());
    // A stored true means repaired. Without a name nothing can be looked up, so the wire starts
    // armed each time.
    Switch(_uniqueName.empty() || !PlayerPrefsX::GetBool(_uniqueName));
}

void ElectricTrapObject::Switch(bool armed) {
    for (const auto& part : {ElectricEffect, ElectricDamageObject})
        if (part)
            part->SetActive(armed);
    // The tag changes with the effects, so code that looks for "Trap" no longer finds a repaired
    // wire.
    object->SetTag(armed ? "Trap" : "Untagged");
}

void ElectricTrapObject::DisableTrap() {
    Switch(false);
    if (!_uniqueName.empty())
        PlayerPrefsX::SetBool(_uniqueName, true);
}

void ElectricTrapObject::ApplyIteraction() {
    InteractionObject::ApplyIteraction();
    if (const auto* trigger = object->Get<RepairTrigger>())
        trigger->Use(*this);
}

} // namespace game
