/*
 * Runs the window for making things by hand: a folding list of recipes and the details of the
 * chosen one. The rows are built once in OnStart; after that clicks, signals and typed numbers
 * mostly just set dirty_, and OnLateUpdate turns that into one Repaint. Scrolling to a row waits
 * for a frame without a repaint. Open groups, the chosen recipe and the scroll position are kept
 * in RunNotes, so nothing is painted until that exists. The making itself is left to the container
 * behind Hands().
 */
#include "crafting/crafting_window_standard.hpp"

#include "core/event_manager.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "core/run_notes.hpp"
#include "crafting/learning.hpp"
#include "crafting/recipe_item.hpp"
#include "crafting/recipe_row.hpp"
#include "items/character_ui.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_collection_base.hpp"
#include "items/player.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/locale.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(CraftingWindowStandard)

void CraftingWindowStandard::OnCreate() {
    // The first window stays the Instance; a later one doesn't replace it while it is there.
    if (!Instance)
        Instance = this;
    // ComeUp uses RunNotes without a check of its own, so it must not run before that exists.
    window->shownEvent.Add(*this, [this] {
        if (RunNotes::Instance)
            ComeUp();
    });
    window->hiddenEvent.Add(*this, [this] { Closed(); });
    amountInput->changed.Add(*this, [this](const std::string&) { dirty_ = true; });
    amountInput->finished.Add(*this, [this](const std::string&) { ChangeAmount(0); });
    // The sound comes as a pointer to a member of CraftingCategory, so that one lambda serves all
    // four signals. The recipe must have a row here, because CategoryOf finds its category through
    // the rows.
    const auto heard = [this](auto& signal, Asset<Sound> CraftingCategory::*sound) {
        signal.Add(*this, [this, sound](const CraftingBlueprint& recipe) {
            AudioManager::AudioPlayOneShot({CategoryOf(recipe)->*sound});
            dirty_ = true;
        });
    };
    heard(Hands().OnCraftStart, &CraftingCategory::soundCrafting);
    heard(Hands().OnCraftSuccess, &CraftingCategory::soundSuccess);
    heard(Hands().OnCraftCancelled, &CraftingCategory::soundCanceled);
    heard(Hands().OnCraftFailed, &CraftingCategory::soundFailed);
    Hands().OnCraftFailed.Add(*this, [](const CraftingBlueprint& recipe) {
        InventoryManager::langDatabase().craftingFailed.Show({recipe.nameLocalize()});
    });
}

void CraftingWindowStandard::OnStart() {
    for (ItemCollectionBase* held : InventoryManager::GetLootToCollections())
        held->OnRepaint.Add(*this, [this](std::uint32_t) { dirty_ = true; });
    // A new level can bring recipes within reach. The |= keeps a mark that was set earlier when
    // some other stat is saved.
    if (PlayerState* hub = PlayerState::Instance.Get())
        hub->StatSaved.Add(*this,
                           [this](PlayerStat stat, float, bool) { dirty_ |= stat == PlayerStat::LVL; });
    Build(); // now: it takes longer than a frame has
    amountInput->Set("1");
}

void CraftingWindowStandard::OnLateUpdate() {
    if (!window->shown || !RunNotes::Instance)
        return;
    // The else puts scrolling at least one frame after a repaint: Repaint decides which rows are
    // active, and Reveal looks for an active row and measures it.
    if (std::exchange(dirty_, false))
        Repaint();
    else if (std::exchange(reveals_, false))
        Reveal();
    progress->filled = Hands().Active() == selected_ ? Hands().Progress() : 0;
    // Noted in each frame that the window is shown, so that ComeUp can put the list back where it
    // was.
    RunNotes::Instance->positionYCraftScroll = scroll->Place().y;
}

// --- the list

