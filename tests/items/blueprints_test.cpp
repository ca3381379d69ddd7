/*
 * Checks the recipes and items of the game's database against what other code relies on. Most
 * tests read the shared database through ItemManager and InventoryManager: recipe numbers must
 * keep their products, fuel must lie in its cell, and buildings must lead to their next level. The
 * last test writes a small recipe file, mounts its folder and loads a database of its own, to see
 * that faulty recipes are reported and left out while a good one stays. It unmounts the folder
 * before it checks the result.
 */
#include "building/placement.hpp"
#include "core/item_names.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/storage/files.hpp"

#include <gtest/gtest.h>

#include <map>

using namespace game;

namespace {

// Returns a reference into the shared database, so the addresses taken from it below stay good
// during a test.
const std::vector<CraftingCategory>& Categories() {
    return ItemManager::database().craftingCategories;
}

} // namespace

// Quests, raiders and stored games know recipes by these numbers.
TEST(Blueprints, KeepTheirNumbers) {
    // Gathers the recipes of all categories under their numbers, since a number is looked up
    // without knowing its category.
    std::map<int, const CraftingBlueprint*> all;
    for (const CraftingCategory& category : Categories())
        for (const CraftingBlueprint& blueprint : category.blueprints)
            all[blueprint._ID] = &blueprint;
    const std::map<int, ItemName> made{{3, ItemName::Weapons_StoneAxe},
                                       {20, ItemName::Weapons_StonePickaxe},
                                       {43, ItemName::Clothes_BagNormal},
                                       {7, ItemName::Furniture_Bonfire},
                                       {8, ItemName::Furniture_Box},
                                       {9, ItemName::Furniture_CarpentryTable},
                                       {18, ItemName::Furniture_MeltingPlant},
                                       {29, ItemName::Furniture_Radio},
                                       {173, ItemName::Heal_Bandage},
                                       {234, ItemName::Resources_AngleGrinder},
                                       {235, ItemName::Resources_GasCutting},
                                       {236, ItemName::Furniture_Safe},
                                       {169, ItemName::FurnitureCompleted_RadioCompleted},
                                       {250, ItemName::Resources_Charcoal},
                                       {370, ItemName::Weapons_BlasterGun}};
    for (const auto& [id, item] : made) {
        // Has to stop the test here: `all[id]` on a missing number would insert a null pointer,
        // and the next line would follow it.
        ASSERT_TRUE(all.contains(id)) << id;
        EXPECT_EQ(all[id]->resultItems.at(0).item, item) << id;
    }
    // These numbers may be missing, but a recipe that has one must ask for something. `contains`
    // comes first so that the lookup adds no empty entry.
    for (const int repair : {143, 144, 145, 193, 194, 215, 216, 237, 239, 253, 266, 272, 273, 274})
        EXPECT_FALSE(all.contains(repair) && all[repair]->requiredItems.empty()) << repair;
    // A negative number means that the item teaches nothing.
    for (const ItemDefinition& item : ItemManager::database().items)
        EXPECT_TRUE(item.learnsBlueprint < 0 || all.contains(item.learnsBlueprint)) << item.name;
}

TEST(Blueprints, FuelLiesInItsCellWhateverItIs) {
    const CraftingCategory& fire = Categories()[static_cast<std::size_t>(BlueprintCategory::Bonfire)];
    const CraftingBlueprint& steak = fire.blueprints.front();
    // With a single layout the loop would not show that the fuel may vary.
    ASSERT_GT(steak.blueprintLayouts.size(), 1u);
    for (const CraftingBlueprintLayout& layout : steak.blueprintLayouts) {
        const auto& cells = layout.rows.at(0).columns;
        // The first cell holds the meat in every layout; the second may hold any item, as long as
        // it is marked as fuel.
        EXPECT_EQ(cells.at(0).item, ItemName::Food_Meat);
        EXPECT_TRUE(ItemManager::database()[cells.at(1).item].fuel);
    }
    const auto& melting =
        Categories()[static_cast<std::size_t>(BlueprintCategory::ImprovedMeltingPlant)].blueprints;
    // Here the fuel lies in the third cell, and only the first layout of each recipe is looked at.
    for (const CraftingBlueprint& blueprint : melting)
        EXPECT_TRUE(
            ItemManager::database()[blueprint.blueprintLayouts.at(0).rows.at(0).columns.at(2).item].fuel);
}

// A frame finds the machine that it becomes, and every building its next level.
TEST(Blueprints, BuildingsLeadOn) {
    for (const CraftingBlueprint& frame : InventoryManager::GetFurnitureBlueprints()) {
        // Frame and finished machine are matched by `assembledName`, not by number. A blueprint
        // that is not assembled passes without a search.
        EXPECT_TRUE(!frame.isCanAssembled || std::ranges::any_of(InventoryManager::GetMechanismBlueprints(),
                                                                 [&](const CraftingBlueprint& whole) {
                                                                     return whole.assembledName ==
                                                                            frame.assembledName;
                                                                 }))
            << frame.name();
        // Compares addresses: the name must lead back to this very blueprint, not to another one
        // that bears the same name.
        EXPECT_EQ(InventoryManager::GetBuildingBlueprint(frame.name()), &frame);
    }
    // The flag and the lookup must agree both ways: no next level without the flag, and no flag
    // without a next level.
    for (const auto* built :
         {&InventoryManager::GetBuildingBlueprints(), &InventoryManager::GetFurnitureBlueprints(),
          &InventoryManager::GetMechanismBlueprints()})
        for (const CraftingBlueprint& one : *built)
            EXPECT_EQ(one.isCanImproved, GetNextLevelBuildingBleprint(one) != nullptr) << one.name();
}

TEST(Blueprints, ThatNameAnUnknownThingAreLeftOut) {
    const std::string folder = rt::Files::DataDirectory() + "/recipes";
    // The first recipe misspells its product and the second its ingredient; the third is sound and
    // must survive its neighbours.
    rt::Files::Write(folder + "/blueprints/Weapons.json", R"({"blueprints": [
        {"_ID": 9001, "makes": {"Weapons_Raek": 1}, "from": {"Resources_Nails": 8}},
        {"_ID": 9002, "makes": {"Weapons_Club": 1}, "from": {"Resources_PineLgos": 4}},
        {"_ID": 9003, "makes": {"Weapons_Axe": 1}, "from": {"Resources_Nails": 8}}]})");
    ASSERT_TRUE(rt::Content::Mount(folder));
    // A database of its own, so the shared one that the other tests read is not changed.
    ItemDatabase database;
    const std::vector<std::string> faults = database.Load();
    // Comes before the checks, because a failed ASSERT leaves the function and the folder would
    // stay mounted for the tests after it.
    rt::Content::Unmount(folder);
    // The number in brackets is the place in the file's list, counted from 0, not the `_ID`.
    EXPECT_EQ(faults, (std::vector<std::string>{
                          "blueprints/Weapons.json: [0].makes.Weapons_Raek: no item has this name",
                          "blueprints/Weapons.json: [1].from.Resources_PineLgos: no item has this name"}));
    const auto& weapons = database.craftingCategories[static_cast<std::size_t>(BlueprintCategory::Weapons)];
    ASSERT_EQ(weapons.blueprints.size(), 1u);
    EXPECT_EQ(weapons.blueprints[0]._ID, 9003);
}
