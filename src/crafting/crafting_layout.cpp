/*
 * Runs the batches of a station: finds the blueprint that fits the materials, counts its time
 * down, then takes the materials and puts the results in. A repaint of either collection sets
 * changed_; the next OnUpdate passes it to SetBlueprint, which begins a batch, lets it go on or
 * stops it. None of this happens before OnTriggerUsed has set awake_ and has made up for the time
 * since the stored start. That date has to follow isCrafting_, because the catching up and the
 * effect for passers-by are both worked out from it.
 */
#include "crafting/crafting_layout.hpp"

#include "core/event_manager.hpp"
#include "core/game.hpp"
#include "core/game_dates.hpp"
#include "core/kellbrook_logger.hpp"
#include "core/player_state.hpp"
#include "core/saving.hpp"
#include "crafting/craft_object.hpp"
#include "crafting/crafting_effect.hpp"
#include "crafting/crafting_window_layout.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/grid_recipes.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/putting_allowed.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(CraftingLayout)

CraftingWindowLayoutUI* CraftingLayout::GridWindow() const {
    return CraftingWindowLayout::Instance.Get();
}

void CraftingLayout::OnCreate() {
    CraftingLayoutTrigger::OnCreate();
    for (ItemCollectionBase* own : {&Materials(), &Results()})
        own->OnRepaint.Add(*this, [this](std::uint32_t) { changed_ = true; });
}

void CraftingLayout::OnEnable() {
    EventManager::StartListening<&CraftingLayout::StartCraftingEffect>(Events::ChangeNameCraftingLayout,
                                                                       *this);
}

void CraftingLayout::OnDisable() {
    CraftingLayoutTrigger::OnDisable();
    EventManager::StopListening<&CraftingLayout::StartCraftingEffect>(Events::ChangeNameCraftingLayout,
                                                                      *this);
}

void CraftingLayout::OnStart() {
    CraftingLayoutTrigger::OnStart();
    effect_ = object->Get<CraftingEffect>();
    const int now = GameDates::CurrentDate(), since = StoredStart();
    // The base has to run first, since it may load the object whose saver holds the start. A start
    // later than now would count as negative time, so the batch begins anew from now.
    if (since && SecondsFrom(since, now) < 0) // the clock ran ahead then
        StoreStart(now);
    StartCraftingEffect();
}

void CraftingLayout::StartCraftingEffect() {
    if (effect_)
        effect_->StartShowingEffect(uniqueName());
}

// Time in the background counts like any other time away.
void CraftingLayout::OnPause(bool paused) {
    if (paused)
        return;
    // Stop leaves the stored start alone, and CatchUp needs it. With awake_ false, OnTriggerUsed
    // works the missed time out again; a station that is not in use waits for its next opening.
    Stop();
    currentBlueprint_ = nullptr;
    awake_ = false;
    if (InUse())
        OnTriggerUsed(*PlayerManager::currentPlayer());
}

void CraftingLayout::OnTriggerUsed(Player& player) {
    if (!std::exchange(awake_, true)) {
        // This must be set before SetBlueprint looks: were it still null, a recognised blueprint
        // would count as a change, and the start that CatchUp has just stored would be lost.
        currentBlueprint_ = GetBlueprintFromCurrentLayout(Materials(), Category());
        if (const int since = StoredStart(); since && currentBlueprint_)
            CatchUp(since);
        SetBlueprint();
    }
    CraftingLayoutTrigger::OnTriggerUsed(player);
}

void CraftingLayout::OnUpdate() {
    if (!awake_)
        return;
    // However many repaints come in one frame, the grid is looked at once.
    if (std::exchange(changed_, false))
        SetBlueprint();
    if (!isCrafting_ || (counter_ -= Time().delta) > 0)
        return;
    Craft();
    // SetBlueprint begins a batch only where none runs, so the finished one has to be stopped
    // first. The next gets its full time: what counter_ went below 0 is dropped.
    Stop();
    StoreStart(0);
    SetBlueprint();
}

