// Everything in the game can be come by and is good for something.
#include "items/crafting_blueprint.hpp"
#include "items/item_database.hpp"
#include "items/item_names.hpp"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

using namespace game;
using enum ItemName;

namespace {

// What trees, rocks, plants, creatures and boxes give, as content names it.
std::set<ItemName> Found() {
    std::set<ItemName> found{Resources_EmptyBottle}; // left when the water is drunk
    const std::regex gives(R"rx((?:LootItem|pickupItem|pickupSeeds|item)": "(\w+)")rx");
    for (const char* folder : {"loot", "templates", "scenes"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(
                 std::string(PROJECT_DIRECTORY "/content/") + folder)) {
            if (!file.is_regular_file())
                continue;
            std::ifstream stream(file.path());
            const std::string text(std::istreambuf_iterator<char>(stream), {});
            for (std::sregex_iterator match(text.begin(), text.end(), gives), end; match != end; ++match)
                if (const auto item = rt::EnumFrom<ItemName>((*match)[1].str()))
                    found.insert(*item);
        }
    return found;
}

} // namespace

TEST(Items, CanAllBeComeBy) {
    std::set<ItemName> have = Found();
    for (std::size_t before = 0; before != have.size();) {
        before = have.size();
        for (const CraftingCategory& category : ItemManager::database().craftingCategories)
            for (const CraftingBlueprint& blueprint : category.blueprints)
                if (std::ranges::all_of(blueprint.requiredItems,
                                        [&](const ItemAmountRow& row) { return have.contains(row.item); }))
                    for (const ItemAmountRow& made : blueprint.resultItems)
                        have.insert(made.item);
    }
    const std::set<ItemName> bought{Money_Gold, Resources_XpBoosters};
    // Two letters of these two names are not Latin, which \w does not know.
    const std::set<std::string> spelled{"Resources_Deficientсhip", "Resources_Сigars"};
    for (const auto& name : rt::NamesOf<ItemName>()) {
        const auto item = static_cast<ItemName>(name.value);
        EXPECT_TRUE(have.contains(item) || bought.contains(item) || spelled.contains(name.text)) << name.text;
    }
}

// No material leads nowhere.
TEST(Items, AreGoodForSomething) {
    std::set<ItemName> used{// tools for locked places, repairs, vehicles, and what is opened or traded
                            Resources_AngleGrinder, Resources_GasCutting, Resources_WeaponRepairKit,
                            Resources_ArmorRepairKit, Resources_BottleWithGasoline, Resources_WeaponsBox,
                            Resources_WeaponsBox2, Resources_XpBoosters, Resources_FlashDrive,
                            Resources_GoldBar,
                            // wait for raids and for the painting of motorcycles
                            Resources_Trotyl};
    for (const CraftingCategory& category : ItemManager::database().craftingCategories)
        for (const CraftingBlueprint& blueprint : category.blueprints)
            for (const ItemAmountRow& row : blueprint.requiredItems)
                used.insert(row.item);
    for (const ItemDefinition& item : ItemManager::database().items) {
        const auto name = static_cast<ItemName>(item.ID);
        const std::string category = item.category->name;
        EXPECT_TRUE((category != "Resources" && category != "Trash") || used.contains(name)) << item.name;
    }
}
