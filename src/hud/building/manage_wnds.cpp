/*
 * Fills the windows for a chosen construction, a chosen piece of furniture and a thing being
 * placed, from the state that the building assistant holds. The first two draw themselves when
 * enabled and again at UPDATE_BUILDING_IMPROVE_INF, while the confirming window reads the
 * assistant anew each frame. Presses go back to the assistant, which does the work; just the
 * confirming window checks the cost and the ways first, and may put a question in between.
 */
#include "hud/building/manage_wnds.hpp"

#include "building/cell_search.hpp"
#include "core/ui_assistant.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;
using Constructions = CraftingBlueprint::ConstructionTypes;

REGISTER_COMPONENT(ManageBuildingWndController)
REGISTER_COMPONENT(RequireResourceItemController)
REGISTER_COMPONENT(ManageFurnitureWndController)
REGISTER_COMPONENT(ConfirmBuildingWndController)

namespace {

BuildingAssistant& Assistant() {
    return *BuildingAssistant::Instance;
}

// Null when nothing is chosen. The assistant is dereferenced unchecked, so both filling methods
// test Instance before they call this.
const CraftingBlueprint* Chosen() {
    const BuildingItemGameObject* built = Assistant().currentBuildingItemGameObject();
    return built ? built->buildingItem->BuildingInventoryItem() : nullptr;
}

// A null result also decides the layout: the callers then hide the improvement part and read no
// cost.
const CraftingBlueprint* NextLevel(const CraftingBlueprint& blueprint) {
    return blueprint.isCanImproved ? GetNextLevelBuildingBleprint(blueprint) : nullptr;
}

void Show(const Component* widget, bool shown) {
    if (widget)
        widget->object->SetActive(shown);
}

} // namespace

// --- a wall or floor

void ManageBuildingWndController::OnEnable() {
    Messenger<>::AddListener<&ManageBuildingWndController::FillWindowInformation>(
        BuildingEvent::UPDATE_BUILDING_IMPROVE_INF, *this);
    // Events sent while the window was disabled did not reach it, so it catches up here.
    FillWindowInformation();
}
void ManageBuildingWndController::OnDisable() {
    Messenger<>::RemoveListener<&ManageBuildingWndController::FillWindowInformation>(
        BuildingEvent::UPDATE_BUILDING_IMPROVE_INF, *this);
}

void ManageBuildingWndController::FillWindowInformation() {
    // The button may still be hidden from a floor chosen earlier. It is shown first, and only the
    // floor branch below may take it away again.
    Show(removeBtn.Get(), true);
    const CraftingBlueprint* blueprint = BuildingAssistant::Instance ? Chosen() : nullptr;
    if (!blueprint)
        return;
    // A floor can be removed only while its cell carries neither furniture nor a construction;
    // otherwise these would lose what they stand on.
    if (blueprint->constructionType == Constructions::Floor) {
        const Cell cell =
            Assistant().currentBuildingItemGameObject()->buildingItem->CellItem(Assistant().model()->grid);
        const Placement rules(*Assistant().model(), *blueprint);
        Show(removeBtn.Get(), !rules.IsFloorUnderFurniture(cell) && !rules.IsConstructionOnFloor(cell));
    }
    const CraftingBlueprint* next = NextLevel(*blueprint);
    improveContainer->SetActive(next != nullptr);
    if (!next)
        return;
    const AmountTexts* texts[] = {&firstResource, &secondResource, &thirdResource};
    // The three places are reused for each blueprint, so those left over must be hidden: with two
    // required items, places 0 and 1 are shown and 2 is cleared of its old amount.
    for (std::size_t i = 0; i < std::size(texts); ++i)
        i < next->requiredItems.size() ? texts[i]->Show(next->requiredItems[i]) : texts[i]->Hide();
}

void ManageBuildingWndController::ImproveBuilding() {
    Assistant().ImproveCurrentBuildingItemGameObject();
}
void ManageBuildingWndController::RemoveBuilding() {
    Assistant().RemoveCurrentBuildingItemGameObject();
}

// --- furniture

void ManageFurnitureWndController::OnEnable() {
    Messenger<>::AddListener<&ManageFurnitureWndController::WindowManager>(
        BuildingEvent::UPDATE_BUILDING_IMPROVE_INF, *this);
    WindowManager();
}
void ManageFurnitureWndController::OnDisable() {
    Messenger<>::RemoveListener<&ManageFurnitureWndController::WindowManager>(
        BuildingEvent::UPDATE_BUILDING_IMPROVE_INF, *this);
}

