// Runs all that fingers touch: once a frame it hands touches to handlers, places widgets and, with a window,
// draws them. The first canvas brings it up; a program without one that wants pointer events asks for it with
// World::Use.
#pragma once

#include "runtime/interface/fingers.hpp"

namespace rt {

class Interface : public System {
public:
    Interface();
    ~Interface() override;
    void OnInput() override;
    void OnLayout() override;
    void OnDraw() override;
    const Fingers& ItsFingers() const { return fingers_; }

private:
    struct Easel;
    std::unique_ptr<Easel> easel_;
    Fingers fingers_;
};

} // namespace rt
