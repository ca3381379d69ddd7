#pragma once

#include "effects/floating_text_my.hpp"

#include <deque>

namespace game {

// Lines that fly up one after another.
struct StatusFeed {
    rt::Ref<rt::Object> Prefab, Root;
    float step = 0.5f; // seconds from one line to the next

    std::deque<std::string> List; // not shown yet
    float Timer = 0;
    FloatingTextPool ShowPool;

    void CreatePool();
    void Step(float seconds);
    DESCRIBE(StatusFeed, (), Prefab, Root, step)
};

} // namespace game
