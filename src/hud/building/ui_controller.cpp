/*
 * Turns messages into windows shown or hidden, and keeps the mark with the count of placeable
 * furniture up to date. Messages and bag events are heard only between OnEnable and OnDisable.
 * Most windows need no more than a switch, but the building window goes through OpenBuildingWnd,
 * which first prepares the assistant and then starts the mode, the grid and the camera.
 */
#include "hud/building/ui_controller.hpp"

#include "building/building_assistant.hpp"
#include "building/camera_controller.hpp"
#include "core/ui_assistant.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "quests/guide/next_goal.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/optional_part.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(UIController)

void UIController::OnStart() {
    if (buldingBtn && BuildingAssistant::Instance)
        buldingBtn->object->SetActive(true);
    UpdateFurnitureCountInformation();
}

// Window and state are template arguments, so each pair is a method of its own without parameters.
// The messenger can add it by address and find the same one again to remove it.
template<Ref<Object> UIController::*window, bool shown> void UIController::Set() {
    Show(this->*window, shown);
}

// One list serves both adding and removing, so the two can't drift apart. The types after the
// method are the arguments of the message and must match what the sender passes.
template<bool on> void UIController::Listen() {
    const auto hear = [this]<auto method, class... Args>(const char* event) {
        if constexpr (on)
            Messenger<Args...>::template AddListener<method>(event, *this);
        else
            Messenger<Args...>::template RemoveListener<method>(event, *this);
    };
    using Self = UIController;
    hear.template operator()<&Self::OpenWindow, Ref<Object>, bool>(UIEvent::OPEN_WINDOW);
    hear.template operator()<&Self::CloseWindow, Ref<Object>>(UIEvent::CLOSE_WINDOW);
    hear.template operator()<&Self::OpenBuildingWnd, bool, std::optional<int>>(UIEvent::OPEN_BUILDING_WND);
    hear.template operator()<&Self::Set<&Self::UI, true>>(UIEvent::SHOW_UI);
    hear.template operator()<&Self::Set<&Self::UI, false>>(UIEvent::HIDE_UI);
    hear.template operator()<&Self::Set<&Self::buildingWnd, false>>(UIEvent::CLOSE_BUILDING_WND);
    hear.template operator()<&Self::Set<&Self::confirmBuildingWnd, true>>(UIEvent::OPEN_CONFIRM_BUILDING_WND);
    hear.template operator()<&Self::Set<&Self::confirmBuildingWnd, false>>(
        UIEvent::CLOSE_CONFIRM_BUILDING_WND);
    hear.template operator()<&Self::Set<&Self::manageBuildingWnd, true>>(UIEvent::OPEN_MANAGE_BUILDING_WND);
    hear.template operator()<&Self::Set<&Self::manageBuildingWnd, false>>(UIEvent::CLOSE_MANAGE_BUILDING_WND);
    hear.template operator()<&Self::Set<&Self::manageFurnitureWnd, true>>(UIEvent::OPEN_MANAGE_FURNITURE_WND);
    hear.template operator()<&Self::Set<&Self::manageFurnitureWnd, false>>(
        UIEvent::CLOSE_MANAGE_FURNITURE_WND);
}

void UIController::OnEnable() {
    Listen<true>();
    const auto bags = InventoryManager::GetLootToCollections();
    if (bags.empty())
        return;
    // Takes any arguments, so that one handler fits both events whatever they pass.
    const auto update = [this](auto&&...) { UpdateFurnitureCountInformation(); };
    bags[0]->OnRepaint.Add(*this, update);
    bags[0]->OnResized.Add(*this, update);
}

void UIController::OnDisable() {
    Listen<false>();
    // Goes through all the bags, though only the first was subscribed to, so removal doesn't
    // depend on their order having stayed the same.
    for (ItemCollectionBase* bag : InventoryManager::GetLootToCollections()) {
        bag->OnRepaint.RemoveAll(*this);
        bag->OnResized.RemoveAll(*this);
    }
}

void UIController::UpdateFurnitureCountInformation() {
    if (!furnitureCountMark || !furnitureCountText)
        return;
    // Counts the entries of the list. At zero the text is still set, but the mark is hidden.
    const std::size_t count = BuildingAssistant::GetFurnitureBlueprint().size();
    furnitureCountText->SetText(std::to_string(count));
    furnitureCountMark->object->SetActive(count > 0);
}

// Furniture in the bag waits to be placed, unless the story asks for floors and walls.
void UIController::EnterBuildingMode() {
    // With two pieces in the bag the furniture page is asked for; with an empty bag, or while the
    // current goal is of type Building, no page is, and nullopt is passed on.
    const bool furniture = NextGoal::Now().step.type != MiaQuestType::Building &&
                           !BuildingAssistant::GetFurnitureBlueprint().empty();
    OpenBuildingWnd(false, furniture ? std::optional(static_cast<int>(BuildingAssistant::Types::Furniture))
                                     : std::nullopt);
}

// Does nothing without an assistant, and checks that before the HUD is hidden, so the player isn't
// left without either.
void UIController::OpenBuildingWnd(bool isAutoBuild, std::optional<int> page) {
    BuildingAssistant* assistant = BuildingAssistant::Instance.Get();
    if (!assistant)
        return;
    UIAssistant::HideUI();
    assistant->ResetCurrentBuildingItem(); // forgets the page, so that comes after it
    assistant->autoBuildingType =
        page ? std::optional(static_cast<BuildingAssistant::Types>(*page)) : std::nullopt;
    // The page is already set by now, so the window can find it as soon as it is enabled.
    Show(buildingWnd, true);
    assistant->isBuildingMode = true;
    assistant->ShowGrid();
    if (CameraController::Instance)
        CameraController::Instance->SetBuildingMode(isAutoBuild);
    BuildingAssistant::Begun();
}

void UIController::OpenWindow(Ref<Object> window, bool isCloseOthers) {
    if (isCloseOthers)
        for (Object* other : FindTagged(windowTag))
            if (window != other)
                other->SetActive(false);
    Show(window, true);
}
void UIController::CloseWindow(Ref<Object> window) {
    Show(window, false);
}
} // namespace game
