// Small windows beside the building window: for a chosen wall or floor, for chosen furniture, and for what is
// just being placed. They only pass presses on to the building assistant.
#pragma once

#include "hud/building/building_wnd.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"

namespace game {

class ManageBuildingWndController : public rt::Component {
public:
    rt::Ref<rt::Button> improveBtn, removeBtn;
    rt::Ref<rt::Object> improveContainer;
    AmountTexts firstResource, secondResource, thirdResource; // of what the next level takes

    void FillWindowInformation();
    void ImproveBuilding();
    void RemoveBuilding();
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(ManageBuildingWndController, (rt::Component), improveBtn, removeBtn, improveContainer,
             firstResource, secondResource, thirdResource, ImproveBuilding, RemoveBuilding)
};

// One thing that an improvement takes.
class RequireResourceItemController : public rt::Component {
public:
    AmountTexts amount;
    void FillItemInfo(const ItemAmountRow& row) { amount.Show(row); }
    DESCRIBE(RequireResourceItemController, (rt::Component), amount)
};

class ManageFurnitureWndController : public rt::Component {
public:
    rt::Ref<rt::Button> putInInventoryBtn, moveBtn, rotateBtn, improveBtn;
    rt::Ref<rt::Object> improveContainer, improveRequiredItemsCont;
    std::string requireResourceItem = "Interface/BuildingCost";
    float rotateCurAngle = 0; // degrees

    void WindowManager(); // shows what the chosen piece allows
    void PutInInventory();
    void MoveFurniture();
    void RotateFurniture();
    void ImproveBuilding();
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(ManageFurnitureWndController, (rt::Component), putInInventoryBtn, moveBtn, rotateBtn, improveBtn,
             improveContainer, improveRequiredItemsCont, requireResourceItem, PutInInventory, MoveFurniture,
             RotateFurniture, ImproveBuilding)
};

class ConfirmBuildingWndController : public rt::Component {
public:
    rt::Ref<rt::Button> closeBtn, confirmBtn, rotateBtn;
    rt::Ref<rt::Panel> question; // before he bars a way

    void OnCloseBtnClick();
    void OnConfirmBtnClick();
    void OnRotateBtnClick();
    void PlaceAnyway();
    void OnUpdate() override;
    void OnDisable() override;
    DESCRIBE(ConfirmBuildingWndController, (rt::Component), closeBtn, confirmBtn, rotateBtn, question,
             OnCloseBtnClick, OnConfirmBtnClick, OnRotateBtnClick, PlaceAnyway)

private:
    void Ask(const char* title, const std::string& text);
};

} // namespace game
