#include "hud/building/ui_controller.hpp"

#include "building/building_assistant.hpp"
#include "building/camera_controller.hpp"
#include "core/ui_assistant.hpp"
#include "items/inventory_manager.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(UIController)

static void Show(const Ref<Object>& window, bool shown) {
    if (window)
        window->SetActive(shown);
}

void UIController::OnStart() {
    if (buldingBtn && BuildingAssistant::Instance)
        buldingBtn->object->SetActive(true);
    UpdateFurnitureCountInformation();
}

void UIController::OnEnable() {
    Messenger<Ref<Object>, bool>::AddListener<&UIController::OpenWindow>(UIEvent::OPEN_WINDOW, *this);
    Messenger<Ref<Object>>::AddListener<&UIController::CloseWindow>(UIEvent::CLOSE_WINDOW, *this);
    Messenger<bool, std::optional<int>>::AddListener<&UIController::OpenBuildingWnd>(
        UIEvent::OPEN_BUILDING_WND, *this);
    Messenger<>::AddListener<&UIController::ShowUI>(UIEvent::SHOW_UI, *this);
    Messenger<>::AddListener<&UIController::HideUI>(UIEvent::HIDE_UI, *this);
    Messenger<>::AddListener<&UIController::CloseBuildingWnd>(UIEvent::CLOSE_BUILDING_WND, *this);
    Messenger<>::AddListener<&UIController::OpenConfirmBuildingWnd>(UIEvent::OPEN_CONFIRM_BUILDING_WND,
                                                                    *this);
    Messenger<>::AddListener<&UIController::CloseConfirmBuildingWnd>(UIEvent::CLOSE_CONFIRM_BUILDING_WND,
                                                                     *this);
    Messenger<>::AddListener<&UIController::OpenManageBuildingWnd>(UIEvent::OPEN_MANAGE_BUILDING_WND, *this);
    Messenger<>::AddListener<&UIController::CloseManageBuildingWnd>(UIEvent::CLOSE_MANAGE_BUILDING_WND,
                                                                    *this);
    Messenger<>::AddListener<&UIController::OpenManageFurnitureWnd>(UIEvent::OPEN_MANAGE_FURNITURE_WND,
                                                                    *this);
    Messenger<>::AddListener<&UIController::CloseManageFurnitureWnd>(UIEvent::CLOSE_MANAGE_FURNITURE_WND,
                                                                     *this);
    const auto bags = InventoryManager::GetLootToCollections();
    if (bags.empty())
        return;
    const auto update = [this](auto&&...) { UpdateFurnitureCountInformation(); };
    bags[0]->OnSetItem.Add(*this, update);
    bags[0]->OnResized.Add(*this, update);
}

void UIController::OnDisable() {
    Messenger<Ref<Object>, bool>::RemoveListener<&UIController::OpenWindow>(UIEvent::OPEN_WINDOW, *this);
    Messenger<Ref<Object>>::RemoveListener<&UIController::CloseWindow>(UIEvent::CLOSE_WINDOW, *this);
    Messenger<bool, std::optional<int>>::RemoveListener<&UIController::OpenBuildingWnd>(
        UIEvent::OPEN_BUILDING_WND, *this);
    Messenger<>::RemoveListener<&UIController::ShowUI>(UIEvent::SHOW_UI, *this);
    Messenger<>::RemoveListener<&UIController::HideUI>(UIEvent::HIDE_UI, *this);
    Messenger<>::RemoveListener<&UIController::CloseBuildingWnd>(UIEvent::CLOSE_BUILDING_WND, *this);
    Messenger<>::RemoveListener<&UIController::OpenConfirmBuildingWnd>(UIEvent::OPEN_CONFIRM_BUILDING_WND,
                                                                       *this);
    Messenger<>::RemoveListener<&UIController::CloseConfirmBuildingWnd>(UIEvent::CLOSE_CONFIRM_BUILDING_WND,
                                                                        *this);
    Messenger<>::RemoveListener<&UIController::OpenManageBuildingWnd>(UIEvent::OPEN_MANAGE_BUILDING_WND,
                                                                      *this);
    Messenger<>::RemoveListener<&UIController::CloseManageBuildingWnd>(UIEvent::CLOSE_MANAGE_BUILDING_WND,
                                                                       *this);
    Messenger<>::RemoveListener<&UIController::OpenManageFurnitureWnd>(UIEvent::OPEN_MANAGE_FURNITURE_WND,
                                                                       *this);
    Messenger<>::RemoveListener<&UIController::CloseManageFurnitureWnd>(UIEvent::CLOSE_MANAGE_FURNITURE_WND,
                                                                        *this);
    for (ItemCollectionBase* bag : InventoryManager::GetLootToCollections()) {
        bag->OnSetItem.RemoveAll(*this);
        bag->OnResized.RemoveAll(*this);
    }
}

void UIController::UpdateFurnitureCountInformation() {
    if (!furnitureCountMark || !furnitureCountText)
        return;
    const std::size_t count = BuildingAssistant::GetFurnitureBlueprint().size();
    furnitureCountText->SetText(std::to_string(count));
    furnitureCountMark->object->SetActive(count > 0);
}

void UIController::EnterBuildingMode() {
    OpenBuildingWnd(false, {});
}

void UIController::OpenBuildingWnd(bool isAutoBuild, std::optional<int> page) {
    BuildingAssistant* assistant = BuildingAssistant::Instance.Get();
    if (!assistant)
        return;
    UIAssistant::HideUI();
    assistant->ResetCurrentBuildingItem(); // forgets the page, so that comes after it
    assistant->autoBuildingType =
        page ? std::optional(static_cast<BuildingAssistant::Types>(*page)) : std::nullopt;
    Show(buildingWnd, true);
    assistant->isBuildingMode = true;
    assistant->ShowGrid();
    if (CameraController::Instance)
        CameraController::Instance->SetBuildingMode(isAutoBuild);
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
void UIController::ShowUI() {
    Show(UI, true);
}
void UIController::HideUI() {
    Show(UI, false);
}
void UIController::CloseBuildingWnd() {
    Show(buildingWnd, false);
}
void UIController::OpenConfirmBuildingWnd() {
    Show(confirmBuildingWnd, true);
}
void UIController::CloseConfirmBuildingWnd() {
    Show(confirmBuildingWnd, false);
}
void UIController::OpenManageBuildingWnd() {
    Show(manageBuildingWnd, true);
}
void UIController::CloseManageBuildingWnd() {
    Show(manageBuildingWnd, false);
}
void UIController::OpenManageFurnitureWnd() {
    Show(manageFurnitureWnd, true);
}
void UIController::CloseManageFurnitureWnd() {
    Show(manageFurnitureWnd, false);
}

} // namespace game
