// Things for sale and what else is touched outside the bag.
#include "bag_window.hpp"
#include "core/item_names.hpp"
#include "inventory/item_long_press.hpp"
#include "inventory/item_scavenger.hpp"
#include "inventory/trigger_base.hpp"
#include "items/item_collection_base.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"

using namespace game;

namespace {
using Goods = BagWindow;
}

// A touch of 0.4 s shows nothing and one of 0.6 s opens the box, so the delay lies between the
// two. Lifting the finger hides the box again in both rounds.
TEST_F(Goods, ACardExplainsItsThingWhileAFingerRestsOnIt) {
    rt::Object& card = rt::Create("Card", hud);
    auto& place = card.Add<rt::UiRect>();
    place.anchorMin = place.anchorMax = {0.5f, 1}; // so high that the box can't stand beside it
    place.position.y = -60;
    card.Add<rt::Image>();
    card.Add<ItemLongPress>().item = ItemName::Weapons_Bat;
    Run(0.1f);
    const rt::Vec2 at = PlaceOf(card);
    const rt::Panel& explained = *InfoBox::Instance->window;
    for (const auto& [seconds, shown] : {std::pair{0.4f, false}, {0.6f, true}}) {
        rt::Input::FeedTouch(0, rt::Input::Phase::Began, at);
        Run(seconds);
        EXPECT_EQ(explained.shown, shown) << seconds;
        rt::Input::FeedTouch(0, rt::Input::Phase::Ended, at);
        Run(0.1f);
        EXPECT_FALSE(explained.shown);
    }
    // The box is hidden by now but keeps its last place. The y axis points up, so its top edge
    // must lie below the lower edge of the health bar to leave that readable.
    const rt::Area box = InfoBox::Instance->card->object->Get<rt::UiRect>()->OnScreen();
    const rt::Area health = hud->FindPath("Danger/Health")->Get<rt::UiRect>()->OnScreen();
    EXPECT_LT(box.max.y, health.min.y);
}

// The picker writes the chosen amount straight into the ware's own stack, so the pointer held here
// sees it change.
TEST_F(Goods, TheScavengerSellsAsManyAsWereChosen) {
    rt::Object& shop = rt::Create("Shop");
    auto& wares = shop.Add<ItemCollectionBase>();
    wares.initialCollectionSize = 1;
    const ItemPtr nails = Some(ItemName::Resources_Nails);
    // The small limit lets four additions run into it: 1 grows to 3 and stays there.
    nails->maxStackSize = 3;
    wares.SetItem(0, nails);
    rt::Object& object = rt::Create("Slot", &shop);
    auto& toggle = object.Add<rt::Toggle>();
    auto& slot = object.Add<ItemCollectionSlot>();
    slot.itemCollection = wares;
    auto& picker = object.Add<ItemScavenger>();
    // Two frames let the new components start before the toggle is touched.
    Run(0.04f);

    const float price = nails->Coins();
    const auto chosen = [&] { return std::pair(nails->currentStackSize, picker.shopPrice); };
    toggle.Set(true);
    EXPECT_EQ(chosen(), std::pair(1u, price));
    for (int i = 0; i < 4; ++i)
        picker.AddShopItem();
    EXPECT_EQ(chosen(), std::pair(3u, 3 * price)) << "no more than a stack";
    picker.SubstractShopItem();
    EXPECT_EQ(chosen(), std::pair(2u, 2 * price));
    // Going down from 2 takes the choice back altogether. The stack still reads 1, so it is the
    // price of 0 and the released toggle that say nothing is chosen.
    picker.SubstractShopItem();
    EXPECT_EQ(chosen(), std::pair(1u, 0.f)) << "nothing is chosen any more";
    EXPECT_FALSE(toggle.on);
}

// The test does not link desk and window itself; using the bank must find and show the window.
// Closing the window by its own Hide, not through the bank, must end the use as well.
TEST_F(Goods, TheBankOpensAndClosesWithItsWindow) {
    auto& window = rt::Create("BankWindow").Add<rt::Panel>();
    window.shown = false;
    rt::Object& desk = rt::Create("Desk");
    // The component is looked up by its registered name and then reached through its base, so its
    // own header is not needed.
    desk.Add(*rt::ComponentType::Find("BankObject"));
    Run(0.04f);
    auto* bank = desk.Get<TriggerBase>();
    // Also opens the bank, and stops here if the component is missing, before the pointer is used
    // below.
    ASSERT_TRUE(bank && bank->Use());
    EXPECT_TRUE(window.shown);
    window.Hide();
    EXPECT_FALSE(bank->InUse());
}