// Every recipe has its row, also one that is not found yet.
void CraftingWindowStandard::Build() {
    for (const CraftingCategory* category : HandCategories()) {
        Group& group = groups_.emplace_back(Group{category, Instantiate(*groupRow, list.Get()), {}});
        // The click keeps an index and not the reference, because groups_ still grows in this loop
        // and may move its elements. opened_ and unfolded_ can be plain pointers, as they are set
        // only when the list is complete.
        group.head->Get<Button>()->onClick.listeners.Add(*this, [this, index = groups_.size() - 1] {
            const Group& touched = groups_[index];
            // Read before the window's own group is folded, since that may be this one. Then opens
            // is false and both calls of Fold close it; read afterwards it would be true, and the
            // group would open again.
            const bool opens = !IsOpen(*touched.category);
            if (const Group* other = std::exchange(opened_, nullptr))
                Fold(*other, false);
            Fold(touched, opens);
            // The choice moves to the first listed recipe of the group, unless it is in there
            // already. Taking front() relies on Repaint, which hides the head of a group that
            // lists nothing.
            if (opens && CategoryOf(*selected_) != touched.category) // else he might learn that one
                SetCraftingBlueprint(*ListedBlueprints(*touched.category).front());
            unfolded_ = opens ? &touched : nullptr;
            reveals_ = opens;
        });
        std::vector<const CraftingBlueprint*> all;
        for (const CraftingBlueprint& blueprint : category->blueprints)
            if (blueprint.playerLearnedBlueprint)
                all.push_back(&blueprint);
        // The same order as in ListedBlueprints, so the first recipe listed there is also the
        // topmost row shown.
        std::ranges::stable_sort(all, [](auto* x, auto* y) { return BlueprintComparer()(*x, *y); });
        for (const CraftingBlueprint* blueprint : all) {
            auto& row = *Instantiate(*blueprintRow, list.Get()).Get<RecipeRow>();
            row.Show(*blueprint);
            group.rows.emplace_back(row);
        }
    }
}

bool CraftingWindowStandard::IsOpen(const CraftingCategory& category) {
    const auto& open = RunNotes::Instance->openCraftCategories;
    // Looked up without adding an entry; a category that has none yet counts as closed.
    const auto found = open.find(category.ID);
    return found != open.end() && found->second == 1;
}

// Only notes the state, as 1 or 0. The rows follow at the next Repaint.
void CraftingWindowStandard::Fold(const Group& group, bool open) {
    RunNotes::Instance->openCraftCategories[group.category->ID] = open;
    dirty_ = true;
}

// If the window had opened A and the recipe is now in B, A folds and B becomes opened_. If the
// player had B open already, opened_ stays null, so that his group isn't closed behind his back
// later.
void CraftingWindowStandard::OpenAlone(const Group& group) {
    if (opened_ && opened_ != &group)
        Fold(*std::exchange(opened_, nullptr), false);
    if (!IsOpen(*group.category))
        opened_ = &group;
    Fold(group, true);
}

// At the recipe that the story asks for, else at the one that the player left chosen; before he has chosen
// any, with the names of all groups in view.
void CraftingWindowStandard::ComeUp() {
    dirty_ = reveals_ = true;
    amountInput->Set("1"); // not the number of something else
    // A reference, so the recipe that the story asks for is also written to RunNotes and stays
    // chosen.
    int& chosen = RunNotes::Instance->selectCraftBlueprint;
    if (const int wished = Wished())
        chosen = wished;
    // Something must be chosen for the details to show. If no row has the noted ID, this choice
    // stands, but no group is opened for it.
    if (!selected_ && !groups_.empty())
        selected_ = groups_.front().rows.front()->blueprint();
    const Group* at = nullptr;
    for (const Group& group : groups_)
        for (const auto& row : group.rows)
            if (row->blueprint()->_ID == chosen) {
                selected_ = row->blueprint();
                at = &group;
            }
    if (at)
        OpenAlone(*at);
    // The old place comes first; Reveal then moves the list only if the chosen row isn't fully in
    // view.
    scroll->SetPlace({0, RunNotes::Instance->positionYCraftScroll});
}

