// How a station looks at work, also while nobody has opened it.
#pragma once

#include "core/item_name.hpp"
#include "crafting/crafting_effect_state.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/render/particles.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class ClipPlayer;
}

namespace game {

class CraftingEffect : public rt::Component {
public:
    rt::Ref<rt::Object> MarkArrows; // says that something is ready

    void StartShowingEffect(const std::string& uniqueName);
    void SetState(std::optional<CraftingEffectState> state); // kept under the station's name
    const std::optional<CraftingEffectState>& State() const { return state_; }
    bool IsCrafting() const;

    void OnUpdate() override;
    DESCRIBE(CraftingEffect, (rt::Component), MarkArrows)

protected:
    virtual void ShowEffect() {} // every other second, and at once when its state changes

private:
    void Refresh();
    std::string uniqueName_;
    std::optional<CraftingEffectState> state_;
    double next_ = 0;
};

// A fire that burns while something cooks on it.
class CraftingEffectFire : public CraftingEffect {
public:
    rt::Ref<rt::Particles> _fire;
    rt::Ref<rt::Light> _light;
    DESCRIBE(CraftingEffectFire, (CraftingEffect), _fire, _light)

protected:
    void ShowEffect() override;
};

// A wheel, a saw, a treadle: a clip that plays while it works.
class CraftingEffectMill : public CraftingEffect {
public:
    rt::Ref<rt::ClipPlayer> rotorBlades;
    rt::Ref<rt::Particles> dust;
    DESCRIBE(CraftingEffectMill, (CraftingEffect), rotorBlades, dust)

protected:
    void ShowEffect() override;
};

// Things hang on it while any are there, raw or ready.
class CraftingEffectMeatDryer : public CraftingEffect {
public:
    rt::Ref<rt::Object> meatModelPart;
    DESCRIBE(CraftingEffectMeatDryer, (CraftingEffect), meatModelPart)

protected:
    void ShowEffect() override;
};

// What it makes hangs on it from the start.
class CraftingEffectSkinDryer : public CraftingEffect {
public:
    struct ItemOnSkinDryer {
        ItemName inventoryItem{};
        rt::Ref<rt::Object> model;
        DESCRIBE(ItemOnSkinDryer, (), inventoryItem, model)
    };
    std::vector<ItemOnSkinDryer> itemsOnSkinDryer;
    DESCRIBE(CraftingEffectSkinDryer, (CraftingEffect), itemsOnSkinDryer)

protected:
    void ShowEffect() override;
};

// As many plants as there are fruits, ripe ones first.
class CraftingEffectGarden : public CraftingEffect {
public:
    struct ItemOnGarden {
        ItemName inventoryItem{};
        rt::Ref<rt::Object> Growthing, Ripe; // templates
        DESCRIBE(ItemOnGarden, (), inventoryItem, Growthing, Ripe)
    };
    std::vector<ItemOnGarden> itemsOnGarden; // the last one stands for all that are not named
    std::vector<rt::Ref<rt::Object>> itemPositions;
    DESCRIBE(CraftingEffectGarden, (CraftingEffect), itemsOnGarden, itemPositions)

protected:
    void ShowEffect() override;

private:
    std::uint32_t id_ = 0, ripe_ = 0, growing_ = 0; // shown now
};

} // namespace game
