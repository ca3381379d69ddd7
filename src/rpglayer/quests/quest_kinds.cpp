/*
 * Two kinds of quest, one counting messages about kills and one counting potions in the player's
 * bag, and the lookup from a stored name to such a kind. UpdateQuest first settles whether the
 * quest is done and then writes the progress line from that. Kills exist only as a counter and are
 * therefore saved and loaded; potions are counted anew from the bag and need no storage. A further
 * kind can be loaded only once it is in the list in QuestKind.
 */
#include "core/player_prefs_extend.hpp"
#include "rpglayer/character/character_status.hpp"
#include "rpglayer/items/character_inventory.hpp"
#include "rpglayer/quests/quest_base.hpp"
#include "rpglayer/screens/captions.hpp"

namespace game::rpg {
using namespace rt;

class TestQuest1 : public QuestBase {
public:
    int killzombienum = 0;

    void Checking() override { IsSuccess = killzombienum > 9; }
    void Info() override {
        QuestName = Caption("Kill the Zombies");
        Description = Caption("Kill 10 zombies and get $100 and 300 EXP");
        FinishText = Caption("Well Done!! get your $100 and 300 EXP");
    }
    // The comparison adds 1 for exactly this message and 0 for another.
    void ActioneMessage(const std::string& message) override { killzombienum += message == "zombie1killed"; }
    // Does not test IsSuccess itself; QuestCompleteCheck does so before calling. Money and
    // experience are paid separately, so a missing component costs only its own part.
    void Rewarded() override {
        if (!Player)
            return;
        if (auto* inventory = Player->object->Get<CharacterInventory>())
            inventory->Money += 100;
        if (auto* status = Player->object->Get<CharacterStatus>())
            status->ApplayEXP(300);
    }
    void UpdateQuest() override {
        Checking();
        QuestDisplay = QuestName + (IsSuccess ? Caption(" Success") : fmt::format(" ({}/10)", killzombienum));
    }
    void SaveQuest(const std::string& name) override {
        PlayerPrefsExtend::SetInt("Quest1" + name, killzombienum);
    }
    void LoadQuest(const std::string& name) override {
        // Must build the same key as SaveQuest. The stored count is held between 0 and 1,000,000.
        killzombienum = PlayerPrefsExtend::GetIntWithin("Quest1" + name, 0, 0, 1'000'000);
    }
    void Initialize(PlayerManagerDB& player) override {
        QuestBase::Initialize(player);
        Info();
        killzombienum = 0;
        IsSuccess = false;
    }
    DESCRIBE(TestQuest1, (QuestBase))
};
REGISTER_COMPONENT(TestQuest1)

class TestQuest2 : public QuestBase {
public:
    int itemNum = 0;

    void Checking() override {
        if (!Player)
            return;
        if (const auto* inventory = Player->object->Get<CharacterInventory>())
            itemNum = inventory->GetItemNum(ItemManager::Potion);
        // Follows the bag both ways: 5 potions make it done, and using one up before the reward
        // makes it undone again.
        IsSuccess = itemNum > 4;
    }
    void Info() override {
        QuestName = Caption("Collect Potion");
        Description = Caption("Collected 5 potion and get $300");
        FinishText = Caption("Well Done!! get your reward $300");
    }
    void Rewarded() override {
        auto* inventory = Player && IsSuccess ? Player->object->Get<CharacterInventory>() : nullptr;
        if (!inventory)
            return;
        inventory->Money += 300;
        // The potions are handed over in exchange for the money.
        inventory->RemoveItem(ItemManager::Potion, 5);
    }
    void UpdateQuest() override {
        Checking();
        QuestDisplay = QuestName + (IsSuccess ? Caption(" Success") : fmt::format(" ({}/5)", itemNum));
    }
    void Initialize(PlayerManagerDB& player) override {
        QuestBase::Initialize(player);
        Info();
        itemNum = 0;
        IsSuccess = false;
    }
    DESCRIBE(TestQuest2, (QuestBase))
};
REGISTER_COMPONENT(TestQuest2)

const ComponentType* QuestKind(std::string_view name) {
    // Compares with the same record name that SaveQuests writes, so renaming a kind makes stored
    // quests of it unknown.
    for (const ComponentType* kind : {&TypeOf<TestQuest1>(), &TypeOf<TestQuest2>()})
        if (name == kind->record.name)
            return kind;
    return nullptr;
}

} // namespace game::rpg
