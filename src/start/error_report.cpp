// Sends the makers a base that the game could not deal with, where the settings name an address for it.
#include "start/error_report.hpp"

#include "building/building_assistant.hpp"
#include "building/building_collection.hpp"
#include "runtime/services/http.hpp"
#include "start/config.hpp"

namespace game {

std::string BaseReport() {
    const std::string address = Config::ErrorReportAddress();
    if (address.empty())
        return "";
    return address + "?v=" + rt::Http::Escape(Config::AppVersion()) +
           "&i=" + rt::Http::Escape(Config::PlayerProfile().id) +
           "&p=" + rt::Http::Escape(BuildingCollection::kStored.Get());
}

static const int failedRaids = BuildingAssistant::RaiderAttackFailed.Add([] {
    if (const std::string address = BaseReport(); !address.empty())
        rt::Http::Get(address); // nobody waits for the answer
});

} // namespace game
