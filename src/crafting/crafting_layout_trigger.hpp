#pragma once

#include "inventory/trigger_base.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/item_storage.hpp"

namespace rt {
class Panel;
}

namespace game {

class Player;
class CraftingWindowLayoutUI;

// Something in the world with a grid for materials and a row for results: a station, a vehicle, a trader's
// counter. What lies there belongs to these two collections; the window that all of a kind share only shows
// them.
class CraftingLayoutTrigger : public TriggerBase, public ItemStation {
public:
    static constexpr int order = -10;     // before whoever loads what lies in it
    BlueprintCategory craftingCategory{}; // its recipes and the size of its grid
    std::string _uniqueName;              // by which it is saved; in a scene file with a number: "Furnace 1"
    std::uint32_t resultSlots = 1;

    const CraftingCategory& Category() const;
    ItemCollectionBase& Materials() const;
    ItemCollectionBase& Results() const; // the player may only take from it

    std::string uniqueName() const override { return _uniqueName; }
    void SetUniqueName(const std::string& name) override { _uniqueName = name; }
    ItemCollectionBase* craftingItemsCollection() override;
    ItemCollectionBase* craftingRewardItemsCollection() override;
    std::uint32_t MaterialSlots() const override;

    rt::Panel* window() const override;
    bool CanUse(Player&) const override; // false, with a warning, where no window is
    void OnCreate() override;
    void OnStart() override; // loads what lay in it, when it has its name from the scene
    DESCRIBE(CraftingLayoutTrigger, (TriggerBase), craftingCategory, _uniqueName, resultSlots)

protected:
    virtual CraftingWindowLayoutUI* GridWindow() const = 0;
    void OnTriggerUsed(Player& player) override;
    void OnTriggerUnUsed() override {}

private:
    rt::Ref<ItemCollectionBase> materials_, results_;
};

} // namespace game
