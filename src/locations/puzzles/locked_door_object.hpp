#pragma once

#include "locations/interaction_object.hpp"
#include "runtime/scene/binding.hpp"
#include "runtime/scene/object.hpp"

namespace game {

// A keypad beside a door.
class LockedDoorObject : public InteractionObject {
public:
    std::string Password;
    rt::Ref<rt::Object> PasswordPopUp; // the template of its panel
    rt::Action onUnlock;               // what the right code does

    void ApplyIteraction() override;
    rt::Asset<rt::Sprite> GetInteractionIcon() const override { return {"icon:lock"}; }
    DESCRIBE(LockedDoorObject, (InteractionObject), Password, PasswordPopUp, onUnlock)

private:
    rt::Routine ShowPassEnter(std::string code);
    rt::Ref<rt::Object> passUI;
};

} // namespace game
