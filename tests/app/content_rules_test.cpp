// What a newcomer forgets is named by the check of content.
#include "inventory/box_trigger.hpp"
#include "runtime/content_faults.hpp"
#include "runtime/storage/files.hpp"

#include <gtest/gtest.h>

using namespace rt;

// Each test writes small JSON files with deliberate mistakes into a folder under the data
// directory, mounts that folder as content and lets FaultsIn report on the named paths. The folder
// is unmounted before anything is compared, so a failed expectation can't leave it mounted. The
// first test compares the whole report, so wording, order and silence about sound objects all
// count. The second looks for fragments in any order and then counts the lines, which catches a
// fault too many.
TEST(ContentRules, SayWhatAPlaceOrCreatureLacks) {
    const std::string folder = Files::DataDirectory() + "/mistakes";
    // The template Harmless picks this controller by name. Its Claw plays zombie_idle, a clip
    // without the event Hit, so the fault is reported at the template's Animator and not at this
    // file.
    Files::Write(folder + "/controllers/harmless.json",
                 R"({"like": "zombie", "clips": {"Claw": "zombie_idle"}})");
    Files::Write(folder + "/templates/Enemy/Harmless.json", R"({"template": "Enemy/Zombie_new", "set": {
        ":EnemyCharacterController.LocalizationNameKey": "Nemo", ":Animator.controller": "harmless"}})");
    Files::Write(folder + "/templates/Enemy/Slammer.json", R"({"template": "Enemy/Zombie_heavy",
        "components": {"SlamAttack": {"SlamMaxDistance": 5}}})");
    // Some objects are here for contrast. A and B share loot_1, and B, the later one, is blamed.
    // Gate holds door_1 and stays silent, but makes door_2 the free name that is offered to Door.
    // Tent town earns two faults: one for its own name, one for the misspelt key.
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
    // An amount of 5 in content can't be kept, since one of each is left there; the report points
    // to BoxInit for amounts.
    Files::Write(folder + "/templates/Loot/Odd.json", R"({"template": "Loot/Chest", "set": {
        ":BoxTrigger.content": [{"item": "Resources_Wire", "amount": 5}]}})");
    ASSERT_TRUE(Content::Mount(folder));
    const std::string all = FaultsIn({"templates/Enemy/Harmless.json", "templates/Enemy/Slammer.json",
                                      "templates/Loot/Odd.json", "scenes/Trap.json"});
    Content::Unmount(folder);
    EXPECT_EQ(
        all, "templates/Enemy/Harmless.json: Harmless:Animator: Claw: the clip zombie_idle has no event Hit\n"
             "templates/Enemy/Harmless.json: Harmless:EnemyCharacterController: "
             "no text for NPCs/Nemo in content/text\n"
             "templates/Enemy/Slammer.json: Slammer:SlamAttack: SlamMaxDistance: begun 5 m away, it reaches "
             "only 1.7 m\n"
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

TEST(ContentRules, NameMistakesInTablesCrowdsAndSounds) {
    const std::string folder = Files::DataDirectory() + "/misspelt";
    // Three mistakes: an unknown item, a smallest stack of 3 above a largest of 1, and a field
    // that the table doesn't have.
    Files::Write(folder + "/loot/odd.json", R"({"ItemIds": [
        {"item": "Food_Watre"}, {"item": "Food_Water", "minStackSize": 3, "maxStackSize": 1}], "boxes": 2})");
    Files::Write(folder + "/quests/daily.json",
                 R"({"kinds": [{"items": [{"item": "Food_Water", "where": "puddles"}]}]})");
    // The one location has index 0, so ground 1 of the first raider row points behind the last.
    Files::Write(folder + "/quests/errands.json", R"({"locations": [{"scene": "Nowhere"}], "raiders": [
        {"grounds": [1]}]})");
    Files::Write(folder + "/templates/Traps/Odd.json", R"({"components": {
        "LocationController": {"spawnSettingsDifficultyArray": [{"spawnSettingsArray": [
            {"Type": "Enemy", "path": "Zombie_odd"},
            {"Type": "Enemy", "path": "Zombie_new", "enemyCountMin": 3, "enemyCountMax": 2}]}]},
        "LocationDangerAndLootToPopup": {"DangerLevel": 9},
        "SoundOnClick": {"pathClip": "clack"}}})");
    ASSERT_TRUE(Content::Mount(folder));
    const std::string all = FaultsIn({"loot/", "quests/", "templates/Traps/Odd.json"});
    Content::Unmount(folder);
    // Two fragments stop before the end of their line: the unknown item and the missing text for
    // puddles. What follows there isn't tested.
    for (const char* fault :
         {"loot/odd.json: ItemIds[0].item: \"Food_Watre\" is none of the ",
          "loot/odd.json: ItemIds[1]: minStackSize is above maxStackSize\n",
          "loot/odd.json: boxes: no such field\n",
          "quests/daily.json: kinds[0].items[0]: where: no text for Quest_popup/DailyWhere_puddles",
          "quests/errands.json: locations[0]: leads to no scene: Nowhere\n",
          "quests/errands.json: raiders: row 0 names a place or thing behind the last\n",
          "spawnSettingsArray[0]: no template Enemy\\Zombie_odd\n",
          "spawnSettingsArray[1]: enemyCountMin is above enemyCountMax\n",
          "Odd:LocationDangerAndLootToPopup: dangers go up to 4, finds up to 3\n",
          "Odd:SoundOnClick.pathClip: no content named clack\n"})
        EXPECT_NE(all.find(fault), all.npos) << fault;
    // Three lines from loot, three from quests and four from the trap make 10. Files that the two
    // folder names also match must therefore report nothing.
    EXPECT_EQ(std::ranges::count(all, '\n'), 10) << all;
}
