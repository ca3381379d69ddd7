/*
 * Collects log lines in a queue and sends them by HTTP GET, one request at a time. The sink set up
 * in OnEnable fills the queue from whichever thread logs, while OnUpdate watches for the end of
 * the request and then starts the next. The mutex guards only the queue; the other members are not
 * under it.
 */
#include "analytics/remote_log.hpp"

#include "runtime/interface/letters.hpp"
#include "runtime/text/log.hpp"
#include "start/config.hpp"

#include <deque>
#include <mutex>

namespace game {
using namespace rt;

REGISTER_COMPONENT(RemoteLogger)

struct RemoteLogger::Lines {
    static constexpr std::size_t most = 500; // what comes while so many wait is lost
    std::mutex mutex;
    std::deque<std::string> waiting;

    void HandleLog(const std::string& line) { // from any thread
        std::lock_guard lock(mutex);
        if (waiting.size() < most)
            waiting.push_back(line);
    }
};

void RemoteLogger::OnEnable() {
    if (url.empty())
        url = Config::LogServer();
    // With no address log_ stays null, and that is what makes SendLog return at once.
    if (url.empty())
        return;
    log_ = std::make_shared<Lines>();
    sink_ = Log::AddSink([log = log_](Log::Level, const std::string& line) { log->HandleLog(line); });
}

void RemoteLogger::OnDisable() {
    if (sink_)
        Log::RemoveSink(std::exchange(sink_, 0));
}

void RemoteLogger::OnUpdate() {
    // Only the end of the request counts, not its outcome: its lines left the queue when it was
    // built.
    if (sema_ && request_.Done())
        sema_ = false;
    SendLog();
}

void RemoteLogger::SendLog() {
    if (sema_ || !log_)
        return;
    std::string address = url + "?p=";
    {
        // The lock ends with this block, before the request starts. Were it held longer, a line
        // logged inside Http::Get on this thread would lock the mutex twice.
        constexpr std::size_t atOnce = 10;
        std::lock_guard lock(log_->mutex);
        std::deque<std::string>& lines = log_->waiting;
        if (lines.empty())
            return;
        // An underscore within a line is encoded as %5f, so "____" can only be the separator.
        for (std::size_t i = 0; i < atOnce && !lines.empty(); ++i, lines.pop_front())
            address += (i ? "____" : "") + UrlEncode(lines.front());
    }
    sema_ = true;
    request_ = Http::Get(address);
}

std::string RemoteLogger::UrlEncode(const std::string& text) {
    std::string encoded;
    const auto unit = [&](char32_t code) { encoded += fmt::format("%{:02x}", static_cast<unsigned>(code)); };
    for (std::string_view rest = text; !rest.empty();) {
        const char32_t letter = NextLetter(rest);
        // The test for 128 comes first because isalnum is undefined for values beyond an unsigned
        // char.
        if (letter < 128 && std::isalnum(static_cast<int>(letter)))
            encoded += static_cast<char>(letter);
        else if (letter == ' ')
            encoded += '+';
        else if (letter < 0x10000)
            unit(letter);
        else { // a pair of surrogates
            // For example 0x1f600 less 0x10000 is 0xf600, which gives "%d83d" and then "%de00".
            unit(0xd800 + ((letter - 0x10000) >> 10));
            unit(0xdc00 + ((letter - 0x10000) & 0x3ff));
        }
    }
    return encoded;
}

} // namespace game
