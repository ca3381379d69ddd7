// Sends the makers a base that the game could not deal with, where the settings name an address for it.
#include "building/building_assistant.hpp"
#include "building/building_collection.hpp"
#include "runtime/services/http.hpp"
#include "start/config.hpp"

namespace game {

namespace {

const int failedRaids = BuildingAssistant::RaiderAttackFailed.Add([] {
    const std::string address = Config::ErrorReportAddress();
    if (address.empty())
        return;
    // "i" is the player's name in the social network, which tells none yet. Nobody waits for the answer.
    rt::Http::Get(address + "?v=" + rt::Http::Escape(Config::AppVersion()) +
                  "&i=&p=" + rt::Http::Escape(BuildingCollection::kStored.Get()));
});

} // namespace

} // namespace game