void CraftingWindowStandard::Reveal() {
    // A group that the player has just opened goes before the chosen row. The exchange makes it
    // count once.
    if (const Group* touched = std::exchange(unfolded_, nullptr))
        return RevealRow(*touched->head, true);
    // A chosen row in a folded group isn't active, and then the list stays where it is.
    for (const Group& group : groups_)
        for (const auto& row : group.rows)
            if (row->blueprint() == selected_ && row->object->Active())
                return RevealRow(*row->object, false);
}

void CraftingWindowStandard::RevealRow(const Object& row, bool fromTop) {
    const float place = scroll->Place().y; // lays the list out
    const Area view = scroll->object->Get<UiRect>()->OnScreen(), all = list->Get<UiRect>()->OnScreen(),
               own = row.Get<UiRect>()->OnScreen();
    // The place is a share of the hidden height, so a distance on screen is divided by that. With
    // a view of 400, a list of 1000 and a row of 40, hidden is 600 and room is 180. A row 240
    // above the centre is out of view; adding 240/600 = 0.4 centres it, while fromTop adds only
    // (240 - 180)/600 = 0.1 and puts it at the upper edge. With nothing hidden there is nothing to
    // scroll, and the division is avoided.
    const float hidden = all.Size().y - view.Size().y, off = own.Centre().y - view.Centre().y;
    const float room = (view.Size().y - own.Size().y) / 2;
    // An opened group is shown from its head, also when a longer one above has just closed.
    if (hidden > 0 && (off > room || off < (fromTop ? 0 : -room)))
        scroll->SetPlace({0, place + (fromTop ? off - room : off) / hidden});
}

void CraftingWindowStandard::Repaint() {
    for (const Group& group : groups_) {
        const bool open = IsOpen(*group.category);
        const auto listed = ListedBlueprints(*group.category);
        group.head->SetActive(!listed.empty());
        group.head->FindPath("Name")->Get<Text>()->SetText(group.category->nameLocalize());
        group.head->FindPath("Arrow")->Get<Image>()->sprite = open ? "icon:down" : "icon:right";
        // Rows out of sight aren't painted. Opening a group sets dirty_, so they are up to date
        // when they appear.
        for (const auto& row : group.rows) {
            const bool shown = open && std::ranges::find(listed, row->blueprint()) != listed.end();
            row->object->SetActive(shown);
            if (shown)
                row->Repaint(row->blueprint() == selected_);
        }
    }
    pointsText->SetText(std::to_string(PlayerState::Instance->points));
    ShowSelected();
}

// --- the chosen recipe

void CraftingWindowStandard::SetCraftingBlueprint(const CraftingBlueprint& blueprint) {
    // The number belongs to one recipe; choosing the same one again keeps what was typed.
    if (selected_ != &blueprint)
        amountInput->Set("1");
    selected_ = &blueprint;
    RunNotes::Instance->selectCraftBlueprint = blueprint._ID;
    dirty_ = true;
}

// Searches the rows, so a recipe for which Build made no row gives null.
const CraftingCategory* CraftingWindowStandard::CategoryOf(const CraftingBlueprint& blueprint) const {
    for (const Group& group : groups_)
        if (std::ranges::find(group.rows, &blueprint, [](const auto& row) { return row->blueprint(); }) !=
            group.rows.end())
            return group.category;
    return nullptr;
}

static std::uint32_t Worn(ItemName item) {
    const InventoryPlayer* player = PlayerManager::currentInventory();
    return player && player->characterUI ? player->characterUI->GetItemCount(item) : 0;
}

