// What the player is told outside the game's window, by the system, at a time of the trusted clock. While the
// game runs it tells him itself; when it ends it may leave what still waits to the system.
#pragma once

#include <functional>
#include <string>

namespace rt::Notifications {

struct Notification {
    int id = 0; // several may have the same one
    std::string title, message;
    double repeatEvery = 0; // seconds; 0: once
};

// The game's name and the file of its picture, which stand beside each; set once, at the start.
inline std::string sender, picture;

void Schedule(Notification notification, double seconds);
void Cancel(int id);
void CancelAll();
// What is due; the world calls it each frame. Of what came while the computer slept, only the last hour's.
void Deliver();

// Timers of the desktop, which last until the player logs out. A desktop without them tells nothing.
void LeaveToSystem();
void TakeBackFromSystem();

inline std::function<void(const Notification&)> shower; // takes the system's place when set

} // namespace rt::Notifications
