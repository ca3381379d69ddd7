/*
 * Makes a vehicle's two collections behave: Results takes only what the tank can use, and
 * Materials holds the goods and decides the look of a motorcycle. The window itself is the shared
 * TransportUI, which also knows the items of the tank.
 */
#include "crafting/transport_trigger.hpp"

#include "characters/worn_clothes.hpp"
#include "core/kellbrook_logger.hpp"
#include "crafting/transport_ui.hpp"
#include "items/item_collection_base.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/render/render.hpp"

namespace game {

REGISTER_COMPONENT(TransportTrigger)

void TransportTrigger::OnCreate() {
    CraftingLayoutTrigger::OnCreate();
    Results().canPutItemsInCollection = true;
    // Asked at each attempt and not at creation, so the window may appear later than the vehicle;
    // until then everything is refused.
    Results().canAddItemConditionals.emplace_back([](const InventoryItemBase& item) {
        return TransportUI::Instance && TransportUI::Instance->BelongsToTank(item);
    });
    // Kept before any tuning is put on, because ShowTuning overwrites the mesh name.
    if (const auto* model = object->GetInChildren<rt::MeshRenderer>(true))
        plainMesh_ = model->mesh.name;
    Materials().OnRepaint.Add(*this, [this](std::uint32_t) { ShowTuning(); });
}

void TransportTrigger::ShowTuning() {
    auto* model = object->GetInChildren<rt::MeshRenderer>(true);
    if (!model || transport != Transport::Moto)
        return;
    // Back to the plain mesh first, so that tuning taken out disappears. Of several tuning items
    // the last one wins.
    model->mesh = {plainMesh_};
    for (const ItemPtr& item : Materials().GetItems())
        if (item->categoryName() == "Tuning")
            model->mesh = {WornMesh(item->definition)};
}

bool TransportTrigger::CanUse(Player&) const {
    if (window())
        return true;
    KellbrookLogger::LogWarning("Transport trigger in scene, but no Transport window found");
    return false;
}

CraftingWindowLayoutUI* TransportTrigger::GridWindow() const {
    return TransportUI::Instance.Get();
}

} // namespace game
