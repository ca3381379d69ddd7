#pragma once

#include "runtime/scene/component.hpp"
#include "store/pack_data.hpp"
#include "store/store_packs_config.hpp"

#include <functional>
#include <map>

namespace game {

// All that the store can sell or give, from content/store. It lives on the hub's object, across all scenes.
class StorePacks : public rt::Component {
public:
    static inline rt::Ref<StorePacks> Instance;
    StorePacksConfig storePacksConfig;
    std::map<std::string, PackData, std::less<>> packs; // by key: "pack_24"
    std::map<std::string, std::string> prices;          // as text, by product: "pack_24_1"; none for gold
    std::shared_ptr<StoreItems> pack0 = std::make_shared<StoreItems>(); // the wheel

    const PackData& Data(std::string_view key) const; // an empty one, said in the log, when there is none

    // Reads the files; `report` hears what is wrong with them, each time with the pack's key.
    void Fill(const std::function<void(const std::string&)>& report);

    void OnCreate() override; // nothing without a hub, or while another one is in use
    DESCRIBE(StorePacks, (rt::Component))

private:
    void FillPrices();
};

} // namespace game
