#pragma once

#include "locations/traps/trap_object.hpp"
#include "runtime/render/particles.hpp"

namespace game {

class BunkerCardAccessDoor;

// On a wall; turns while its generator runs.
class Fan_Bunker : public rt::Component {
public:
    void StartWork() { Work(true); }
    void StopWork() { Work(false); }
    void OnCreate() override;
    DESCRIBE(Fan_Bunker, (rt::Component), StartWork, StopWork)

private:
    void Work(bool on);
};

// Keeps a room free of gas once it is repaired. Who walks in sets it off again, and the door falls shut
// behind him for a moment.
class FanGenerator : public TrapObject {
public:
    std::vector<rt::Ref<Fan_Bunker>> fans;
    rt::Ref<BunkerCardAccessDoor> door;
    float timeToOpenTrapsDoor = 3; // seconds that the door stays shut
    rt::Ref<rt::Object> shaking;   // shown while it runs
    rt::Ref<rt::Object> smokeDamage;
    rt::Ref<rt::Particles> particle; // the gas

    void EnableTrap() override;
    void DisableTrap() override;
    void DamageDelay();
    void OnTriggerEnter(rt::Collider& other) override;
    DESCRIBE(FanGenerator, (TrapObject), fans, door, timeToOpenTrapsDoor, shaking, smokeDamage, particle,
             DamageDelay)

private:
    void GazzEffect(bool state);

    bool entered_ = false; // on this visit; its engine counts as its volume when he touches it
};

} // namespace game
