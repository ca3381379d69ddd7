#pragma once

#include "locations/i_mechanism.hpp"
#include "locations/interaction_object.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class Object;
struct Sound;
} // namespace rt

namespace game {

// A wall that is not the player's, to be torn down for what lies behind it.
class AnothersWallObject : public InteractionObject, public IMechanism {
public:
    static constexpr int order = 10;                              // after the loot behind it
    static inline rt::Signal<> OnHit;                             // any such wall
    static inline rt::Signal<const AnothersWallObject&> Struck;   // and still stands
    static inline rt::Signal<const AnothersWallObject&> CameDown; // and was heard

    std::string _uniqueName;
    int HitCount = 5;                             // left
    int Noise = 0;                                // of its fall
    bool isDoor = false;                          // he is sent through it by a tap
    rt::Ref<rt::Object> ParticleObject;           // template of chips
    int ParticleDuration = 1;                     // seconds
    std::vector<rt::Ref<rt::Object>> RoofObjects; // over it: gone with it
    rt::Asset<rt::Sound> SoundHit, SoundDestruct;

    bool TakesTaps() const override { return isDoor || InteractionObject::TakesTaps(); }
    std::string UniqueName() const override { return _uniqueName; }
    bool IsBroken() const override { return isBroken_; }
    void Restore(bool, bool broken) override { isBroken_ = broken; } // takes effect at the start
    void ApplyIteraction() override;
    void CheckInteractionPositions(); // moves them onto the ground

    void OnStart() override;
    DESCRIBE(AnothersWallObject, (InteractionObject), _uniqueName, HitCount, Noise, isDoor, ParticleObject,
             ParticleDuration, RoofObjects, SoundHit, SoundDestruct, CheckInteractionPositions)

private:
    void Open(); // what it kept
    rt::Routine LeaveWhenBlocked();
    bool isBroken_ = false;
};

} // namespace game
