#pragma once

#include "locations/interaction_object.hpp"

namespace game {

// Somebody in the world who trades. Talking to him uses the trigger beside this.
class TraderObject : public InteractionObject {
public:
    TraderObject();
    rt::Asset<rt::Sprite> GetInteractionIcon() const override { return {"icon:talk"}; }
    void ApplyIteraction() override;
    void OnCreate() override;
    DESCRIBE(TraderObject, (InteractionObject))
};

} // namespace game
