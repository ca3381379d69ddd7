#pragma once

#include "crafting/item_crafted.hpp"
#include "runtime/scene/component.hpp"

namespace game {

// Makes things by hand out of what the player carries, one after another. The materials are taken only when a
// thing is done, so nothing is lost by stopping.
class CraftingProgressContainer : public rt::Component {
public:
    rt::Signal<const CraftingBlueprint&> OnCraftStart, OnCraftSuccess;
    rt::Signal<const CraftingBlueprint&> OnCraftFailed, OnCraftCancelled;

    // False, with a notice that tells why.
    bool CraftItem(const CraftingBlueprint& blueprint, const CraftingCategory& category, int amount = 1);
    static bool HasRoom(const CraftingBlueprint& blueprint, int times); // for what comes of it
    void CancelActiveCraft();
    const CraftingBlueprint* Active() const { return blueprint_; } // none: idle
    float Progress() const;                                        // 0 to 1, of the thing in hand
    int Left() const { return left_; }

    void OnCreate() override;
    void OnUpdate() override;
    DESCRIBE(CraftingProgressContainer, (rt::Component), CancelActiveCraft)

private:
    void End();
    const CraftingBlueprint* blueprint_ = nullptr;
    const CraftingCategory* category_ = nullptr;
    int left_ = 0;   // things still to make
    int atOnce_ = 1; // all of them, where only the last material makes room
    float duration_ = 0, remaining_ = 0;
};

} // namespace game
