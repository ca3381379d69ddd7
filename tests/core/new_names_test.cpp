/*
 * Checks how the names in names.json join an enumeration: first a small file written for the test
 * against two known names, then the game's own file against the real enumerations.
 */
#include "core/new_names.hpp"

#include "core/item_name.hpp"
#include "core/location_name.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/json_tree.hpp"

#include <gtest/gtest.h>

using namespace game;

// Food_Water has 1, so 2 is the next free number. Rake 2 and Hoe 3 follow it, Fish asks for the 3
// that Hoe has, Ham's number is a string, and Egg 4 fits. Meat is known already and keeps its 0.
TEST(NewNames, FollowThoseOfTheCodeWithTheNextNumbers) {
    const std::string folder = rt::Files::DataDirectory() + "/names";
    rt::Files::Write(folder + "/names.json", R"({"ItemName": {
        "Weapons_Rake": 2, "Weapons_Hoe": 3, "Food_Meat": 4, "Food_Fish": 3, "Food_Ham": "4", "Food_Egg": 4}})");
    ASSERT_TRUE(rt::Content::Mount(folder));
    const auto names = WithNewNames("ItemName", {{"Food_Meat", 0}, {"Food_Water", 1}});
    // The next test has to read the game's own names.json again.
    rt::Content::Unmount(folder);
    std::string all;
    for (const auto& name : names)
        all += name.text + (" " + std::to_string(name.value) + ", ");
    EXPECT_EQ(all, "Food_Meat 0, Food_Water 1, Weapons_Rake 2, Weapons_Hoe 3, Food_Egg 4, ");
}

TEST(NewNames, OfTheGameHaveTheNextNumbers) {
    const rt::Json file = rt::ParseJson(*rt::Content::Read("names.json"));
    const auto look = [&](const char* enumeration, std::span<const rt::Kind::Name> known) {
        for (const auto& [name, number] : file.at(enumeration).items())
            EXPECT_EQ(rt::ValueOfName(known, name, false), number.get<long long>())
                << "content/names.json: " << name
                << " is there already, or has not the next free number; the last is " << known.back().value;
    };
    look("ItemName", rt::NamesOf<ItemName>());
    look("LocationName", rt::NamesOf<LocationName>());
}
