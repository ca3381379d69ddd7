/*
 * Reads, writes and clears what is stored of a place under keys that end in its name. Forget also
 * carries the raiders' story on when their camp or their target goes, so it does more than delete.
 * The table entries are compared by address, which is why places are passed around as references
 * or pointers into kEventPlaces and not as copies.
 */
#include "worldmap/events/event_place.hpp"

#include "core/game_dates.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/raider_status.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/text/format.hpp"
#include "worldmap/events/event_life.hpp"

#include <algorithm>

namespace game {
using namespace rt;

const EventPlace* EventPlace::Named(const std::string& name) {
    const auto* const found = std::ranges::find(kEventPlaces, name, &EventPlace::name);
    return found == kEventPlaces.end() ? nullptr : found;
}

bool EventPlace::OnMap() const {
    return PlayerPrefsExtend::GetInt(Key("ActiveLockSave")) == 1;
}

std::optional<Vec3> EventPlace::Spot() const {
    const std::string text = PlayerPrefsExtend::GetString(Key("Position"));
    Vec3 spot{0};
    std::size_t from = 0;
    for (int i = 0; i < 3; ++i) {
        // A missing part gives an empty piece, not a read past the end. For "12;5" the third round
        // starts at 5, is held to 4, the size, and finds nothing to parse.
        const auto end = std::min(text.find(';', from), text.size());
        const auto number = ParseFloat(std::string_view(text).substr(std::min(from, end), end - from));
        if (!number)
            return {};
        spot[i] = *number;
        from = end + 1;
    }
    return spot;
}
void EventPlace::SetSpot(Vec3 spot) const {
    PlayerPrefsExtend::SetString(Key("Position"),
                                 FormatFloat(spot.x) + ";" + FormatFloat(spot.y) + ";" + FormatFloat(spot.z));
}

void EventPlace::Forget() const {
    // Has to come before the keys are deleted, as both OnMap and Left read them. With -500 left
    // the camp closed 500 seconds ago; with time remaining it closes now. A repeated call finds it
    // off the map and keeps the date.
    if (this == &kEventPlaces[kRaiderCamp] && OnMap()) // it may have gone long before the player is back
        kRaiderLocationClose.Set(GameDates::CurrentDate() +
                                 static_cast<int>(std::min(0.f, EventLife(*this).Left().value_or(0))));
    for (const char* what :
         {"SecondsTimer", "SecondsTimerSaved", "ActiveLockSave", "LiveTimeLock", "Position", "OnceSaveTime"})
        PlayerPrefsExtend::DeleteKey(Key(what));
    // What was drawn for this house goes too, so the next one doesn't inherit its name, look or
    // plan.
    if (this == &kEventPlaces[kRaidersTarget]) {
        LocationSaverLoader::End("LocationSaveTipOffFromRaiders");
        for (const char* key : {kTargetName.key, kTargetModel.key, kTargetPlan.key, "isPlayerBeganRaiding"})
            PlayerPrefsExtend::DeleteKey(key);
    }
    // Who was never shown the house has nothing to share.
    if (this == &kEventPlaces[kRaiderCamp] && kRaiderStatus.Get() == RaiderStatus::SentOut)
        kRaiderStatus.Set(kTargetWaits.Get() ? RaiderStatus::Ended : RaiderStatus::Offended);
}

bool TargetOpened() { // earlier versions noted only which house he had entered
    // The stored answer counts first. Without one, a drawn plan means he has entered, unless
    // another target is still waiting.
    return kTargetSeen.Exists() ? kTargetSeen.Get() : !kTargetWaits.Get() && kTargetPlan.Exists();
}

bool TargetAwaitsHim() {
    return !TargetOpened() && (kTargetWaits.Get() || kEventPlaces[kRaidersTarget].OnMap());
}

} // namespace game
