// The window itself, and what it does for the player.
#include "devtools/debug_wnd_controller.hpp"

#include "building/building_assistant.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "core/ui_assistant.hpp"
#include "devtools/deb_item.hpp"
#include "devtools/game_reset.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/locale.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(DebugWndController)

namespace {

// Ties a button of the window to what it does. The button is a pointer to a member, so one
// constant table serves any window, and the lambdas capture nothing, which lets them be plain
// function pointers.
struct Handler {
    Ref<Button> DebugWndController::*button;
    void (*press)(DebugWndController&);
};
using Wnd = DebugWndController;
// A button named here is connected in OnEnable and released in OnDisable, so a new one needs just
// a row. The rows for closing and for resetting the game are also told apart by their member
// pointer in OnEnable.
constexpr Handler kHandlers[] = {
    {&Wnd::closeBtn, [](Wnd& wnd) { UIAssistant::CloseWnd(wnd.object); }},
    {&Wnd::resetGameBtn, [](Wnd&) { ResetGame(); }},
    {&Wnd::resetBuildingsBtn, [](Wnd& wnd) { wnd.ResetBuildings(); }},
    {&Wnd::calculateRoomBranches, [](Wnd& wnd) { wnd.CalculateRoomBranches(); }},
    {&Wnd::calculateRooms, [](Wnd& wnd) { wnd.CalculateRooms(); }},
    {&Wnd::showRoofs, [](Wnd& wnd) { wnd.ShowRoofs(); }},
    {&Wnd::hideRoofs, [](Wnd& wnd) { wnd.HideRoofs(); }},
    {&Wnd::roomBtn, [](Wnd& wnd) { wnd.RoomTest(); }},
    {&Wnd::increaseLevelBtn, [](Wnd& wnd) { wnd.IncreaseLavel(); }},
    {&Wnd::someTestBtn, [](Wnd& wnd) { wnd.SomeTest(); }},
    {&Wnd::loadTsaBtn, [](Wnd& wnd) { wnd.LoadSA(); }},
    {&Wnd::addTsaBtn, [](Wnd& wnd) { wnd.AddSA(); }},
    {&Wnd::zombieWaveBtn, [](Wnd& wnd) { wnd.ZombiePassed(); }},
    {&Wnd::runZombieWave, [](Wnd& wnd) { wnd.RunZombieWave(); }},
    {&Wnd::runRaiderAttackBtn, [](Wnd& wnd) { wnd.RunRaiderAttack(); }},
    {&Wnd::dbTestShow, [](Wnd& wnd) { wnd.ShowStatistics(); }},
    {&Wnd::checkRaiderAttackBtn, [](Wnd& wnd) { wnd.CheckRaiderAttack(); }},
    {&Wnd::sendDataToGoogleBtn, [](Wnd& wnd) { wnd.SendCollectionToGoogle(); }},
    {&Wnd::loadDataToCollectionBtn, [](Wnd& wnd) { wnd.LoadDataToCollection(); }}};

} // namespace

void DebugWndController::OnEnable() {
    // A first press on reset does not outlast the window: after reopening it must be confirmed
    // anew.
    asked_ = false;
    for (const Handler& handler : kHandlers)
        if (const Ref<Button>& button = this->*handler.button)
            button->onClick.listeners.Add(*this, [this, handler] {
                const bool resets = handler.button == &Wnd::resetGameBtn;
                // The first press on reset finds asked_ false, sets it and asks for another. The
                // second finds it true and goes through. A press on another button sets it back to
                // false, so the two must follow each other directly.
                if (!std::exchange(asked_, resets) && resets)
                    return DebugLogError(Locale::TextOr("Developer/ResetGameSure", "Press it once more"));
                // Shown before the handler runs, so that a message of the handler's own replaces
                // the label and is not overwritten by it.
                DebugLog(handler.button == &Wnd::closeBtn // it was heard
                             ? ""
                             : (this->*handler.button)->object->GetInChildren<Text>(true)->text);
                handler.press(*this);
            });
    // Away from a base the label keeps the text it has.
    if (BuildingAssistant::Instance)
        roomBtn->object->GetInChildren<Text>(true)->SetText(BuildingAssistant::IsRoofOn.Get() ? "Roof:True"
                                                                                              : "Roof:False");
    FillItems();
    FillFurniture();
    // Rooms found earlier are not kept: the list stays empty until a search for rooms is asked
    // for.
    Empty(*roomsContainer);
}

// The counterpart of OnEnable. Without it, each reopening would add one more listener, and a press
// would act several times.
void DebugWndController::OnDisable() {
    for (const Handler& handler : kHandlers)
        if (const Ref<Button>& button = this->*handler.button)
            button->onClick.listeners.RemoveAll(*this);
}

