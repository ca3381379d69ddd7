#pragma once

#include "effects/floating_text_my.hpp"

#include <deque>
#include <optional>

namespace game {

// Lines that fly up one after another.
struct StatusFeed {
    rt::Ref<rt::Object> Prefab, Root;
    float step = 0.5f; // seconds from one line to the next

    struct Line {
        std::string text;
        std::optional<rt::Vec3> over{}; // flies up there, and not where all do
    };
    std::deque<Line> List; // not shown yet
    float Timer = 0;
    FloatingTextPool ShowPool;

    void CreatePool();
    void Step(float seconds);
    DESCRIBE(StatusFeed, (), Prefab, Root, step)

private:
    rt::Vec2 usual_{0}; // where all of them fly up
};

} // namespace game
