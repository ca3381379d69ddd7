/*
 * Turns taps on built things and on cells of the grid into calls to BuildingAssistant, and swaps a
 * broken thing's model for its ruin. A built thing passes a tap on only if it fits the open page;
 * a cell first works out which of its sides was tapped and notes that in its own Cell.
 */
#include "building/building_controller.hpp"

#include "building/building_assistant.hpp"
#include "core/ui_assistant.hpp"
#include "effects/map_marker.hpp"
#include "items/crafting_blueprint.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/render/render.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"

#include <cmath>

namespace game {
using namespace rt;
using Types = CraftingBlueprint::ConstructionTypes;

REGISTER_COMPONENT(BuildingController)
REGISTER_COMPONENT(CellController)

void BuildingController::OnCreate() {
    // What is drawn while nobody builds starts switched off, and so does everything if there is no
    // assistant.
    SetEnabled(BuildingAssistant::Instance && BuildingAssistant::Instance->isBuildingMode);
}

void BuildingController::SelectObject() {
    BuildingAssistant* assistant = BuildingAssistant::Instance.Get();
    const CraftingBlueprint* blueprint = buildingItem ? buildingItem->BuildingInventoryItem() : nullptr;
    if (!assistant || !blueprint || !assistant->currentBuildingType || IsBroken())
        return;
    const Types type = blueprint->constructionType;
    // A type that belongs to neither page, such as VehicleCompleted, can't be selected at all.
    const bool ofPage = *assistant->currentBuildingType == BuildingAssistant::Types::Building
                            ? type == Types::Floor || type == Types::Construction
                            : type == Types::Furniture || type == Types::FurnitureCompleted;
    // Only floors and walls tapped from the furniture page give a hint; furniture tapped from the
    // other page is passed over silently.
    if (!ofPage && (type == Types::Floor || type == Types::Construction))
        Messenger<std::string>::Broadcast(
            UIEvent::UPDATE_BUILDING_HINT,
            Replace(Locale::TextOr("Building_Popup/OtherPage", "{0}: see Walls and floors"), "{0}",
                    blueprint->nameLocalize()),
            DONT_REQUIRE_LISTENER);
    if (!ofPage)
        return;
    const Object* frame = selectItemObj ? selectItemObj.Get() : object;
    const auto* renderer = frame->GetInChildren<Renderer>(true);
    // Without a renderer the frame is one unit wide each way.
    assistant->SelectBuildedItem(*buildingItem, frame->transform.Position(),
                                 renderer ? renderer->WorldBounds().Size() : Vec3(1));
}

// Without a ruin to show, the model and its map marker stay as they are.
void BuildingController::ShowRuin() {
    if (!destroyedModel)
        return;
    if (auto* marker = object->Get<MapMarker>())
        marker->hide();
    if (buildingModel)
        buildingModel->SetActive(false);
    destroyedModel->SetActive(true);
}

// Dividing by the half sizes puts the borders at 1 and -1, so the diagonals part even an oblong
// cell into four sides. With half sizes 2 and 1, the offset (1, 0.8) gives x = 0.5, z = 0.8: Top,
// though x is the longer way. On a diagonal x decides, and the exact centre is Left.
Cell::Positions SideAt(Vec2 fromCentre, float halfWidth, float halfDepth) {
    const float x = fromCentre.x / halfWidth, z = fromCentre.y / halfDepth;
    if (std::abs(x) > 1 || std::abs(z) > 1)
        return Cell::Positions::Right; // beside the cell
    if (std::abs(x) >= std::abs(z))
        return x <= 0 ? Cell::Positions::Left : Cell::Positions::Right;
    return z > 0 ? Cell::Positions::Top : Cell::Positions::Bottom;
}

void CellController::Show(bool isFree) {
    object->Get<Renderer>()->material = isFree ? free : taken;
}

// Overwrites the cell's half sizes and side at each tap. `cell` must be set; SelectObject checks
// that.
Cell& CellController::GetCell(Vec3 point) {
    const Vec3 size = object->GetInChildren<Renderer>(true)->WorldBounds().Size(),
               centre = object->transform.Position();
    cell->deltaX = size.x / 2;
    cell->deltaZ = size.z / 2;
    cell->position = SideAt({point.x - centre.x, point.z - centre.z}, cell->deltaX, cell->deltaZ);
    return *cell;
}

// InitCell takes its cell by value, so a later tap here doesn't change what the assistant was
// given.
void CellController::SelectObject(Vec3 point, bool isAutoSelect, bool isFirstTimeAutoSelectCell) {
    if (cell && BuildingAssistant::Instance)
        BuildingAssistant::Instance->InitCell(GetCell(point), isAutoSelect, isFirstTimeAutoSelectCell);
}

} // namespace game
