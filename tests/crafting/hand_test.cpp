/*
 * Tests making things by hand, first the work itself and then the window that starts it. The Hand
 * tests build a household, call CraftItem directly and let time pass frame by frame, while the
 * HandWindow tests choose a recipe in the one shared window, press its buttons and read what it
 * shows. Both meet in CraftingProgressContainer, which holds the work in progress. The window
 * repaints as frames pass, so a test has to run some time between a change and the check of what
 * is shown. Recipes are named by their numbers in the item database.
 */
#include "core/event_manager.hpp"
#include "core/player_death.hpp"
#include "core/player_state.hpp"
#include "core/run_notes.hpp"
#include "core/skills_state.hpp"
#include "crafting/crafting_window_standard.hpp"
#include "crafting/learning.hpp"
#include "crafting/recipe_row.hpp"
#include "crafting/workshop.hpp"
#include "inventory/bag_window.hpp"
#include "inventory/info_box.hpp"
#include "items/character_ui.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/locale.hpp"

using namespace game;
using enum ItemName;

namespace {

class Hands : public Household {
public:
    // The base class is built before this member, so the household is there when the object is
    // created.
    CraftingProgressContainer& hands = rt::Create("Hands").Add<CraftingProgressContainer>();

    // Looks through all groups made by hand. The reference points into the groups themselves, not
    // into the list of pointers to them, so it stays good after the call. An unknown number throws
    // instead of giving some other recipe.
    static const CraftingBlueprint& Recipe(int id) {
        for (const CraftingCategory* category : HandCategories())
            for (const CraftingBlueprint& blueprint : category->blueprints)
                if (blueprint._ID == id)
                    return blueprint;
        throw std::out_of_range("no such recipe");
    }
    bool Make(int id, int amount = 1) {
        // The first group is passed whatever group the recipe belongs to.
        return hands.CraftItem(Recipe(id), *HandCategories().front(), amount);
    }
};

} // namespace

TEST(Hand, TakesMaterialsWhenTheThingIsDone) {
    Hands life;
    life.bag->AddItem(Some(Resources_VegetableFiber, 7));
    ASSERT_TRUE(life.Make(430, 2)); // rope
    life.world->Frame(1);
    // Work has begun, but the fibre is all there: materials go only when a piece is done, so
    // stopping costs nothing.
    EXPECT_EQ(InventoryManager::GetItemCount(Resources_VegetableFiber), 7u);
    life.hands.CancelActiveCraft();
    // More than enough time for both ropes, had the work not been cancelled.
    life.world->Frame(9);
    EXPECT_EQ(InventoryManager::GetItemCount(Resources_Rope), 0u);
    ASSERT_TRUE(life.Make(430, 2));
    HeroFell(rt::Vec3(0));
    EXPECT_FALSE(life.hands.Active()) << "the dead make nothing";
    ASSERT_TRUE(life.Make(430, 2));
    for (int i = 0; i < 5; ++i)
        life.world->Frame(1);
    EXPECT_EQ(InventoryManager::GetItemCount(Resources_Rope), 2u);
    // A rope takes 3 fibre, and 7 - 2 * 3 leaves 1.
    EXPECT_EQ(InventoryManager::GetItemCount(Resources_VegetableFiber), 1u);
    EXPECT_FALSE(life.hands.Active());
}

TEST(Hand, SaysWhatIsMissing) {
    Hands life;
    std::string told;
    // Keeps the last notice shown, so that the checks below can read why something was refused.
    InventoryNoticeMessage::Shown.Add(
        *life.player, [&](const auto& notice) { told = notice.title() + ": " + notice.message(); });
    EXPECT_FALSE(life.Make(3));
    EXPECT_NE(told.find("Pine logs"), told.npos) << told;
    // Fills all ten slots of the bag. A rope takes 3 from a stack of 20, and the 17 left still
    // hold the slot.
    for (int i = 0; i < 10; ++i)
        life.bag->SetItem(static_cast<std::uint32_t>(i), Some(Resources_VegetableFiber, 20));
    EXPECT_FALSE(life.Make(430)); // no stack ends by it, so there is no room for rope
    EXPECT_NE(told.find("Your bag is full"), told.npos) << told;
    ASSERT_TRUE(life.Make(470)); // but a hat goes onto the head
    life.world->Frame(5);
    EXPECT_EQ(life.character->GetItemCount(Clothes_Hat), 1u);
}

