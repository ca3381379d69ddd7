/*
 * Runs the building window: tabs for the kinds of things to build, the list under the chosen tab,
 * and the placing that a choice begins. OnEnable empties both groups, subscribes and fills the
 * tabs; turning the first one on reaches SelectItem, which fills the list. An entry hands its
 * blueprint to BuildingAssistant, whose current type, blueprint and mode are the state that window
 * and entries share. Messages about furniture and paid materials refresh counts, list and costs.
 * OnDisable takes the listeners off, restores the view of the base and saves.
 */
#include "hud/building/building_wnd.hpp"

#include "building/camera_controller.hpp"
#include "building/placement.hpp"
#include "core/news.hpp"
#include "core/saving.hpp"
#include "core/ui_assistant.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hud/status.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(InventoryTypeToggleController)
REGISTER_COMPONENT(InventoryToggleController)
REGISTER_COMPONENT(BuildingWndController)

namespace {

// Doesn't check Instance, so the window's OnEnable and OnDisable test it before they come here.
BuildingAssistant& Assistant() {
    return *BuildingAssistant::Instance;
}

void DestroyChildren(const Ref<ToggleGroup>& container) {
    // Walks a copy of the list, since destroying a child may change the one it is in.
    if (container)
        for (Object* child : std::vector(container->object->Children()))
            Destroy(child);
}

// Both go together, so that no confirm window stays open for an item that is no longer chosen.
void EndPlacing() {
    Assistant().ResetCurrentBuildingItem();
    UIAssistant::CloseConfirmBuildingWnd();
}

} // namespace

// Both texts get the amount and one of them is shown: with 5 needed and 3 held, notEnough. The
// icon may be missing, the two texts may not.
void AmountTexts::Show(const ItemAmountRow& row) const {
    const bool has = InventoryManager::GetItemCount(row.item) >= row.amount;
    if (icon) {
        icon->object->SetActive(true);
        icon->sprite = ItemManager::database()[row.item].icon;
    }
    enough->SetText(std::to_string(row.amount));
    notEnough->SetText(std::to_string(row.amount));
    enough->object->SetActive(has);
    notEnough->object->SetActive(!has);
}
void AmountTexts::Hide() const {
    if (icon)
        icon->object->SetActive(false);
    enough->object->SetActive(false);
    notEnough->object->SetActive(false);
}

// --- a page's tab

void InventoryTypeToggleController::FillItemInfo(const BuildingInventoryType& type) {
    buildingType = type;
    object->SetName(type._title);
    title_n->SetText(type.title());
    title_hl->SetText(type.title());
    icon_n->sprite = type.icon_n;
    icon_hl->sprite = type.icon_hl;
    // Silent, so that filling a tab doesn't count as choosing it; Check then sets its look by
    // hand, as no signal does it.
    object->Get<Toggle>()->SetSilently(false);
    Check(false);
    UpdateFurnMarkCountInf();
}
void InventoryTypeToggleController::UpdateFurnMarkCountInf() {
    // Only the furniture tab carries a mark. For other kinds the count is 0, which hides it.
    const std::size_t count = buildingType.type == BuildingAssistant::Types::Furniture
                                  ? BuildingAssistant::GetFurnitureBlueprint().size()
                                  : 0;
    markCountText->SetText(std::to_string(count));
    markCount->object->SetActive(count > 0);
}
// Swaps the two sets of icon and title: the _n pair shows while the tab is off, the _hl pair while
// it is on.
void InventoryTypeToggleController::Check(bool on) {
    for (const Graphic* one : {static_cast<Graphic*>(icon_n.Get()), static_cast<Graphic*>(title_n.Get())})
        one->object->SetActive(!on);
    for (const Graphic* one : {static_cast<Graphic*>(icon_hl.Get()), static_cast<Graphic*>(title_hl.Get())})
        one->object->SetActive(on);
}
void InventoryTypeToggleController::OnEnable() {
    Messenger<>::AddListener<&InventoryTypeToggleController::UpdateFurnMarkCountInf>(
        BuildingEvent::UPDATE_FURNITURE_ITEMS, *this);
}
void InventoryTypeToggleController::OnDisable() {
    Messenger<>::RemoveListener<&InventoryTypeToggleController::UpdateFurnMarkCountInf>(
        BuildingEvent::UPDATE_FURNITURE_ITEMS, *this);
}

