// What the check of content asks of the store's goods.
#include "runtime/scene/content.hpp"
#include "runtime/text/locale.hpp"
#include "store/store_packs.hpp"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <set>

namespace game {
using namespace rt;

namespace {

// What comes by a code has no name of its own: the platform knows it.
bool IsGift(const std::string& key) {
    return key.starts_with("pack_promo_") || key.starts_with("packGift_");
}

// Ignores the object it is given and fills a store of its own, so that Fill reports its faults
// through the same note. All faults are gathered and joined, instead of stopping at the first.
const ContentRule<StorePacks> whole([](const StorePacks&) {
    std::vector<std::string> faults;
    const auto note = [&](const std::string& fault) { faults.push_back(fault); };
    StorePacks store;
    store.Fill(note);

    std::set<std::string> priced, ids;
    for (const PackConfig& product : store.storePacksConfig.packs) {
        if (product.isPriceGold || product.priceGP > 0)
            priced.insert(product.idLong);
        // The insertion fails for an id seen before. Products without an id are passed over, so
        // several may lack one.
        if (!product.idGP.empty() && !ids.insert(product.idGP).second)
            note(product.idLong + ": has the id of another product in the platform's store");
        if (!store.packs.contains(product.idShort))
            note(product.idLong + ": there is no pack " + product.idShort);
    }
    for (const auto& [key, data] : store.packs) {
        if (data.pack->empty())
            note(key + ": is empty");
        // Gifts need contents, but neither texts nor a price.
        if (IsGift(key))
            continue;
        for (const std::string& term : {data.namePack, data.description})
            if (!Locale::EnglishText(term))
                note(key + ": no text for " + term + " in content/text");
        // The price is looked up under the pack's key with _1 added: a pack "tools" needs a priced
        // product "tools_1". If its number is above 0, its gold must be too.
        if (!priced.contains(key + "_1") || (data.number > 0 && data.gold <= 0))
            note(key + ": has no price");
    }
    return fmt::format("{}", fmt::join(faults, "; "));
});

} // namespace
} // namespace game