// One bandage leaves cloth in its slot; the last one frees it for all of them.
TEST(Hand, MakesAllAtOnceWhenOnlyThatFreesASlot) {
    Hands life;
    for (std::uint32_t i = 0; i < 10; ++i)
        life.bag->SetItem(i, i ? Some(Resources_PineLogs, 20) : Some(Resources_PieceofCloth, 9));
    // A full skill bar, so that the bandages can't go there instead.
    for (std::uint32_t i = 0; i < life.skillbar->Size(); ++i)
        life.skillbar->SetItem(i, Some(Weapons_Bat));
    // A bandage takes 3 cloth. Two leave 3 of the 9 in the slot and so have no room; three use up
    // all 9, and the slot is theirs.
    EXPECT_FALSE(life.Make(173, 2));
    ASSERT_TRUE(life.Make(173, 3));
    // The three come together at the end: none after five seconds, all after seven.
    for (int i = 0; i < 5; ++i)
        life.world->Frame(1);
    EXPECT_EQ(InventoryManager::GetItemCount(Heal_Bandage), 0u) << "takes as long as one after the other";
    life.world->Frame(2);
    EXPECT_EQ(InventoryManager::GetItemCount(Heal_Bandage), 3u);
    EXPECT_EQ(InventoryManager::GetItemCount(Resources_PieceofCloth), 0u);
    EXPECT_FALSE(life.hands.Active());

    const std::uint32_t most = Some(Heal_Bandage)->maxStackSize;
    life.bag->SetItem(0, Some(Resources_PieceofCloth, 9));
    // The first bandage fills this stack, and the other two need the slot that only the last cloth
    // frees. In the end there are most - 1 + 3, which is most + 2.
    life.bag->SetItem(1, Some(Heal_Bandage, most - 1)); // full after the first one
    ASSERT_TRUE(life.Make(173, 3));
    for (int i = 0; i < 10; ++i)
        life.world->Frame(1);
    EXPECT_EQ(InventoryManager::GetItemCount(Heal_Bandage), most + 2);
}

TEST(Hand, LearnsForPoints) {
    Hands life;
    const CraftingBlueprint &club = life.Recipe(400), &spear = life.Recipe(402), &axe = life.Recipe(3);
    EXPECT_TRUE(IsLearned(axe));
    EXPECT_FALSE(IsLearned(club));
    EXPECT_FALSE(Learn(spear)); // for the third level
    // The player starts with just enough points for the club, so none are left after it, and
    // learning it again is refused.
    EXPECT_TRUE(Learn(club));
    EXPECT_TRUE(IsLearned(club));
    EXPECT_EQ(PlayerState::Instance->points, 0);
    EXPECT_FALSE(Learn(club));
    PlayerState::Instance->SaveLVL(3);
    // A new level may bring points. They are taken away, so that the lack of points is the only
    // thing left to refuse the spear.
    PlayerState::Instance->ChangePoints(-PlayerState::Instance->points);
    EXPECT_FALSE(Learn(spear));
    EXPECT_GT(CountToLearn(), 0);

    const CraftingCategory& found = *HandCategories().back();
    // The last group lists only recipes that were found, so it is empty until one is added.
    EXPECT_TRUE(ListedBlueprints(found).empty());
    SkillsState::Instance->AddSpecialBlueprint(370);
    EXPECT_EQ(ListedBlueprints(found).size(), 1u);
}

