/*
 * Keeps waiting notifications in one list, with due times on the trusted clock. Deliver shows what
 * has come due and moves repeating entries on; LeaveToSystem turns the list into systemd timers
 * and empties it. Both use Command for the notify-send call and Run to start programs without a
 * shell. TakeBackFromSystem stops those timers but puts nothing back into the list, so the game
 * has to schedule anew.
 */
#include "runtime/services/notifications.hpp"

#include "runtime/services/clock.hpp"

#include <fcntl.h>
#include <fmt/format.h>
#include <spawn.h>
#include <sys/wait.h>

#include <thread>
#include <vector>

extern char** environ;

namespace rt::Notifications {
namespace {

struct Awaited {
    Notification notification;
    DateTime due;
};
std::vector<Awaited>& All() {
    static std::vector<Awaited> all;
    return all;
}

constexpr const char* kUnit = "bunker-reminder-";

// 0 when there is no such program. What it says is of no use to the player.
pid_t Run(std::vector<std::string> words) {
    // The arguments point into words, which therefore must not change until the program is
    // spawned.
    std::vector<char*> arguments;
    for (std::string& word : words)
        arguments.push_back(word.data());
    arguments.push_back(nullptr);
    posix_spawn_file_actions_t silence;
    posix_spawn_file_actions_init(&silence);
    for (const int output : {1, 2})
        posix_spawn_file_actions_addopen(&silence, output, "/dev/null", O_WRONLY, 0);
    pid_t program = 0;
    if (posix_spawnp(&program, arguments[0], &silence, nullptr, arguments.data(), environ) != 0)
        program = 0;
    posix_spawn_file_actions_destroy(&silence);
    return program;
}

// Reaps the child, which would otherwise stay a zombie. 0 has to be skipped, because waitpid would
// take it for any child of the process group.
void WaitFor(pid_t program) {
    if (program)
        waitpid(program, nullptr, 0);
}

std::vector<std::string> Command(const Notification& notification) {
    return {"notify-send",
            "--app-name=" + sender,
            "--icon=" + picture,
            "--hint=string:sound-name:message-new-instant", // one of those that desktops bring along
            "--",
            notification.title,
            notification.message};
}

void Show(const Notification& notification) {
    if (shower)
        return shower(notification);
    // The waiting is done on a thread of its own, so the frame isn't held up by notify-send.
    std::thread(WaitFor, Run(Command(notification))).detach();
}

double SecondsUntil(const DateTime& due) {
    return static_cast<double>(due.ticks - TrustedClock::UtcNow().ticks) / static_cast<double>(kTicksASecond);
}

} // namespace

void Schedule(Notification notification, double seconds) {
    All().push_back({std::move(notification), TrustedClock::UtcNow().Plus(seconds)});
}

void Cancel(int id) {
    std::erase_if(All(), [id](const Awaited& awaited) { return awaited.notification.id == id; });
}

void CancelAll() {
    All().clear();
}

void Deliver() {
    std::vector<std::pair<double, Notification>> due; // and since when, in seconds
    std::erase_if(All(), [&](Awaited& awaited) {
        const double left = SecondsUntil(awaited.due);
        if (left > 0)
            return false;
        // Copied, not moved, since a repeating entry stays in the list.
        due.emplace_back(-left, awaited.notification);
        const double every = awaited.notification.repeatEvery;
        if (every <= 0)
            return true;
        // Missed repeats collapse into one: due at 100, every 60, now 250 gives floor(150 / 60) +
        // 1 = 3 steps, so it is next due at 280.
        awaited.due = awaited.due.Plus((std::floor(-left / every) + 1) * every); // the next one to come
        return false;
    });
    if (due.empty())
        return;
    // The hour counts back from the latest one due, not from now. If they are 30, 3000 and 9000
    // seconds late, the limit is 3630 and the third is dropped; a single one is shown however late
    // it is.
    const double last = std::ranges::min_element(due, {}, [](const auto& one) { return one.first; })->first;
    for (const auto& [late, notification] : due)
        if (late < last + 3600)
            Show(notification);
}

void LeaveToSystem() {
    int number = 0;
    for (const auto& [notification, due] : All()) {
        // An overdue entry has negative seconds left, so it is given one second. The number keeps
        // the unit names apart.
        std::vector<std::string> words{"systemd-run", "--user", "--collect",
                                       fmt::format("--unit={}{}", kUnit, ++number),
                                       fmt::format("--on-active={:.0f}", std::max(1., SecondsUntil(due)))};
        if (notification.repeatEvery > 0)
            words.push_back(fmt::format("--on-unit-active={:.0f}", notification.repeatEvery));
        for (std::string& word : Command(notification))
            words.push_back(std::move(word));
        // Waits for each systemd-run to end, so the requests are through before the game goes on
        // to quit.
        WaitFor(Run(std::move(words)));
    }
    // Without this, a later Deliver would show the same notifications a second time.
    CancelAll();
}

void TakeBackFromSystem() {
    // No shell is involved, so the "*" reaches systemctl, which matches it against the names
    // LeaveToSystem gave.
    WaitFor(Run({"systemctl", "--user", "stop", std::string(kUnit) + "*.timer"}));
}

} // namespace rt::Notifications
