/*
 * Gives a thing in the world its two collections and opens the shared window on it. OnCreate makes
 * both, and Materials() and Results() may be called only after that; OnStart then loads what was
 * saved under the name. On use, CanUse makes sure of a window before OnTriggerUsed hands it this
 * trigger.
 */
#include "crafting/crafting_layout_trigger.hpp"

#include "core/kellbrook_logger.hpp"
#include "crafting/crafting_window_layout_ui.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/player.hpp"
#include "runtime/interface/panel.hpp"

namespace game {

ItemCollectionBase& CraftingLayoutTrigger::Materials() const {
    return *materials_;
}
ItemCollectionBase& CraftingLayoutTrigger::Results() const {
    return *results_;
}
ItemCollectionBase* CraftingLayoutTrigger::craftingItemsCollection() {
    return materials_.Get();
}
ItemCollectionBase* CraftingLayoutTrigger::craftingRewardItemsCollection() {
    return results_.Get();
}

const CraftingCategory& CraftingLayoutTrigger::Category() const {
    // The category's number is its place in the database list, so the two orders must agree.
    return ItemManager::database().craftingCategories[static_cast<std::size_t>(craftingCategory)];
}

std::uint32_t CraftingLayoutTrigger::MaterialSlots() const {
    return static_cast<std::uint32_t>(Category().rows * Category().cols);
}

void CraftingLayoutTrigger::OnCreate() {
    const auto make = [&](const char* name, std::uint32_t slots) {
        auto& made = rt::Create(name, object).Add<ItemCollectionBase>();
        made.collectionName = _uniqueName + " " + name;
        made.Resize(slots);
        return &made;
    };
    materials_ = make("Materials", MaterialSlots());
    results_ = make("Results", resultSlots);
    results_->canPutItemsInCollection = false;
}

void CraftingLayoutTrigger::OnStart() {
    auto* saver = object->Get<ObjectSaverLoader>();
    // A station without a name is not loaded here, nor one whose saver has a save name already.
    if (saver && !_uniqueName.empty() && saver->saveName().empty())
        saver->LoadBuiltObject(_uniqueName);
}

rt::Panel* CraftingLayoutTrigger::window() const {
    const CraftingWindowLayoutUI* shared = GridWindow();
    return shared ? shared->window.Get() : nullptr;
}

bool CraftingLayoutTrigger::CanUse(Player&) const {
    if (window())
        return true;
    KellbrookLogger::LogWarning("Crafting trigger in scene, but no crafting window found");
    return false;
}

void CraftingLayoutTrigger::OnTriggerUsed(Player&) {
    // GridWindow() may be null; CanUse must have said yes before.
    GridWindow()->UseWithTrigger(*this);
}

} // namespace game