TEST(Hand, GetsBackOnceWhatWasSpentOnRecipesThatAreGone) {
    Hands life;
    const int points = PlayerState::Instance->points;
    for (const auto& [id, spent] : {std::pair{164, 2}, {400, 1}, {432, 1}}) // a buggy, a club, a torch
        SkillsState::Instance->AddBlueprintPoints(id, spent);
    Device::Save();
    // The first refund is not saved, so the second start finds the old records and pays again,
    // from the old number of points. That one is saved, and the third start must pay nothing more.
    // All three end at 3 more, 2 for recipe 164 and 1 for 432, while the club keeps its point.
    for (const bool saves : {false, true, true}) {
        life.Restart();
        EXPECT_EQ(PlayerState::Instance->points, points + 3);
        EXPECT_EQ(SkillsState::Instance->blueprintPoints, (NumberPairs{{400, 1}}));
        // The recipe can still be looked up, but the points can't be spent on it again.
        EXPECT_FALSE(Learn(life.Recipe(164)));
        if (saves)
            Device::Save();
    }
}

// Tests of one suite must share one fixture class; a class of its own gives these their own suite
// name.
class HandWindow : public BagWindow {};

TEST_F(HandWindow, OnlyTheRecipeInHandCanBeStopped) {
    auto& window = *CraftingWindowStandard::Instance;
    // The same container that the window works with, since it sits on the window's object.
    const auto& hands = window.object->GetOrAdd<CraftingProgressContainer>();
    Give(Resources_PineLogs, 10);
    Give(Resources_Limestone, 10);
    window.window->Show();
    window.SetCraftingBlueprint(Hands::Recipe(3));
    window.OnCraftButtonClicked();
    ASSERT_TRUE(hands.Active());
    // Another recipe is shown while the axe is in work. Pressing the button must neither stop the
    // axe nor start this one, and the window shows no progress and no stop button that belong to
    // the axe.
    window.SetCraftingBlueprint(Hands::Recipe(20));
    Run(0.1f);
    window.OnCraftButtonClicked();
    EXPECT_TRUE(hands.Active());
    EXPECT_EQ(window.progress->filled, 0);
    EXPECT_FALSE(window.craftButton->interactable);
    EXPECT_FALSE(window.stopButton->object->Active());
    // Back at the recipe in work, its progress and the stop button are there again.
    window.SetCraftingBlueprint(Hands::Recipe(3));
    Run(0.1f);
    EXPECT_GT(window.progress->filled, 0);
    Tap(*window.stopButton->object);
    EXPECT_FALSE(hands.Active());
}

TEST_F(HandWindow, ADoubleTapOnMakeMakesIt) {
    auto& window = *CraftingWindowStandard::Instance;
    Give(Resources_VegetableFiber, 10);
    window.window->Show();
    window.SetCraftingBlueprint(Hands::Recipe(430)); // a rope
    Run(0.5f);
    // The first tap starts the work, and the second must not undo it.
    Tap(*window.craftButton->object, 2);
    EXPECT_TRUE(window.object->GetOrAdd<CraftingProgressContainer>().Active());
}

TEST_F(HandWindow, ADoubleTapOnAGroupOpensIt) { // and doesn't shut it again
    auto& window = *CraftingWindowStandard::Instance;
    window.window->Show();
    Run(0.5f);
    const rt::Object& group = *window.list->Children().front();
    Tap(group, 2);
    // This arrow marks an open group; had both taps counted, the group would be shut again.
    EXPECT_EQ(group.FindPath("Arrow")->Get<rt::Image>()->sprite.name, "icon:down");
}

TEST_F(HandWindow, WhatIsInWorkDoesNotReadAsLacking) {
    auto& window = *CraftingWindowStandard::Instance;
    const auto& hands = window.object->GetOrAdd<CraftingProgressContainer>();
    // Just enough for two ropes, so after the first one the bag holds material for only one.
    Give(Resources_VegetableFiber, 2 * Hands::Recipe(430).requiredItems.front().amount);
    window.window->Show();
    window.SetCraftingBlueprint(Hands::Recipe(430)); // a rope
    window.amountInput->Set("2");
    Run(0.1f);
    const rt::Text& need = *window.needs->Children()[0]->FindPath("Amount")->Get<rt::Text>();
    // The colour while there is enough, to compare with later.
    const rt::Colour enough = need.colour;
    window.OnCraftButtonClicked();
    // Left counts the pieces still to make. When the first is done, half the fibre is gone while
    // the field still says 2; the row must not look as if something were missing.
    while (hands.Left() == 2)
        Run(0.1f);
    ASSERT_EQ(hands.Left(), 1);
    Run(0.1f);
    EXPECT_TRUE(need.colour == enough) << need.text;
}

