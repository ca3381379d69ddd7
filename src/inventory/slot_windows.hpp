// Windows that stand open beside the bag. A slot serves whichever is there: what a tap or a drop does depends
// on them.
#pragma once

#include "core/item_name.hpp"
#include "runtime/render/assets.hpp"
#include "runtime/scene/kind.hpp"
#include "runtime/scene/routine.hpp"

namespace game {

struct CraftingBlueprint;
struct CraftingCategory;
class InventoryItemBase;
class ItemCollectionBase;

// What a cell of a trader or mechanism asks for.
struct CurrentBlueprintItems {
    std::uint32_t cell = 0; // in the window's collection
    ItemName ID = kNoItem;  // none: any
    std::uint32_t amount = 0;
    rt::Asset<rt::Sprite> icon;
};

// Each of these windows implements it and enters itself below.
class SlotWindow {
public:
    virtual ~SlotWindow() = default;
    virtual bool isVisible() const = 0;
    virtual ItemCollectionBase* cells() const = 0; // what lies in it
    virtual ItemCollectionBase* cellsFor(const InventoryItemBase&) const {
        return cells();
    } // for a tapped item
    virtual const std::vector<CurrentBlueprintItems>& currentBlueprintItems() const {
        static const std::vector<CurrentBlueprintItems> none;
        return none;
    }
    virtual ItemName reward() const; // explains an empty cell of it
    virtual const CraftingCategory* currentCategory() const { return nullptr; }
    virtual const CraftingBlueprint* underWay() const { return nullptr; } // being made there now
};

struct SlotWindows {
    using Window = rt::Ref<SlotWindow>;
    static inline Window traderC, mechanism, box, craftingLayout, transport, cardAccess, character;

    // The window while it is open, else none.
    static SlotWindow* Visible(const Window& window) {
        SlotWindow* found = window.Get();
        return found && found->isVisible() ? found : nullptr;
    }
};

} // namespace game
