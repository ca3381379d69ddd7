// What the building window says, and what taps and keys do in it.
#include "app/building_home.hpp"
#include "app/in_place.hpp"
#include "building/building_assistant.hpp"
#include "building/building_controller.hpp"
#include "building/placement.hpp"
#include "characters/damage_info.hpp"
#include "core/hints.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_state.hpp"
#include "core/the_hero.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hud/exit_game.hpp"
#include "inventory/box_trigger.hpp"
#include "items/inventory_manager.hpp"
#include "locations/container_object.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"
#include "store/store.hpp"

#include <set>

using namespace game;
using rt::Vec2;
using rt::Vec3;

TEST_F(BuildingHome, WhoRunsOutOfLogsReadsWhatIsMissing) {
    Give(ItemName::Resources_PineLogs, 3);
    Press("Hud/Actions/Build");
    const rt::Text& hint = *rt::FindObjectAt("Building/Screen/Window/Hint")->Get<rt::Text>();
    Choose("Building_Floor1");
    Build();
    EXPECT_FALSE(Assistant().preparedBuildingItemGO);
    // One log of the three is left, yet the hint says 2: it names the full price of another floor
    // and not the difference.
    EXPECT_EQ(hint.text, "Built. Another one needs: Pine logs 2");
    Give(ItemName::Resources_PineLogs, 1);
    Choose("Building_Floor1");
    // Two logs cover the floor but not the wall, so this change of choice has to take away the
    // button that confirms.
    Choose("Building_Wall1");
    EXPECT_EQ(hint.text, "Not enough materials: Pine logs 3");
    EXPECT_FALSE(rt::FindObjectAt("Building/Screen/Confirm/Yes")) << "there is nothing to build";
    Give(ItemName::Resources_PineLogs, 3);
    Choose("Building_Wall1");
    Build();
    EXPECT_EQ(hint.text, "Built. Another one needs: Pine logs 3");
    Standing("Building_Floor1")->GetInChildren<BuildingController>(true)->SelectObject(); // below the wall
    // The floor loses only the button that removes it, since the wall needs it underneath; it can
    // still be improved.
    EXPECT_FALSE(rt::FindObjectAt("Building/Screen/ManageBuilding/Remove"));
    EXPECT_TRUE(rt::FindObjectAt("Building/Screen/ManageBuilding/Improve"));
    EXPECT_EQ(hint.text, "Wooden wall stands on it, so it can't be removed");
}

TEST_F(BuildingHome, WhoBuildsSearchesNoLonger) {
    // Looks for a box whose first check is still to come and takes more than a second. A shorter
    // search would be over within the half second played before building begins.
    ContainerObject* searched = nullptr;
    for (ContainerObject* one : rt::FindAll<ContainerObject>())
        if (const auto* box = one->object->Get<BoxTrigger>();
            box && box->firstCheck && one->GetInteractionTime() > 1)
            searched = one;
    ASSERT_TRUE(searched);
    auto& hero = *TheHero::Get<HeroWork>();
    const auto places = hero.PlacesAt(*searched);
    ASSERT_FALSE(places.empty());
    ASSERT_TRUE(TheHero::object->Get<rt::NavAgent>()->Warp(places[0]));
    Play(0.2f);
    hero.Use(*searched);
    Play(0.5f);
    ASSERT_TRUE(searched->Searching());
    Press("Hud/Actions/Build");
    // Longer than the whole search would have taken. Had it gone on behind the building window,
    // the first check would be done by now.
    Play(searched->GetInteractionTime() + 0.5f);
    EXPECT_TRUE(searched->object->Get<BoxTrigger>()->firstCheck) << "its window would lie over this one";
}

TEST_F(BuildingHome, WhatHeReadBeforeHeBuiltIsGoneAfterwards) {
    const auto& banner = *rt::FindObjectAt("Hud/Message")->Get<rt::CanvasGroup>();
    // Cuts the message off once early and once late. It can still be seen after 9.3 seconds, so in
    // the first round it can't have run out by itself within the two seconds or so up to the last
    // check.
    for (const float shown : {1.f, 9.3f}) {
        News::Urgent("I can't get there");
        Play(shown);
        ASSERT_GT(banner.alpha, 0);
        Press("Hud/Actions/Build");
        Play(1);
        Assistant().HideBuildingMode();
        Play(0.1f);
        EXPECT_EQ(banner.alpha, 0);
    }
}

