// Texts that show the real time, anew each second.
#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// Fills "{0}" with the time and "{1}" with the date in the text it stands beside.
class DateUpdater : public rt::Component {
public:
    void OnEnable() override;
    void OnDisable() override { timeUpdater.Stop(); }
    DESCRIBE(DateUpdater, (rt::Component))

private:
    rt::Routine UpdateTime();
    rt::RoutineHandle timeUpdater;
    std::string template_, filled_;
};

// Gives a localised text both as its parameter "dateTime".
class TimeUpdate : public rt::Component {
public:
    void OnEnable() override;
    void OnDisable() override { timeUpdater.Stop(); }
    DESCRIBE(TimeUpdate, (rt::Component))

private:
    rt::Routine UpdateTime();
    rt::RoutineHandle timeUpdater;
};

} // namespace game
