// Where the map is now, older games had a crossroads on foot. What the player had left there comes to his
// mailbox.
#include "core/game.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/stored_value.hpp"
#include "items/mails.hpp"
#include "locations/location_record.hpp"

namespace game {
namespace {

constexpr StoredValue<std::string> kCrossroads{"LocationSaveLocations"};

const int fetched = Game::Loaded.Add([] {
    if (!kCrossroads.Exists())
        return;
    const PlayerPrefsExtend::OneCommit together;
    std::vector<ItemState> left;
    if (const auto objects = ReadLocation(kCrossroads.Get()))
        for (const SaveObject& thing : *objects)
            if (!thing.itemsJson.empty())
                for (const ItemPtr& item : ReadItems(thing.itemsJson, 0))
                    if (item)
                        left.push_back(item->State());
    Mails::Send(left);
    kCrossroads.Forget();
});

} // namespace
} // namespace game
