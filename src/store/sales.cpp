/*
 * Turns a sold pack into goods: boxes go unopened to LootBoxes, other packs are handed out entry
 * by entry, with immediate effect or as mail. A purchase for gold checks the price, pays and
 * commits here; the paths for real money only hand over and leave the commit to their caller. Both
 * announce Sold while the commit is still open, so that its listeners can save along with the
 * goods.
 */
#include "store/sales.hpp"

#include "building/building_model.hpp"
#include "building/placement.hpp"
#include "core/cloud_save_controller.hpp"
#include "core/game_dates.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "core/purchases_made.hpp"
#include "core/saving.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/mails.hpp"
#include "quests/guide/all_his.hpp"
#include "store/loot_boxes.hpp"
#include "store/store_packs.hpp"

#include <algorithm>

namespace game {

namespace {

constexpr StoredValue<int> kBoughtReanimator{"BoughtReanimator"};

const StorePacks& Goods() {
    return *StorePacks::Instance;
}

// Zero days means no time limit: the rations' search and the mailbox's clock repair look only at
// entries with more.
void Mail(const StoreItem& entry) {
    Mails::AddMailItem(entry.item, entry.number, 0);
}

// What works without lying in a bag works at once.
void Give(const StoreItem& entry) {
    PlayerState& player = *PlayerState::Instance;
    if (entry.item == ItemName::Money_Gold) {
        player.Earn(static_cast<float>(entry.number));
    } else if (entry.item == ItemName::Resources_XpBoosters) {
        PlayerState::ProlongExperienceTime(entry.number);
    } else if (entry.item == ItemName::Heal_Reanimator) {
        Sales::GiveReanimator(entry.number);
        kBoughtReanimator.Set(kBoughtReanimator.Get() + entry.number);
    } else {
        Mail(entry);
    }
}

// Only a product with a price above zero raises the count and sets the date; Sold is announced for
// a free one too.
void NotePaid(const PackConfig& product, bool box) {
    if (product.StaticPrice() > 0) {
        kPurchasersCountHaveBought.Set(kPurchasersCountHaveBought.Get() + 1);
        kDateRodaPurchaser.Set(GameDates::CurrentDate());
    }
    Sales::Sold({product.pack, false, box});
}

} // namespace

bool Sales::BuyPackForGold(const std::string& ID) {
    const PackData& data = Goods().Data(ID);
    PlayerState& player = *PlayerState::Instance;
    const auto price = static_cast<float>(data.gold);
    if (!data.IsPriceInGold() || data.gold <= 0)
        return false;
    // At a price of 100, exactly 100 gold is refused and 101 is enough.
    if (player.gold <= price) { // the last coin stays with him
        TooLittleGold(data);
        return false;
    }
    {
        // This scope ends before BoughtForGold and the cloud save, so both come after goods,
        // payment and the notes of Sold's listeners are saved together.
        const PlayerPrefsExtend::OneCommit together;
        for (const StoreItem& entry : *data.pack)
            Give(entry);
        player.Pay(price);
        // The product's name is the pack's key with a suffix: pack_24 is announced as pack_24_1.
        Sold({EnumUtil::ToPack(ID + "_1"), true});
        PlayerPrefsExtend::Save();
    }
    BoughtForGold(data);
    CloudSaveController::SaveGame(true);
    return true;
}

void Sales::BuyPack(const std::string& productId, int number) {
    const PackConfig& product = Goods().storePacksConfig.GetPackConfigByPlatformId(productId);
    LootBoxes::Add(product.idShort, number);
    NotePaid(product, true);
}

void Sales::BuyStaticPack(const std::string& productId) {
    const PackConfig& product = Goods().storePacksConfig.GetPackConfigByPlatformId(productId);
    for (const StoreItem& entry : *Goods().Data(product.idShort).pack)
        Give(entry);
    NotePaid(product, false);
}

// Unlike Give, this mails gold and experience boosters instead of applying them, and doesn't add
// reanimators to the bought count. Sold isn't announced.
void Sales::PromoPack(const std::string& packID) {
    for (const StoreItem& entry : *Goods().Data(packID).pack)
        if (entry.item == ItemName::Heal_Reanimator)
            GiveReanimator(entry.number);
        else
            Mail(entry);
}

bool Sales::HasEnoughOf(const std::string& packID) {
    const auto& furniture = InventoryManager::GetFurnitureBlueprints();
    // One piece at its limit makes the answer true for the whole pack; an entry without a limited
    // blueprint has no say.
    return std::ranges::any_of(*Goods().Data(packID).pack, [&](const StoreItem& entry) {
        const auto piece = std::ranges::find_if(furniture, [&](const CraftingBlueprint& one) {
            return one.isLimitedCount && one.resultItems.front().item == entry.item;
        });
        if (piece == furniture.end())
            return false;
        // What he could still put up counts along with what stands: with a limit of 2, one built
        // and one in the mail are enough. Without a building model the built ones are left out.
        int has = CountHis(entry.item);
        if (BuildingModel::Instance)
            has += GetCountBuildedBlueprint(*BuildingModel::Instance, *piece);
        for (int i = 0; i < Mails::Count(); ++i)
            if (const Mails::Entry mail = Mails::At(i); mail.item == entry.item)
                has += mail.number;
        return has >= piece->maxCount;
    });
}

void Sales::GiveReanimator(int number) {
    PlayerState::Instance->SaveReanimator(PlayerState::Reanimator() + number);
}

} // namespace game
