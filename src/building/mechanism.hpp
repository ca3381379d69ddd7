// Machines that the player completes part by part.
#pragma once

#include "crafting/crafting_window_layout_ui.hpp"

namespace rt {
class Button;
class Image;
class Text;
} // namespace rt

namespace game {

// The frame of a machine. Its parts are kept in it until all are there; then it becomes what it is for.
class MechanismTrigger : public CraftingLayoutTrigger {
public:
    static inline rt::Signal<const CraftingBlueprint&> Assembled; // it is complete; its parts are used up

    const CraftingBlueprint* mechanismBlueprint() const; // of the finished machine: it tells the parts
    void MechanismFinished();

    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(MechanismTrigger, (CraftingLayoutTrigger))

protected:
    CraftingWindowLayoutUI* GridWindow() const override;
};

// The window of all machines: a cell for each part, with what is there and what is wanted.
class MechanismUI : public CraftingWindowLayoutUI {
public:
    static inline rt::Ref<MechanismUI> Instance;
    rt::Ref<rt::Image> mechanismIcon;
    rt::Ref<rt::Text> mechanismTitle, missingParts;
    rt::Ref<rt::Button> blueprintCraftButton;
    rt::Colour itemsAvailableColor{1, 1, 1}, itemsNotAvailableColor{1, 0, 0}; // of the amounts

    void UseWithTrigger(CraftingLayoutTrigger& trigger) override;
    void RepaintLayout() override;
    bool CanCraft() const;
    void OnCraftButtonClicked();
    const std::vector<CurrentBlueprintItems>& currentBlueprintItems() const override { return wanted_; }

    void OnCreate() override;
    DESCRIBE(MechanismUI, (CraftingWindowLayoutUI), mechanismIcon, mechanismTitle, missingParts,
             blueprintCraftButton, itemsAvailableColor, itemsNotAvailableColor, OnCraftButtonClicked)

private:
    std::vector<CurrentBlueprintItems> wanted_;
};

} // namespace game
