// What the player is told outside the game's window, by the system. It comes while the game runs in the
// background; once it has ended nobody is left to tell.
#pragma once

#include <functional>
#include <string>

namespace rt::Notifications {

struct Notification {
    int id = 0;
    std::string title, message;
};

void Schedule(Notification notification, float seconds); // in place of an earlier one of that id
void CancelAll();

inline std::function<void(const Notification&)> shower; // takes the system's place when set

} // namespace rt::Notifications
