#pragma once

#include "core/difficulty_type.hpp"
#include "runtime/scene/object.hpp"

namespace game {

class BaseCharacterController;

// Who comes, and when.
struct BotPrefab {
    DifficultyType difficulty = DifficultyType::Medium;
    rt::Ref<rt::Object> prefab;
    int levelMin = 0, levelMax = 0; // of the player, both included
    float spawnDelay = 60;          // seconds
    DESCRIBE(BotPrefab, (), difficulty, prefab, levelMin, levelMax, spawnDelay)
};

// Once a visit a lone armed survivor may come by, from as far off as there is room; the hero hears him in
// time. Not soon after one has killed the hero, in the deadliest places not soon after the last one died, and
// never where the hero has left nobody alive.
class BotSpawn : public rt::Component {
public:
    std::vector<BotPrefab> BotPrefabsArray; // the last one that fits counts
    float probabilitySpawn = 1;
    bool spawned = false; // decided for this visit

    void Spawn(int index);
    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(BotSpawn, (rt::Component), BotPrefabsArray, probabilitySpawn)

private:
    bool Blocked() const;
    void OnDeathBot();
    void Expect(BaseCharacterController& bot); // the hero hears of him; his death is noted

    int indexBot = -1; // none fits
    float timer = 0;   // seconds
    DifficultyType difficulty = DifficultyType::Medium;
};

} // namespace game
