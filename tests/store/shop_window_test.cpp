// The trader's window, as a finger uses it.
#include "core/game.hpp"
#include "core/player_state.hpp"
#include "inventory/bag_window.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/letters.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/services/practice_purchases.hpp"
#include "runtime/text/locale.hpp"
#include "store/loot_boxes.hpp"
#include "store/offer.hpp"
#include "store/pack_open.hpp"
#include "store/purchaser.hpp"
#include "store/store.hpp"
#include "store/store_mail_box.hpp"
#include "store/store_packs.hpp"

using namespace game;

// Plays the shop through its window: objects are found by their path under the store, tapped, and
// their texts read back, while the mail, the boxes and the purchaser tell what was really given.
// OpenShop opens the shop at a section and lets it settle before the first tap. Tests that sell
// for money put a practice provider in, restart so that the world begins with it, confirm each
// purchase in the provider's own window, and take the provider out at the end, since it is shared
// by the whole process.
class ShopWindow : public BagWindow {
protected:
    static Store& store() { return *Store::Instance; }
    static rt::Object& At(const char* path) { return *store().object->FindPath(path); }
    static std::string Reads(const char* path) { return At(path).Get<rt::Text>()->text; }
    // Counts along the shelf as it stands at this moment, so Tile(0) is another pack once the tab
    // or the offers change.
    static rt::Object& Tile(std::size_t index) { return *store().goods->Children().at(index); }
    void OpenShop(const char* section) {
        Game::OpeningStore("test", section);
        Run(0.3f);
    }
};

TEST_F(ShopWindow, GoldBuysFuelInThreeTaps) {
    PlayerState::Instance->SaveGold(100);
    OpenShop("fuel");
    Tap(Tile(0));
    EXPECT_EQ(Reads("Pack/Frame/Buttons/One/Text"), "75");
    Tap(At("Pack/Frame/Buttons/One"));
    // A purchase for gold closes the card at once; one for money leaves it open, as the test of
    // the offer shows.
    EXPECT_FALSE(store().packDetails->window->shown);
    EXPECT_EQ(Reads("Window/Frame/Gold/Text"), "25");
    EXPECT_TRUE(At("Window/Frame/Spent").Active()) << "he is told what he got";
    EXPECT_NE(Reads("Window/Frame/Spent/Text").find("x10"), std::string::npos);
    Tap(At("Window/Frame/Panels/Mail"));
    EXPECT_TRUE(StoreMailBox::Instance->window->shown);
    // New mail goes to the end of the list, so the last one is the fuel just bought.
    EXPECT_EQ(Mails::At(Mails::Count() - 1).number, 10);

    Tap(At("Window/Frame/Panels/Shop"));
    // The same pack again, now with 25 gold against a price of 75. The refusal must leave those 25
    // untouched.
    Tap(Tile(0));
    Tap(At("Pack/Frame/Buttons/One"));
    EXPECT_TRUE(store().notEnoughGoldWnd->window->shown) << "he is told why";
    EXPECT_FALSE(At("NotEnoughGold/Frame/Buy").Active()) << "nobody sells gold";
    EXPECT_EQ(PlayerState::Instance->gold, 25);
}

TEST_F(ShopWindow, TheBackKeyLeavesNoCardBehind) {
    OpenShop("fuel");
    Tap(At("Window/Frame/Reanimators"));
    const rt::Panel& card = *At("Explained").Get<rt::Panel>();
    // Asserted first, for a card that never opened would pass the check at the end.
    ASSERT_TRUE(card.shown);
    rt::Input::FeedKey("Escape", true);
    Run(0.1f);
    rt::Input::FeedKey("Escape", false);
    EXPECT_FALSE(card.shown);
}

TEST_F(ShopWindow, WithoutAProviderGoodsForMoneySaySo) {
    OpenShop("medicine");
    EXPECT_EQ(Tile(0).FindPath("Price/Text")->Get<rt::Text>()->text, "Not sold here");
    Tap(Tile(0));
    EXPECT_FALSE(At("Pack/Frame/Buttons/One").Get<rt::Button>()->interactable);
    EXPECT_TRUE(At("Window/Frame/Shop/Moneyless").Active()) << "and the shelf says why";
    const auto hasTab = [](const char* name) {
        return At((std::string("Window/Frame/Shop/Tabs/") + name).c_str()).Active();
    };
    EXPECT_TRUE(hasTab("Medicine") && hasTab("Fuel"));
    OpenShop("fuel");
    EXPECT_TRUE(hasTab("Fuel") && hasTab("Boosters"));
    // Without a provider, shelves that hold nothing for gold lose their tabs. The section he was
    // sent to is spared: Medicine had its tab above, when the shop was opened there, and has none
    // now.
    for (const char* empty : {"Medicine", "Gold", "Boxes", "Sets"})
        EXPECT_FALSE(hasTab(empty)) << empty;
}

