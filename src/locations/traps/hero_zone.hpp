#pragma once

#include "characters/base_character_controller.hpp"
#include "runtime/scene/component.hpp"

namespace game {

class BaseCharacterController;

// Knows whether the hero is in a trigger volume of its object, also when he appeared there, the volume is one
// of several, or it was switched off around him.
class HeroZone : public rt::Component {
public:
    BaseCharacterController* Hero() const { return hero_.Get(); } // in it; else none

    void OnPhysicsStep() override;
    void OnTriggerEnter(rt::Collider& other) override { Meet(other); }
    void OnTriggerStay(rt::Collider& other) override { Meet(other); }
    void OnDisable() override { hero_ = nullptr; }
    DESCRIBE(HeroZone, (rt::Component))

protected:
    virtual void HeroCame() {}
    virtual void HeroLeft() {} // not when it is switched off

private:
    void Meet(const rt::Collider& other);
    rt::Ref<BaseCharacterController> hero_;
    bool met_ = false; // since the last step
};

} // namespace game
