/*
 * Runs the bag window: it shows the selected item with the buttons that fit it and carries out
 * what they ask. OnStart finds the bag by name and subscribes to collections, stats and the panel.
 * A repaint of a collection only sets dirty_; OnUpdate turns that into ShowSelected while the
 * window is open, and opening it calls ShowSelected too. Using, building, splitting and dropping
 * find their item through SelectedSlot. Dropping takes two steps, DropButton and DropConfirmed,
 * with toDrop_ kept between them.
 */
#include "inventory/inventory_window.hpp"

#include "core/event_manager.hpp"
#include "core/game.hpp"
#include "core/game_scenes.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_state.hpp"
#include "core/saving.hpp"
#include "inventory/consumable_inventory_item.hpp"
#include "inventory/loot_generator.hpp"
#include "items/character_ui.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/player.hpp"
#include "items/stat_bridge.hpp"
#include "items/stat_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/graphics.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(InventoryWindow)

namespace {

// The order decides: a worn thing can be taken off whatever its kind, and a parcel is opened even
// if its kind is Consumable. What remains is told apart by equipment type, where a missing type
// counts as something to put on.
const char* UseTerm(const InventoryItemBase& item) {
    const bool worn = dynamic_cast<const CharacterUI*>(item.itemCollection.Get());
    if (worn)
        return "Bag/TakeOff";
    if (ParcelOf(item.definition))
        return "Bag/Open";
    if (item.definition.kind == ItemKind::Consumable || item.IsRepairKit())
        return "Bag/Use";
    return item.definition.equipmentType && item.definition.equipmentType->name == "Weapon" ? "Bag/TakeInHand"
                                                                                            : "Bag/PutOn";
}

// A button that the layout does not have is passed over.
void Show(const Ref<Button>& button, bool shown) {
    if (button)
        button->object->SetActive(shown);
}

} // namespace

ItemCollectionBase* InventoryWindow::cells() const {
    return bag_.Get();
}

bool InventoryWindow::isVisible() const {
    return window && window->shown;
}

void InventoryWindow::OnCreate() {
    if (Instance)
        return;
    Instance = this;
    SlotWindows::character = this;
}

namespace {

// The pictures of all items are one large file: opening the bag must not wait for it.
void PreparePictures(const Object& window) {
    auto* graphics = World::Current().FindSystem<Graphics>();
    if (!graphics)
        return;
    if (const Sprite* items = ItemManager::database()[ItemName::Money_Gold].icon.Get())
        graphics->Prepare(*items);
    for (const Image* image : window.GetAllInChildren<Image>(true))
        if (const Sprite* sprite = image->sprite.Get())
            graphics->Prepare(*sprite);
}

} // namespace

namespace {

// The bag lies over his bars, and the map has none for food and water.
void TellHowHeIsFed(const InventoryItemBase& item) {
    std::string fares;
    // Lists only stats that the item defines and the player has, so food that defines just Hunger
    // tells of hunger alone.
    for (const char* name : {StatNames::Hunger, StatNames::Water, StatNames::HP})
        if (const Stat* stat = item.definition.FindStat(name) ? PlayersStat(name) : nullptr)
            fares += (fares.empty() ? "" : ", ") + stat->definition.nameLocalize() + " " +
                     FormatNumber(stat->currentValue(), "0");
    static InventoryNoticeMessage notice("{0}", "{1}");
    if (!fares.empty())
        notice.Show({item.nameLocalize(), fares});
}

} // namespace

void InventoryWindow::OnStart() {
    PreparePictures(*object);
    ConsumableInventoryItem::Consumed.Add(*this, [this](const InventoryItemBase& item) {
        if (isVisible())
            TellHowHeIsFed(item);
    });
    bag_ = ItemCollectionBase::FindByName("Inventory");
    ShowRadiation();
    if (PlayerState::Instance)
        PlayerState::Instance->StatSaved.Add(*this, [this](PlayerStat stat, float, bool) {
            if (stat == PlayerStat::Radiation)
                ShowRadiation();
        });
    ConnectBoosters(*this);
    EventManager::TriggerEvent(Events::ChangeCountBlueprintsNotLearning);

    if (window) {
        window->shownEvent.Add(*this, [this] { WindowOnShow(); });
        window->hiddenEvent.Add(*this, [this] { WindowOnHide(); });
    }
    for (ItemCollectionBase* loot : InventoryManager::GetLootToCollections())
        loot->OnAddedItem.Add(*this, [this](const auto& items, std::uint32_t, bool) { OnOnAddItem(items); });
    for (const char* name : {"Inventory", "Character", "Skillbar"})
        if (ItemCollectionBase* shown = ItemCollectionBase::FindByName(name))
            shown->OnRepaint.Add(*this, [this](std::uint32_t) { dirty_ = true; });
}

