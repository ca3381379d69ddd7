#include "runtime/services/notifications.hpp"

#include "runtime/services/answers.hpp"

#include <spawn.h>
#include <sys/wait.h>

#include <map>
#include <thread>

extern char** environ;

namespace rt::Notifications {
namespace {

std::map<int, int>& Awaited() { // by id: the number of the call that scheduled it
    static std::map<int, int> awaited;
    return awaited;
}

void Show(const Notification& notification) {
    if (shower)
        return shower(notification);
    std::string words[] = {"notify-send", "--", notification.title, notification.message};
    char* arguments[] = {words[0].data(), words[1].data(), words[2].data(), words[3].data(), nullptr};
    pid_t program = 0; // desktops without it show nothing
    if (posix_spawnp(&program, arguments[0], nullptr, nullptr, arguments, environ) == 0)
        std::thread([program] { waitpid(program, nullptr, 0); }).detach();
}

} // namespace

void Schedule(Notification notification, float seconds) {
    static int calls = 0;
    Awaited()[notification.id] = ++calls;
    DeliverNextFrame(
        [notification = std::move(notification), call = calls] {
            const auto found = Awaited().find(notification.id);
            if (found == Awaited().end() || found->second != call)
                return;
            Awaited().erase(found);
            Show(notification);
        },
        seconds);
}

void CancelAll() {
    Awaited().clear();
}

} // namespace rt::Notifications
