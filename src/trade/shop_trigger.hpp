#pragma once

#include "inventory/trigger_base.hpp"

#include <string>

namespace rt {
class Panel;
}

namespace game {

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
    std::string uniqueName = "Trader"; // by which his offers are known; "Quest" for errands
    bool CanUse(Player& player) const override;
    DESCRIBE(TraderTrigger, (ShopTrigger), uniqueName)

protected:
    void OnTriggerUsed(Player&) override;
    virtual void HasNothing() const; // what he says then
};

} // namespace game