void InventoryWindow::OnUpdate() {
    // Timers go on while the window is closed.
    TinctureTimers(Time().delta);
    // Visibility is tested first, so a closed window leaves the flag set. Several repaints within
    // a frame cost one redraw.
    if (isVisible() && std::exchange(dirty_, false))
        ShowSelected();
}

// --- showing

void InventoryWindow::ShowRadiation() {
    // Searched for only while no slider is known, so a call after a change of scene can find one
    // that was not there before.
    const Object* found = sliderRadiation ? nullptr : FindObject("SliderRadiation");
    if (found)
        sliderRadiation = found->Get<Slider>();
    const Stat* stat = PlayersStat(StatNames::Radiation);
    if (!sliderRadiation || !stat)
        return;
    // The slider takes a share of the maximum: 30 of 120 gives 0.25.
    sliderRadiation->Set(stat->currentValue() / stat->currentMaxValue());
    if (const Text* text = sliderRadiation->object->GetInChildren<Text>(true))
        text->object->SetActive(stat->currentValue() > 0);
}

void InventoryWindow::WindowOnShow() {
    ShowSelected();
}

void InventoryWindow::WindowOnHide() {
    // The question must not stay open without the window it belongs to.
    if (confirmationDialog)
        confirmationDialog->Hide();
    PlayerPrefsExtend::Save();
}

// Null without a group, without a selection, or if the selected toggle has no slot on its object;
// callers have to test for it.
ItemCollectionSlot* InventoryWindow::SelectedSlot() const {
    const Toggle* selected = group ? group->Selected() : nullptr;
    return selected ? selected->object->Get<ItemCollectionSlot>() : nullptr;
}

void InventoryWindow::ShowSelected() {
    const ItemCollectionSlot* slot = SelectedSlot();
    const ItemPtr item = slot ? slot->item() : nullptr;
    const bool furniture = item && item->categoryName() == "Furniture";
    if (card)
        card->Repaint(item);
    if (hint)
        hint->object->SetActive(!item);
    // Furniture is built rather than used, so this button and the build button never show
    // together. A plain item gets it only as a repair kit.
    Show(chooseButton,
         item && !furniture && (item->definition.kind != ItemKind::Plain || item->IsRepairKit()));
    Show(buildButton, furniture);
    Show(separateButton, item && item->currentStackSize > 1);
    Show(dropButton, static_cast<bool>(item));
    if (item && chooseText)
        chooseText->SetTerm(UseTerm(*item));
    ShowNote();
}

void InventoryWindow::ShowNote() {
    if (note && bag_)
        note->SetText(fmt::format("{} / {}", bag_->GetItems().size(), bag_->Size()));
    if (goldText && PlayerState::Instance)
        goldText->SetText(FormatNumber(PlayerState::Instance->gold, "0"));
    std::string strength;
    // The line break goes in front of a further line only, so a stat the player lacks leaves no
    // blank one.
    for (const char* name : {StatNames::Attack, StatNames::Armour})
        if (const Stat* stat = PlayersStat(name))
            strength += fmt::format("{}<color=#9FB0CCFF>{}</color>  {}", strength.empty() ? "" : "\n",
                                    stat->definition.nameLocalize(), FormatNumber(stat->currentValue(), "0"));
    if (strengthText)
        strengthText->SetText(strength);
}

// What the item is good for, while the player searches boxes away from home.
void InventoryWindow::OnOnAddItem(const ItemList& items) const {
    if (!SlotWindows::Visible(SlotWindows::box) || ActiveSceneName() == GameScenes::home)
        return;
    // The key is made from the item's number, as in "Item_Desc2/Item_12"; items without such a
    // text are passed over in silence.
    for (const ItemPtr& item : items)
        if (const auto tip = Locale::Text("Item_Desc2/Item_" + std::to_string(NumberOf(item->ID()))); tip)
            News::Urgent(*tip);
}