TEST_F(ShopWindow, APackForMoneySaysHowItComes) {
    rt::Purchases::Replace(std::make_unique<rt::PracticePurchases>(device.folder + "/purchases.json"));
    Restart();
    OpenShop("coins");
    EXPECT_FALSE(At("Window/Frame/Shop/Moneyless").Active());
    // For each pack the note before the purchase, the note after it, and a sentence added to both.
    // Only pack_37 has the last, as its reanimators come at once and the rest by mail.
    const struct {
        const char *pack, *before, *after, *besides;
    } cases[] = {{"pack_30", "Store/AtOnce", "Store/BoughtAtOnce", ""},
                 {"pack_23", "Store/ComesByMail", "Store/Bought", ""},
                 {"pack_37", "Store/ComesByMail", "Store/Bought", "Store/ReanimatorsAtOnce"},
                 {"pack_68", "Store/ComesByMail", "Store/Bought", ""}};
    const auto text = [](const char* term, const char* besides) {
        return rt::Locale::TextOr(term, "") + (*besides ? " " + rt::Locale::TextOr(besides, "") : "");
    };
    for (const auto& [pack, before, after, besides] : cases) {
        store().ShowPack(pack);
        Run(0.3f);
        EXPECT_EQ(Reads("Pack/Frame/Note"), text(before, besides));
        Tap(At("Pack/Frame/Buttons/One"));
        Tap(*rt::FindObjectAt("PracticePurchase(Clone)/Window/Frame/Button"));
        EXPECT_EQ(Reads("Pack/Frame/Note"), text(after, besides));
    }
    // The card still shows pack_68, the last of the cases. Its button is dead right after the
    // purchase, but the note changes to Store/HasEnough only when the card is opened again.
    EXPECT_FALSE(At("Pack/Frame/Buttons/One").Get<rt::Button>()->interactable) << "one safe can stand";
    store().ShowPack("pack_68");
    Run(0.3f);
    EXPECT_EQ(Reads("Pack/Frame/Note"), rt::Locale::TextOr("Store/HasEnough", ""));
    EXPECT_FALSE(At("Pack/Frame/Buttons/One").Get<rt::Button>()->interactable);
    rt::Purchases::Replace(nullptr);
}

TEST_F(ShopWindow, ABoxIsBoughtForPracticeAndOpened) {
    rt::Purchases::Replace(std::make_unique<rt::PracticePurchases>(device.folder + "/purchases.json"));
    Restart();
    OpenShop("coins");
    Tap(At("Window/Frame/Shop/Tabs/Boxes"));
    EXPECT_EQ(Tile(0).FindPath("Picture/Number")->Get<rt::Text>()->text, "+16") << "not pictured";
    Tap(Tile(0));
    EXPECT_FALSE(store().packDetails->openButton->interactable);
    Tap(At("Pack/Frame/Buttons/Five"));
    EXPECT_FALSE(At("Pack/Frame/Buttons/One").Get<rt::Button>()->interactable) << "one at a time";
    Tap(*rt::FindObjectAt("PracticePurchase(Clone)/Window/Frame/Button"));
    EXPECT_EQ(LootBoxes::Unopened("pack_24"), 5);
    const int mails = Mails::Count();
    Tap(At("Pack/Frame/Buttons/Open"));
    EXPECT_GT(Mails::Count(), mails);
    EXPECT_TRUE(store().packOpen->window->shown);
    // Open has used one of the five. Until its things are all out this button does nothing, so 4
    // remain; after the pause it takes one more, and 3 are left.
    Tap(At("PackOpen/Buttons/Another"), 2);
    EXPECT_EQ(LootBoxes::Unopened("pack_24"), 4) << "the first one's things are still coming out";
    Run(2);
    Tap(At("PackOpen/Buttons/Another"), 2);
    EXPECT_EQ(LootBoxes::Unopened("pack_24"), 3) << "one at a time";

    // Buying is held back in the same way: no purchase may be waiting yet. After the pause the
    // same button works and brings the 3 boxes back to 4.
    Tap(At("PackOpen/Buttons/Row/Buy"));
    EXPECT_NE(Purchaser::Instance->buying, Purchaser::Buying::Waits) << "things are still coming out";
    Run(2);
    Tap(At("PackOpen/Buttons/Row/Buy"));
    Tap(*rt::FindObjectAt("PracticePurchase(Clone)/Window/Frame/Button"));
    EXPECT_EQ(LootBoxes::Unopened("pack_24"), 4);
    EXPECT_EQ(Reads("PackOpen/Where"), rt::Locale::TextOr("Store/BoughtBox", ""));
    Tap(At("PackOpen/Buttons/Another"));
    EXPECT_EQ(LootBoxes::Unopened("pack_24"), 3);
    // Each pass has to open one box, or the loop would not end; the pause lets the things of the
    // box before come out.
    while (LootBoxes::Unopened("pack_24") > 0) {
        Run(2);
        Tap(At("PackOpen/Buttons/Another"));
    }
    EXPECT_EQ(Reads("Pack/Frame/Note"), rt::Locale::TextOr("Store/Odds", "")) << "none is left to be opened";
    rt::Purchases::Replace(nullptr);
}