TEST_F(BuildingHome, WhoBuildsReadsOnceThatRaidersCome) {
    Press("Hud/Actions/Build");
    const auto visible = [](const char* panel) {
        return rt::FindObjectAt(panel)->Get<rt::CanvasGroup>()->alpha > 0;
    };
    EXPECT_FALSE(visible("Building/Screen/Window/News"));
    News::Urgent("Raiders are coming!");
    Play(1);
    EXPECT_TRUE(visible("Building/Screen/Window/News"));
    EXPECT_EQ(rt::FindObjectAt("Building/Screen/Window/News/Text")->Get<rt::Text>()->text,
              "Raiders are coming!");
    // The message has its full time in the building window. Closing that window must not begin it
    // anew in the yard.
    Play(10);
    EXPECT_FALSE(visible("Building/Screen/Window/News"));
    Press("Building/Screen/Window/Close");
    Play(1);
    EXPECT_FALSE(visible("Hud/Message")) << "by now it is old";
}

TEST_F(BuildingHome, KeysMoveNobodyOutOfSight) {
    // Holds a key for a second, lets go and waits another, then compares the places. Half a unit
    // or less doesn't count as a walk.
    const auto walks = [this](const char* key) {
        const Vec3 from = TheHero::object->transform.Position();
        rt::Input::FeedKey(key, true);
        Play(1);
        rt::Input::FeedKey(key, false);
        Play(1);
        return glm::distance(from, TheHero::object->transform.Position()) > 0.5f;
    };
    Press("Hud/Actions/Build");
    for (const char* key : {"W", "Z"})
        EXPECT_FALSE(walks(key)) << key;
    Press("Building/Screen/Window/Close");
    Store::Prepare();
    Store::Instance->OpenStore("");
    EXPECT_FALSE(walks("W")) << "behind the store";
    Store::Instance->mainMenuStore->Hide();
    auto& question = *rt::FindObjectAt("Hud/Rules")->Get<rt::Panel>();
    question.Show();
    EXPECT_FALSE(walks("W")) << "behind a pop-up";
    question.Hide();
    // This one gives the others their meaning: the same key moves him as soon as nothing covers
    // the yard, so before he was held back.
    EXPECT_TRUE(walks("W"));
}

TEST_F(BuildingHome, ATapOnAHintOpensWhatItNames) {
    const Vec3 stands = TheHero::object->transform.Position();
    Hints::Ask(Hint::Building);
    Press("Hud/Hints/Building");
    EXPECT_TRUE(Assistant().isBuildingMode);
    Assistant().HideBuildingMode();
    EXPECT_FALSE(rt::FindObjectAt("Hud/Hints/Building")) << "the next tap there is for what lies beneath";
    Hints::Ask(Hint::Attack);
    Press("Hud/Hints/Attack");
    EXPECT_FALSE(rt::FindObjectAt("Hud/Hints/Attack")) << "he has read it";
    // Had a tap gone through the hint to the ground, he would have set out within this half
    // second.
    Play(0.5f);
    EXPECT_LT(glm::distance(TheHero::object->transform.Position(), stands), 0.1f);
}

// Three presses lead out of building, into the question about leaving, and out of the question
// again. The last one may only close it and not count as a yes.
TEST_F(BuildingHome, TheBackKeyLeadsOneStepOutEachTime) {
    const auto back = [&] {
        rt::Input::FeedKey("Escape", true);
        Play(0.05f);
        rt::Input::FeedKey("Escape", false);
        Play(0.3f);
    };
    rt::Panel& question = *rt::FindFirst<ExitGame>()->Exit_popup->Get<rt::Panel>();
    Press("Hud/Actions/Build");
    back();
    EXPECT_FALSE(Assistant().isBuildingMode);
    EXPECT_FALSE(question.shown);
    back();
    EXPECT_TRUE(question.shown);
    back();
    EXPECT_FALSE(question.shown);
    EXPECT_FALSE(world->Quitting());
}

// What the first tap chooses glides to the middle, and something else lies under the finger.
TEST_F(BuildingHome, ADoubleTapChoosesOnePlace) {
    Give(ItemName::Resources_PineLogs, 2);
    Press("Hud/Actions/Build");
    Choose("Building_Floor1");
    const auto chosen = [] { return Assistant().preparedBuildingItemGO->transform.Position(); };
    std::set<float> places;
    // Eight spots in one row of the screen, from 250 to 1020. The second played before each pair
    // keeps its first tap from passing for a repeat of the last one, as a tap after 0.2 seconds
    // does.
    for (float x = 250; x < 1100; x += 110) {
        Play(1);
        InPlace::Tap({x, 400});
        const Vec3 first = chosen();
        places.insert(first.x);
        Play(0.2f);
        Tap({x, 400});
        EXPECT_EQ(chosen(), first) << x;
    }
    // Equal places would also come of taps that choose nothing. At least four different ones show
    // that the first taps do move the choice.
    EXPECT_GT(places.size(), 3);
}