// With nothing chosen, blueprint and next are both null, so the three buttons and the improvement
// part are hidden before the early return.
void ManageFurnitureWndController::WindowManager() {
    const CraftingBlueprint* blueprint = BuildingAssistant::Instance ? Chosen() : nullptr;
    const CraftingBlueprint* next = blueprint ? NextLevel(*blueprint) : nullptr;
    Show(moveBtn.Get(), blueprint);
    Show(rotateBtn.Get(), blueprint && blueprint->isRotate);
    Show(putInInventoryBtn.Get(),
         blueprint && blueprint->constructionType != Constructions::FurnitureCompleted);
    improveContainer->SetActive(next != nullptr);
    if (!blueprint)
        return;
    // Kept for RotateFurniture, which hands this angle to the assistant. It is read before the
    // return below, because a piece without a next level can be turned too.
    rotateCurAngle = Assistant().currentBuildingItemGameObject()->buildingItem->rotateAngle;
    if (!next)
        return;
    // Walks a copy of the children, so the loop stays valid whatever Destroy does to the
    // container's own list.
    for (Object* row : std::vector(improveRequiredItemsCont->Children()))
        Destroy(row);
    const Object* source = LoadTemplate(requireResourceItem);
    for (const ItemAmountRow& row : next->requiredItems)
        if (EnumName(row.item) != blueprint->name())
            Instantiate(*source, improveRequiredItemsCont.Get())
                .Get<RequireResourceItemController>()
                ->FillItemInfo(row);
}

void ManageFurnitureWndController::PutInInventory() {
    Assistant().PutBackInInventoryCurrentBuildingItemGameObject();
}
void ManageFurnitureWndController::MoveFurniture() {
    Assistant().MoveCurrentBuildingItemGameObject();
}
void ManageFurnitureWndController::RotateFurniture() {
    if (const CraftingBlueprint* blueprint = Chosen(); blueprint && blueprint->isRotate)
        Assistant().RotateCurrentBuildingItemGameObject(rotateCurAngle);
}
void ManageFurnitureWndController::ImproveBuilding() {
    Assistant().ImproveCurrentBuildingItemGameObject();
}

// --- what is being placed

// It stays open while the preview moves on and another thing is chosen.
void ConfirmBuildingWndController::OnUpdate() {
    if (!BuildingAssistant::Instance)
        return;
    // Asked each frame, since the blueprint and the permission change with the preview and this
    // window listens to no event about them.
    Show(rotateBtn.Get(), Assistant().currentBlueprint && Assistant().currentBlueprint->isRotate);
    confirmBtn->SetInteractable(Assistant().isPreparedPermitted);
}

void ConfirmBuildingWndController::OnCloseBtnClick() {
    Assistant().ResetCurrentBuildingItem();
    UIAssistant::CloseWnd(object);
}

// The checks run from plain refusal to doubt: nothing to place closes the window, a missing cost
// does nothing, a barred way asks, and only then is the thing placed.
void ConfirmBuildingWndController::OnConfirmBtnClick() {
    const CraftingBlueprint* blueprint = Assistant().currentBlueprint;
    if (!Assistant().currentBuildingType || !blueprint) {
        OnCloseBtnClick();
        return;
    }
    // Moving a piece that already stands costs nothing, so Update mode skips the check. Otherwise
    // furniture must be in the inventory, and other types need their materials.
    const bool moves = Assistant().currentBuildingMode == BuildingAssistant::BuildingModes::Update;
    if (!moves && !(Assistant().currentBuildingType == BuildingAssistant::Types::Furniture
                        ? BuildingAssistant::IsFurnitureInInventory(blueprint)
                        : IsRequiredInventoryEnough(*blueprint)))
        return;
    const auto& cell = Assistant().currentCell;
    // Being shut in is asked about first, and the return keeps the second question from replacing
    // it. Without a current cell neither question arises.
    if (cell && CellSearch(*Assistant().model(), *blueprint).ShutsIn(*cell))
        return Ask("Building_Popup/NoDoor", Locale::TextOr("Building_Popup/ShutsIn", ""));
    // An empty string means that nothing is cut off. If it were "Workbench", the fallback text
    // would read "Workbench. Build it all the same?"
    if (const std::string lost = cell ? Assistant().ShutsOff(*cell) : ""; !lost.empty())
        return Ask("Building_Popup/InTheWay",
                   lost + ". " + Locale::TextOr("Building_Popup/AllTheSame", "Build it all the same?"));
    Assistant().PlaceBuildingItem();
}

// One panel serves both questions, so title and text are replaced before it shows. The title is a
// key for translation, the text is already in its final words.
void ConfirmBuildingWndController::Ask(const char* title, const std::string& text) {
    question->object->FindPath("Frame/Title")->Get<LocalisedText>()->SetTerm(title);
    question->object->FindPath("Frame/Text")->Get<Text>()->SetText(text);
    question->Show();
}

// Places directly, because going through OnConfirmBtnClick again would raise the same question
// once more.
void ConfirmBuildingWndController::PlaceAnyway() {
    question->Hide();
    Assistant().PlaceBuildingItem();
}

// A question left unanswered goes with the window, or it would still be open when the window
// returns.
void ConfirmBuildingWndController::OnDisable() {
    if (question)
        question->Hide();
}

void ConfirmBuildingWndController::OnRotateBtnClick() {
    Assistant().RotateInventoryItem();
}

} // namespace game
