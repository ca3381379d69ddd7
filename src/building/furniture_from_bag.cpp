// Furniture that the player has made waits in his bag: he hears of it, and places it from there.
#include "building/building_assistant.hpp"
#include "building/building_model.hpp"
#include "building/placement.hpp"
#include "core/news.hpp"
#include "core/ui_assistant.hpp"
#include "crafting/crafting_progress_container.hpp"
#include "crafting/crafting_window_standard.hpp"
#include "crafting/item_crafted.hpp"
#include "inventory/inventory_window.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "trade/shop_slot.hpp"

#include <algorithm>

namespace game {

namespace {

// The constant exists for its initialiser, which registers the answer while the program's statics
// are set up; its value is not read. The same holds for the other constants below.
const bool known = InventoryWindow::PlaceFurniture.Answer([](const CraftingBlueprint& blueprint) {
    if (BuildingAssistant::Instance)
        BuildingAssistant::Instance->AutoBuildFurniture(blueprint);
    // True means that there was an assistant to ask, not that the piece got placed:
    // AutoBuildFurniture reports nothing back.
    return static_cast<bool>(BuildingAssistant::Instance);
});

std::string TextOf(ItemName furniture) {
    const std::string text =
        BuildingAssistant::Instance
            ? rt::Locale::TextOr("Building_Popup/WaitsInBag", "{0}: place it with the building button")
            : rt::Locale::TextOr("Building_Popup/WaitsForHome", "{0}: you can place it at home");
    return rt::Replace(text, "{0}", ItemManager::database()[furniture].nameLocalize());
}

// More of it than can stand in his base would be made or bought for nothing: he reads it while he can still
// stop.
void TellIfTooMany(const CraftingBlueprint& furniture, int more) {
    if (!furniture.isLimitedCount || !BuildingModel::Instance)
        return;
    const ItemName piece = furniture.resultItems.front().item;
    // Pieces that stand and pieces still carried count together. With maxCount 4, two standing and
    // one carried, one more makes 4 and passes silently; two more make 5 and bring the notice.
    const int has = GetCountBuildedBlueprint(*BuildingModel::Instance, furniture) +
                    static_cast<int>(InventoryManager::GetItemCount(piece));
    static InventoryNoticeMessage enough("{0}", "Building_Popup/NoMore");
    if (has + more > furniture.maxCount)
        enough.Show({ItemManager::database()[piece].nameLocalize()});
}

const int begun = CraftingWindowStandard::Asked.Add([](const CraftingCategory&,
                                                       const CraftingBlueprint& asked) {
    TellIfTooMany(asked, CraftingWindowStandard::Instance->object->Get<CraftingProgressContainer>()->Left());
});
const int wanted = ShopWindow::Wanted.Add([](const InventoryItemBase& ware) {
    // The loop goes on after a match, so several blueprints with the same result are each checked.
    // The test for an empty result must come first, since TellIfTooMany takes the front of that
    // list.
    for (const CraftingBlueprint& furniture : InventoryManager::GetFurnitureBlueprints())
        if (!furniture.resultItems.empty() && furniture.resultItems.front().item == ware.ID())
            TellIfTooMany(furniture, 1);
});

const int made = OnItemCrafted.Add([](const ItemCrafted& crafted) {
    if (crafted.byHand &&
        crafted.blueprint.constructionType == CraftingBlueprint::ConstructionTypes::Furniture)
        News::Urgent(TextOf(crafted.item));
});
// The text comes from TextOf, as it does when the piece is made; change the wording there, so that
// the two stay alike.
const int placed = BuildingAssistant::Placed.Add([](const CraftingBlueprint& blueprint) {
    if (!blueprint.resultItems.empty())
        News::Settled(TextOf(blueprint.resultItems.front().item));
});

} // namespace

void BuildingAssistant::AutoBuildFurniture(const CraftingBlueprint& blueprint) {
    // The window is opened before the blueprint is selected in it. A category is passed just for
    // Furniture; any other type, FurnitureCompleted too, opens without one.
    UIAssistant::OpenBuildingWnd(true,
                                 blueprint.constructionType == CraftingBlueprint::ConstructionTypes::Furniture
                                     ? std::optional(static_cast<int>(Types::Furniture))
                                     : std::nullopt);
    SetCurrentBuildingItem(blueprint, true, BuildingModes::Create);
}

// Gives one entry for each matching carried item, so a blueprint whose piece lies in two stacks
// appears twice. The pointers lead into the inventory manager's own list and hold as long as that
// list is unchanged.
std::vector<const CraftingBlueprint*> BuildingAssistant::GetFurnitureBlueprint() {
    // Taken as a list of its own, because the skillbar's items are appended to it.
    ItemList carried = InventoryManager::GetItemInventory();
    std::ranges::copy(InventoryManager::GetSkillbarItems(), std::back_inserter(carried));
    std::vector<const CraftingBlueprint*> found;
    for (const CraftingBlueprint& blueprint : InventoryManager::GetFurnitureBlueprints())
        if (!blueprint.resultItems.empty())
            for (const ItemPtr& item : carried)
                if (item->ID() == blueprint.resultItems[0].item)
                    found.push_back(&blueprint);
    return found;
}

// Compares the resulting items, not the blueprints, so another blueprint with the same result
// counts too. Null or a blueprint without result gives false.
bool BuildingAssistant::IsFurnitureInInventory(const CraftingBlueprint* blueprint) {
    return blueprint && !blueprint->resultItems.empty() &&
           std::ranges::any_of(GetFurnitureBlueprint(), [blueprint](const CraftingBlueprint* carried) {
               return carried->resultItems[0].item == blueprint->resultItems[0].item;
           });
}

} // namespace game
