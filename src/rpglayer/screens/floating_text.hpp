#pragma once

#include "runtime/interface/graphic.hpp"

namespace game::rpg {

// A short text at a place in the world or on the screen, that fades and takes its object with it.
class FloatingText : public rt::Component {
public:
    std::string Text;
    float LifeTime = 1;   // seconds
    bool FadeEnd = false; // fades during the last second only
    rt::Colour TextColor;
    bool Position3D = false; // stays over its object
    rt::Vec2 Position{0};    // pixels from the upper left corner
    int FontSize = 22;
    float alpha = 1;

    void OnStart() override;
    void OnUpdate() override;
    void OnGui() override;
    DESCRIBE(FloatingText, (rt::Component), Text, LifeTime, FadeEnd, TextColor, Position3D, Position,
             FontSize)

private:
    void Follow();
    double timeTemp = 0;  // of its start
    bool behind_ = false; // the camera
};

// Drifts its object: a push, and a pull that changes it.
class Floating3D : public rt::Component {
public:
    rt::Vec3 PositionMult{0}, PositionDirection{0}; // metres a second squared, metres a second

    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(Floating3D, (rt::Component), PositionMult, PositionDirection)

private:
    rt::Vec3 positionTemp{0};
};

} // namespace game::rpg
