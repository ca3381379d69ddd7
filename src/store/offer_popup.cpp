/*
 * Builds the pop-up for one offer, queues it behind other windows and sells the pack for gold or
 * money. Open fills it before it is seen; OnLateUpdate then runs the countdown, refreshes the
 * button and note, and closes it. Buy only starts the purchase and leaves a mark, from which
 * OnLateUpdate learns that the window can go.
 */
#include "store/offer_popup.hpp"

#include "core/game_dates.hpp"
#include "core/in_turn.hpp"
#include "core/time_left.hpp"
#include "crafting/recipe_item.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/locale.hpp"
#include "store/pack_preview.hpp"
#include "store/purchase_notes.hpp"
#include "store/purchaser.hpp"
#include "store/sales.hpp"
#include "store/store_packs.hpp"

#include <fmt/format.h>

namespace game {
using namespace rt;

REGISTER_COMPONENT(OfferPopup)

void OfferPopup::Open(const Offer& offer) {
    auto& popup = *Instantiate(*LoadTemplate("Interface/Store/OfferPopup")).Get<OfferPopup>();
    popup.Fill(offer);
    InTurn::Show(*popup.window);
}

void OfferPopup::OnCreate() {
    window->hiddenEvent.Add(*this, [this] { Decided({name_, false}); });
}

void OfferPopup::Fill(const Offer& offer) {
    // Read from the store, so Offer::Show must have run before Open.
    pack_ = offer.RodaPackShown();
    // Always English, or the id without a text, so listeners to Decided get the same name in every
    // language.
    name_ = Locale::EnglishText("Offers/Offer_Name_" + offer.idOffer).value_or(offer.idOffer);
    const PackConfig& product = StorePacks::Instance->storePacksConfig.Get(pack_);
    packID_ = product.idShort;
    const StoreItems& pack = *StorePacks::Instance->Data(packID_).pack;

    OfferLocalizeHeader->SetTerm("Offers/Offer_Desc_Label_" + offer.idOffer);
    OfferLocalizeMessage->SetTerm("Offers/Offer_Message_" + offer.idOffer);
    const PriceTag tag = PriceTag::Of(packID_);
    price->SetText(tag.text);
    coin->SetActive(tag.gold);
    discountText->object->Parent()->SetActive(product.discountPercent > 0);
    discountText->SetText(fmt::format("-{}%", product.discountPercent));

    // Few things are shown large, in one row; more in two.
    const int number = static_cast<int>(pack.size()),
              columns = number > 4 ? (number + 1) / 2 : std::max(number, 1);
    // Five things make three columns of 68, in rows of three and two; four stay in one row of 88.
    const float side = number == 1 ? 108 : number <= 4 ? 88 : 68;
    items->columns = columns;
    items->cell = Vec2(side);
    // No spacing after the last column: three columns of 68 with a spacing of 10 are 224 wide.
    items->object->Get<UiRect>()->size.x =
        static_cast<float>(columns) * (side + items->spacing.x) - items->spacing.x;
    for (std::size_t i = 0; i < pack.size(); ++i)
        Row(*items->object, *itemTemplate, i)
            .Get<RecipeItem>()
            ->Show(pack[i].item, pack[i].number > 1 ? std::to_string(pack[i].number) : "");
}

void OfferPopup::Buy() {
    if (PriceTag::Of(packID_).gold) {
        // Once paid, a further press before the window closes doesn't pay again.
        paidGold_ = paidGold_ || Sales::BuyPackForGold(packID_);
        return;
    }
    // The purchaser's state is shared, so this mark keeps a purchase made elsewhere from closing
    // this window as bought.
    asked_ = true;
    Purchaser::Instance->BuyPack(pack_);
}

void OfferPopup::OnLateUpdate() {
    // Unseen means either still waiting in the queue or already closed; opened_ tells them apart,
    // and only a closed one is destroyed.
    if (!window->Visible()) {
        if (opened_)
            Destroy(object);
        return;
    }
    const int now = GameDates::CurrentDate();
    // The exchange lets this run once, in the first frame in which the window is seen.
    if (!std::exchange(opened_, true)) { // it may have waited for others
        timeOfDead_ = now + Offer::maxTimeLifeInShop;
        Purchaser::Instance->Consider(packID_);
    }
    const int left = std::max(timeOfDead_ - now, 0);
    timer->SetText(Countdown(left));

    using enum Purchaser::Buying;
    // An active coin stands for a price in gold, which doesn't depend on the purchaser being
    // ready.
    buyButton->SetInteractable(coin->ActiveSelf() || Purchaser::Instance->MayBuy(packID_));
    note->SetText(PurchaseNote(packID_));
    const bool bought = paidGold_ || (asked_ && Purchaser::Instance->buying == Given);
    // The test of shown keeps Hide and the decision from being repeated while the window is still
    // visible.
    if (!window->shown || (left > 0 && !bought))
        return;
    window->Hide();
    if (bought)
        Decided({name_, true});
}

} // namespace game