// --- batches

int CraftingLayout::StoredStart() const {
    // Without a saver the answer is 0, which means that nothing runs, so such a station has no
    // time to catch up.
    const auto* saver = object->Get<ObjectSaverLoader>();
    return saver ? saver->LoadCraftingProgress() : 0;
}

void CraftingLayout::StoreStart(int seconds) {
    if (auto* saver = object->Get<ObjectSaverLoader>(); saver && saver->LoadCraftingProgress() != seconds)
        saver->SaveCraftingProgress(seconds);
}

void CraftingLayout::SetBlueprint() {
    const CraftingBlueprint* recognised = GetBlueprintFromCurrentLayout(Materials(), Category());
    // Adding more of the same materials keeps the blueprint and with it the running time. Another
    // blueprint, or none, drops the batch, and lastLayout_ goes too because it belongs to the old
    // one.
    if (recognised != currentBlueprint_) {
        Stop();
        StoreStart(0);
        lastLayout_ = nullptr;
        currentBlueprint_ = recognised;
    }
    // Room for the results counts here as well as materials, so a full result row stops the
    // station and taking things out lets it begin again.
    if (!CanCraft()) {
        Stop();
        StoreStart(0);
    } else if (!isCrafting_) {
        Begin(currentBlueprint_->craftingTimeDuration);
        StoreStart(GameDates::CurrentDate());
    }
    ShowState();
}

void CraftingLayout::Begin(float seconds) {
    isCrafting_ = true;
    // The full time is kept even when fewer seconds are left, so that the progress shown after
    // catching up starts part of the way along.
    timeDuration_ = currentBlueprint_->craftingTimeDuration;
    counter_ = seconds;
}

void CraftingLayout::Stop() {
    isCrafting_ = false;
    timeDuration_ = counter_ = 0;
}

bool CraftingLayout::HasRoomFor(const CraftingBlueprint& blueprint) const {
    // The result row is closed to putting. The guard has a name so that it lives until the check
    // is done.
    const PuttingAllowed allowed(Results());
    return Results().CanAddItems(blueprint.resultItems);
}

bool CraftingLayout::CanCraft() const {
    return currentBlueprint_ && SuppliedLayout(Materials(), *currentBlueprint_) &&
           HasRoomFor(*currentBlueprint_);
}

bool CraftingLayout::Craft() {
    // Everything is checked before the first cell is touched, which is what makes a batch whole or
    // nothing.
    if (!CanCraft())
        return false;
    const CraftingBlueprint& made = *currentBlueprint_;
    // The layout must be found before the materials go, as afterwards they may no longer supply
    // it.
    lastLayout_ = SuppliedLayout(Materials(), made);
    for (const NeededCell& needed : NeededCells(*lastLayout_))
        Materials().TakeFrom(needed.cell, needed.amount);
    Give(made.resultItems);
    for (const ItemAmountRow& row : made.resultItems) {
        KellbrookLogger::LogVerbose("Craft in plant item {} {}",
                                    ItemManager::database()[row.item].nameLocalize(), row.amount);
        OnItemCrafted({Category(), made, row.item, row.amount, false});
    }
    return true;
}

void CraftingLayout::Give(std::vector<ItemAmountRow> rows) {
    const PuttingAllowed allowed(Results());
    Results().AddItems(RowsToItems(rows, true));
}

// What went on since then. It ends soon: every batch takes materials or fills the results.
void CraftingLayout::CatchUp(int since) {
    const int now = GameDates::CurrentDate();
    // At least a second a batch, so that left shrinks with every round. With batches of 60 s and
    // 150 s gone by, two are made and 30 s remain: Begin gets 30 and the stored start becomes now
    // - 30. If the materials end after the first batch, 90 s remain, nothing can be crafted and
    // the start becomes 0.
    const double batch = std::max(1.f, currentBlueprint_->craftingTimeDuration);
    double left = SecondsFrom(since, now); // below 0: the clock was set back
    while (left >= batch && Craft())
        left -= batch;
    if (left < 0)
        left = 0;
    if (!CanCraft() || left >= batch)
        return StoreStart(0);
    Begin(static_cast<float>(batch - left));
    StoreStart(now - static_cast<int>(left));
}

