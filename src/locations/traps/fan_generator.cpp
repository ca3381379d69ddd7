/*
 * Switches gas, fans, sound and marker over together whenever the trap is armed or repaired. All
 * of it goes through GazzEffect, where true means gas and standing fans. The damage follows two
 * seconds after arming, by a delayed call.
 */
#include "locations/traps/fan_generator.hpp"

#include "characters/resource_controller.hpp"
#include "locations/doors/card_access_object.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/physics/physics.hpp"
#include "sound/audio_settings.hpp"

#include <utility>

namespace game {
using namespace rt;

REGISTER_COMPONENT(Fan_Bunker)
REGISTER_COMPONENT(FanGenerator)

void Fan_Bunker::OnCreate() {
    AudioSettings::Instance().SetMixerSound(object->GetInChildren<AudioSource>());
}

void Fan_Bunker::Work(bool on) {
    if (auto* blades = object->Get<ClipPlayer>())
        on ? blades->Play() : blades->Stop();
    if (auto* sound = object->GetInChildren<AudioSource>())
        on ? sound->Play() : sound->Stop();
}

void FanGenerator::GazzEffect(bool state) {
    if (particle)
        particle->SetEmission(state);
    if (shaking)
        shaking->SetActive(!state);
    if (ResourceController* marker = GetResourceController())
        marker->Marked(state);
    for (const auto& fan : fans)
        if (fan)
            state ? fan->StopWork() : fan->StartWork();
    if (auto* sound = object->GetInChildren<AudioSource>())
        state ? sound->Stop() : sound->Play();
    // TrapObject::EnableTrap leaves isOpen alone, so a generator that ran before would still count
    // as disarmed without this.
    isOpen = !state;
}

void FanGenerator::EnableTrap() {
    TrapObject::EnableTrap();
    GazzEffect(true);
    // Arming again within the two seconds starts the wait anew instead of adding a second call.
    CancelCalls("DamageDelay");
    CallLater("DamageDelay", 2); // time to get out, or to put on a mask
}

void FanGenerator::DamageDelay() {
    if (smokeDamage)
        smokeDamage->SetActive(true);
}

void FanGenerator::DisableTrap() {
    TrapObject::DisableTrap();
    GazzEffect(false);
    // A repair within the two seconds would otherwise be followed by damage without gas.
    CancelCalls("DamageDelay");
    if (smokeDamage)
        smokeDamage->SetActive(false);
}

void FanGenerator::OnTriggerEnter(Collider& other) {
    // The tag is tested first, so that another body doesn't use up the one time that entered_
    // allows.
    if (other.object->Tag() != "Player" || std::exchange(entered_, true))
        return;
    if (door)
        door->ShutFor(timeToOpenTrapsDoor);
    EnableTrap();
}

} // namespace game
