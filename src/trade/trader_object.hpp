#pragma once

#include "inventory/trigger_base.hpp"
#include "items/player.hpp"
#include "locations/interaction_object.hpp"
#include "trade/deal.hpp"

namespace rt {
class Panel;
}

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

// Opens the window of a shop.
class ShopTrigger : public TriggerBase {
public:
    std::string windowName; // of its UIWindow
    rt::Panel* window() const override;
    bool CanUse(Player&) const override; // false, with a warning, where that window is missing
    DESCRIBE(ShopTrigger, (TriggerBase), windowName)

protected:
    void OnTriggerUsed(Player&) override {}
    void OnTriggerUnUsed() override {}
};

// The same for a trader with one offer at a time; says when he will have one again.
class TraderTrigger : public ShopTrigger {
public:
    std::string uniqueName = "Trader"; // by which his visits are known; "Quest" for errands
    bool CanUse(Player& player) const override;
    DESCRIBE(TraderTrigger, (ShopTrigger), uniqueName)

protected:
    void OnTriggerUsed(Player&) override;
    virtual void HasNothing() const; // what he says then
};

} // namespace game
