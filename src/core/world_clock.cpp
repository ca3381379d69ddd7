#include "core/world_clock.hpp"

#include "core/player_prefs_extend.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace game {

std::string WorldTime::ToText() const {
    return fmt::format("{:02}:{:02}", Hours, Minutes);
}

float WorldClock::CurrentTimeOfDay() const {
    return std::clamp(_currentTimeOfDay, 0.f, 1.f);
}

void WorldClock::UpdateWorldTime() {
    const float hours = CurrentTimeOfDay() * 24;
    LocalTime.Hours = static_cast<int>(hours);
    LocalTime.Minutes = static_cast<int>((hours - static_cast<float>(LocalTime.Hours)) * 60);
}

float WorldClock::WorldTimeToInt(WorldTime time) {
    return (static_cast<float>(time.Hours) + static_cast<float>(time.Minutes) / 60) / 24;
}

void WorldClock::LoadTimeOfDay() {
    _currentTimeOfDay = std::fmin(std::fmax(PlayerPrefsExtend::GetFloat("LocalTime", 0.41f), 0.f), 1.f);
    UpdateWorldTime();
}

void WorldClock::SaveTimeOfDay() const {
    PlayerPrefsExtend::SetFloat("LocalTime", _currentTimeOfDay);
}

void WorldClock::StepTimeOfDay(float seconds, const std::string& scene) {
    if (scene != "MainMenu") {
        const int day = scene == "Locations" ? SecondsInFullDayInMap : SecondsInFullDayInLocation;
        _currentTimeOfDay += seconds / static_cast<float>(day);
        if (_currentTimeOfDay >= 1)
            _currentTimeOfDay = 0; // a new day begins exactly at midnight
        UpdateWorldTime();
    }
    if (_currentTimeOfDay >= 1)
        _currentTimeOfDay = 0;
}

} // namespace game
