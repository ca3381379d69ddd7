/*
 * Shows a station's grid, recipes and progress in the one window that stations share, and sells
 * the rest of a running batch for gold. UseWithTrigger fills in what depends on the station; after
 * that OnLateUpdate refreshes message, bar and price in each frame while the window is visible.
 * The window keeps no progress of its own but reads it from the station, which does the crafting
 * and the paying.
 */
#include "crafting/crafting_window_layout.hpp"

#include "core/player_state.hpp"
#include "core/saving.hpp"
#include "crafting/recipe_item.hpp"
#include "inventory/gold_question.hpp"
#include "items/grid_recipes.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/locale.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(CraftingWindowLayout)

std::string TimerText(float seconds) {
    // Parts of a second are cut off. 3725 s give 1 h 02 m 05 s: 3725 % 3600 = 125, which holds 2
    // whole minutes, and 5 s are over. Leading parts that are 0 are left out.
    const auto all = static_cast<int>(seconds);
    const int hours = all / 3600, minutes = all % 3600 / 60, rest = all % 60;
    const std::string h = Locale::TextOr("Death_Popup/Hour_Char", "h"),
                      m = Locale::TextOr("Death_Popup/Minute_Char", "m"),
                      s = Locale::TextOr("Death_Popup/Second_Char", "s");
    if (hours)
        return fmt::format("{} {} {:02} {} {:02} {}", hours, h, minutes, m, rest, s);
    return minutes ? fmt::format("{} {} {:02} {}", minutes, m, rest, s) : fmt::format("{} {}", rest, s);
}

// Also true for an empty grid, so Message deals with that case first.
static bool OnlyFuel(const ItemCollectionBase& grid, const CraftingCategory& category) {
    return std::ranges::all_of(grid.GetItems(),
                               [&](const ItemPtr& item) { return IsFuelCell(category, item->index); });
}

void CraftingWindowLayout::OnCreate() {
    // The first window made stays the shared one.
    if (!Instance)
        Instance = this;
    SlotWindows::craftingLayout = this;
    window->hiddenEvent.Add(*this, [this] { // later: he may be dying, which is saved in one piece
        CallLater([] { PlayerPrefsExtend::Save(); }, 0);
    });
}

const CraftingLayout* CraftingWindowLayout::Station() const {
    // Null when the trigger is of another kind than CraftingLayout, so callers have to check
    // before they use it.
    return dynamic_cast<const CraftingLayout*>(Trigger());
}

const CraftingBlueprint* CraftingWindowLayout::underWay() const {
    const CraftingLayout* station = Station();
    return station && station->isCrafting() ? station->currentBlueprint() : nullptr;
}

void CraftingWindowLayout::UseWithTrigger(CraftingLayoutTrigger& trigger) {
    // The base takes the trigger first, because the steps below ask Trigger() for it.
    CraftingWindowLayoutUI::UseWithTrigger(trigger);
    categoryTitle->SetText(trigger.Category().nameLocalize());
    ShowRecipes();
    RepaintLayout();
    ShowProgress();
}

void CraftingWindowLayout::SpeedUp() {
    // Looked up anew when the answer comes, as the batch may have ended or the window may serve
    // another station while the question was open.
    const auto working = [this] {
        auto* station = dynamic_cast<CraftingLayout*>(Trigger());
        return station && station->isCrafting() ? station : nullptr;
    };
    CraftingLayout* station = working();
    if (!station)
        return;
    const int price = station->CountCostSpeedUp();
    if (PlayerState::Instance->gold < static_cast<float>(price))
        return station->SpeedUpButton(); // where he gets more
    question->Ask(Locale::TextOr("Crafting_Popup/AtOnce", ""), price, [working, price] {
        // The price falls as time passes, so a running batch stays within what was agreed. Asked
        // at 90 s left it is 3 gold, and at 50 s left 2 are paid. If a new batch of 300 s has
        // begun meanwhile, it would cost 10, and nothing happens.
        if (CraftingLayout* now = working(); now && now->CountCostSpeedUp() <= price) // else the next batch
            now->SpeedUpButton();
    });
}

void CraftingWindowLayout::RepaintLayout() {
    const CraftingCategory& category = Trigger()->Category();
    const std::uint32_t used = UsedCells(category);
    hint->SetActive(used > 0); // a pump takes nothing
    // At least two columns, even for a category with a single one.
    grid->object->Get<GridLayout>()->columns = std::max(2, category.cols);
    const auto label = [](const ItemCollectionSlotUI& slot, const char* term, const char* text) {
        // An empty text hides the label behind the item that lies in the slot.
        slot.object->FindPath("Label")->Get<Text>()->SetText(slot.item() ? "" : Locale::TextOr(term, text));
    };
    for (const auto& slot : grid->Slots()) {
        // The grid has slots for the largest station; those beyond the cells in use are switched
        // off.
        slot->object->SetActive(slot->index < used);
        if (IsFuelCell(category, slot->index))
            label(*slot, "Crafting_Popup/Fuel_Label", "Fuel");
        else
            label(*slot, "Crafting_Popup/Material_Label", "Material");
    }
    for (const auto& slot : rewards->Slots())
        label(*slot, "Crafting_Popup/Result_Label", "Result");
}

