#pragma once

#include "locations/container_object.hpp"
#include "locations/i_mechanism.hpp"
#include "runtime/audio/audio.hpp"

namespace rt {
struct Clip;
}

namespace game {

// Keeps the container on its object shut until a tool has broken it open.
class BreakableContainerObject : public InteractionObject {
public:
    static constexpr int order = 10; // after the box and the container
    rt::Ref<rt::Object> BrokenModel, UnbrokenModel;
    std::uint32_t HitCount = 3;
    rt::Ref<rt::Object> ParticleObject;                                  // template of chips
    int ParticleDuration = 1;                                            // seconds
    rt::Asset<rt::Clip> ClipHit;                                         // how it shakes
    std::string NeedMessage = "EventShowMessage/Message_NeeddedPickaxe"; // term, for who lacks the tool
    rt::Asset<rt::Sound> SoundHit, SoundDestruct;

    void ApplyIteraction() override;
    void OnStart() override;
    void OnTriggerEnter(rt::Collider& other) override; // tells the hero what he lacks
    DESCRIBE(BreakableContainerObject, (InteractionObject), BrokenModel, UnbrokenModel, HitCount,
             ParticleObject, ParticleDuration, ClipHit, NeedMessage, SoundHit, SoundDestruct)

private:
    void ShowBroken(bool broken);
};

// Hides another object with the loot until it is smashed.
class DestructibleContainerObject : public InteractionObject, public IMechanism {
public:
    static constexpr int order = 10;
    rt::Ref<rt::Object> BrokenObject; // with a box and a container of its own
    int HitCount = 5;
    rt::Ref<rt::Object> ParticleObject; // template of chips
    int ParticleDuration = 1;           // seconds
    rt::Asset<rt::Sound> SoundHit, SoundDestruct;

    void ApplyIteraction() override;
    std::string UniqueName() const override; // after the box that it hides
    bool IsBroken() const override { return !canInteract; }
    void Restore(bool, bool broken) override { canInteract = !broken; }
    void OnStart() override;
    DESCRIBE(DestructibleContainerObject, (InteractionObject), BrokenObject, HitCount, ParticleObject,
             ParticleDuration, SoundHit, SoundDestruct)

private:
    void GiveWay();
};

} // namespace game