// --- one thing to build

void InventoryToggleController::FillItemInfo(const CraftingBlueprint& made) {
    // Kept as a pointer and compared by address later, so the blueprint must outlive this entry
    // and be the same object that the assistant holds.
    blueprint = &made;
    resultItemNameText->SetText(made.nameLocalize());
    // A blueprint without a result keeps its own name from above, and the icon that the template
    // has.
    if (!made.resultItems.empty()) {
        const ItemDefinition& item = ItemManager::database()[made.resultItems[0].item];
        object->SetName(made.name());
        resultItemIcon->sprite = item.icon;
        resultItemNameText->SetText(item.nameLocalize());
    }
    FillRequiredItemInfo();
    auto* toggle = object->Get<Toggle>();
    // Turned off before the listener is added, so that filling an entry never begins a placing.
    toggle->SetSilently(false);
    toggle->changed.Add(*this, [this](bool isOn) { SelectItem(isOn); });
}

// The first of what it takes; the hint and the confirm button know of the others.
void InventoryToggleController::FillRequiredItemInfo() {
    // Costs are shown for buildings alone. This reads the assistant's current type, which must
    // therefore be set before the list is filled.
    if (Assistant().currentBuildingType != BuildingAssistant::Types::Building ||
        blueprint->requiredItems.empty())
        required.Hide();
    else
        required.Show(blueprint->requiredItems[0]);
}

void InventoryToggleController::OnRequiredItemInfUpdated(const CraftingBlueprint* paid) {
    FillRequiredItemInfo();
    // Every entry shows its cost anew, but only the one just paid for, if still chosen, may end
    // the placing. If it takes 5 and 8 were held, 3 are left, too few for another.
    if (paid == blueprint && Assistant().currentBlueprint == blueprint &&
        !IsRequiredInventoryEnough(*blueprint))
        EndPlacing();
}

void InventoryToggleController::SelectItem(bool isOn) {
    // Being turned off does nothing here: the placing goes on until another choice or EndPlacing
    // ends it.
    if (!isOn)
        return;
    Assistant().HideSelectedIndicator();
    // Checked before anything is handed to the assistant: a choice that can't be paid for ends a
    // placing under way and shows what is lacking in the hint.
    if (Assistant().currentBuildingType == BuildingAssistant::Types::Building &&
        !IsRequiredInventoryEnough(*blueprint)) {
        EndPlacing();
        Messenger<std::string>::Broadcast(UIEvent::UPDATE_BUILDING_HINT, NotEnoughMaterials(*blueprint),
                                          DONT_REQUIRE_LISTENER);
        return;
    }
    // False when the list was rebuilt and the entry being placed is turned on again; the placing
    // then goes on instead of starting over. Chosen is told either way, with this flag.
    const bool begins = Assistant().currentBlueprint != blueprint ||
                        Assistant().currentBuildingMode != BuildingAssistant::BuildingModes::Create;
    if (begins)
        Assistant().SetCurrentBuildingItem(*blueprint, true, BuildingAssistant::BuildingModes::Create);
    BuildingAssistant::Chosen(*blueprint, begins);
}

void InventoryToggleController::OnEnable() {
    Messenger<const CraftingBlueprint*>::AddListener<&InventoryToggleController::OnRequiredItemInfUpdated>(
        BuildingEvent::UPDATE_REQUIRED_INVENTORY_ITEM, *this);
}
void InventoryToggleController::OnDisable() {
    Messenger<const CraftingBlueprint*>::RemoveListener<&InventoryToggleController::OnRequiredItemInfUpdated>(
        BuildingEvent::UPDATE_REQUIRED_INVENTORY_ITEM, *this);
}

// --- the window