TEST_F(HandWindow, TheButtonSaysThatTheBagIsFull) {
    auto& window = *CraftingWindowStandard::Instance;
    // Chooses the recipe anew and lets the window repaint before it looks at the button.
    const auto offers = [&] {
        window.SetCraftingBlueprint(Hands::Recipe(430)); // a rope
        Run(0.1f);
        return window.craftButton->interactable;
    };
    Give(Resources_VegetableFiber, 10);
    window.window->Show();
    EXPECT_TRUE(offers());
    // Bats go in until not one more fits. The fibre is still there, so only the lack of room can
    // shut the button.
    while (InventoryManager::CanAddItem(*NewItem(Weapons_Bat)))
        Give(Weapons_Bat, 1);
    EXPECT_FALSE(offers());
    EXPECT_EQ(window.craftText->text, *rt::Locale::Text("Inventory_Popup/IsFull_Inventories"));
}

// His backpack is made into the larger one: "0/1" sent him for a second while one was on his back.
TEST_F(HandWindow, WhatHeWearsHasToBeTakenOff) {
    auto& window = *CraftingWindowStandard::Instance;
    const CraftingBlueprint& larger = Hands::Recipe(482);
    // The level and the points the recipe asks for, so that Learn can't fail for want of either.
    PlayerState::Instance->SaveLVL(larger.accessLevel);
    PlayerState::Instance->ChangePoints(larger.accessPoints);
    ASSERT_TRUE(Learn(larger));
    for (const ItemAmountRow& row : larger.requiredItems)
        Give(row.item, row.amount);
    window.window->Show();
    window.SetCraftingBlueprint(larger);
    // The first round puts the normal bag on, the second uses the worn one and so takes it off.
    // The count reads 1/1 both times, because what he wears is counted too; only the button and
    // its text tell the difference.
    for (const bool worn : {true, false}) {
        const auto from = worn ? InventoryManager::FindItemInventory(Clothes_BagNormal)
                               : InventoryManager::GetCurrentEquippableItem(EquipmentName::Bag);
        ASSERT_GT(from->Use(), 0);
        Run(0.1f);
        EXPECT_EQ(window.needs->Children()[0]->FindPath("Amount")->Get<rt::Text>()->text, "1/1");
        EXPECT_EQ(window.craftButton->interactable, !worn);
        EXPECT_EQ(window.craftText->text == *rt::Locale::Text("Crafting_Popup/TakeOff"), worn);
    }
}

TEST_F(HandWindow, OpensForOneThing) {
    auto& window = *CraftingWindowStandard::Instance;
    window.window->Show();
    // A number left from the last visit must be back at 1 when the window opens again.
    window.amountInput->Set("3");
    window.window->Hide();
    window.window->Show();
    EXPECT_EQ(window.amountInput->Value(), "1");
}

TEST_F(HandWindow, ShowsHowManyItMakes) {
    auto& window = *CraftingWindowStandard::Instance;
    window.window->Show();
    Run(0.5f);
    // What is typed is brought into the range from 1 to 999 and loses its leading zeros.
    for (const auto& [typed, counts] : {std::pair{"1500", "999"}, {"0", "1"}, {"007", "7"}, {"12", "12"}}) {
        Tap(*window.amountInput->object);
        rt::Input::FeedText(typed);
        Run(0.1f);
        // The field takes over the number on Return. The key is let go again so that the next
        // round can press it anew.
        rt::Input::FeedKey("Return", true);
        Run(0.1f);
        rt::Input::FeedKey("Return", false);
        EXPECT_EQ(window.amountInput->Value(), counts) << typed;
    }
}

