// The game's log. Lines go to the console and to every sink; play can switch the console off.
#pragma once

#include <fmt/core.h>

#include <functional>
#include <string>
#include <string_view>

namespace rt::Log {

enum class Level { Info, Warning, Error, Exception };

void Write(Level level, std::string text);

template<class... Args> void Info(fmt::format_string<Args...> text, Args&&... args) {
    Write(Level::Info, fmt::format(text, std::forward<Args>(args)...));
}
template<class... Args> void Warning(fmt::format_string<Args...> text, Args&&... args) {
    Write(Level::Warning, fmt::format(text, std::forward<Args>(args)...));
}
template<class... Args> void Error(fmt::format_string<Args...> text, Args&&... args) {
    Write(Level::Error, fmt::format(text, std::forward<Args>(args)...));
}
// The exception now being handled, with where it happened.
void Exception(std::string_view where);

void SetConsole(bool on);
// A sink hears every line, also while the console is off. Returns an id for RemoveSink.
using Sink = std::function<void(Level, const std::string&)>;
int AddSink(Sink sink);
void RemoveSink(int id);

} // namespace rt::Log