void BuildingWndController::OnEnable() {
    // Nothing is subscribed without the assistant, for all that follows works through it.
    if (!BuildingAssistant::Instance)
        return;
    if (auto* hero = PlayerMainCharacterController::Instance.Get())
        hero->StartBuilding();
    if (closeBtn)
        closeBtn->onClick.listeners.Add(*this, [this] { OnCloseBtnClick(); });
    // SelectItem ignores a tab whose type is already current, so a type left from before would
    // keep the list empty when FillHeaderContent turns that tab on.
    Assistant().currentBuildingType.reset();
    DestroyChildren(inventoryTypeGroup);
    DestroyChildren(inventoryItemsContainer);
    Messenger<>::AddListener<&BuildingWndController::UncheckAllInventoryItemToggle>(
        UIEvent::UNCHECK_ALL_INVENTORY_ITEM_TOGGLE, *this);
    Messenger<std::string>::AddListener<&BuildingWndController::OnUpdateBuildingHint>(
        UIEvent::UPDATE_BUILDING_HINT, *this);
    Messenger<>::AddListener<&BuildingWndController::OnUpdateFurnitureItems>(
        BuildingEvent::UPDATE_FURNITURE_ITEMS, *this);
    PlayerMainCharacterController::Harmed.Add(*this, [this] { HeroHarmed(); });
    News::Urgent.Add(*this, [this](const std::string& urgent) { Tell(urgent); });
    FillHeaderContent();
    // These three calls are undone one by one in OnDisable; a change to one side needs its match
    // on the other.
    Assistant().AllBuildsSetBuildingControllerEnable(true);
    Assistant().ChangeInventoryTriggerForAllBuilding(false);
    Assistant().HideMainNavFloor();
}

void BuildingWndController::OnDisable() {
    if (closeBtn)
        closeBtn->onClick.listeners.RemoveAll(*this);
    Messenger<>::RemoveListener<&BuildingWndController::UncheckAllInventoryItemToggle>(
        UIEvent::UNCHECK_ALL_INVENTORY_ITEM_TOGGLE, *this);
    Messenger<std::string>::RemoveListener<&BuildingWndController::OnUpdateBuildingHint>(
        UIEvent::UPDATE_BUILDING_HINT, *this);
    Messenger<>::RemoveListener<&BuildingWndController::OnUpdateFurnitureItems>(
        BuildingEvent::UPDATE_FURNITURE_ITEMS, *this);
    PlayerMainCharacterController::Harmed.RemoveAll(*this);
    News::Urgent.RemoveAll(*this);
    // Done even without the assistant, so that the hero doesn't stay in building; only what the
    // assistant itself must restore is skipped below.
    if (auto* hero = PlayerMainCharacterController::Instance.Get())
        hero->EndBuilding();
    DestroyChildren(inventoryTypeGroup);
    DestroyChildren(inventoryItemsContainer);
    if (!BuildingAssistant::Instance)
        return;
    Assistant().currentBuildingType.reset();
    Assistant().AllBuildsSetBuildingControllerEnable(false);
    Assistant().ChangeInventoryTriggerForAllBuilding(true);
    Assistant().HideRoofs();
    Assistant().ShowMainNavFloor();
    Assistant().SetNavmeshWalkableLayer();
    Assistant().SetRangeHandlerLayer(kLayerNoTaps);
    // Saved once the assistant has put things back, and before those who listen to Finished are
    // told.
    PlayerPrefsExtend::Save();
    BuildingAssistant::Finished();
    if (Status::Instance)
        Status::Instance->CheckEnergyBuff();
}

void BuildingWndController::FillHeaderContent() {
    const Object* source = LoadTemplate(inventoryTypePrefab);
    Toggle* first = nullptr;
    for (const BuildingInventoryType& type : Assistant().buildingInventoryTypes) {
        auto& tab = *Instantiate(*source, inventoryTypeGroup->object).Get<InventoryTypeToggleController>();
        auto* toggle = tab.object->Get<Toggle>();
        toggle->group = inventoryTypeGroup;
        tab.FillItemInfo(type);
        // Holds a copy of the type, but the tab by reference: tab and toggle sit on the same
        // object, so they go together.
        toggle->changed.Add(*this, [this, type, &tab](bool value) { SelectItem(value, type, tab); });
        const auto wanted = Assistant().autoBuildingType;
        // The first tab, or the first of the type that autoBuildingType asks for. If no tab has
        // that type, none is turned on and the list stays empty.
        if (!first && (!wanted || *wanted == type.type))
            first = toggle;
    }
    // Waits until the loop is done, so that the whole group is there when one tab is turned on.
    if (first)
        first->Set(true);
}

