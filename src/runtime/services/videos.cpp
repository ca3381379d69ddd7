/*
 * Keeps the one current provider in a function's static; Replace destroys the earlier one, so
 * pointers from Service end there.
 */
#include "runtime/services/videos.hpp"

namespace rt {

namespace {

std::unique_ptr<Videos>& Current() {
    static std::unique_ptr<Videos> service;
    return service;
}

} // namespace

Videos* Videos::Service() {
    return Current().get();
}
void Videos::Replace(std::unique_ptr<Videos> service) {
    Current() = std::move(service);
}

} // namespace rt
