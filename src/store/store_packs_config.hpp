#pragma once

#include "store/pack.hpp"

#include <string>
#include <vector>

namespace game {

// A product as the platform's store knows it.
struct PackConfig {
    Pack pack = Pack::_unknown;
    std::string idGP;        // there; none: it isn't sold there
    float priceGP = 0;       // dollars, until the platform has told its own price
    int discountPercent = 0; // against the same goods in the shop
    bool isOffer = false, isPriceGold = false;
    std::string idLong, idShort; // "pack_24_1" and "pack_24": made from `pack`

    const std::string& IdPlatform() const { return idGP; }
    float StaticPrice() const { return priceGP; }
    DESCRIBE(PackConfig, (), pack, idGP, priceGP, discountPercent, isOffer, isPriceGold)
};

struct StorePacksConfig {
    static const PackConfig DefaultPack; // what is answered when there is no such product
    std::vector<PackConfig> packs;       // content/store/products.json

    const PackConfig& Get(Pack pack) const; // of two for one pack the later
    Pack GetPackByPlatformId(const std::string& id) const;
    const PackConfig& GetPackConfigByPlatformId(const std::string& id) const;
    DESCRIBE(StorePacksConfig, (), packs)
};

} // namespace game
