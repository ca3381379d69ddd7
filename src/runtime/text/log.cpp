/*
 * Sends lines to stderr, while the console is on, and to the sinks, all from one State guarded by
 * one mutex. Write prints under the lock, so lines from several threads don't mix, but calls the
 * sinks from a copy after releasing it.
 */
#include "runtime/text/log.hpp"

#include <cstdio>
#include <exception>
#include <map>
#include <mutex>

namespace rt::Log {

namespace {

struct State {
    std::mutex mutex;
    bool console = true;
    int lastSink = 0;
    std::map<int, Sink> sinks;
};
// Never destroyed: statics of other files may log while the program ends.
State& Get() {
    static State& state = *new State;
    return state;
}

// Indexed by Level, so both must keep the same order: Level::Error is 2, "error: ".
constexpr const char* kMarks[] = {"", "warning: ", "error: ", "exception: "};

} // namespace

void Write(Level level, std::string text) {
    State& state = Get();
    std::map<int, Sink> sinks; // called without the lock: a sink may log or remove itself
    {
        std::lock_guard lock(state.mutex);
        if (state.console)
            std::fprintf(stderr, "%s%s\n", kMarks[static_cast<int>(level)], text.c_str());
        sinks = state.sinks;
    }
    for (auto& [id, sink] : sinks)
        sink(level, text);
}

void Exception(std::string_view where) {
    std::string what = "unknown exception";
    try {
        // A bare throw with no exception in flight would end the program, hence the check.
        // Rethrowing lets the handlers below see the type.
        if (std::current_exception())
            throw;
    } catch (const std::exception& e) {
        what = e.what();
    } catch (...) {
    }
    Write(Level::Exception, fmt::format("{}: {}", where, what));
}

void SetConsole(bool on) {
    std::lock_guard lock(Get().mutex);
    Get().console = on;
}

int AddSink(Sink sink) {
    std::lock_guard lock(Get().mutex);
    Get().sinks.emplace(++Get().lastSink, std::move(sink));
    return Get().lastSink;
}

void RemoveSink(int id) {
    std::lock_guard lock(Get().mutex);
    Get().sinks.erase(id);
}

} // namespace rt::Log
