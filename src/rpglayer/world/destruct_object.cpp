/*
 * Takes blows until its HP is used up, then swaps itself for remains and dropped items. Each blow
 * that counts passes through ApplayDamage(), which plays a sound, throws particles and calls
 * Break() once HP reaches 0.
 */
#include "rpglayer/character/damage_manager.hpp"
#include "rpglayer/enemies/drop_item.hpp"
#include "rpglayer/sounds.hpp"
#include "runtime/audio/audio.hpp"

namespace game::rpg {
using namespace rt;

// Breaks after enough blows, and something may lie in it.
class DestructObject : public DamageManager {
public:
    int HP = 100;
    Ref<Object> ObjectReplace; // what is left of it, for a while
    Ref<Object> ParticleObject;
    std::vector<Ref<Object>> ItemDropAfterDead;
    float ItemLifeTime = 5; // seconds
    Sounds SoundHit;
    Asset<Sound> SoundDestruct;

    int ApplayDamage(int damage, Vec3, Object*) override {
        // Blows may still land between Break() and the object's end; they must not drop the items
        // a second time.
        if (object->Dying())
            return 0;
        PlayOneOf(SoundHit, object->transform.Position());
        AddParticle(object->transform.Position());
        // With 100 HP and blows of 40 it goes 60, 20, -20, so the third one breaks it.
        if ((HP -= damage) <= 0)
            Break();
        return damage;
    }
    void AddParticle(Vec3 pos) override {
        // Each blow makes its own copy, gone after a second.
        if (ParticleObject)
            Destroy(&Instantiate(*ParticleObject, pos, object->transform.Rotation()), 1);
    }
    DESCRIBE(DestructObject, (DamageManager), HP, ObjectReplace, ParticleObject, ItemDropAfterDead,
             ItemLifeTime, SoundHit, SoundDestruct)

private:
    void Break() {
        const Transform& place = object->transform;
        if (!SoundDestruct.name.empty())
            PlaySoundAt(SoundDestruct.name, place.Position());
        if (ObjectReplace)
            Destroy(&Instantiate(*ObjectReplace, place.Position(), place.Rotation()), 5);
        Destroy(object);
        DropItem(ItemDropAfterDead, *object, ItemLifeTime);
    }
};
REGISTER_COMPONENT(DestructObject)

} // namespace game::rpg
