/*
 * Counts down on a map mark until its stored places are renewed. Entering the place stores a start
 * time and a running flag under keys made from the mark's name. TimeLocationTimeCalc works out the
 * rest from them at the start and after a pause; in between OnUpdate subtracts frame time, and at
 * zero Forget renews the places and clears both keys. Apart from the countdown, IsEmptied and
 * IsCleared read the stored records to tell whether a threat is left.
 */
#include "locations/location_reloader.hpp"

#include "characters/prey.hpp"
#include "core/game_dates.hpp"
#include "core/move_hero.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/resources_prefabs.hpp"
#include "core/visited_place.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/saved_values.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/format.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(LocationReloader)

namespace {

constexpr StoredValue<bool> kOnseReload{"OnseReload"}, kKeptPlacesRenewed{"KeptPlacesRenewed"};

constexpr int kLongest = 172800; // seconds

std::string Visited() {
    return kLocName.Get();
}

} // namespace

std::string LocationReloader::StartKey() const {
    return object->Name() + "LocationReloadTime";
}
std::string LocationReloader::RunsKey() const {
    return object->Name() + "TimeWhrite";
}

// Writes the stored side only: runs_ is read back from it in TimeLocationTimeCalc.
void LocationReloader::Begin() {
    GameDates::WriteTimestamp(StartKey(), TrustedClock::LocalNow());
    PlayerPrefsExtend::SetInt(RunsKey(), 1);
}

// Also a plant that spits and a gun, which are kept when they are dead; not a glass that he can break.
static bool Threatens(const SaveObject& thing) {
    if (thing.tag != "Enemy")
        return false;
    if (thing.typeObject == SaveObject::Door)
        return !thing.isBroken;
    // Without a template the creature can't be known as prey, so it counts as a threat while it
    // has health.
    const Object* kind = ResourcesPrefabs::GetPrefabEnemyByName(thing.tag + "\\" + thing.name);
    int health = 0;
    try {
        SavedValues(thing.paramsJson).Read("HP", health);
    } catch (const std::exception&) { // damaged
        // What can't be read counts as a threat, so that damage doesn't make a place look cleared.
        return true;
    }
    return health > 0 && !(kind && kind->Get<Prey>());
}

bool LocationReloader::IsEmptied(const std::string& key) {
    return !PlayerPrefsExtend::GetString(key).empty() &&
           std::ranges::none_of(LocationSaverLoader::Stored(key), Threatens);
}

// all_of is true for an empty list, so a mark without keys must be ruled out first.
bool LocationReloader::IsCleared() const {
    return !KeyDeletedName.empty() && std::ranges::all_of(KeyDeletedName, IsEmptied);
}

// A countdown that runs is not begun anew, so later visits don't put off the renewal.
void LocationReloader::TimeEnterWthrite() {
    if (Visited() == object->Name() && !runs_)
        Begin();
}

void LocationReloader::OnStart() {
    TimeLocationTimeCalc();
    if (!kKeptPlacesRenewed.Get()) { // earlier versions kept a place while his things lay there
        kKeptPlacesRenewed.Set(true);
        // Goes over the marks found, not just this one; the flag is set before, so the others skip
        // it. A mark with a start time is left to its countdown.
        for (const LocationReloader* place : FindAll<LocationReloader>())
            if (!PlayerPrefsExtend::HasKey(place->StartKey()))
                std::ranges::for_each(place->KeyDeletedName, LocationSaverLoader::Renew);
    }
    if (kOnseReload.Get())
        return;
    kOnseReload.Set(true); // earlier versions of the military bunker stayed empty for ever
    for (const char* key : {"SecondsTimerMilitaryBunker", "sysStringS", "LocationSavebunker_01",
                            "LocationSavebunker_01_floor1"})
        PlayerPrefsExtend::DeleteKey(key);
}

// Frame time doesn't tell how long the pause was, so the rest is worked out again from the stored
// start.
void LocationReloader::OnPause(bool paused) {
    if (!paused)
        TimeLocationTimeCalc();
}

void LocationReloader::TimeLocationTimeCalc() {
    runs_ = PlayerPrefsExtend::GetInt(RunsKey()) == 1;
    const bool begun = PlayerPrefsExtend::HasKey(StartKey());
    if (TimerBorder)
        TimerBorder->SetActive(begun);
    if (!begun)
        return;
    // With ReloadSeconds 3600 and a start 600 seconds ago, 3000 are left. If the start lies 1000
    // seconds ahead, 4600 would be left: that is cut to 3600 and the start is written anew.
    std::int64_t left = ReloadSeconds - GameDates::SecondsSince(StartKey()).value_or(0);
    if (const int longest = std::min(ReloadSeconds, kLongest); left > longest) { // the clock was set back
        left = longest;
        Begin();
    }
    left_ = static_cast<float>(left);
}

void LocationReloader::OnUpdate() {
    if (!runs_)
        return;
    left_ -= Time().delta;
    if (left_ <= 0)
        Forget();
    if (TimerOfLocation)
        TimerOfLocation->SetText(HourClock(static_cast<int>(left_)));
}

// Both keys are cleared so that the next visit can begin a countdown. The places are renewed
// before Forgotten is raised, so listeners already find them renewed.
void LocationReloader::Forget() {
    runs_ = false;
    PlayerPrefsExtend::SetInt(RunsKey(), 0);
    PlayerPrefsExtend::DeleteKey(StartKey());
    for (const std::string& key : KeyDeletedName)
        LocationSaverLoader::Renew(key);
    Forgotten();
    if (TimerBorder)
        TimerBorder->SetActive(false);
    if (Visited() == "Suburbs")
        KeepLaboratory(false, "");
}

} // namespace game
