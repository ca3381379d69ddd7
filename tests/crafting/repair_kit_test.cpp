// Worn things, and the learned recipes that can be given back.
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "core/skills_state.hpp"
#include "crafting/learning.hpp"
#include "crafting/repair_kit.hpp"
#include "inventory/household.hpp"
#include "items/inventory_manager.hpp"

using namespace game;
using enum ItemName;

namespace {

struct Kits : Household, testing::Test {
    // Hands back the very pointer that went into the inventory, so that a test can wear the thing
    // down and read it again later.
    ItemPtr Have(ItemName item, std::uint32_t amount = 1) {
        const ItemPtr given = Some(item, amount);
        EXPECT_TRUE(InventoryManager::AddItem(given));
        return given;
    }
};

// One row of the table below: the state before, whether a repair is allowed, and the state after.
struct Wear {
    int percent, repairs; // of its life gone, and taken by repairs
    bool can;
    int percentAfter;
};

} // namespace

// Durability counts upwards as the thing wears. A repair adds 10 to what repairs have taken and
// sets the wear to that sum: 60 becomes 10, the next time 20. It is refused if the thing would be
// no better off, as at 5, or if the sum would reach 100, as after 90.
TEST_F(Kits, EachRepairGivesLessThanTheOneBefore) {
    // Five kits for three repairs, so that no refusal comes from running out.
    const ItemPtr kit = Have(Resources_WeaponRepairKit, 5), bat = Have(Weapons_Bat);
    const int most = bat->MaxDurability();
    for (const Wear& wear : {Wear{60, 0, true, 10}, Wear{60, 10, true, 20}, Wear{5, 0, false, 5},
                             Wear{99, 90, false, 99}, Wear{99, 80, true, 90}}) {
        const std::uint32_t kits = kit->currentStackSize;
        bat->durability = most * wear.percent / 100;
        bat->repair = wear.repairs;
        EXPECT_EQ(RepairKit::Repair(bat, kit), wear.can) << wear.percent << " " << wear.repairs;
        // One point of tolerance, because the wear was set by whole division above.
        EXPECT_NEAR(bat->durability, most * wear.percentAfter / 100.f, 1);
        EXPECT_EQ(bat->repair, wear.repairs + (wear.can ? 10 : 0));
        EXPECT_EQ(kit->currentStackSize, kits - (wear.can ? 1 : 0));
    }
}

TEST_F(Kits, TheLastKitGoesAndTheRepairIsKept) {
    const ItemPtr kit = Have(Resources_ArmorRepairKit), hat = Have(Clothes_KevlarHelmet);
    // Bat and bag are there to be left out of the candidates for an armour kit.
    Have(Weapons_Bat);
    Have(Clothes_BagNormal);
    hat->Use(); // onto his head
    hat->durability = hat->MaxDurability() - 1;
    EXPECT_EQ(RepairKit::Candidates(*kit), ItemList{hat});
    EXPECT_TRUE(RepairKit::Repair(hat, kit));
    // Worn down again, so that the refusal can only be due to the missing kit.
    hat->durability = hat->MaxDurability() - 1;
    EXPECT_FALSE(RepairKit::Repair(hat, kit)) << "it is used up";
    Restart();
    EXPECT_EQ(InventoryManager::GetItemCount(Resources_ArmorRepairKit), 0u);
    EXPECT_EQ(InventoryManager::GetCurrentEquippableItem(EquipmentName::Head)->repair, 10);
}

// The price is 5: with 4 gold it is refused, and 12 leave 7. The points spent, 2 and 3, come back
// as 5.
TEST_F(Kits, PointsComeBackForGold) {
    PlayerState::Instance->SaveGold(12);
    EXPECT_FALSE(ResetLearned()) << "nothing is learned, so nothing is paid";
    SkillsState::Instance->AddBlueprintPoints(3, 2);
    SkillsState::Instance->AddBlueprintPoints(20, 3);
    const int before = PlayerState::Instance->points;
    PlayerState::Instance->SaveGold(4);
    EXPECT_FALSE(ResetLearned());
    PlayerState::Instance->SaveGold(12);
    EXPECT_TRUE(ResetLearned());
    Restart();
    EXPECT_EQ(PlayerState::Instance->gold, 7);
    EXPECT_EQ(PlayerState::Instance->points, before + 5);
    EXPECT_FALSE(SkillsState::Instance->HasBlueprintPoints(3));
}
