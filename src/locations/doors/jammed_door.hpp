#pragma once

#include "locations/doors/door_object.hpp"
#include "runtime/audio/audio.hpp"

namespace game {

class BaseMovementController;
class ElectricTrap;

// Jams for good at the first try: it stays in the way, and the hero has to find another one. It counts as
// open, so that it comes back jammed.
class DoorObjectUnableToFix : public BunkerDoorObject {
public:
    rt::Ref<ElectricTrap> elTrap; // strikes once, when a clip calls OneHitElectro
    rt::Ref<rt::AudioSource> audioPrefab;
    float soundDilay = 4; // seconds between two jerks
    bool isLooping = true;

    void UnableToRepare();
    void DoorStateToChange();
    void OneHitElectro();

    bool Jams() const override { return true; }
    void ApplyIteraction() override;
    void OpenDoorNoSound() override;
    DESCRIBE(DoorObjectUnableToFix, (BunkerDoorObject), elTrap, audioPrefab, soundDilay, isLooping,
             OneHitElectro)

private:
    void Jerk(const char* trigger);
    rt::Routine Loop();
    rt::Routine LeaveCurrent(rt::Ref<BaseMovementController> legs);
};

} // namespace game
