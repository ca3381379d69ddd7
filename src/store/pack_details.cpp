/*
 * Fills the window about one pack and keeps it up to date. FillInfo does the work that is needed
 * once for a pack: the odds, the layout and the rows of things. OnLateUpdate then reads prices,
 * unopened boxes and the state of the purchase anew in each frame while the window is visible, so
 * a finished purchase shows without being announced here. Buy and OpenBox act on the pack kept in
 * ID_, so FillInfo has to come before them.
 */
#include "store/pack_details.hpp"

#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/colour.hpp"
#include "runtime/text/locale.hpp"
#include "store/loot_boxes.hpp"
#include "store/pack_open.hpp"
#include "store/purchase_notes.hpp"
#include "store/purchaser.hpp"
#include "store/sales.hpp"
#include "store/store.hpp"
#include "store/store_packs.hpp"

#include <fmt/format.h>

namespace game {
using namespace rt;

REGISTER_COMPONENT(PackItem)
REGISTER_COMPONENT(PackDetails)

void PackItem::Show(const StoreItem& entry, float percent, bool drawn) {
    static const Colour common = *ParseColour("#93A8CC5C"), uncommon = *ParseColour("#5FC77A"),
                        rare = *ParseColour("#B07CFF"), rarest = *ParseColour("#FFB52E");
    auto& frame = *item->object->Get<Image>();
    // The limits are strict and use the weight in the entry, not the percentage that is written: a
    // weight of 25 is uncommon, 5 is rare, and 1 is already the rarest.
    frame.rim = !drawn || entry.chanceBox > 25 ? common
                : entry.chanceBox > 5          ? uncommon
                : entry.chanceBox > 1          ? rare
                                               : rarest;
    item->Show(entry.item, entry.number > 1 ? std::to_string(entry.number) : "");
    // One decimal below ten, none from ten on: 3.26 is written as 3.3%, 12.4 as 12%.
    odds->SetText(percent <= 0   ? ""
                  : percent < 10 ? fmt::format("{:.1f}%", percent)
                                 : fmt::format("{:.0f}%", percent));
}

void PackDetails::OnCreate() {
    // Closing the window is an answer too. Buy sets bought_ before it hides the window, so a
    // purchase is not followed by a second Decided that says no.
    window->hiddenEvent.Add(*this, [this] {
        if (!bought_)
            Decided({ID_, false});
    });
}

// A single thing needs only a small window.
void PackDetails::Arrange(bool single, bool box) {
    frame->size = single ? Vec2(420, 320) : Vec2(640, 400);
    about->size.x = single ? frame->size.x - 32 : 186;
    scroll->object->SetActive(!single);
    // A lone button is centred in the row: with a row 600 wide and a button of 180 it starts at
    // 210. The buttons of a box start at the left edge.
    const float row = buttons->object->Get<UiRect>()->Size().x, one = buyButtons[0]->Get<UiRect>()->size.x;
    buttons->left = box ? 0 : (row - one) / 2;
}

void PackDetails::FillInfo(const std::string& packID) {
    ID_ = packID;
    bought_ = false;
    // An empty odds_ also means that the pack is no box, here and in OnLateUpdate. Without
    // clearing it, a plain pack would inherit the odds of the box shown before.
    odds_.clear();
    const StoreItems& pack = *StorePacks::Instance->Data(packID).pack;
    if (LootBoxes::IsBox(packID))
        odds_ = LootBoxes::Odds(pack, LootBoxes::kThings);
    Arrange(pack.size() == 1, !odds_.empty());
    for (std::size_t i = 0; i < pack.size(); ++i)
        Row(*items, *itemTemplate, i)
            .Get<PackItem>()
            ->Show(pack[i], odds_.empty() ? 0 : odds_[i], !odds_.empty());
    HideRows(*items, pack.size());
    scroll->StopMoving();
    scroll->SetPlace({0, 1});
    // Drops the result of an earlier purchase, which the note would otherwise show under this
    // pack.
    if (Purchaser::Instance)
        Purchaser::Instance->Consider(packID);
    window->Show();
    Looked(packID);
}

void PackDetails::OnLateUpdate() {
    if (!window->Visible() || ID_.empty())
        return;
    const PackData& data = StorePacks::Instance->Data(ID_);
    picture->Show(data);
    packName->SetText(data.namePackLocalize());
    description->SetText(data.descriptionLocalize());
    const bool box = !odds_.empty();
    const int unopened = LootBoxes::Unopened(ID_);
    const bool sold = PriceTag::Of(ID_).sold;
    for (std::size_t i = 0; i < buyButtons.size(); ++i) {
        Object& button = *buyButtons[i];
        button.SetActive(i == 0 || box);
        // Buttons count from 0 and variants from 1, so the second button asks for the price of
        // "_2", the same ending that Buy puts on the key.
        const PriceTag price = PriceTag::Of(ID_, static_cast<int>(i) + 1);
        button.FindPath("Number")->Get<Text>()->SetText(
            box && price.sold ? fmt::format("x{}", LootBoxes::kPacked[i]) : "");
        button.FindPath("Text")->Get<Text>()->SetText(price.text);
        button.FindPath("Coin")->SetActive(price.gold);
        // A price in gold leaves the button pressable. Whether the deal comes about is settled in
        // Buy.
        button.Get<Button>()->SetInteractable(price.gold || (price.sold && Purchaser::Instance->MayBuy(ID_)));
    }
    openButton->object->SetActive(box);
    openButton->SetInteractable(unopened > 0);
    openButton->object->FindPath("Text")->Get<Text>()->SetText(
        Locale::Fill(Locale::TextOr("Store/Open", "Open ({[count]})"), "count", std::to_string(unopened)));
    note->SetText(sold ? PurchaseNote(ID_) : Locale::TextOr("Store/NotSold_Why", ""));
}

void PackDetails::Buy(int variant) {
    bought_ = true;
    Decided({ID_, true});
    // Bought for money, the pack leaves the window open, since the answer comes later and the note
    // has to tell it. For gold the result is known at once, and a refusal keeps the window open.
    if (StorePacks::Instance->Data(ID_).number <= 0)
        return Purchaser::Instance->BuyPack(ID_ + "_" + std::to_string(variant));
    if (Sales::BuyPackForGold(ID_))
        window->Hide();
}

void PackDetails::OpenBox() {
    Store::Instance->packOpen->OpenPack(ID_);
}

} // namespace game
