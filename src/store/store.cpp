/*
 * Runs the shop window and ties it to requests from the rest of the game. The listeners at the top
 * make the window when it is needed, then open it at a shelf or tell that gold is lacking. Opening
 * sets toggles, whose signals pick the page and the current shelf; OnLateUpdate redraws balances,
 * tabs and wares from that state while the window is visible. Shelves are addressed by their
 * position in categories, so the order of the tabs must match the numbers used here.
 */
#include "store/store.hpp"

#include "core/game.hpp"
#include "core/game_manager.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "inventory/info_box.hpp"
#include "items/mails.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/purchases.hpp"
#include "runtime/text/log.hpp"
#include "store/pack_open.hpp"
#include "store/purchase_notes.hpp"
#include "store/purchaser.hpp"
#include "store/sales.hpp"
#include "store/store_packs.hpp"

namespace game {

REGISTER_COMPONENT(StoreTab)
REGISTER_COMPONENT(Store)

namespace {

const int asked = Game::OpeningStore.Add([](const std::string& source, const std::string& section) {
    if (!Store::Prepare())
        return;
    if (section.empty())
        return Store::Instance->OpenStore(source);
    // A section with any other name lands on the first shelf.
    const int category = section == "coins" ? 4 : section == "medicine" ? 5 : section == "fuel" ? 1 : 0;
    Store::Instance->OpenShop(source, category, Store::Shop);
});

const int poor = Sales::TooLittleGold.Add([](const PackData& pack) {
    if (Store::Prepare())
        Store::Instance->notEnoughGoldWnd->FillInfo(pack.gold);
});

const int lacks = Game::LackingGold.Add([](const std::string& source, int price) {
    // With a purchase service the request goes through the OpeningStore listener above and ends at
    // the coins shelf.
    if (rt::Purchases::Service())
        Game::OpeningStore(source, "coins");
    else if (Store::Prepare()) // it sells him none
        Store::Instance->notEnoughGoldWnd->FillInfo(price);
});

const int spent = Sales::BoughtForGold.Add([](const PackData& pack) {
    // Prepare isn't called here: a purchase made without the store open shouldn't create a window
    // just to report it.
    if (Store::Instance && Store::Instance->mainMenuStore->Visible())
        Store::Instance->TellSpent(pack);
});

} // namespace

// The new window's OnCreate sets Instance, so the result is read after instantiating. It stays
// false when the template can't be loaded, and callers must then leave Instance alone.
bool Store::Prepare() {
    if (!Instance)
        if (const rt::Object* store = rt::LoadTemplate("UI/StoreMain"))
            rt::Instantiate(*store).SetName("StoreMain");
    return static_cast<bool>(Instance);
}

void Store::OnCreate() {
    Instance = this;
    for (int i = 0; i < static_cast<int>(panels.size()); ++i)
        panels[i]->changed.Add(*this, [this, i](bool on) {
            if (!on)
                return;
            ShowPanel(i);
            if (i == Shop)
                categories[ActiveOffers().empty() ? 0 : OFFER_INDEX_TAB]->Set(true);
        });
    for (int i = 0; i < static_cast<int>(categories.size()); ++i)
        categories[i]->changed.Add(*this, [this, i](bool on) {
            if (!on)
                return;
            category_ = i;
            // Without this a new shelf would open wherever the previous one was scrolled to, still
            // moving.
            scroll->StopMoving();
            scroll->SetPlace({0, 1});
        });
    // The inner windows are hidden first, so listeners of Closed find them already told to hide.
    mainMenuStore->hiddenEvent.Add(*this, [this] {
        for (const auto& inside : {pages[Mail], packDetails->window, packOpen->window})
            inside->Hide();
        Closed();
    });
}

void Store::OpenStore(const std::string& source) {
    if (!ActiveOffers().empty())
        OpenShop(source, OFFER_INDEX_TAB, Shop);
    else
        OpenShop(source, 0, Mails::Count() > 0 ? Mail : Shop);
}

void Store::OpenShop(const std::string& source, int category, int currentPanel) {
    rt::Log::Info("Store opened from {}", source);
    mainMenuStore->Show();
    // The order matters: switching the shop's toggle on makes its listener choose the offers or
    // the first shelf, so the wanted shelf is set last. ShowPanel is called as well, so the page
    // doesn't depend on the toggle having changed.
    panels[currentPanel]->Set(true);
    ShowPanel(currentPanel);
    if (currentPanel == Shop)
        categories[category]->Set(true);
}

void Store::ShowPanel(int index) {
    for (int i = 0; i < static_cast<int>(pages.size()); ++i)
        i == index ? pages[i]->Show() : pages[i]->Hide();
}

void Store::OnCoins() {
    OpenShop("Plus button", 4, Shop);
}

void Store::OnReanimators() {
    if (InfoBox* card = InfoBox::For(*object))
        card->HandleInfoBox(NewItem(ItemName::Heal_Reanimator));
}

void Store::TellSpent(const PackData& pack) {
    spent->object->GetInChildren<rt::Text>(true)->SetText(GoldWellSpent(pack));
    spent->Show();
    // Unscaled time keeps the message from hanging while the game is paused. Another purchase
    // within the three seconds starts them again.
    spentUntil_ = rt::Time().unscaledNow + 3;
}

void Store::ShowPack(const std::string& packID) {
    packDetails->FillInfo(packID);
}

std::string Store::GetCategory() const {
    return categories.empty() ? "" : categories[category_]->object->Name();
}

std::vector<Ware> Store::Wares(int category) const {
    if (category == OFFER_INDEX_TAB)
        return ActiveOffers();
    std::vector<Ware> wares;
    // A tab without a StoreTab simply has an empty shelf.
    if (const auto* tab = categories[category]->object->Get<StoreTab>())
        for (const std::string& key : tab->packs)
            wares.push_back({key});
    return wares;
}

void Store::OnLateUpdate() {
    if (!mainMenuStore->Visible())
        return;
    // The fraction is cut off: 99.9 gold shows as 99.
    goldText->SetText(std::to_string(static_cast<int>(PlayerState::Instance->gold)));
    reanimatorText->SetText(std::to_string(PlayerState::Reanimator()));
    moneyless->SetActive(!Purchaser::IsInitialized());
    if (spent->shown && rt::Time().unscaledNow > spentUntil_)
        spent->Hide();
    GameManager::UpdateCounter(Mails::Count(), *mailInfoStore);
    const bool offers = !ActiveOffers().empty();
    categories[OFFER_INDEX_TAB]->object->SetActive(offers);
    // When the last offer ends while its shelf is open, the first shelf takes over. The toggle's
    // listener changes category_, which the lines below read.
    if (!offers && category_ == OFFER_INDEX_TAB)
        categories[0]->Set(true);
    for (int i = 0; i < OFFER_INDEX_TAB; ++i) // one that he was sent to says why it sells nothing
        categories[i]->object->SetActive(
            i == category_ ||
            std::ranges::any_of(Wares(i), [](const Ware& ware) { return PriceTag::Of(ware.packID).sold; }));
    if (!pages[Shop]->Visible())
        return;
    const std::vector<Ware> wares = Wares(category_);
    // Rows are filled from the front in each frame. With 3 wares after a shelf of 8, those from
    // the fourth on are hidden.
    for (std::size_t i = 0; i < wares.size(); ++i)
        Row(*goods, *packTile, i).Get<PackPreview>()->Show(wares[i]);
    HideRows(*goods, wares.size());
}

} // namespace game
