// Lines about what the inventory does. The talkative ones are written only while `verbose` is on.
#pragma once

#include "runtime/text/log.hpp"

namespace game::KellbrookLogger {

inline bool verbose = false;

template<class... Args> void LogVerbose(fmt::format_string<Args...> message, Args&&... args) {
    if (verbose)
        rt::Log::Info(message, std::forward<Args>(args)...);
}
template<class... Args> void LogWarning(fmt::format_string<Args...> message, Args&&... args) {
    rt::Log::Warning(message, std::forward<Args>(args)...);
}

} // namespace game::KellbrookLogger
