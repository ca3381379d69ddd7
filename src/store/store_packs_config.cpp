/*
 * Finds products by pack or by platform id; an unknown pack is logged and answered with
 * DefaultPack, so that callers need no null check.
 */
#include "store/store_packs_config.hpp"

#include "runtime/text/log.hpp"

#include <algorithm>
#include <ranges>

namespace game {

const PackConfig StorePacksConfig::DefaultPack;

const PackConfig& StorePacksConfig::Get(Pack pack) const {
    const auto latestFirst = packs | std::views::reverse;
    const auto found = std::ranges::find(latestFirst, pack, &PackConfig::pack);
    if (found != latestFirst.end())
        return *found;
    rt::Log::Error("The store has no product {}", rt::EnumName(pack));
    return DefaultPack;
}

Pack StorePacksConfig::GetPackByPlatformId(const std::string& id) const {
    const auto found = std::ranges::find(packs, id, &PackConfig::idGP);
    // Without the test an empty id would match the first product that isn't sold there, as its
    // idGP is empty too.
    return id.empty() || found == packs.end() ? DefaultPack.pack : found->pack;
}

const PackConfig& StorePacksConfig::GetPackConfigByPlatformId(const std::string& id) const {
    return Get(GetPackByPlatformId(id));
}

} // namespace game
