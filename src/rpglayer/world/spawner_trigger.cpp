/*
 * Waits for a player in its trigger, then makes SpawnNum copies of ObjectSpawn at random
 * whole-number offsets and gives them a lifetime if Duration is above 0.
 */
#include "rpglayer/slots/player_manager_db.hpp"
#include "rpglayer/slots/player_save.hpp"
#include "runtime/math/random.hpp"
#include "runtime/physics/physics.hpp"

namespace game::rpg {
using namespace rt;

// Copies an object around itself when a player comes by.
class SpawnerTrigger : public Component {
public:
    Ref<Object> ObjectSpawn;
    bool DestroyAfterActive = true;
    float Duration = 3; // seconds that the copies last; 0: for ever
    int radius = 1, SpawnNum = 1;

    void OnTriggerEnter(Collider& other) override;
    DESCRIBE(SpawnerTrigger, (Component), ObjectSpawn, DestroyAfterActive, Duration, radius, SpawnNum)
};
REGISTER_COMPONENT(SpawnerTrigger)

void SpawnerTrigger::OnTriggerEnter(Collider& other) {
    if (!other.object->Get<PlayerManagerDB>() && !other.object->Get<PlayerSave>())
        return;
    // The object is still read in the loop below, which relies on Destroy not freeing it at once.
    // When this is off, every entry of a player spawns another batch.
    if (DestroyAfterActive)
        Destroy(object);
    for (int i = 0; i < SpawnNum && ObjectSpawn; ++i) {
        const Vec3 own = object->transform.Position();
        const int x = Random::Int(-radius, radius), z = Random::Int(-radius, radius);
        Object& made = Instantiate(*ObjectSpawn, own + Vec3(x, own.y, z), object->transform.Rotation());
        if (Duration > 0)
            Destroy(&made, Duration);
    }
}

} // namespace game::rpg