// --- buttons

void InventoryWindow::ChooseButton() {
    ItemCollectionSlot* slot = SelectedSlot();
    if (!slot)
        return;
    // Kept to compare: putting a thing on can leave the one worn before in this same slot, and
    // that one should not stay selected.
    const ItemPtr chosen = slot->item();
    slot->ChooseUse();
    if (const ItemPtr worn = slot->item(); // before: a double tap would put it on again
        worn && worn != chosen && worn->definition.kind == ItemKind::Equippable)
        slot->toggle->Set(false);
}

void InventoryWindow::BuildButton() {
    const ItemCollectionSlot* slot = SelectedSlot();
    const ItemPtr item = slot ? slot->item() : nullptr;
    if (!item || item->categoryName() != "Furniture")
        return;
    // PlaceFurniture takes a recipe, not an item, so this looks for a furniture recipe with the
    // item among its results; the first match wins.
    const auto makesIt = [&](const CraftingBlueprint& blueprint) {
        return blueprint.constructionType == CraftingBlueprint::ConstructionTypes::Furniture &&
               std::ranges::any_of(blueprint.resultItems,
                                   [&](const ItemAmountRow& row) { return row.item == item->ID(); });
    };
    const auto& blueprints = InventoryManager::GetBlueprints(BlueprintCategory::Furniture);
    const auto found = std::ranges::find_if(blueprints, makesIt);
    static InventoryNoticeMessage elsewhere("", "Building_Popup/WaitsForHome");
    // Without a recipe the item counts as unusable. A recipe that PlaceFurniture turns down gets
    // the other notice, and the window closes only after a success.
    if (found == blueprints.end())
        InventoryManager::langDatabase().itemCannotBeUsed.Show({item->nameLocalize(), item->description()});
    else if (PlaceFurniture(*found))
        window->Hide();
    else
        elsewhere.Show({item->nameLocalize()});
}

void InventoryWindow::SeparateButton() {
    if (ItemCollectionSlot* slot = SelectedSlot())
        slot->TriggerUnstack();
}

void InventoryWindow::SortButton() {
    if (!bag_)
        return;
    const InventoryPlayer* player = PlayerManager::currentInventory();
    // Quick slots are topped up before the sort, which then orders what is left in the bag. One
    // stack may not be enough, so the inner loop goes on while the bag has that ID; it must stop
    // at a failed fill, or it would find the same stack again without end.
    if (ItemCollectionBase* quick = player ? player->skillbarCollection.Get() : nullptr)
        for (const ItemPtr& kept : quick->GetItems()) // filled up from the bag
            while (const ItemPtr more = bag_->Find(kept->ID()))
                if (!bag_->FillSlot(more->index, *quick, kept->index, kept->maxStackSize))
                    break;
    bag_->SortCollection();
}

void InventoryWindow::DropButton() {
    const ItemCollectionSlot* slot = SelectedSlot();
    // Remembered now, because the selection may change while the question is open. An empty slot
    // clears what was remembered before.
    toDrop_ = slot ? slot->item() : nullptr;
    if (!toDrop_)
        return;
    // With no dialog to ask through, the item is dropped at once.
    if (!confirmationDialog)
        return DropConfirmed();
    if (confirmationText) {
        confirmationText->SetParameter("item", toDrop_->nameLocalize(), false);
        confirmationText->SetParameter("amount", std::to_string(toDrop_->currentStackSize));
    }
    confirmationDialog->Show();
}

void InventoryWindow::DropConfirmed() {
    if (confirmationDialog)
        confirmationDialog->Hide();
    // The exchange forgets the item, so a second confirmation does nothing. One that has left its
    // collection since the question was asked is not dropped either.
    if (const ItemPtr dropped = std::exchange(toDrop_, nullptr); dropped && dropped->itemCollection)
        dropped->Drop();
}

void InventoryWindow::GoldButton() {
    Game::OpeningStore("Bagpack", "coins");
    // This also ends a drag, since DraggedItem releases on the same signal.
    Game::HidingInventoryWindows();
}

} // namespace game