void DebugWndController::Show(const std::string& text, Colour colour) {
    someDebugText->colour = colour;
    someDebugText->SetText(text);
}
void DebugWndController::DebugLog(const std::string& text) {
    Show(text, Colour(0.48f, 0.87f, 0.55f));
}
void DebugWndController::DebugLogError(const std::string& text) {
    Show(text, Colour(1, 0.45f, 0.38f));
}

// --- lists

void DebugWndController::Empty(Object& container) {
    // Goes over a copy of the children, because destroying a row changes the container's own list
    // during the loop.
    for (Object* row : std::vector(container.Children()))
        DestroyNow(row);
}

// The name becomes both the object's name and its label. The source must have a Button on itself
// and a Text below it, as both are used without a check. The caller adds the listener to the
// button returned.
Button& DebugWndController::AddButton(const Object& source, const std::string& name, Object& container) {
    Object& row = Instantiate(source, &container);
    row.SetName(name);
    row.GetInChildren<Text>(true)->SetText(name);
    return *row.Get<Button>();
}

void DebugWndController::FillItems() {
    Empty(*invemtoryItemsContainer);
    // GrantList hands out a view of constant entries, so they are copied before sorting by their
    // names in the database.
    std::vector<DebItem> given(GrantList().begin(), GrantList().end());
    const auto nameOf = [](const DebItem& one) { return ItemManager::database()[one.itemName].name; };
    std::ranges::sort(given, {}, nameOf);
    // The entry is captured by value, since the sorted copy ends with this method and the buttons
    // live on.
    for (const DebItem& one : given)
        AddButton(*itemBtn, nameOf(one), *invemtoryItemsContainer).onClick.listeners.Add(*this, [this, one] {
            Give(one);
        });
}

void DebugWndController::FillFurniture() {
    Empty(*furnitureItemsContainer);
    for (const CraftingBlueprint& blueprint : InventoryManager::GetFurnitureBlueprints()) {
        // The first result is read below, so a blueprint without any must be skipped here.
        if (blueprint.resultItems.empty())
            continue;
        const DebItem made{blueprint.resultItems[0].item, 1};
        AddButton(*furnitureBtn, ItemManager::database()[made.itemName].name, *furnitureItemsContainer)
            .onClick.listeners.Add(*this, [this, made] { Give(made); });
    }
}

// Adds one piece at a time and stops at the first refused. Of 5 pieces with room for 3, the window
// tells of 3 and that the bag is full; those 3 stay in the bag.
void DebugWndController::Give(const DebItem& what) {
    int given = 0;
    while (given < what.itemCount && InventoryManager::AddItem(what.itemName))
        ++given;
    const std::string result = fmt::format("{} x {}", ItemManager::database()[what.itemName].name, given);
    given == what.itemCount
        ? DebugLog(result)
        : DebugLogError(result + ": " + Locale::TextOr("Developer/BagIsFull", "the bag is full"));
}

void DebugWndController::ShowPocketInformation() {
    std::string all;
    // Goes through the slots, not the kinds: an item in two stacks appears twice. The window shows
    // the size of each stack, while the log gets the item's count from the InventoryManager.
    for (const ItemCollectionBase* bag : InventoryManager::GetLootToCollections())
        for (std::uint32_t slot = 0; slot < bag->Size(); ++slot)
            if (const ItemPtr& item = (*bag)[slot]) {
                Log::Info("{}", item->name());
                Log::Info("{}", InventoryManager::GetItemCount(item->ID()));
                all += fmt::format("{} x {}   ", item->name(), item->currentStackSize);
            }
    DebugLog(all);
}

void DebugWndController::WriteOffBoxFromPocket() {
    // The removal itself tells whether there was a box, so no separate check comes before it.
    if (!InventoryManager::RemoveItem(ItemName::Furniture_Box, 1)) {
        DebugLogError(Locale::TextOr("Developer/NoBox", "There is no box in the bag"));
        return;
    }
    Log::Info("WriteOff Box in pocket");
    DebugLog("WriteOff Box in pocket");
}

// --- the player

void DebugWndController::IncreaseLavel() {
    if (PlayerState* state = PlayerState::Instance.Get()) {
        // One level at a press, from 4 to 5. The message reads LVL after saving, so it shows what
        // the state now holds and not what was asked for.
        state->SaveLVL(static_cast<float>(state->LVL + 1), true);
        DebugLog(fmt::format("{}: {}", Locale::TextOr("Developer/Level", ""), state->LVL));
    }
}

} // namespace game
