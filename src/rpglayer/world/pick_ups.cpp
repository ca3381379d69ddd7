/*
 * Gives the player health or gold when he walks into a trigger, and lets a drunk potion heal its
 * parent. Both pickups follow one path: check who touched them, change his status or inventory,
 * play the sound, then have the object destroyed. The healing potion needs no touch; it works
 * once, as it is created.
 */
#include "rpglayer/character/character_status.hpp"
#include "rpglayer/items/character_inventory.hpp"
#include "rpglayer/slots/player_manager_db.hpp"
#include "rpglayer/world/pick_up.hpp"
#include "runtime/physics/physics.hpp"

namespace game::rpg {
using namespace rt;

// What a potion does to whoever drinks it: it is made as a child of his.
class PotionHealing : public Component {
public:
    int HPheal = 10;
    Asset<Sound> Sounds;

    void OnCreate() override {
        // Set before the parent is looked at, so a potion without one goes after 3 seconds too.
        Destroy(object, 3);
        if (!object->Parent())
            return;
        if (auto* status = object->Parent()->Get<CharacterStatus>())
            status->HP += HPheal;
        if (!Sounds.name.empty())
            PlaySoundAt(Sounds.name, object->transform.Position(), AudioSettings::GetCurrentSoundVolume());
    }
    DESCRIBE(PotionHealing, (Component), HPheal, Sounds)
};
REGISTER_COMPONENT(PotionHealing)

// Heals the player who walks over it.
class PotionPickup : public Component {
public:
    Ref<Object> ParticlePotion;
    Asset<Sound> SoundPickup;

    void OnTriggerEnter(Collider& other) override {
        constexpr int healed = 20;
        auto* status = other.object->Get<CharacterStatus>();
        // A pickup already marked for destruction gives nothing, so a second touch before it is
        // gone doesn't heal twice.
        if (object->Dying() || !status || !other.object->Get<PlayerManagerDB>())
            return;
        status->HP += healed;
        if (ParticlePotion)
            Instantiate(*ParticlePotion, object->transform.Position(), FromYaw(0));
        PlayPickup(SoundPickup);
        TakeAway(*object);
    }
    DESCRIBE(PotionPickup, (Component), ParticlePotion, SoundPickup)
};
REGISTER_COMPONENT(PotionPickup)

class GoldPickup : public Component {
public:
    int Gold = 0;
    Asset<Sound> SoundPickup;

    void OnTriggerEnter(Collider& other) override {
        auto* inventory = other.object->Get<CharacterInventory>();
        if (object->Dying() || !inventory || !other.object->Get<PlayerManagerDB>())
            return;
        inventory->Money += Gold;
        // The money counts even for a player without a status; he just says nothing. With Gold 25,
        // 100 becomes 125 and the text is "+ 25$".
        if (auto* status = other.object->Get<CharacterStatus>())
            status->Say(fmt::format("+ {}$", Gold));
        PlayPickup(SoundPickup);
        TakeAway(*object);
    }
    DESCRIBE(GoldPickup, (Component), Gold, SoundPickup)
};
REGISTER_COMPONENT(GoldPickup)

} // namespace game::rpg
