// How things get from the ground into a bag.
#include "rpglayer/character/character_status.hpp"
#include "rpglayer/items/character_inventory.hpp"
#include "rpglayer/screens/captions.hpp"
#include "rpglayer/slots/player_manager_db.hpp"
#include "rpglayer/world/pick_up.hpp"
#include "runtime/math/random.hpp"
#include "runtime/physics/physics.hpp"

namespace game::rpg {
using namespace rt;

// Gives its item to a character that enters its trigger: first the bag, then the message, the
// sound and the removal.
class ItemPickup : public Component {
public:
    bool DestroyWhenPickup = true;
    Asset<Sound> SoundPickup;
    int IndexItem = 0, Num = 1;
    bool CanPickByAI = false;

    void OnTriggerEnter(Collider& other) override {
        auto* inventory = other.object->Get<CharacterInventory>();
        // Whoever has no bag is ignored, and an object already being removed gives nothing more.
        // Unless CanPickByAI is set, the one who enters must also carry PlayerManagerDB.
        if (!inventory || object->Dying() || (!CanPickByAI && !other.object->Get<PlayerManagerDB>()))
            return;
        inventory->AddItem(IndexItem, Num);
        const ItemCollector* item =
            inventory->itemManager ? inventory->itemManager->Find(IndexItem) : nullptr;
        // An index outside the item list leaves item null, so nothing is said, though the sound
        // and the removal still follow.
        if (auto* status = item ? other.object->Get<CharacterStatus>() : nullptr)
            status->Say("+ " + Caption(item->Name));
        PlayPickup(SoundPickup);
        if (DestroyWhenPickup)
            TakeAway(*object);
    }
    DESCRIBE(ItemPickup, (Component), DestroyWhenPickup, SoundPickup, IndexItem, Num, CanPickByAI)
};
REGISTER_COMPONENT(ItemPickup)

// Bursts into copies of a thing.
class ItemsDroperPack : public Component {
public:
    Ref<Object> Item;
    int Number = 1;
    bool RandomNum = false; // fewer than Number
    float Force = 50;
    // Within this class the name means this member and hides the layer's Sounds type.
    Asset<Sound> Sounds;
    int LifeTimeItem = 5; // seconds

    void OnStart() override {
        if (!Item)
            return;
        // The draw may come out as 0; the pack then goes without leaving a thing.
        if (RandomNum)
            Number = Random::Int(0, Number);
        const Vec3 place = object->transform.Position();
        if (!Sounds.name.empty())
            PlaySoundAt(Sounds.name, place, AudioSettings::GetCurrentSoundVolume());
        for (int i = 0; i < Number; ++i)
            Scatter(place + kUp);
        Destroy(object);
    }
    DESCRIBE(ItemsDroperPack, (Component), Item, Number, RandomNum, Force, Sounds, LifeTimeItem)

private:
    void Scatter(Vec3 place) const {
        const auto turn = [] { return Random::Float(0, 360); };
        const float x = turn(), y = turn(), z = turn();
        Object& copy = Instantiate(*Item, place, FromEuler({x, y, z}));
        if (auto* body = copy.Get<Body>()) {
            const int most = static_cast<int>(Force);
            // Separate variables fix the order of the draws, which the arguments of one call would
            // not. With Force 50 the push stays within 50 sideways and along, and between 0 and 50
            // upwards.
            const int right = Random::Int(-most, most), up = Random::Int(0, most),
                      ahead = Random::Int(-most, most);
            body->AddImpulse(Vec3(right, up, ahead));
            body->AddTorque((kUp - object->transform.Forward()) *
                            static_cast<float>(Random::Int(-most, most)));
        }
        // Holds for a copy without a Body too, which gets no push or spin.
        Destroy(&copy, static_cast<float>(LifeTimeItem));
    }
};
REGISTER_COMPONENT(ItemsDroperPack)

} // namespace game::rpg
