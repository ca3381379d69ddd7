// Small texts that all devices of the player's account share. The stand-in keeps them in memory.
#pragma once

#include "runtime/scene/signal.hpp"

#include <optional>
#include <string>

namespace rt {

class CloudValues {
public:
    virtual ~CloudValues() = default;
    virtual void Synchronise() = 0;
    virtual std::optional<std::string> Get(const std::string& key) = 0;
    virtual void Set(const std::string& key, std::string value) = 0;
    Signal<int, int> changedOutside; // by another device: the reason's number, how many values

    static CloudValues& Service();
};

} // namespace rt
