/*
 * Spawns enemies at intervals around an object, and lets DisableSpawner switch such objects off.
 * OnStart() starts the clock and draws the first candidate; OnUpdate() makes a copy of it once
 * time and number allow, then draws the next.
 */
#include "rpglayer/enemies/disable_spawner.hpp"
#include "runtime/math/random.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

// Brings one enemy after the other, as long as there are fewer than it may keep up.
class EnemySpawner : public Component {
public:
    bool Enabled = true;
    std::vector<Ref<Object>> Objectman;
    float timeSpawn = 3; // seconds
    int enemyCount = 10; // alive at once, of the same tag
    int radius = 0;      // metres around
    std::string Type = "Enemy";

    void OnStart() override {
        timetemp = Time().now;
        Choose();
    }
    void OnUpdate() override {
        const Object* next = indexSpawn < Objectman.size() ? Objectman[indexSpawn].Get() : nullptr;
        // The candidate is drawn ahead so that its tag is known here. Whatever carries the tag
        // counts, whoever brought it, so spawners with the same tag share the limit.
        if (!Enabled || !next || static_cast<int>(FindTagged(next->Tag()).size()) >= enemyCount ||
            Time().now <= timetemp + static_cast<double>(timeSpawn))
            return;
        // The clock restarts only at a spawn. If the limit held it back for longer than timeSpawn,
        // the next enemy comes as soon as there is room.
        timetemp = Time().now;
        const int x = Random::Int(-radius, radius), z = Random::Int(-radius, radius);
        Instantiate(*next, object->transform.Position() + Vec3(x, 0, z), FromYaw(0));
        Choose();
    }
    DESCRIBE(EnemySpawner, (Component), Enabled, Objectman, timeSpawn, enemyCount, radius, Type)

private:
    void Choose() {
        indexSpawn = static_cast<std::size_t>(Random::Int(0, static_cast<int>(Objectman.size())));
    }

    double timetemp = 0;
    std::size_t indexSpawn = 0;
};
REGISTER_COMPONENT(EnemySpawner)
REGISTER_COMPONENT(DisableSpawner)

void DisableSpawner::ActiveEnemySpawner(bool eneble) {
    for (const auto* spawner : FindAll<EnemySpawner>())
        spawner->object->SetActive(eneble);
}

} // namespace game::rpg
