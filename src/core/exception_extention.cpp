/*
 * Throws the text of a caught fault again from a routine one frame later, out of the caller's way.
 */
#include "core/exception_extention.hpp"

#include <fmt/format.h>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ExceptionExtention)

namespace {

Routine Raise(std::string text) {
    co_await NextFrame{};
    throw std::runtime_error(text); // ends in the log
}

} // namespace

ExceptionExtention& ExceptionExtention::Instance() {
    static Ref<ExceptionExtention> reporter;
    if (!reporter)
        reporter = Create("ExceptionExtention").Add<ExceptionExtention>();
    return *reporter;
}

void ExceptionExtention::ShowException(std::string mess, const std::exception& ex) {
    // The text is put together now, because ex needn't outlive this call; it opens with a line of
    // 31 underscores.
    Instance().StartRoutine(Raise(fmt::format("{:_<31}\n{}\n{}", "", mess, ex.what())));
}

} // namespace game
