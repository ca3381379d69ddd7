/*
 * Keeps the texts in a map in memory until the program ends, behind one shared service;
 * Synchronise() does nothing here, and changedOutside is not raised.
 */
#include "runtime/services/cloud_values.hpp"

#include <map>

namespace rt {

namespace {

class LocalValues : public CloudValues {
public:
    void Synchronise() override {}
    std::optional<std::string> Get(const std::string& key) override {
        const auto found = values_.find(key);
        return found == values_.end() ? std::nullopt : std::optional(found->second);
    }
    // Setting a key again replaces its text.
    void Set(const std::string& key, std::string value) override { values_[key] = std::move(value); }

private:
    std::map<std::string, std::string> values_;
};

} // namespace

CloudValues& CloudValues::Service() {
    static LocalValues service;
    return service;
}

} // namespace rt