void CraftingWindowLayout::OnLateUpdate() {
    CraftingWindowLayoutUI::OnLateUpdate();
    if (isVisible())
        ShowProgress();
}

std::string CraftingWindowLayout::Message() const {
    // Needs a station, which ShowProgress has checked. The questions go from the plainest state to
    // the most particular, and the first that fits gives the text.
    const CraftingLayout& station = *Station();
    if (station.isCrafting())
        return TimerText(station.counter());
    if (const CraftingBlueprint* made = station.currentBlueprint(); made && !station.HasRoomFor(*made))
        return Locale::TextOr("Crafting_Popup/TakeResult", "Take out what is done first");
    if (station.Materials().isEmpty())
        return Locale::TextOr("Crafting_Popup/PutIn", "Put something in");
    // No lack here means that no recipe can be named that the grid is on its way to.
    const auto lack = FindLack(station.Materials(), station.Category());
    if (!lack)
        return Locale::TextOr("Crafting_Popup/MakesNothing", "Nothing comes of this");
    const ItemDefinition& missing = ItemManager::database()[lack->needed.item];
    // Fuel is asked for in general terms only where its cell holds none of it; too little of it
    // falls through to the count below.
    if (missing.fuel && !lack->there && IsFuelCell(station.Category(), lack->needed.cell))
        return Locale::TextOr("Crafting_Popup/NoFuel", "Fuel is missing") + ": " +
               FuelNames(station.Category());
    if (OnlyFuel(station.Materials(), station.Category())) // any of the recipes may be meant
        return Locale::TextOr("Crafting_Popup/PutMaterial", "The fuel is in: add a material");
    // Tells what is there and what is needed: 1 of 3 reads "1/3" after the name.
    return fmt::format("{}: {}/{}", missing.nameLocalize(), lack->there, lack->needed.amount);
}

void CraftingWindowLayout::ShowProgress() {
    const CraftingLayout* station = Station();
    if (!station)
        return;
    const bool works = station->isCrafting();
    message->SetText(Message());
    // The bar fills as the counter falls: 15 of 60 s left give 0.75. A duration of 0 shows an
    // empty bar instead of dividing by it.
    progress->filled = works && station->timeDuration() > 0
                           ? 1 - std::clamp(station->counter() / station->timeDuration(), 0.f, 1.f)
                           : 0;
    speedUpButton->object->SetActive(works);
    if (works)
        costSpeedUp->SetText(std::to_string(station->CountCostSpeedUp()));
}

// Any fuel does, so it is not named.
void CraftingWindowLayout::ShowRecipes() {
    const CraftingCategory& category = Trigger()->Category();
    // A single thing is shown without a number.
    const auto number = [](std::uint32_t amount) { return amount > 1 ? std::to_string(amount) : ""; };
    std::size_t rows = 0;
    for (const CraftingBlueprint& blueprint : category.blueprints) {
        // Of several layouts the first enabled one stands for the recipe; a blueprint with none is
        // left out, like one not learned or without a result.
        const auto layout =
            std::ranges::find_if(blueprint.blueprintLayouts, &CraftingBlueprintLayout::enabled);
        if (!blueprint.playerLearnedBlueprint || blueprint.resultItems.empty() ||
            layout == blueprint.blueprintLayouts.end())
            continue;
        // rows counts the recipes shown, not those looked at, so the ones left out leave no gap.
        Object& row = Row(*recipes, *recipeRow, rows++);
        Object& needs = *row.FindPath("Needs");
        std::size_t items = 0;
        for (const NeededCell& needed : NeededCells(*layout))
            if (!IsFuelCell(category, needed.cell))
                Row(needs, *recipeItem, items++).Get<RecipeItem>()->Show(needed.item, number(needed.amount));
        HideRows(needs, items);
        const ItemAmountRow& made = blueprint.resultItems.front();
        row.FindPath("Result")->Get<RecipeItem>()->Show(made.item, number(made.amount));
        row.FindPath("Time")->Get<Text>()->SetText(TimerText(blueprint.craftingTimeDuration));
    }
    // Rows are used again from station to station. After one with five recipes, one with three has
    // to hide the last two.
    HideRows(*recipes, rows);
    if (auto* list = recipes->GetInParents<ScrollView>())
        list->SetPlace({0, 1}); // another station's was read to its end
}

} // namespace game