TEST_F(HandWindow, ShowsWhatItCostsInGold) {
    auto& window = *CraftingWindowStandard::Instance;
    // A copy, so that the recipe in the database keeps its own price.
    CraftingBlueprint dear = Hands::Recipe(430); // a rope
    dear.craftingCost = 10;
    PlayerState::Instance->SaveGold(25);
    Give(Resources_VegetableFiber, 20);
    window.window->Show();
    window.SetCraftingBlueprint(dear);
    // The price grows with the amount: 2 * 10 is within the 25 he has, 3 * 10 is not. There is
    // fibre enough for both, so gold alone decides.
    for (const auto& [amount, shown, can] : {std::tuple{"2", "25/20", true}, {"3", "25/30", false}}) {
        window.amountInput->Set(amount);
        Run(0.1f);
        // The gold has its row after that of the one material.
        EXPECT_EQ(window.needs->Children()[1]->FindPath("Amount")->Get<rt::Text>()->text, shown);
        EXPECT_EQ(window.craftButton->interactable, can);
    }
}

TEST_F(HandWindow, SoundsByWhatIsMade) {
    auto& window = *CraftingWindowStandard::Instance;
    // Lets a moment pass, then asks whether any source in the world is playing this sound at
    // present.
    const auto heard = [&](const char* sound) {
        Run(0.1f);
        return std::ranges::any_of(rt::FindAll<rt::AudioSource>(), [&](const rt::AudioSource* source) {
            return source->sound.name == sound && source->Playing();
        });
    };
    Give(Resources_VegetableFiber, 20);
    window.window->Show();
    window.SetCraftingBlueprint(Hands::Recipe(430));
    window.OnCraftButtonClicked();
    EXPECT_TRUE(heard("craft/parts"));
    // A second press during the work has another sound than the first. The third press starts
    // again, and two seconds are enough to finish the rope.
    window.OnCraftButtonClicked();
    EXPECT_TRUE(heard("craft/left_hard"));
    window.OnCraftButtonClicked();
    Run(2);
    EXPECT_TRUE(heard("craft/parts_done"));
}

// The story has things made in one group after the other: that must not leave one long list.
TEST_F(HandWindow, AGroupThatItOpenedByItselfClosesAgainAndThePlayersStays) {
    auto& window = *CraftingWindowStandard::Instance;
    // Only the heads of groups have an arrow; recipe rows have none. They are looked up anew for
    // each use, because rows come and go as groups open and shut.
    const auto heads = [&] {
        std::vector<rt::Object*> found;
        for (rt::Object* row : window.list->Children())
            if (row->FindPath("Arrow"))
                found.push_back(row);
        return found;
    };
    // Opens the window anew with this recipe noted as the one to show, and returns the names of
    // the open groups in the order of the list. With -1 no recipe is noted.
    const auto openAt = [&](int recipe) {
        RunNotes::Instance->selectCraftBlueprint = recipe;
        window.window->Hide();
        window.window->Show();
        Run(0.1f);
        std::string open;
        for (const rt::Object* head : heads())
            if (head->FindPath("Arrow")->Get<rt::Image>()->sprite.name == "icon:down")
                open += head->FindPath("Name")->Get<rt::Text>()->text + ". ";
        return open;
    };
    EXPECT_EQ(openAt(-1), "") << "he sees what there is";
    EXPECT_EQ(openAt(3), "Weapons and tools. ");
    // The tools were opened by the window itself, so they shut when it turns to another group.
    EXPECT_EQ(openAt(43), "Clothes. ");
    heads()[5]->Get<rt::Button>()->Click(); // "Home", low in the list
    Run(0.1f);
    const auto top = [](const rt::Object& of) { return of.Get<rt::UiRect>()->OnScreen().max.y; };
    // The opened group is scrolled until its head is at the top edge, give or take one unit.
    EXPECT_NEAR(top(*heads()[5]), top(*window.scroll->object), 1) << "he sees what it holds";
    const auto& rows = window.list->Children();
    // The row right after the head is the group's first recipe, which has to become the chosen
    // one.
    const auto first = std::ranges::find(rows, heads()[5]) + 1;
    EXPECT_EQ(RunNotes::Instance->selectCraftBlueprint, (*first)->Get<RecipeRow>()->blueprint()->_ID)
        << "he would learn something else";
    // The player opened "Home" himself, so it stays open beside the group that the window opened.
    EXPECT_EQ(openAt(43), "Clothes. Home. ");
    heads()[5]->Get<rt::Button>()->Click(); // shut again
    openAt(3);
    window.scroll->SetPlace({0, 0}); // past the tools, which close when he opens the next group
    Run(0.1f);
    // The tools above shut as this group opens, so the list gets shorter under the scroll
    // position; the head must still end at the top.
    heads()[1]->Get<rt::Button>()->Click();
    Run(0.1f);
    EXPECT_NEAR(top(*heads()[1]), top(*window.scroll->object), 1);
    heads()[1]->Get<rt::Button>()->Click();
    heads()[5]->Get<rt::Button>()->Click();
    Run(0.1f);
    // "Home" was opened by hand once more and stays, while "Medicine" is open because the window
    // was sent there.
    EXPECT_EQ(openAt(173), "Medicine. Home. ");
}

