/*
 * Checks windows and their pages, the text and bar of a value, areas that change a stat, and worn
 * equipment. The first two kinds build just the components they need in a bare world. The others
 * use a Household, which brings the player, the bag and the character, and move time on by calling
 * its world's Frame directly. Between uses of equipment they pass two seconds, so that the
 * cooldown does not decide the outcome.
 */
#include "core/item_names.hpp"
#include "inventory/area_stat_affector.hpp"
#include "inventory/household.hpp"
#include "inventory/ui_show_value.hpp"
#include "inventory/ui_window.hpp"
#include "items/character_ui.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_definition.hpp"
#include "items/player.hpp"
#include "items/stat_definition.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/physics/physics.hpp"

using namespace game;
using enum ItemName;

namespace {

// The window starts open. Hide gives "-", Toggle opens it for "+", Show finds it open and stays
// silent, and the last Toggle gives "-".
TEST(Window, TellsOnlyOfChanges) {
    rt::World world;
    auto& window = rt::Create("Shop").Add<UIWindow>();
    window.windowName = "Shop";
    window.blockPlayerInput = true;
    std::string heard;
    window.OnShow.Add([&] { heard += "+"; });
    window.OnHide.Add([&] { heard += "-"; });
    window.Hide();
    UIWindow::FindByName("Shop")->Toggle();
    window.Show();
    EXPECT_TRUE(UIWindow::PlayerInputBlocked());
    window.Toggle();
    EXPECT_FALSE(UIWindow::PlayerInputBlocked());
    EXPECT_EQ(heard, "-+-");
}

// The second round matters: the window was closed with the recipe page open, and showing it again
// must bring back the default page.
TEST(Window, ShowsOnePageAndBeginsWithItsDefault) {
    rt::World world;
    auto& window = rt::Create("Workbench").Add<UIWindow>();
    auto& recipe = rt::Create("Recipe", window.object).Add<UIWindowPage>();
    auto& none = rt::Create("None chosen", window.object).Add<UIWindowPage>();
    none.isDefaultPage = true;
    window.Hide();
    for (int opened = 0; opened < 2; ++opened) {
        window.Show();
        EXPECT_EQ(window.currentPage.Get(), &none);
        recipe.Show();
        EXPECT_TRUE(recipe.object->ActiveSelf());
        EXPECT_FALSE(none.object->ActiveSelf());
        window.Hide();
    }
}

// The text is rounded and the bar is not: 0.5 of 10 reads "0/10" but fills 0.05. What hides them
// is a value of exactly zero, not a text that reads 0.
TEST(ShownValue, RoundsHalvesToEvenAndHidesNothings) {
    rt::World world;
    UIShowValue value;
    value.textField = rt::Create("Text").Add<rt::Text>();
    value.imageFill = rt::Create("Bar").Add<rt::Image>();
    value.Repaint(0.5f, 10);
    EXPECT_EQ(value.textField->text, "0/10");
    EXPECT_FLOAT_EQ(value.imageFill->filled, 0.05f);
    value.Repaint(0, 10);
    EXPECT_FALSE(value.textField->object->ActiveSelf());
    EXPECT_FALSE(value.imageFill->object->ActiveSelf());
}

// Entering adds 10 at once and each of the two long frames 2 more. With the mask on, entering
// again leaves radiation at 14, while experience goes on to 24.
TEST(StatArea, AMaskKeepsRadiationOutButNothingElse) {
    for (const char* name : {StatNames::Radiation, StatNames::Experience}) {
        Household home;
        Stat& stat = *home.player->inventoryPlayer()->stats.Get(name);
        auto& area = rt::Create("Area").Add<AreaStatAffectorExtention>();
        area.stat = name;
        area.excludEquippableItems = {Clothes_GasMask};
        auto& body = home.player->object->Add<rt::SphereCollider>();
        area.OnTriggerEnter(body);
        home.world->Frame(0.6f);
        home.world->Frame(0.6f);
        area.OnTriggerExit(body);
        EXPECT_EQ(stat.currentValue(), 14) << name; // 10 + 2 + 2
        home.character->AddItem(Some(Clothes_GasMask));
        area.OnTriggerEnter(body);
        // The name is a plain char pointer, so it is wrapped in a string to compare the text and
        // not the address.
        EXPECT_EQ(stat.currentValue(), name == std::string("Radiation") ? 14 : 24) << name;
    }
}

// A worn bag adds slots, and taking it off must leave room for all the contents and for the bag
// itself. The steps below fill the bag to just past each limit and then free one slot.
TEST(Equipment, ChangesStatsWhileWornAndABagThatIsNeededStaysOn) {
    Household home;
    Stat& armour = *home.player->inventoryPlayer()->stats.Get(StatNames::Armour);
    const ItemPtr hat = Some(Clothes_Hat), pack = Some(Clothes_BagNormal);
    const float protects = hat->definition.FindStat(StatNames::Armour)->floatValue();
    InventoryManager::AddItem(hat);
    InventoryManager::AddItem(pack);
    EXPECT_GT(hat->Use(), 0);
    EXPECT_EQ(armour.currentValue(), protects);
    home.world->Frame(2);
    EXPECT_GT(pack->Use(), 0);
    home.world->Frame(2);
    EXPECT_EQ(home.bag->Size(), kBagSlots + pack->definition.extendBySlots);
    // Fills from the end, so kBagSlots bats lie in the last slots and the first ones stay empty.
    // The bats alone would fit without the pack, but the pack would find no slot.
    for (std::uint32_t i = 0; i < kBagSlots; ++i)
        home.bag->SetItem(home.bag->Size() - 1 - i, Some(Weapons_Bat));
    EXPECT_LT(pack->Use(), 0); // no room for the bag itself
    home.bag->canDropFromCollection = false;
    EXPECT_FALSE((*home.bag)[home.bag->Size() - 1]->Drop());
    // Now there is one bat more than kBagSlots, so even dropping the pack is refused, though it
    // would need no slot of its own.
    home.bag->SetItem(0, Some(Weapons_Bat));
    EXPECT_FALSE(pack->Drop()) << "it holds more than fits without it";
    home.bag->SetItem(0, nullptr);
    home.world->Frame(2);
    // One bat fewer makes room for the pack. Bats and pack together then fill the smaller bag
    // exactly, hence no empty slot.
    home.bag->RemoveItem((*home.bag)[home.bag->Size() - 1]);
    EXPECT_GT(pack->Use(), 0);
    EXPECT_EQ(home.bag->Size(), kBagSlots);
    EXPECT_EQ(home.bag->FindFirstEmptySlot(), -1);
    home.world->Frame(2);
    // The hat needs a free slot too when it is taken off.
    home.bag->RemoveItem((*home.bag)[0]);
    EXPECT_GT(hat->Use(), 0);
    EXPECT_EQ(armour.currentValue(), 0);
}

// The extra slots go as they become empty, and that happens in a frame, not in the removal itself.
// Three bats fewer shrink the bag by up to three slots, with kBagSlots as the lower limit; once
// cleared it is back at that size.
TEST(Equipment, ALostBagTakesItsSlotsAlongAsTheyEmpty) {
    Household home;
    const ItemPtr pack = Some(Clothes_BagNormal);
    home.character->AddItem(pack);
    const std::uint32_t size = home.bag->Size();
    ASSERT_GT(size, kBagSlots);
    for (std::uint32_t i = 0; i < size; ++i)
        home.bag->SetItem(i, Some(Weapons_Bat));
    home.character->RemoveItem(pack);
    EXPECT_EQ(home.bag->Size(), size) << "nothing is lost with it";
    home.bag->RemoveItem(Weapons_Bat, 3);
    home.world->Frame(0.02f);
    EXPECT_EQ(home.bag->Size(), std::max(kBagSlots, size - 3));
    home.bag->Clear();
    home.world->Frame(0.02f);
    EXPECT_EQ(home.bag->Size(), kBagSlots);
}

} // namespace
