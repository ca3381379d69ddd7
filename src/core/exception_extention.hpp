// Faults that are caught but must not be lost: they go to the log, and the caller goes on.
#pragma once

#include "runtime/scene/world.hpp"

#include <stdexcept>
#include <string>

namespace game {

class ExceptionExtention : public rt::Component {
public:
    static ExceptionExtention& Instance(); // made anew after its scene has gone

    // In the next frame.
    static void ShowException(std::string mess, const std::exception& ex);
    DESCRIBE(ExceptionExtention, (rt::Component))
};

namespace EnumUtil {

// Without regard to case; the type's value 0, and a line in the log, for an unknown name.
template<class T> T ToEnum(std::string_view value) {
    if (auto found = rt::EnumFrom<T>(value, true))
        return *found;
    ExceptionExtention::ShowException("Error convert to Enum",
                                      std::invalid_argument("no value is named " + std::string(value)));
    return T{};
}

} // namespace EnumUtil

} // namespace game
