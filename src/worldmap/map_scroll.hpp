#pragma once

#include "runtime/interface/pointer.hpp"

#include <functional>

namespace game {

// Moves the map: under a finger, gliding on a little after a throw, or to a place that is asked for.
class MapScroll : public rt::Component, public rt::PointerHandler {
public:
    static inline rt::Ref<MapScroll> Instance;

    rt::Ref<rt::Object> map;
    rt::Vec2 reach{1450, 950}; // what a finger can bring to the middle of the screen, units of the map

    void JumpTo(rt::Vec3 place); // on the map
    // Glides there within a second, and stays with it until the player drags the map.
    void Follow(std::function<rt::Vec3()> place);
    void Follow(const rt::Object& thing);

    bool Drags() const override { return true; }
    void OnPointerDown(const rt::PointerEvent&) override { velocity_ = rt::Vec2(0); }
    void OnBeginDrag(const rt::PointerEvent&) override;
    void OnDrag(const rt::PointerEvent& event) override;
    void OnEndDrag(const rt::PointerEvent&) override { held_ = false; }
    void OnCreate() override { Instance = this; }
    void OnUpdate() override;
    DESCRIBE(MapScroll, (rt::Component), map, reach)

private:
    void Move(rt::Vec2 step);

    std::function<rt::Vec3()> followed_;
    float TimeToMove = 0;  // seconds since it follows
    rt::Vec2 velocity_{0}; // units a second
    bool held_ = false;
};

} // namespace game
