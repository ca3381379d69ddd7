// What is sold to him at home depends on what has happened to him, and on what he has there. The same goes
// for what he makes.
#include "app/at_home.hpp"
#include "core/item_names.hpp"
#include "core/offers_condition.hpp"
#include "crafting/crafting_window_standard.hpp"
#include "inventory/box_trigger.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/services/practice_purchases.hpp"
#include "runtime/text/locale.hpp"
#include "store/purchaser.hpp"
#include "store/store.hpp"

using namespace game;

// Sets up the home with practice purchases or materials, then checks what the store or the
// crafting window lets the player do. Coming home must use up one offer and leave the other, and a
// safe lying in a chest must keep a pack from sale. The last test listens for the notice about too
// many pieces while campfires are built up to their limit.
TEST_F(AtHome, ADeathBringsItsOfferAndNoOther) {
    rt::Purchases::Replace(std::make_unique<rt::PracticePurchases>(device.folder + "-home-offer.json"));
    Enter();
    OffersCondition::SetChargeUnshackled(1);
    OffersCondition::SetIsFirstTimeInHomeLocation(true);
    ComeHome();
    EXPECT_EQ(OffersCondition::ChargeUnshackled(), 0);
    EXPECT_EQ(OffersCondition::kFirstTimeInHomeLocation.Get(), 1) << "that one waits for the map";
    // The world goes first, so that nothing in it outlives the purchases it was using.
    world.reset();
    rt::Purchases::Replace(nullptr);
}

TEST_F(AtHome, NoSecondSafeIsSoldWhileTheFirstLiesInAChest) {
    rt::Purchases::Replace(std::make_unique<rt::PracticePurchases>(device.folder + "-home-safe.json"));
    Enter();
    Build(ItemName::Furniture_Box, 12, 12, Cell::Positions::Left, "Chest");
    Redraw();
    // Prepares the store anew at each call, so that the answer fits what he owns at that moment.
    const auto isSold = [] {
        Store::Prepare();
        Store::Instance->ShowPack("pack_68");
        return Purchaser::Instance->MayBuy("pack_68");
    };
    EXPECT_TRUE(isSold());
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>())
        if (box->uniqueName().starts_with("Chest"))
            box->AddItem(ItemName::Furniture_Safe);
    EXPECT_FALSE(isSold());
    // Saved first, because in another place the chest can be known only from what was stored.
    Device::Save();
    Start("Level02");
    EXPECT_FALSE(isSold()) << "nor while he is away";
    world.reset();
    rt::Purchases::Replace(nullptr);
}

TEST_F(AtHome, WhoMakesMoreFurnitureThanCanStandReadsItWhileHeCanStillStop) {
    Enter();
    int warned = 0;
    const int heard = InventoryNoticeMessage::Shown.Add([&](const InventoryNoticeMessage& notice) {
        warned += notice.message() == rt::Locale::TextOr("Building_Popup/NoMore", "");
    });
    const CraftingBlueprint& campfire = *InventoryManager::GetBuildingBlueprint("Furniture_Bonfire");
    // Twice the need, enough for the order of two below.
    for (const ItemAmountRow& needed : campfire.requiredItems)
        InventoryManager::AddItem(NewItem(needed.item, 2 * needed.amount));
    auto& hands = *CraftingWindowStandard::Instance;
    hands.SetCraftingBlueprint(campfire);
    // Here stand is the number already built. With a limit of 3, a single one is warned of only in
    // round 3, but two at once already in round 2, where one place is left.
    for (int stand = 0; stand <= campfire.maxCount; ++stand) {
        hands.OnCraftButtonClicked();
        EXPECT_EQ(warned, stand == campfire.maxCount) << stand;
        hands.OnCraftButtonClicked();         // stops it
        if (stand + 1 == campfire.maxCount) { // two at once would be one too many
            hands.amountInput->Set("2");
            hands.OnCraftButtonClicked();
            // Read and set back to zero, so that the next round counts from nothing.
            EXPECT_EQ(std::exchange(warned, 0), 1);
            hands.OnCraftButtonClicked();
            hands.amountInput->Set("1");
        }
        Build(ItemName::Furniture_Bonfire, 6 + 2 * stand, 6, {});
    }
    // The listener refers to a local counter and must go before that does.
    InventoryNoticeMessage::Shown.Remove(heard);
}
