/*
 * Reckons how far a journey has come and keeps it in stored values. Step adds the passing time,
 * and Place derives the position from it. Store writes the state with a timestamp, and Stored adds
 * the time gone by since then. The caller of Stored has to set the length in seconds again, or
 * Step reports arrival at once.
 */
#include "worldmap/travel/journey.hpp"

#include "core/game_dates.hpp"
#include "core/player_prefs_x.hpp"
#include "runtime/services/clock.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {
using namespace rt;

namespace {

constexpr StoredValue<bool> kTravelling{"IsMapMoving"};
constexpr StoredValue<std::string> kDestination{"SaveLocalNameQuit"};
constexpr StoredValue<bool> kRuns{"GoImageBoolRun"}, kDrives{"GoImageBoolDrive"};
constexpr StoredValue<float> kElapsed{"ElapsedTime"};
constexpr StoredValue<int> kRestPrice{"RunWalkEnergyFLoat"}; // there only while he runs the rest of a walk
constexpr const char *kStoredAt = "SystemDateTimeNow", *kDeparture = "positionOfCurrentLocation",
                     *kTarget = "Vector3ClickLocation";

} // namespace

bool Journey::Step(float dt) {
    elapsed += dt;
    return elapsed >= seconds;
}

Vec3 Journey::Place() const {
    // 10 of 40 seconds give a quarter of the way. Step can run past the end, hence the clamp; a
    // length of 0 counts as arrived.
    const float part = seconds > 0 ? glm::clamp(elapsed / seconds, 0.f, 1.f) : 1;
    return glm::mix(departure, target, part);
}

void Journey::RunTheRest(const Fare& rest) {
    // Place depends on seconds and elapsed, so it has to be read before they change.
    departure = Place();
    runsRest = true;
    price = rest.energy;
    seconds = rest.run;
    elapsed = 0;
}

void Journey::Store() const {
    kTravelling.Set(true);
    kDestination.Set(destination);
    kRuns.Set(by == Travel::Run);
    kDrives.Set(by == Travel::Drive);
    // Stored takes the mere presence of this value for runsRest, so one from a former journey must
    // go.
    runsRest ? kRestPrice.Set(price) : kRestPrice.Forget();
    kElapsed.Set(elapsed);
    GameDates::WriteTimestamp(kStoredAt, TrustedClock::LocalNow());
    PlayerPrefsX::SetVector3(kDeparture, departure);
    PlayerPrefsX::SetVector3(kTarget, target);
}

std::optional<Journey> Journey::Stored() {
    if (!UnderWay())
        return {};
    Journey journey;
    journey.destination = kDestination.Get();
    journey.by = kRuns.Get() ? Travel::Run : kDrives.Get() ? Travel::Drive : Travel::Walk;
    journey.runsRest = kRestPrice.Exists();
    journey.price = kRestPrice.Get();
    journey.departure = PlayerPrefsX::GetVector3(kDeparture);
    journey.target = PlayerPrefsX::GetVector3(kTarget);
    // 12.5 seconds stored and a minute passed since give 72.5.
    journey.elapsed =
        std::max(0.f, kElapsed.Get()) + static_cast<float>(GameDates::SecondsSince(kStoredAt).value_or(0));
    return journey;
}

bool Journey::UnderWay() {
    return kTravelling.Get();
}

void Journey::Forget() {
    // The other values stay behind, but Stored returns nothing without this flag.
    kTravelling.Set(false);
}

std::string ConvertToTime(float seconds) {
    // Rounded before it is split, or 119.6 could show 60 seconds. Hours are not split off: 3700 is
    // "61:40".
    const int whole = RoundHalfEven(seconds);
    return fmt::format("{:02}:{:02}", whole / 60, whole % 60);
}

} // namespace game
