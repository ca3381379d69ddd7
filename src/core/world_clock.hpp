#pragma once

#include "runtime/scene/describe.hpp"
#include "runtime/scene/ref.hpp"

#include <string>

namespace game {

struct WorldTime {
    int Hours = 0, Minutes = 0;
    void SetTime(int hours, int minutes); // at most 24:60
    std::string ToText() const;           // "09:50"
    DESCRIBE(WorldTime, (), Hours, Minutes)
};

// The time of day in the game's world. It stands still in the main menu.
class WorldClock {
public:
    static inline rt::Ref<WorldClock> Instance; // a part of the hub
    virtual ~WorldClock() = default;

    int SecondsInFullDayInMap = 2880, SecondsInFullDayInLocation = 1440; // real seconds
    WorldTime LocalTime;

    float CurrentTimeOfDay() const; // 0 to 1
    void SetCurrentTimeOfDay(float part) { _currentTimeOfDay = part; }
    void UpdateWorldTime();
    static float WorldTimeToInt(WorldTime time); // as a part of the day

    DESCRIBE(WorldClock, (), SecondsInFullDayInMap, SecondsInFullDayInLocation)

protected:
    void LoadTimeOfDay();
    void SaveTimeOfDay() const;
    void StepTimeOfDay(float seconds, const std::string& scene);

private:
    float _currentTimeOfDay = 0.41f;
};

} // namespace game