// What he wears is his too, but nothing is made of it until he takes it off.
void CraftingWindowStandard::ShowSelected() {
    if (!selected_)
        return;
    card->Repaint(NewItem(selected_->resultItems.front().item));
    const CraftingCategory* category = CategoryOf(*selected_);
    const bool bank = category && category->alsoScanBankForRequiredItems;
    const CraftingBlueprint* made = Hands().Active();
    const int times = made == selected_ ? Hands().Left() : Amount(); // what is made already is paid
    std::size_t items = 0;
    bool enough = true, isWorn = false;
    for (const ItemAmountRow& needed : selected_->requiredItems) {
        // Say 2 are needed for each and 3 things are to be made, so amount is 6. With 4 carried
        // and 2 worn, held is 6: there is enough, but isWorn blocks the button until he takes them
        // off. With 1 carried and 2 worn, held is 3 and it is simply too little.
        const std::uint32_t carried = InventoryManager::GetItemCount(needed.item, bank),
                            held = carried + Worn(needed.item),
                            amount = needed.amount * static_cast<std::uint32_t>(times);
        enough &= held >= amount;
        isWorn |= carried < amount;
        Row(*needs, *needItem, items++)
            .Get<RecipeItem>()
            ->Show(needed.item, fmt::format("{}/{}", held, amount), held >= amount);
    }
    if (const float price = selected_->craftingCost * static_cast<float>(times); price > 0) {
        // Compared in full but shown rounded down, so 9.7 of 10 reads 9/10 and not like enough.
        const float gold = InventoryManager::GetCurrencyCount(bank);
        enough &= gold >= price;
        Row(*needs, *needItem, items++)
            .Get<RecipeItem>()
            ->Show(ItemName::Money_Gold, fmt::format("{:g}/{:g}", std::floor(gold), price), gold >= price);
    }
    HideRows(*needs, items);

    // Too low a level shows the level needed, a recipe within reach but not learned shows the
    // learn button, and a learned one the amount and the craft button. While it is being made, the
    // stop button takes the place of the craft button.
    const bool reachable = IsReachable(*selected_), learned = IsLearned(*selected_);
    needLVL->SetActive(!reachable);
    needLVLText->SetText(std::to_string(selected_->accessLevel));
    learnButton->object->SetActive(reachable && !learned);
    pointsLearnText->SetText(std::to_string(selected_->accessPoints));
    amountBox->SetActive(reachable && learned && !made);
    // Either will do: he can start with room for a single one, even if the whole amount wouldn't
    // fit.
    const bool room = CraftingProgressContainer::HasRoom(*selected_, 1) ||
                      CraftingProgressContainer::HasRoom(*selected_, Amount());
    stopButton->object->SetActive(made == selected_);
    craftButton->object->SetActive(reachable && learned && made != selected_);
    craftButton->SetInteractable(!made && enough && !isWorn && room);
    // The first reason that applies is named. When materials or gold are short the text stays at
    // Make, and the counts above tell why the button is off.
    craftText->SetText(made               ? Locale::TextOr("Crafting_Popup/Busy", "Your hands are busy")
                       : enough && isWorn ? Locale::TextOr("Crafting_Popup/TakeOff", "Take it off first")
                       : enough && !room ? Locale::TextOr("Inventory_Popup/IsFull_Inventories", "Bag is full")
                                         : Locale::TextOr("Crafting_Popup/Craft", "Make"));
}

void CraftingWindowStandard::OnCraftButtonClicked() {
    // While something is being made, a press stops it if it is the chosen recipe, and otherwise
    // does nothing.
    if (const CraftingBlueprint* made = Hands().Active())
        return made == selected_ ? Hands().CancelActiveCraft() : void();
    const CraftingCategory* category = selected_ ? CategoryOf(*selected_) : nullptr;
    if (!category || !IsReachable(*selected_) || !IsLearned(*selected_))
        return;
    Hands().CraftItem(*selected_, *category, Amount());
    Asked(*category, *selected_);
}

void CraftingWindowStandard::OnLearnButtonClicked() {
    if (selected_ && Learn(*selected_))
        dirty_ = true;
}

int CraftingWindowStandard::Amount() const {
    const std::string& typed = amountInput->Value();
    int amount = 1; // also for what is no number
    // Reads the leading digits and leaves the 1 alone if there are none or the number is too big
    // for an int. So "12a" gives 12, an empty field 1, and "5000" is cut to 999 below.
    std::from_chars(typed.data(), typed.data() + typed.size(), amount);
    return std::clamp(amount, 1, 999);
}

void CraftingWindowStandard::ChangeAmount(int by) {
    // By 0 it writes back the number that is really used, which is how a finished input of "abc"
    // turns into "1".
    amountInput->Set(std::to_string(std::clamp(Amount() + by, 1, 999)));
}

} // namespace game
