/*
 * Arms and disarms an electric trap, switching its effects on and its portal off, or the reverse.
 * Both ways go through Switch; a trap that isn't one-hit also updates its resource marker. OneHit
 * arms it for a limited time.
 */
#include "locations/traps/electric_trap.hpp"

#include "characters/resource_controller.hpp"
#include "locations/doors/portal_enter.hpp"
#include "runtime/audio/audio.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(ElectricTrap)

void ElectricTrap::Switch(bool armed) {
    for (const auto& part : {ElectricEffect, ElectricDamageObject, smoke})
        if (part)
            part->SetActive(armed);
    if (portal)
        PortalSwtcher(!armed);
}

void ElectricTrap::EnableTrap() {
    TrapObject::EnableTrap();
    Switch(true);
    if (ResourceController* marker = isOneHit ? nullptr : GetResourceController())
        marker->Marked(true);
}

void ElectricTrap::DisableTrap() {
    Switch(false);
    if (ResourceController* marker = isOneHit ? nullptr : GetResourceController())
        marker->SetOff();
    TrapObject::DisableTrap();
}

void ElectricTrap::PortalSwtcher(bool state) {
    // The portal is activated before its sound starts, and the sound stops before the portal is
    // deactivated further down.
    if (state)
        portal->SetActive(true);
    if (auto* sound = portal->GetInChildren<AudioSource>(true))
        state ? sound->Play() : sound->Stop();
    if (!state)
        portal->SetActive(false);
    if (auto* way = portal->GetInParents<PortalEnter>())
        way->canInteract = state;
}

void ElectricTrap::OneHit() {
    EnableTrap();
    // A new strike gets its full time: with 2 seconds, strikes at 0 and 1.5 end at 3.5, not at 2.
    CancelCalls("DisableTrap");
    CallLater("DisableTrap", hitDuration);
}

} // namespace game
