// What a newcomer forgets is named by the check of content.
#include "inventory/box_trigger.hpp"
#include "runtime/content_faults.hpp"
#include "runtime/storage/files.hpp"

#include <gtest/gtest.h>

using namespace rt;

TEST(ContentRules, SayWhatAPlaceOrCreatureLacks) {
    const std::string folder = Files::DataDirectory() + "/mistakes";
    Files::Write(folder + "/controllers/harmless.json",
                 R"({"like": "zombie", "clips": {"Claw": "zombie_idle"}})");
    Files::Write(folder + "/templates/Enemy/Harmless.json", R"({"template": "Enemy/Zombie_new", "set": {
        ":EnemyCharacterController.LocalizationNameKey": "Nemo", ":Animator.controller": "harmless"}})");
    Files::Write(folder + "/scenes/Trap.json",
                 R"({"objects": [{"name": "Way", "template": "Locations/Exit", "set": {
        ":LocationExit.SceneNameTo": "Nowhere", "Name/Text:LocalisedText.term": "Places/Nowhere"}},
        {"name": "A", "template": "Loot/Crate", "set": {":BoxTrigger._uniqueName": "loot_1"}},
        {"name": "B", "template": "Loot/Crate", "set": {":BoxTrigger._uniqueName": "loot_1"}},
        {"name": "Bob", "template": "Enemy/Zombie_new"},
        {"name": "Button", "components": {"HardandSceneNameOnBtn": {"nameLocation": "Nowhere"}}},
        {"name": "Gate", "components": {"DoorObject": {"_uniqueName": "door_1"}}},
        {"name": "Door", "components": {"DoorObject": {}}},
        {"name": "Tent town", "template": "Map/Place/TentTown",
         "set": {":LocationReloader.KeyDeletedName": ["LocationSaveTentTwon"]}}]})");
    Files::Write(folder + "/templates/Loot/Odd.json", R"({"template": "Loot/Chest", "set": {
        ":BoxTrigger.content": [{"item": "Resources_Wire", "amount": 5}]}})");
    ASSERT_TRUE(Content::Mount(folder));
    const std::string all =
        FaultsIn({"templates/Enemy/Harmless.json", "templates/Loot/Odd.json", "scenes/Trap.json"});
    Content::Unmount(folder);
    EXPECT_EQ(
        all, "templates/Enemy/Harmless.json: Harmless:Animator: Claw: the clip zombie_idle has no event Hit\n"
             "templates/Enemy/Harmless.json: Harmless:EnemyCharacterController: "
             "no text for NPCs/Nemo in content/text\n"
             "templates/Loot/Odd.json: Odd:BoxTrigger: content: one of each is left beside drawn loot; "
             "a BoxInit keeps the amounts\n"
             "scenes/Trap.json: Way:LocationExit: leads to no scene: Nowhere\n"
             "scenes/Trap.json: Way/Name/Text:LocalisedText: no text for Places/Nowhere in content/text\n"
             "scenes/Trap.json: B:BoxTrigger: A has the name loot_1 already\n"
             "scenes/Trap.json: Bob:EnemyCharacterController: isn't kept: its name has to be that of a "
             "template, and there is no Enemy/Bob\n"
             "scenes/Trap.json: Button:HardandSceneNameOnBtn: leads to no scene: Nowhere\n"
             "scenes/Trap.json: Door:DoorObject: has no _uniqueName, by which its state is kept; free is "
             "door_2\n"
             "scenes/Trap.json: Tent town:FindWayToLocation: its object has to be named like its nameID, "
             "TentTown\n"
             "scenes/Trap.json: Tent town:LocationReloader: KeyDeletedName: LocationSaveTentTwon isn't "
             "LocationSave and the name of a scene\n");
}
