#pragma once

#include "crafting/crafting_layout_trigger.hpp"
#include "crafting/item_crafted.hpp"
#include "items/player.hpp"

#include <map>

namespace game {

class CraftingEffect;

// A station that turns what lies on its grid into something else, batch after batch. Once opened it goes on
// while the scene runs. Time without the game counts too: the station catches up when it is opened again, and
// until then does nothing.
class CraftingLayout : public CraftingLayoutTrigger {
public:
    const CraftingBlueprint* currentBlueprint() const { return currentBlueprint_; } // as recognised
    bool isCrafting() const { return isCrafting_; }
    float timeDuration() const { return timeDuration_; } // seconds of the running batch
    float counter() const { return counter_; }           // of them left
    // What it has made since it was opened, though that lies there only when it is opened again, and what it
    // will still make out of what lies in it.
    struct Output {
        ItemName item = kNoItem;
        std::uint32_t ready = 0, coming = 0;
        std::map<ItemName, std::uint32_t> takes; // all that, of what lies in it
    };
    Output MakesUnseen() const;
    bool HasRoomFor(const CraftingBlueprint& blueprint) const;

    static int CostSpeedUp(float timeDuration, float counter); // gold
    int CountCostSpeedUp() const { return CostSpeedUp(timeDuration_, counter_); }
    void SpeedUpButton(); // the running batch is done now; with too little gold the store opens

    // The first oil after a repair: the more the repair took, the more comes at once.
    void Repaired(int blueprintID);
    void StartCraftingEffect(); // under the name that the station has now

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;
    DESCRIBE(CraftingLayout, (CraftingLayoutTrigger), SpeedUpButton)

protected:
    CraftingWindowLayoutUI* GridWindow() const override;
    void OnTriggerUsed(Player& player) override;

private:
    void SetBlueprint(); // looks at the grid: begins, goes on or stops
    bool CanCraft() const;
    bool Craft(); // one batch, whole or not at all
    void Give(std::vector<ItemAmountRow> rows);
    void Begin(float seconds);
    void Stop();
    void CatchUp(int since);
    int StoredStart() const;
    void StoreStart(int seconds);
    void ShowState();

    const CraftingBlueprint* currentBlueprint_ = nullptr;
    const CraftingBlueprintLayout* lastLayout_ = nullptr; // of currentBlueprint_, as crafted last
    bool isCrafting_ = false;
    float timeDuration_ = 0, counter_ = 0;
    bool awake_ = false;   // opened since the scene began or the game came back
    bool changed_ = false; // what lies in it
    rt::Ref<CraftingEffect> effect_;
};

} // namespace game
