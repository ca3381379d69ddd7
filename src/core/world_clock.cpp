/*
 * Keeps the time of day as a part of a whole day and derives hours and minutes from it. Stepping
 * adds real seconds, scaled by the length of a day in the given scene, and then refreshes
 * LocalTime. Loading and saving move the same number to and from a stored value.
 */
#include "core/world_clock.hpp"

#include "core/game_scenes.hpp"
#include "core/stored_value.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace game {

constexpr StoredValue<float> kLocalTime{"LocalTime", 0.41f};

void WorldTime::SetTime(int hours, int minutes) {
    Hours = std::clamp(hours, 0, 24);
    Minutes = std::clamp(minutes, 0, 60);
}

std::string WorldTime::ToText() const {
    return fmt::format("{:02}:{:02}", Hours, Minutes);
}

float WorldClock::CurrentTimeOfDay() const {
    return std::clamp(_currentTimeOfDay, 0.f, 1.f);
}

void WorldClock::UpdateWorldTime() {
    // For example, 0.41 * 24 gives 9.84 hours, and the remaining 0.84 * 60 gives 50.4 minutes:
    // 09:50.
    const float hours = CurrentTimeOfDay() * 24;
    const float minutes = (hours - std::floor(hours)) * 60;
    LocalTime.SetTime(static_cast<int>(hours), static_cast<int>(minutes));
}

float WorldClock::WorldTimeToInt(WorldTime time) {
    return (static_cast<float>(time.Hours) + static_cast<float>(time.Minutes) / 60) / 24;
}

void WorldClock::LoadTimeOfDay() {
    // With a stored NaN, fmax returns its other argument, so the day starts at 0; std::clamp would
    // let the NaN through.
    _currentTimeOfDay = std::fmin(std::fmax(kLocalTime.Get(), 0.f), 1.f);
    UpdateWorldTime();
}

void WorldClock::SaveTimeOfDay() const {
    kLocalTime.Set(_currentTimeOfDay);
}

void WorldClock::StepTimeOfDay(float seconds, const std::string& scene) {
    if (scene != "MainMenu") {
        const int day = scene == GameScenes::map ? SecondsInFullDayInMap : SecondsInFullDayInLocation;
        // With the default 2880 seconds a real second on the map is 30 seconds of game time; with
        // 1440 elsewhere it is 60.
        _currentTimeOfDay += seconds / static_cast<float>(day);
        if (_currentTimeOfDay >= 1)
            _currentTimeOfDay = 0; // a new day begins exactly at midnight
        UpdateWorldTime();
    }
    // Also reached in the main menu, where the step above is left out but the time may have been
    // set to 1.
    if (_currentTimeOfDay >= 1)
        _currentTimeOfDay = 0;
}

} // namespace game
