#pragma once

#include "core/item_name.hpp"
#include "locations/interaction_object.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class AudioSource;
struct Clip;
struct Sound;
} // namespace rt

namespace game {

// What the hero harvests with a tool. Each blow brings experience, the last one all the loot that has room.
class ResourceNode : public InteractionObject {
public:
    static inline rt::Signal<const ResourceNode&> Harvested; // felled or broken up; the loot is in the bag

    int HitCount = 5;                   // blows left
    int Exp = 10;                       // a blow
    rt::Ref<rt::Object> ParticleObject; // template of chips that fly at each blow
    int ParticleDuration = 1;           // seconds
    rt::Asset<rt::Sound> SoundHit, SoundDestruct;
    rt::Asset<rt::Clip> ClipHit; // how it shakes
    std::uint32_t LootCount = 0; // at most
    ItemName LootItem = kNoItem;
    rt::Ref<rt::AudioSource> sound; // its own, for events of clips

    bool CheckInventory() override;
    void ApplyIteraction() override;
    void PlaySound(std::string clip);

    void OnCreate() override;
    DESCRIBE(ResourceNode, (InteractionObject), HitCount, Exp, ParticleObject, ParticleDuration, SoundHit,
             SoundDestruct, ClipHit, LootCount, LootItem, PlaySound)

protected:
    virtual void UsedUp() = 0;
    void AddLoot();

private:
    void Hit();
};

} // namespace game