// What a beginner lacks must not send him round in circles: he touches it, and reads where it is had.
TEST_F(HandWindow, TellsWhereTheFirstMaterialsComeFrom) {
    auto& card = *CraftingWindowStandard::Instance->object->GetInChildren<ItemCard>(true);
    // All groups made by hand, and the bonfire's as well.
    std::vector<const CraftingCategory*> first = HandCategories();
    first.push_back(
        &ItemManager::database().craftingCategories[static_cast<std::size_t>(BlueprintCategory::Bonfire)]);
    for (const CraftingCategory* category : first)
        for (const CraftingBlueprint& recipe : category->blueprints)
            if (recipe.playerLearnedBlueprint && !recipe.isFinding && recipe.accessLevel <= 3)
                for (const ItemAmountRow& needed : recipe.requiredItems) {
                    card.Repaint(NewItem(needed.item));
                    EXPECT_NE(card.uiRows->text.find("Comes from:"), std::string::npos)
                        << ItemManager::database()[needed.item].name;
                }
}

// Whoever reads that of a part of the blaster sells it.
TEST_F(HandWindow, WhatAnyRecipeTakesIsNotOnlyToSell) {
    const ItemDatabase& all = ItemManager::database();
    // All groups count here, not only those made by hand, and so do recipes the player hasn't
    // learned.
    for (const CraftingCategory& category : all.craftingCategories)
        for (const CraftingBlueprint& recipe : category.blueprints)
            for (const ItemAmountRow& needed : recipe.requiredItems)
                EXPECT_EQ(ItemCard::UsedFor(all[needed.item]).find("Only to sell"), std::string::npos)
                    << all[needed.item].name;
}

// The list follows what happens to the player while he looks at it.
TEST_F(HandWindow, FollowsLevelAndHurts) {
    auto& window = *CraftingWindowStandard::Instance;
    window.window->Show();
    window.SetCraftingBlueprint(Hands::Recipe(402)); // for the third level
    Run(0.1f);
    EXPECT_TRUE(window.needLVL->Active());
    EXPECT_FALSE(window.object->FindPath("Danger")->Get<rt::Panel>()->shown);
    // The recipe isn't chosen again after this: the open window has to notice the new level and
    // the damage by itself.
    PlayerState::Instance->SaveLVL(3);
    EventManager::TriggerEvent(game::Events::PlayerDamageTaken);
    Run(0.1f);
    EXPECT_FALSE(window.needLVL->Active());
    // With the level reached, the button to learn takes the place of the notice about the level.
    EXPECT_TRUE(window.learnButton->object->Active());
    EXPECT_TRUE(window.object->FindPath("Danger")->Get<rt::Panel>()->shown);
}