TEST_F(BuildingHome, ADoubleTapOnRemoveTearsDownOnePiece) {
    BuildingModel& model = *Assistant().model();
    // Fills the free cells with floors, so that a stray tap has something to hit behind the
    // buttons.
    for (const Cell& cell : model.grid.cells)
        if (!cell.isPlacedSomeResource)
            model.AddItemToCollection(
                {"", *InventoryManager::GetBuildingBlueprint("Building_Floor1"), cell, 0});
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    Press("Hud/Actions/Build");
    // Sends a ray through the pixel, up to 100 units far and against the default layer only. Gives
    // the building it hits, or null where it hits nothing or something else.
    const auto behind = [](Vec2 pixel) {
        const auto ray = rt::Camera::Main()->ScreenRay(pixel);
        const auto hit = rt::CastRay(ray.from, ray.direction, 100, rt::LayerBit(kLayerDefault));
        return hit ? hit->collider->object->GetInParents<BuildingController>() : nullptr;
    };
    Vec2 remove(0);
    // Tries up to five spots, from 300 to 900, until Remove lies over another piece. With none
    // behind it there would be nothing to choose by mistake, and the checks below would prove
    // little.
    for (float x = 300; x < 1000; x += 150) {
        Play(1);
        Tap({x, 400});
        Play(1);
        remove = PlaceOf(*rt::FindObjectAt("Building/Screen/ManageBuilding/Remove")->Get<rt::Button>());
        if (behind(remove)) // else a log lies there
            break;
    }
    ASSERT_TRUE(behind(remove));
    const int before = Built("Building_Floor1");
    // The first tap removes the chosen floor. The two that follow at 0.05 seconds must neither
    // remove a second one nor select what lies behind.
    for (int tap = 0; tap < 3; ++tap) {
        InPlace::Tap(remove);
        Play(0.05f);
    }
    EXPECT_EQ(Built("Building_Floor1"), before - 1);
    EXPECT_FALSE(Assistant().currentBuildingItemGameObject()) << "what lies behind the button isn't chosen";
}

TEST_F(BuildingHome, ADoubleTapOnImproveImprovesByOneLevel) {
    Assistant().ResetBuildingData();
    Assistant().model()->AddItemToCollection({"", *InventoryManager::GetBuildingBlueprint("Building_Floor1"),
                                              *Assistant().model()->grid.Find(5, 11), 0});
    Assistant().DrawBuildedItems();
    // Gives the materials for both levels at once. With enough for one only, the second tap would
    // fail for want of them and say nothing about double taps.
    for (const char* level : {"Building_Floor2", "Building_Floor3"})
        for (const ItemAmountRow& needed : InventoryManager::GetBuildingBlueprint(level)->requiredItems)
            Give(needed.item, int(needed.amount));
    Press("Hud/Actions/Build");
    Standing("Building_Floor1")->GetInChildren<BuildingController>(true)->SelectObject();
    Play(0.5f);
    const auto& improve = *rt::FindObjectAt("Building/Screen/ManageBuilding/Improve/Go")->Get<rt::Button>();
    for (int tap = 0; tap < 2; ++tap)
        InPlace::Tap(PlaceOf(improve));
    EXPECT_EQ(Built("Building_Floor2"), 1) << "he would have paid for the next one unseen";
    // After half a second the button has to work again: it is the quick repeat that is ignored,
    // not the step to the third level.
    Play(0.5f);
    Tap(PlaceOf(improve));
    EXPECT_EQ(Built("Building_Floor3"), 1);
}

TEST_F(BuildingHome, ABetterWallOrDoorShowsAllThatItTakes) {
    Press("Hud/Actions/Build");
    for (const CraftingBlueprint& piece : InventoryManager::GetBuildingBlueprints()) {
        const CraftingBlueprint* next = GetNextLevelBuildingBleprint(piece);
        if (!next)
            continue;
        // Clears the piece of the round before, so that one piece at a time stands in the cell.
        Assistant().ResetBuildingData();
        PutUp(piece.resultItems.front().item, 5, 11, Cell::Positions::Top);
        Assistant().DrawBuildedItems();
        ASSERT_TRUE(Standing(piece.name())) << piece.name();
        Standing(piece.name())->GetInChildren<BuildingController>(true)->SelectObject();
        Play(0.2f);
        // Multisets, because two materials may be needed in the same amount: 2 and 2 have to be
        // shown twice, where a set would keep one and hide a missing row.
        std::multiset<std::string> taken, shown;
        for (const ItemAmountRow& needed : next->requiredItems)
            taken.insert(std::to_string(needed.amount));
        const rt::Object* improve = rt::FindObjectAt("Building/Screen/ManageBuilding/Improve");
        ASSERT_TRUE(improve);
        for (const rt::Text* text : improve->GetAllInChildren<rt::Text>())
            if (text->object->Name() == "Lacks")
                shown.insert(text->text);
        EXPECT_EQ(shown, taken) << piece.name();
    }
}

