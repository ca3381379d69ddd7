#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// Tells who comes to its object, a wall or a locked cabinet, which tools that takes when he has none of them.
class TriggerMessage : public rt::Component {
public:
    static inline rt::Signal<> OnMessageShow;
    float ColliderRadius = 1.5f;
    std::string message = "Raiders/Message_NeeddedAxeorPickaxe"; // term

    void OnStart() override;
    void OnTriggerEnter(rt::Collider& other) override;
    void OnTriggerExit(rt::Collider& other) override;
    DESCRIBE(TriggerMessage, (rt::Component), ColliderRadius, message)
};

} // namespace game