void BuildingWndController::SelectItem(bool value, const BuildingInventoryType& type,
                                       InventoryTypeToggleController& tab) {
    if (!value) {
        tab.Check(false);
        // The old tab must report off before the new one reports on, or this would empty the list
        // that was just filled.
        DestroyChildren(inventoryItemsContainer);
        return;
    }
    // Filling adds to what is there, so a second signal from the current tab would list everything
    // twice.
    if (Assistant().currentBuildingType == type.type)
        return;
    tab.Check(true);
    // Set before the list is filled, because each entry decides by it whether to show a cost.
    Assistant().currentBuildingType = type.type;
    EndPlacing();
    FillInventoryItemsContainer(type.type);
    Assistant().HideSelectedIndicator();
    Assistant().HideSomeBuildings();
}

void BuildingWndController::FillInventoryItemsContainer(BuildingAssistant::Types type) {
    const bool furniture = type == BuildingAssistant::Types::Furniture;
    const auto blueprints =
        furniture ? BuildingAssistant::GetFurnitureBlueprint() : InventoryManager::GetBuildingBlueprints(1);
    if (inventoryInfoText)
        inventoryInfoText->object->SetActive(furniture && blueprints.empty());
    const Object* source = LoadTemplate(inventoryItemPrefab);
    // Starts as true for buildings, so that none of them is turned on by itself. With furniture
    // the piece being placed is looked for and turned on again, after a rebuild of the list.
    bool chosen = !furniture;
    for (const CraftingBlueprint* blueprint : blueprints) {
        auto& choice =
            *Instantiate(*source, inventoryItemsContainer->object).Get<InventoryToggleController>();
        auto* toggle = choice.object->Get<Toggle>();
        toggle->group = inventoryItemsContainer;
        choice.FillItemInfo(*blueprint);
        if (!chosen && blueprint == Assistant().currentBlueprint) {
            chosen = true;
            // Comes after FillItemInfo, which adds the listener that this is meant to reach.
            toggle->Set(true);
        }
    }
}

void BuildingWndController::UncheckAllInventoryItemToggle() {
    // Allowed for this moment only: otherwise the group may insist that one toggle stays on. Each
    // one turned off reaches SelectItem with false, which returns at once, so the assistant's
    // choice is untouched.
    inventoryItemsContainer->mayHaveNone = true;
    for (Toggle* toggle : inventoryItemsContainer->object->GetAllInChildren<Toggle>(true))
        toggle->Set(false);
    inventoryItemsContainer->mayHaveNone = false;
}

void BuildingWndController::OnUpdateBuildingHint(std::string hint) {
    if (hintText)
        hintText->SetText(std::move(hint));
}

void BuildingWndController::OnUpdateFurnitureItems() {
    if (Assistant().currentBuildingType != BuildingAssistant::Types::Furniture)
        return;
    DestroyChildren(inventoryItemsContainer);
    FillInventoryItemsContainer(BuildingAssistant::Types::Furniture);
    // After the last chair of a kind is placed its blueprint is no longer in the inventory and the
    // placing ends; with another one left it goes on.
    if (Assistant().currentBlueprint &&
        !BuildingAssistant::IsFurnitureInInventory(Assistant().currentBlueprint))
        EndPlacing();
}

void BuildingWndController::Tell(const std::string& urgent) {
    news->SetText(urgent);
    news->object->GetInParents<Animator>()->SetTrigger("show");
    constexpr float seconds = 9.6f;                          // that the panel is shown
    // The callback has its own copy of the words, since the string behind the reference may be
    // gone after 9.6 seconds.
    CallLater([urgent] { News::Settled(urgent); }, seconds); // else the HUD would tell it late once more
}

void BuildingWndController::HeroHarmed() {
    // Building mode ends before the news goes out: once OnDisable has run, Tell no longer listens,
    // and the words are left to the other listeners of News::Urgent.
    Assistant().HideBuildingMode();
    News::Urgent(Locale::TextOr("Bag/Danger", "You are being hurt!"));
}

void BuildingWndController::OnCloseBtnClick() {
    // Leaves the closing to the assistant, by the same call as when the hero is harmed.
    Assistant().HideBuildingMode();
}

} // namespace game
