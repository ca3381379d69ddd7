/*
 * Turns the data of a pack into what the shop displays. PriceTag::Of settles whether a pack costs
 * gold, costs money or is not for sale, and both the tiles and the larger windows ask it.
 * PackPicture picks the icons. PackPreview::Show writes a tile once from a Ware and keeps the key
 * for Open, so a tile has to be shown again when its price, time or number of boxes changes.
 */
#include "store/pack_preview.hpp"

#include "core/time_left.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/text/colour.hpp"
#include "runtime/text/locale.hpp"
#include "store/loot_boxes.hpp"
#include "store/purchaser.hpp"
#include "store/store.hpp"
#include "store/store_packs.hpp"

#include <algorithm>
#include <fmt/format.h>

namespace game {
using namespace rt;

REGISTER_COMPONENT(PackPicture)
REGISTER_COMPONENT(PackPreview)

PriceTag PriceTag::Of(const std::string& packID, int variant) {
    const StorePacks& goods = *StorePacks::Instance;
    const PackData& data = goods.Data(packID);
    // Gold goes first and needs neither the provider nor a variant.
    if (data.number > 0)
        return {std::to_string(data.gold), true};
    // Prices are stored by pack and variant: "pack_x" with variant 2 is found under "pack_x_2".
    // Purchaser::OnInitialized fills them in, so a pack without an entry counts as not sold.
    const auto price = goods.prices.find(packID + "_" + std::to_string(variant));
    if (!Purchaser::IsInitialized() || price == goods.prices.end())
        return {Locale::TextOr("Store/NotSold", "Not sold here"), false, false};
    return {price->second};
}

void PackPicture::Show(const PackData& pack) {
    std::vector<const ItemDefinition*> things;
    for (const StoreItem& entry : *pack.pack)
        things.push_back(&ItemManager::database()[entry.item]);
    // Dearest first. The sort is stable, so things of equal price keep their order in the pack.
    std::ranges::stable_sort(things, std::greater{}, &ItemDefinition::buyPrice);
    for (std::size_t i = 0; i < icons.size(); ++i) {
        icons[i]->object->SetActive(i < things.size());
        if (i < things.size())
            icons[i]->sprite = things[i]->icon;
    }
    const int one = things.size() == 1 ? pack.pack->front().number : 0;
    // Five of a single thing give "x5"; seven different things on four icons give "+3". One piece
    // of a single thing, or things that all fit, give no text.
    number->SetText(one > 1                        ? fmt::format("x{}", one)
                    : things.size() > icons.size() ? fmt::format("+{}", things.size() - icons.size())
                                                   : "");
}

void PackPreview::Show(const Ware& ware) {
    packID = ware.packID;
    const PackData& data = StorePacks::Instance->Data(packID);
    picture->Show(data);
    packName->SetText(data.namePackLocalize());
    packDescription->SetText(data.descriptionLocalize());
    const PriceTag price = PriceTag::Of(packID);
    packPrice->SetText(price.text);
    static const Colour plain{1, 1, 1, 1}, pale = *ParseColour("#9FB0CC");
    packPrice->colour = price.sold ? plain : pale;
    coin->SetActive(price.gold);
    const auto mark = [](Text& text, bool on, const std::string& says) {
        // Switches the parent, so that whatever surrounds the text goes with it.
        text.object->Parent()->SetActive(on);
        text.SetText(says);
    };
    const int boxes = LootBoxes::Unopened(packID);
    mark(*unopened, boxes > 0, std::to_string(boxes));
    mark(*discount, ware.discountPercent > 0, fmt::format("-{}%", ware.discountPercent));
    mark(*timeLeft, ware.secondsLeft > 0, Countdown(ware.secondsLeft));
}

void PackPreview::Open() {
    Store::Instance->ShowPack(packID);
}

} // namespace game