// Works out what CatchUp would make without changing anything.
CraftingLayout::Output CraftingLayout::MakesUnseen() const {
    if (const auto* bench = object->Get<CraftObject>(); bench && bench->IsBroken())
        return {};
    const CraftingBlueprint* made = GetBlueprintFromCurrentLayout(Materials(), Category());
    if (!made || !SuppliedLayout(Materials(), *made))
        return {};
    const ItemName item = made->resultItems.front().item;
    // A supplied layout means that the grid is not empty, so there is a state to read. Ripe
    // includes what lies in the results already, hence the subtraction below.
    const auto state = CraftingEffectState::Of(Materials(), Results(), made, nullptr, StoredStart());
    const int now = GameDates::CurrentDate();
    Output output{item, state->Ripe(now) - Results().GetItemCount(item), state->Growing(now), {}};
    for (const CraftingEffectState::Item& taken : state->itemsForCraft)
        output.takes[static_cast<ItemName>(taken.id)] += taken.countForOne * state->Possible();
    return output;
}

// --- gold

int CraftingLayout::CostSpeedUp(float timeDuration, float counter) {
    // Up to 420 s a batch costs 2 gold for each minute left, rounded up: 90 s make 3. A longer one
    // costs 14 down to its last second, and more above 480 s left: 1500 s make 14 + 3 = 17, and
    // beyond 3000 s it stays at 20.
    if (timeDuration <= 420)
        return static_cast<int>(std::ceil(2 * counter / 60));
    if (counter <= 480)
        return 14;
    return std::min(20, 14 + static_cast<int>(std::ceil(counter / 600)));
}

void CraftingLayout::SpeedUpButton() {
    if (!isCrafting_ || !PlayerState::Instance)
        return;
    // The price has to be read before Stop, which sets the counter to 0. It is paid after Craft
    // has succeeded, so a batch that can't be made costs nothing.
    const auto cost = static_cast<float>(CountCostSpeedUp());
    if (PlayerState::Instance->gold < cost) {
        Game::LackingGold("Speed up crafting", static_cast<int>(cost));
        UnUse();
        return;
    }
    if (!Craft())
        return;
    Stop();
    StoreStart(0);
    SetBlueprint();
    PlayerState::Instance->Pay(cost);
    PlayerPrefsExtend::Save(); // the gold and what it bought together
}

void CraftingLayout::Repaired(int blueprintID) {
    if (craftingCategory != BlueprintCategory::OilRig || Category().blueprints.empty())
        return;
    // A copy, so that the recipe in the database keeps its own amounts. Other IDs than these three
    // give what the recipe gives.
    std::vector<ItemAmountRow> rows = Category().blueprints.front().resultItems;
    const std::uint32_t most = blueprintID == 273 ? 4 : blueprintID == 272 ? 3 : blueprintID == 237 ? 2 : 0;
    for (ItemAmountRow& row : rows)
        row.amount = most ? most : row.amount;
    if (!Results()[0] && HasRoomFor(Category().blueprints.front()))
        Give(std::move(rows));
}

// --- what it shows to those who only walk by

void CraftingLayout::ShowState() {
    if (!effect_)
        return;
    // A station with a full result row is shown without its blueprint, that is as one where things
    // lie ready and not as one at work.
    const bool waits = currentBlueprint_ && !HasRoomFor(*currentBlueprint_); // until results are taken out
    effect_->SetState(CraftingEffectState::Of(Materials(), Results(), waits ? nullptr : currentBlueprint_,
                                              lastLayout_, StoredStart()));
}

} // namespace game
