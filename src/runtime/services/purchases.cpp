/*
 * Holds the one provider; Service gives null until Replace sets one, and Replace destroys the one
 * before.
 */
#include "runtime/services/purchases.hpp"

namespace rt {

namespace {

std::unique_ptr<Purchases>& Current() {
    static std::unique_ptr<Purchases> service;
    return service;
}

} // namespace

Purchases* Purchases::Service() {
    return Current().get();
}
void Purchases::Replace(std::unique_ptr<Purchases> service) {
    Current() = std::move(service);
}

} // namespace rt
