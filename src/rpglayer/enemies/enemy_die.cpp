/*
 * Decides what the death of an enemy yields. OnDead() of both classes drops one item by chance and
 * adds to the score of the game manager; EnemyDie also reports the kill to the quests.
 */
#include "rpglayer/character/character_die.hpp"
#include "rpglayer/enemies/drop_item.hpp"
#include "rpglayer/quests/player_quest_manager.hpp"
#include "rpglayer/slots/db_game_manager.hpp"

namespace game::rpg {
using namespace rt;

static void Score(int score) {
    // A scene without a game manager is allowed; the points are then simply not counted.
    if (auto* game = FindFirst<DBGameManager>())
        game->Score += score;
}

class EnemyDie : public CharacterDie {
public:
    std::vector<Ref<Object>> ItemDropAfterDead;
    float ItemLifeTime = 5; // seconds
    int score = 1;

    void OnDead() override {
        DropItem(ItemDropAfterDead, *object, ItemLifeTime);
        Score(score);
        // The message is the same for each EnemyDie, whatever its object, so quests cannot tell
        // them apart by it.
        if (auto* quests = FindFirst<PlayerQuestManager>())
            quests->ReadEventMessage("zombie1killed");
    }
    DESCRIBE(EnemyDie, (CharacterDie), ItemDropAfterDead, ItemLifeTime, score)
};
REGISTER_COMPONENT(EnemyDie)

// Counts for no quest.
class EnemyBossDie : public CharacterDie {
public:
    std::vector<Ref<Object>> ItemDropAfterDead;
    int score = 1;

    void OnDead() override {
        DropItem(ItemDropAfterDead, *object, 5);
        Score(score);
    }
    DESCRIBE(EnemyBossDie, (CharacterDie), ItemDropAfterDead, score)
};
REGISTER_COMPONENT(EnemyBossDie)
REGISTER_COMPONENT(HeroDie)
REGISTER_COMPONENT(CharacterDie)

} // namespace game::rpg
