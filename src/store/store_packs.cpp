/*
 * Loads the store's catalogue from JSON files into memory, where the selling code looks packs up
 * by key. Rows are read as plain records, then turned into PackData with real item ids; products
 * get their short and long ids from the enum's name, and their price texts last. Faults go to the
 * report function and loading carries on, so one bad row doesn't cost the rest.
 */
#include "store/store_packs.hpp"

#include "core/player_state.hpp"
#include "runtime/math/random.hpp"
#include "runtime/storage/load_once.hpp"
#include "runtime/text/log.hpp"

#include <fmt/format.h>

namespace game {
using namespace rt;

REGISTER_COMPONENT(StorePacks)

namespace {

// As the files write them.
struct ItemRow {
    std::string item;
    int number = 1, below = 0; // with `below`: drawn, at least `number` and less than that
    float chanceBox = 99, chanceWin = 0;
    SecretItemGroup group = SecretItemGroup::none;
    DESCRIBE(ItemRow, (), item, number, below, chanceBox, chanceWin, group)
};
struct PackRow {
    std::string key, namePack, description;
    int number = 0, gold = 0;
    std::vector<ItemRow> items;
    std::string itemsOf; // key of the pack whose list it shares
    DESCRIBE(PackRow, (), key, namePack, description, number, gold, items, itemsOf)
};
struct Shelf {
    std::vector<PackRow> packs;
    DESCRIBE(Shelf, (), packs)
};
struct Wheel {
    std::vector<ItemRow> items;
    DESCRIBE(Wheel, (), items)
};

using Report = std::function<void(const std::string&)>;

template<class T> T ReadFile(const char* name, const Report& report) {
    T record;
    std::string error = "no such file";
    // A missing file leaves the initial error text in place, because FromJson isn't reached. The
    // caller gets a record in either case, a default one if there was no file.
    const auto text = Content::Read(AssetFile("store", name));
    if (!text || !FromJson(*text, record, &error))
        report(fmt::format("store/{}.json: {}", name, error));
    return record;
}

void Put(StoreItems& list, const std::vector<ItemRow>& rows, const std::string& key, const Report& report) {
    // An unknown item is reported and left out, the others stay. Random numbers are drawn here, at
    // loading, so a pack keeps its number until the files are read again.
    for (const ItemRow& row : rows)
        if (const auto item = EnumFrom<ItemName>(row.item))
            list.push_back(
                {*item, Random::Int(row.number, row.below), row.chanceBox, row.chanceWin, row.group});
        else
            report(fmt::format("{}: there is no item {}", key, row.item));
}

} // namespace

void StorePacks::OnCreate() {
    if (!PlayerState::Instance || Instance)
        return;
    Instance = this;
    Fill([](const std::string& fault) { Log::Error("{}", fault); });
}

void StorePacks::Fill(const Report& report) {
    Put(*pack0, ReadFile<Wheel>("wheel", report).items, "wheel", report);
    // The order of files and rows counts: itemsOf finds only packs that were read before it.
    for (const char* file : {"boxes", "packs", "offers", "gifts"})
        for (PackRow& row : ReadFile<Shelf>(file, report).packs) {
            PackData data{.namePack = row.namePack,
                          .description = row.description,
                          .number = row.number,
                          .gold = row.gold};
            if (!row.itemsOf.empty())
                data.pack = Data(row.itemsOf).pack;
            // With itemsOf the list is shared, so rows added here show up in the other pack too,
            // as do its drawn numbers.
            Put(*data.pack, row.items, row.key, report);
            // The first pack with a key stays; a later one is reported and dropped.
            if (!packs.try_emplace(row.key, std::move(data)).second)
                report(row.key + ": stands there twice");
        }
    storePacksConfig = ReadFile<StorePacksConfig>("products", report);
    for (PackConfig& product : storePacksConfig.packs) {
        product.idLong = EnumName(product.pack);
        // Cuts at the last underscore: pack_24_1 belongs to pack_24. A name without one would stay
        // whole.
        product.idShort = product.idLong.substr(0, product.idLong.rfind('_'));
    }
    FillPrices();
}

void StorePacks::FillPrices() {
    // Two decimals are always written, so 5 becomes 5.00 before the dollar sign.
    for (const PackConfig& product : storePacksConfig.packs)
        if (!product.isPriceGold)
            prices[product.idLong] = fmt::format("{:.2f} {}", product.priceGP, " $");
}

const PackData& StorePacks::Data(std::string_view key) const {
    // Static, because a reference to it is returned. Its item list is empty, so callers that loop
    // over it hand out nothing.
    static const PackData none;
    if (const auto found = packs.find(key); found != packs.end())
        return found->second;
    Log::Error("The store has no pack {}", key);
    return none;
}

} // namespace game
