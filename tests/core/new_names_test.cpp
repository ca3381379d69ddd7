#include "core/new_names.hpp"

#include "runtime/storage/files.hpp"

#include <gtest/gtest.h>

using namespace game;

TEST(NewNames, FollowThoseOfTheCodeWithTheNextNumbers) {
    const std::string folder = rt::Files::DataDirectory() + "/names";
    rt::Files::Write(folder + "/names.json", R"({"ItemName": {
        "Weapons_Rake": 2, "Weapons_Hoe": 3, "Food_Meat": 4, "Food_Fish": 3, "Food_Ham": "4", "Food_Egg": 4}})");
    ASSERT_TRUE(rt::Content::Mount(folder));
    const auto names = WithNewNames("ItemName", {{"Food_Meat", 0}, {"Food_Water", 1}});
    rt::Content::Unmount(folder);
    std::string all;
    for (const auto& name : names)
        all += name.text + (" " + std::to_string(name.value) + ", ");
    EXPECT_EQ(all, "Food_Meat 0, Food_Water 1, Weapons_Rake 2, Weapons_Hoe 3, Food_Egg 4, ");
}
