#pragma once

#include "runtime/scene/object.hpp"

#include <optional>

namespace rt {
class Button;
class Image;
class Text;
} // namespace rt

namespace game {

// Shows and hides the windows that UIAssistant asks for, and begins the building of the base.
class UIController : public rt::Component {
public:
    std::string windowTag = "Window"; // of windows that close when another opens alone
    rt::Ref<rt::Object> UI;           // the HUD
    rt::Ref<rt::Button> buldingBtn;
    rt::Ref<rt::Image> furnitureCountMark;
    rt::Ref<rt::Text> furnitureCountText; // pieces in the bag that can be placed
    rt::Ref<rt::Object> buildingWnd, confirmBuildingWnd, manageBuildingWnd, manageFurnitureWnd;

    void EnterBuildingMode(); // the button
    void UpdateFurnitureCountInformation();

    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(UIController, (rt::Component), windowTag, UI, buldingBtn, furnitureCountMark, furnitureCountText,
             buildingWnd, confirmBuildingWnd, manageBuildingWnd, manageFurnitureWnd, EnterBuildingMode)

private:
    void OpenBuildingWnd(bool isAutoBuild, std::optional<int> page);
    void OpenWindow(rt::Ref<rt::Object> window, bool isCloseOthers);
    void CloseWindow(rt::Ref<rt::Object> window);
    template<rt::Ref<rt::Object> UIController::*window, bool shown> void Set();
    template<bool on> void Listen(); // to what UIAssistant asks for
};

} // namespace game
