/*
 * Fills and folds the bar of running boosters. CheckBoosters, on start, builds the entries anew
 * from BoostersState; after that the TimeLeft signal reaches Follow, which counts a shown entry
 * down, hides one that has run out or brings up one not yet shown. Showing or hiding an entry ends
 * in ShowMenu, which keeps the bar itself active only while some entry is.
 */
#include "hud/booster_menu.hpp"

#include "core/boosters_state.hpp"
#include "core/game_dates.hpp"
#include "core/player_state.hpp"
#include "core/stored_value.hpp"
#include "inventory/inventory_window.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/services/clock.hpp"

#include <algorithm>

namespace game {

constexpr StoredValue<bool> kExperienceTimeUpdate{"ExperienceTimeUpdate"};

REGISTER_COMPONENT(BoosterMenu)

TinctureItem* BoosterMenu::Entry(Booster booster) const {
    const auto index = static_cast<std::size_t>(booster);
    // Null for a booster without a slot in the list or with an empty one, so callers check it.
    return index < allBoosters.size() ? allBoosters[index].Get() : nullptr;
}

void BoosterMenu::OnCreate() {
    Instance = this;
    // Subscribed here and not in OnEnable: ShowMenu switches this very object off, and a booster
    // begun later has to bring it back.
    PlayerState::ExperienceTimeProlonged.Add(*this, [this] { CheckXpBooster(); });
    BoosterTimers::TimeLeft.Add(*this, [this](Booster booster, float seconds) { Follow(booster, seconds); });
}

// --- folding

void BoosterMenu::OnEnable() {
    if (button)
        click_ = button->onClick.listeners.Add(*this, [this] { SwitchMenu(); });
    ShowFolded();
}

void BoosterMenu::OnDisable() {
    if (button)
        button->onClick.listeners.Remove(click_);
}

void BoosterMenu::SwitchMenu() {
    open = !open;
    ShowFolded();
}

void BoosterMenu::ShowFolded() const {
    if (menuAimator)
        menuAimator->SetBool("IsOpen", open);
}

// --- what runs

// Once, the end of double experience counted from the start of his life; from then on it is a time of the
// clock.
static void ConvertExperienceTime() {
    if (kExperienceTimeUpdate.Get())
        return;
    // An end at 5 hours of his life, of which 3 are lived, leaves 2 hours, so the new end is the
    // clock's now plus 2 hours.
    const std::int64_t more = PlayerState::ExperienceTime().ticks - GameDates::dateLiveInGame().ticks;
    rt::DateTime end = rt::TrustedClock::LocalNow();
    end.ticks += more;
    if (more > 0)
        PlayerState::SetExperienceTime(end);
    // Set even when nothing was left, or a later end, already a time of the clock, would be
    // converted again.
    kExperienceTimeUpdate.Set(true);
}

void BoosterMenu::CheckXpBooster() {
    ConvertExperienceTime();
    if (xpBooster)
        xpBooster->ShowBooster();
    ShowMenu();
}

void BoosterMenu::CheckBoosters() {
    CheckXpBooster();
    for (Booster booster : kBoosters) {
        // Refresh leaves an entry as it is when no time is left, so a stale one must be hidden
        // first.
        Hide(booster);
        Refresh(booster);
    }
    if (InventoryWindow::Instance)
        InventoryWindow::Instance->RestartTinctureTimers();
}

void BoosterMenu::Refresh(Booster booster) {
    TinctureItem* entry = Entry(booster);
    const BoostersState* hub = BoostersState::Instance.Get();
    // Without BoostersState this is 0, and the return below comes before hub is used again.
    const int left = hub ? hub->Get(booster).date - GameDates::CurrentDate() : 0;
    if (!entry || left < 1)
        return;
    entry->object->SetActive(true);
    entry->id = booster;
    if (const ItemDefinition* item = ItemManager::database().Find(hub->Get(booster).icon);
        item && entry->tinctureIcon)
        entry->tinctureIcon->sprite = item->icon;
    entry->Parameters();
    entry->TinctureTimer(static_cast<float>(left));
    ShowMenu();
}

void BoosterMenu::Follow(Booster booster, float secondsLeft) {
    TinctureItem* entry = Entry(booster);
    if (secondsLeft <= 0)
        Hide(booster);
    else if (entry && entry->object->ActiveSelf())
        entry->TinctureTimer(secondsLeft);
    else
        Refresh(booster);
}

void BoosterMenu::Hide(Booster booster) {
    if (TinctureItem* entry = Entry(booster))
        entry->object->SetActive(false);
    ShowMenu();
}

void BoosterMenu::ShowMenu() {
    const auto runs = [](const auto& entry) { return entry && entry->object->ActiveSelf(); };
    object->SetActive(runs(xpBooster) || std::ranges::any_of(allBoosters, runs));
}

} // namespace game
