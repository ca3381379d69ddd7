// Delayed calls of components, in game time.
#pragma once

#include "runtime/scene/world.hpp"

#include <map>

namespace rt {

class CallList {
public:
    explicit CallList(const FrameTime& time) : time_(time) {}

    void Add(Component& owner, std::string method, std::function<void()> call, float after, float every);
    void Cancel(Component& owner, const char* method); // null: all
    void RunDue();                                     // those added while it runs wait for the next frame

private:
    struct Key {
        double due;
        std::uint64_t id;
        auto operator<=>(const Key&) const = default;
    };
    struct Call {
        Component* owner;
        std::string method; // "" for a function
        std::function<void()> call;
        float every;
        std::uint64_t frame; // in which it was asked for
    };
    const FrameTime& time_;
    std::map<Key, Call> calls_;
    std::uint64_t last_ = 0;
};

} // namespace rt
