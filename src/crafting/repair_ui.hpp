#pragma once

#include "inventory/ui_window.hpp"

namespace rt {
class Button;
class LocalisedText;
} // namespace rt

namespace game {

class IInteractable;
struct CraftingBlueprint;

// What it takes to repair something broken, and the button that does it.
class RepairUI : public rt::Component {
public:
    static inline rt::Ref<RepairUI> Instance;
    rt::Ref<rt::Panel> window;
    rt::Ref<rt::LocalisedText> title, promise; // what is broken, if it has a name; what its repair brings
    rt::Ref<rt::LocalisedText> command;        // on the button
    rt::Ref<rt::Object> needs, needItem;
    rt::Ref<rt::Button> repairButton;

    // By the recipe with that _ID; without one nothing can be repaired.
    void Show(IInteractable& broken, int blueprintID);
    bool CanRepair() const;
    void Repair();

    void OnCreate() override;
    void OnLateUpdate() override;
    DESCRIBE(RepairUI, (rt::Component), window, title, promise, command, needs, needItem, repairButton,
             Repair)

private:
    rt::Ref<IInteractable> interactable_;
    const CraftingBlueprint* currentBlueprint_ = nullptr;
};

} // namespace game