TEST_F(BuildingHome, WhoStarvesGoesOnBuildingUntilSomebodyHurtsHim) {
    PlayerState::Instance->SaveHunger(0, true);
    Press("Hud/Actions/Build");
    const float health = PlayerState::Instance->HP;
    // Hunger takes his health all this while and the mode has to last. The single point taken by
    // the infected afterwards ends it, so it isn't the loss itself that counts.
    Play(45);
    EXPECT_LT(PlayerState::Instance->HP, health);
    EXPECT_TRUE(Assistant().isBuildingMode);
    PlayerMainCharacterController::Instance->TakeDamage({1, DamageType::Hit, "Infected"});
    EXPECT_FALSE(Assistant().isBuildingMode);
}

TEST_F(BuildingHome, AWallTellsWhatABetterOneNeedsOnlyWhereItIsMissing) {
    BuildingModel& model = *Assistant().model();
    Press("Hud/Actions/Build");
    const rt::Text& hint = *rt::FindObjectAt("Building/Screen/Window/Hint")->Get<rt::Text>();
    const Cell& cell = *model.grid.Find(5, 11);
    // The same wall is selected over a wooden floor and then over a stone one. In the second round
    // the hint has to be emptied too, or the sentence of the first would still stand there.
    for (const auto& [floor, told] :
         {std::pair{"Building_Floor1", "Needs a stone floor"}, {"Building_Floor2", ""}}) {
        Assistant().ResetBuildingData();
        for (const char* part : {floor, "Building_Wall1"})
            model.AddItemToCollection({"", *InventoryManager::GetBuildingBlueprint(part), cell, 0});
        Assistant().DrawBuildedItems();
        Standing("Building_Wall1")->GetInChildren<BuildingController>(true)->SelectObject();
        EXPECT_EQ(hint.text, told) << floor;
    }
}

TEST_F(BuildingHome, AWallTappedAmongFurnitureTellsWhereItIsChanged) {
    PutUp(ItemName::Building_Floor1, 5, 11, Cell::Positions::Top);
    PutUp(ItemName::Building_Wall1, 5, 11, Cell::Positions::Top);
    Assistant().DrawBuildedItems();
    OpenFurniture();
    // With the furniture page open the tap selects nothing, and the hint names the page where
    // walls are handled.
    TapOn(*Standing("Building_Wall1"));
    EXPECT_FALSE(Assistant().currentBuildingItemGameObject());
    EXPECT_EQ(rt::FindObjectAt("Building/Screen/Window/Hint")->Get<rt::Text>()->text,
              "Wooden wall: see Walls and floors");
}

TEST_F(BuildingHome, ASecondTapOnCancelRemovesNothing) {
    // Has to be asked while the button is shown, as a hidden one isn't found by its path. That is
    // why Cancel and Build are measured before the preview is given up.
    const auto area = [](const char* button) {
        return rt::FindObjectAt(std::string("Building/Screen/") + button)->Get<rt::UiRect>()->OnScreen();
    };
    // One floor takes 2 of the 4 logs. The other 2 bring up a second preview, and with it the two
    // buttons to be measured.
    Give(ItemName::Resources_PineLogs, 4);
    Press("Hud/Actions/Build");
    Choose("Building_Floor1");
    Build();
    const rt::Area cancel = area("Confirm/No"), build = area("Confirm/Yes");
    Press("Building/Screen/Confirm/No");
    Select("Building_Floor1");
    const rt::Area remove = area("ManageBuilding/Remove");
    // Two areas are apart when one ends before the other begins: 100 to 200 and 210 to 300 pass,
    // 100 to 220 and 210 to 300 don't. Height isn't looked at, so one above the other would fail
    // as well.
    EXPECT_TRUE(remove.max.x < cancel.min.x || remove.min.x > cancel.max.x);
    EXPECT_TRUE(remove.max.x < build.min.x || remove.min.x > build.max.x);
}

TEST_F(BuildingHome, AllThatCanBeBuiltIsDrawn) {
    BuildingModel& model = *Assistant().model();
    // Everything goes straight into the model and into one and the same cell, without asking the
    // rules of placement, as only the drawing matters here: each blueprint has to bring up an
    // object of its own.
    for (const auto* blueprints :
         {&InventoryManager::GetBuildingBlueprints(), &InventoryManager::GetFurnitureBlueprints(),
          &InventoryManager::GetMechanismBlueprints()})
        for (const CraftingBlueprint& blueprint : *blueprints)
            model.AddItemToCollection({"", blueprint, model.grid.cells.back(), 0});
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    Play(0.1f);
    for (const BuildingItem& item : model.GetAllBuildingItems())
        EXPECT_TRUE(Standing(item.blueprintName)) << item.blueprintName;
}
