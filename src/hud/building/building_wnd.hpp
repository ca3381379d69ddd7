// The window of building: pages across the top, below them what the chosen page offers.
#pragma once

#include "building/building_assistant.hpp"

namespace rt {
class Button;
class Image;
class Text;
class ToggleGroup;
} // namespace rt

namespace game {

struct ItemAmountRow;

// An amount that the player has, or lacks: one of two texts.
struct AmountTexts {
    rt::Ref<rt::Image> icon;
    rt::Ref<rt::Text> enough, notEnough;
    void Show(const ItemAmountRow& row) const;
    void Hide() const; // the amounts; the icon too when there is one
    DESCRIBE(AmountTexts, (), icon, enough, notEnough)
};

class InventoryTypeToggleController : public rt::Component {
public:
    BuildingInventoryType buildingType;
    rt::Ref<rt::Image> icon_n, icon_hl, markCount;
    rt::Ref<rt::Text> title_n, title_hl, markCountText;

    void FillItemInfo(const BuildingInventoryType& type);
    void UpdateFurnMarkCountInf(); // pieces in the bag
    void Check(bool on);
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(InventoryTypeToggleController, (rt::Component), icon_n, icon_hl, markCount, title_n, title_hl,
             markCountText)
};

// One thing that can be built.
class InventoryToggleController : public rt::Component {
public:
    rt::Ref<rt::Image> resultItemIcon;
    rt::Ref<rt::Text> resultItemNameText;
    AmountTexts required;

    const CraftingBlueprint* blueprint = nullptr;
    void FillItemInfo(const CraftingBlueprint& blueprint);
    void OnRequiredItemInfUpdated(const CraftingBlueprint* paid); // something was paid for that one
    void SelectItem(bool isOn);
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(InventoryToggleController, (rt::Component), resultItemIcon, resultItemNameText, required)

private:
    void FillRequiredItemInfo();
};

class BuildingWndController : public rt::Component {
public:
    rt::Ref<rt::Button> closeBtn;
    rt::Ref<rt::Text> hintText, inventoryInfoText;
    rt::Ref<rt::Text> news; // on a panel with an Animator; the HUD, which tells it elsewhere, is hidden
    rt::Ref<rt::ToggleGroup> inventoryTypeGroup, inventoryItemsContainer;
    std::string inventoryTypePrefab = "Interface/BuildingPage",
                inventoryItemPrefab = "Interface/BuildingChoice";

    void OnCloseBtnClick();
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(BuildingWndController, (rt::Component), closeBtn, hintText, inventoryInfoText, news,
             inventoryTypeGroup, inventoryItemsContainer, inventoryTypePrefab, inventoryItemPrefab,
             OnCloseBtnClick)

private:
    void FillHeaderContent();
    void SelectItem(bool value, const BuildingInventoryType& type, InventoryTypeToggleController& tab);
    void FillInventoryItemsContainer(BuildingAssistant::Types type);
    void UncheckAllInventoryItemToggle();
    void OnUpdateBuildingHint(std::string hint);
    void OnUpdateFurnitureItems();
    void Tell(const std::string& urgent);
    void HeroHarmed(); // the HUD is hidden meanwhile: he has to see what hurts him
};

} // namespace game
