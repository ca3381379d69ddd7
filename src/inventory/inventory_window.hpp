#pragma once

#include "core/hook.hpp"
#include "inventory/booster_timers.hpp"
#include "inventory/info_box.hpp"
#include "inventory/item_collection_slot.hpp"
#include "inventory/slot_windows.hpp"

namespace rt {
class Button;
class LocalisedText;
class Panel;
class Slider;
class Text;
class ToggleGroup;
} // namespace rt

namespace game {

class ItemCollectionBase;
struct CraftingBlueprint;

// The bag's window. Its buttons act on the chosen slot. It works also while closed: it runs the player's
// boosters and saves what he has when it closes.
class InventoryWindow : public rt::Component, public BoosterTimers, public SlotWindow {
public:
    static inline rt::Ref<InventoryWindow> Instance;
    // Lets the player choose a place in the base for what this makes. False: he can't build here.
    static inline Hook<bool(const CraftingBlueprint&)> PlaceFurniture;

    rt::Ref<rt::Panel> window;
    rt::Ref<rt::ToggleGroup> group; // the slots of all that the window shows
    rt::Ref<ItemCard> card;         // of the chosen item
    rt::Ref<rt::Text> hint;         // while nothing is chosen
    rt::Ref<rt::Text> note;         // how full the bag is
    rt::Ref<rt::Text> goldText, strengthText;
    rt::Ref<rt::Slider> sliderRadiation; // on the HUD; found by its name when not set
    rt::Ref<rt::Button> chooseButton, buildButton, separateButton, dropButton;
    rt::Ref<rt::LocalisedText> chooseText;
    rt::Ref<rt::Panel> confirmationDialog; // before something is thrown away; without one it goes at once
    rt::Ref<rt::LocalisedText> confirmationText;

    ItemCollectionSlot* SelectedSlot() const;
    void ShowSelected(); // its card, and the buttons that suit it
    void ShowRadiation();

    void ChooseButton(); // use, put on, take off
    void BuildButton();  // furniture: choose its place in the base
    void SeparateButton();
    void SortButton();
    void DropButton();
    void DropConfirmed();
    void GoldButton(); // more gold

    bool isVisible() const override;
    ItemCollectionBase* cells() const override;

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(InventoryWindow, (rt::Component), window, group, card, hint, note, goldText, strengthText,
             chooseButton, buildButton, separateButton, dropButton, chooseText, confirmationDialog,
             confirmationText, ChooseButton, BuildButton, SeparateButton, SortButton, DropButton,
             DropConfirmed, GoldButton)

private:
    void WindowOnShow();
    void WindowOnHide();
    void OnOnAddItem(const ItemList& items) const;
    void ShowNote();

    rt::Ref<ItemCollectionBase> bag_;
    ItemPtr toDrop_;
    bool dirty_ = false; // what is shown changed
};

} // namespace game