TEST_F(ShopWindow, AnOfferStandsFirstAndIsSoldOnce) {
    rt::Purchases::Replace(std::make_unique<rt::PracticePurchases>(device.folder + "/purchases.json"));
    Restart();
    AllOffers().front().Show(1);
    rt::TrustedClock::Advance(1);
    OpenShop("coins");
    // Over to the mail and back, so that the offer has to stand first on a shelf he returns to as
    // well.
    Tap(At("Window/Frame/Panels/Mail"));
    Tap(At("Window/Frame/Panels/Shop"));
    EXPECT_EQ(Tile(0).Get<PackPreview>()->packID, "pack_38");
    Tap(Tile(0));
    // The card stays open through the purchase, so the same button can be looked at before and
    // after: alive, then dead, because the offer is sold once.
    rt::Object& buy = At("Pack/Frame/Buttons/One");
    EXPECT_TRUE(buy.Get<rt::Button>()->interactable);
    Tap(buy);
    Tap(*rt::FindObjectAt("PracticePurchase(Clone)/Window/Frame/Button"));
    EXPECT_EQ(Purchaser::Instance->buying, Purchaser::Buying::Given);
    EXPECT_TRUE(store().packDetails->window->shown);
    EXPECT_FALSE(buy.Get<rt::Button>()->interactable);
    rt::Purchases::Replace(nullptr);
}

TEST_F(ShopWindow, NoTextIsCutOff) {
    PlayerState::Instance->SaveGold(123'456);
    for (const auto& tab : {"Boosters", "Boxes", "Gold"}) {
        OpenShop("coins");
        // Switched directly and not by a tap, since a tab such as Boxes can be hidden while there
        // is no provider.
        At((std::string("Window/Frame/Shop/Tabs/") + tab).c_str()).Get<rt::Toggle>()->Set(true);
        Run(0.1f);
        NothingIsCutOff(*store().mainMenuStore->object);
        // Puts the screen at a known size for the tap, whatever size the check before has left it
        // at.
        rt::Screen::SetSize(1280, 720);
        Run(0.1f);
        Tap(Tile(0));
        NothingIsCutOff(*store().packDetails->window->object);
        rt::Screen::SetSize(1280, 720);
        store().packDetails->window->Hide();
    }
}

// Whatever lies on a shelf, in the languages of the game.
TEST_F(ShopWindow, EachPackHasRoomForItsWords) {
    OpenShop("coins");
    for (const char* language : {"en", "ru"}) {
        rt::Locale::SetLanguage(language);
        for (const auto& [key, data] : StorePacks::Instance->packs) {
            if (data.namePack.empty())
                continue;
            store().ShowPack(key);
            Run(0.02f);
            // The first tile is made to show this pack, whichever shelf it belongs to, so that
            // each pack is measured both on its card and on a tile.
            Tile(0).Get<PackPreview>()->Show({key});
            auto texts = store().packDetails->window->object->GetAllInChildren<rt::Text>();
            std::ranges::copy(Tile(0).GetAllInChildren<rt::Text>(), std::back_inserter(texts));
            for (const rt::Text* text : texts) {
                // Lays the text out in the room it has and compares the sizes. Half a unit too
                // wide or 5 too high still passes: in a room of 200 by 40, up to 200.5 by 45.
                const rt::Vec2 room = text->object->Get<rt::UiRect>()->Size(),
                               taken = text->LayoutIn(room)->size;
                EXPECT_TRUE(taken.x <= room.x + 0.5f && taken.y <= room.y + 5) << language << text->text;
            }
        }
    }
    // The language is shared too, and the tests that follow would otherwise read Russian.
    rt::Locale::SetLanguage("en");
}
