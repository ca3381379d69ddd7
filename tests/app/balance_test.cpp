// The curve of docs/balance.md, fought through as a player would.
#include "app/places.hpp"
#include "core/device.hpp"
#include "core/player_state.hpp"
#include "core/the_hero.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "hero/hero_orders.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/household.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/content.hpp"

using namespace game;

namespace {

struct Outcome {
    float seconds = 0, lost = 0; // until the infected lies there; health
    float mended = 0;            // by one bandage afterwards
};

// Toe to toe in the yard at home, striking without a pause. Without a weapon: bare hands.
Outcome Fight(const char* enemy, ItemName weapon, int seed, std::vector<ItemName> worn = {}) {
    QuietDevice device;
    rt::World world;
    UseSceneFiles(world);
    rt::Random::Seed(static_cast<std::uint64_t>(seed));
    InventoryItemBase::ForgetUses(); // of the fight before
    app::StartIn("Level01");
    const auto play = [&](float seconds) {
        for (float t = 0; t < seconds; t += 1.0f / 30)
            world.Frame(1.0f / 30);
    };
    play(1);
    if (weapon != kNoItem) {
        const ItemPtr item = ItemManager::database().Create(weapon);
        InventoryManager::AddItem(item);
        item->Use();
    }
    for (ItemName one : worn) {
        const ItemPtr item = ItemManager::database().Create(one);
        InventoryManager::AddItem(item);
        item->Use();
    }
    play(0.5f);
    rt::Object& hero = *TheHero::object;
    const rt::Vec3 here = hero.transform.Position();
    auto& other = *Instantiate(*rt::LoadTemplate(enemy), here + rt::Vec3(0, 0, -3), rt::FromYaw(0))
                       .Get<EnemyCharacterController>();
    other.object->Get<EnemyMovementController>()->HasTakenDamage = true;
    Outcome outcome;
    const float before = PlayerState::Instance->HP;
    auto* orders = hero.Get<HeroOrders>();
    while (!other.IsDead() && !orders->IsDead() && outcome.seconds < 30) {
        if (glm::distance(other.object->transform.Position(), hero.transform.Position()) < 1.5f)
            orders->Attack(true, true);
        play(1.0f / 30);
        outcome.seconds += 1.0f / 30;
    }
    outcome.lost = before - PlayerState::Instance->HP;
    PlayerState::Instance->SaveHP(40, true);
    const ItemPtr bandage = ItemManager::database().Create(ItemName::Heal_Bandage);
    InventoryManager::AddItem(bandage);
    bandage->Use();
    outcome.mended = PlayerState::Instance->HP - 40;
    return outcome;
}

} // namespace

TEST(Balance, BetterWeaponsKillSoonerAndABandageMendsAFight) {
    struct {
        ItemName weapon;
        Outcome sum;
    } steps[] = {{kNoItem, {}},
                 {ItemName::Weapons_StoneAxe, {}},
                 {ItemName::Weapons_Club, {}},
                 {ItemName::Weapons_Axe, {}}};
    constexpr int fights = 3;
    for (auto& step : steps)
        for (int seed = 1; seed <= fights; ++seed) {
            const Outcome one = Fight("Enemy/Zombie_new", step.weapon, seed);
            step.sum.seconds += one.seconds;
            step.sum.lost += one.lost;
            step.sum.mended = one.mended;
        }
    for (std::size_t i = 1; i < std::size(steps); ++i) {
        EXPECT_LT(steps[i].sum.seconds, steps[i - 1].sum.seconds * 0.9f) << i;
        EXPECT_LE(steps[i].sum.lost, steps[i - 1].sum.lost) << i;
    }
    const float bandage = steps[0].sum.mended;
    EXPECT_GT(steps[0].sum.lost / fights, bandage); // bare hands cost more than they bring
    EXPECT_LT(steps[1].sum.lost / fights, bandage);
}

TEST(Balance, LateCreaturesWantLateGear) {
    using enum ItemName;
    const std::vector<ItemName> jacket{Clothes_Jacket, Clothes_PantsWithPockets, Clothes_WorkingBoots,
                                       Clothes_BaseballCap};
    const std::vector<ItemName> kevlar{Clothes_KevlarBodyArmor, Clothes_KevlarPants, Clothes_KevlarBoots,
                                       Clothes_KevlarHelmet};
    const struct {
        const char* creature;
        ItemName weapon;
        const std::vector<ItemName>& worn;
        bool survives;
    } fights[] = {{"Enemy/Сharacter_mutant_new", Weapons_Machete, jacket, true},
                  {"Enemy/Big_Mostr_new", Weapons_Machete, jacket, false},
                  {"Enemy/Big_Mostr_new", Weapons_Katana, kevlar, true},
                  {"Enemy/Palach_new", Weapons_Katana, kevlar, false},
                  {"Enemy/Palach_new", Weapons_Shotgun, kevlar, true}};
    for (const auto& one : fights) {
        const Outcome outcome = Fight(one.creature, one.weapon, 1, one.worn);
        EXPECT_EQ(outcome.lost < 90, one.survives)
            << one.creature << " " << rt::EnumName(one.weapon) << " " << outcome.lost;
    }
}

// The last step of the story wants five brains. No one should have to hunt the same creature for days.
TEST(Balance, TheWayThroughTheBunkersYieldsTheLastMedicine) {
    QuietDevice device;
    std::uint32_t brains = 0, nitrogen = 0;
    for (const char* scene : {"Level03", "bunker_01", "bunker_01_floor1", "CKS_floor1", "bunker_03_floor1"}) {
        rt::World world;
        UseSceneFiles(world);
        app::StartIn(scene);
        world.Frame(0.1f);
        for (const BoxTrigger* box : rt::FindAll<BoxTrigger>(true))
            for (const ItemInit& one : box->content) {
                brains += one.item == ItemName::Resources_BrainsOfZombies ? one.amount : 0;
                nitrogen += one.item == ItemName::Trash_CapacityWithLiquidNitrogen ? one.amount : 0;
            }
    }
    EXPECT_GE(brains, 5u);
    EXPECT_GE(nitrogen, 1u);
}
