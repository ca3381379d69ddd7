#pragma once

#include "runtime/interface/pointer.hpp"
#include "runtime/scene/binding.hpp"

namespace game {

// Beside a Button: tells when a finger comes down on it and when that lifts, wherever it does.
class HeldButton : public rt::Component, public rt::PointerHandler {
public:
    rt::Action onDown, onUp;

    void OnPointerDown(const rt::PointerEvent&) override;
    void OnPointerUp(const rt::PointerEvent&) override { Release(); }
    void OnDisable() override { Release(); } // or the hero would go on striking
    DESCRIBE(HeldButton, (rt::Component), onDown, onUp)

private:
    void Release();
    bool held_ = false;
};

} // namespace game
