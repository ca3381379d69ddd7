/*
 * Counts down to a raid on the hero's home, brings the raiders in and settles the raid when he
 * dies. SecondsToRaid() supplies the time left at the start and after a break; in between,
 * OnUpdate lowers RaiderFloatSeconds itself, and SpawnRaiders follows once it drops below zero.
 * From then on a filled raiders list means that the raid is on. HeroFell needs that list and
 * TakeTheirShare empties it, so HeroFell has to run first.
 */
#include "building/raid/location_raider_manager.hpp"

#include "building/building_assistant.hpp"
#include "characters/hunted.hpp"
#include "core/attacked_while_away.hpp"
#include "core/news.hpp"
#include "core/raid_countdown.hpp"
#include "core/raid_state.hpp"
#include "core/raider_status.hpp"
#include "core/saving.hpp"
#include "hero/after_death.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(LocationRaiderManager)

void LocationRaiderManager::OnStart() {
    if (!SecondsToRaid()) {
        waitingForRaiders = false;
        Destroy(object);
        return;
    }
    Instance = this;
    Reckon(kLeastNotice);
    // What his death costs is stored together with it; he sees it when he may choose a way back.
    AfterDeath::Saved.Add(*this, [this](const std::string&) { HeroFell(); });
    AfterDeath::Choose.Add(*this, [this] { TakeTheirShare(); });
    AfterDeath::Revived.Add(*this, [this] { GoOn(); });
}

void LocationRaiderManager::OnPause(bool paused) {
    const auto* hero = Hunted::Instance.Get();
    if (!paused && !(hero && hero->IsDead())) // then it is reckoned when he is back on his feet
        GoOn();
}

void LocationRaiderManager::GoOn() {
    // A count already below kLeastNotice means that the last notice is running, so it may go on
    // down to 0; otherwise a raid nearer than kLeastNotice is put off to it.
    const bool warned = RaiderFloatSeconds < kLeastNotice;
    Reckon(warned ? 0 : kLeastNotice);
}

void LocationRaiderManager::Reckon(int atOnce) {
    const auto left = SecondsToRaid();
    if (!waitingForRaiders || !left)
        return;
    RaiderFloatSeconds = *left;
    if (*left > atOnce)
        return;
    // The count and RaidersComeIn get the same number. Clearing warned_ lets the next Warn speak
    // at once about the new time.
    RaidersComeIn(RaiderFloatSeconds = kLeastNotice);
    warned_ = false;
}

void LocationRaiderManager::OnUpdate() {
    const auto* hero = Hunted::Instance.Get();
    if (!waitingForRaiders || (hero && hero->IsDead()))
        return;
    tmpTimer += Time().delta;
    if (tmpTimer <= 1)
        return;
    // Keeps the rest of the second: 1.25 leaves 0.25 for the next frame.
    tmpTimer -= 1;
    --RaiderFloatSeconds;
    Warn();
    if (RaiderFloatSeconds < 0)
        SpawnRaiders();
}

void LocationRaiderManager::Warn() {
    // Rounds up: 61 to 120 seconds read as 2 minutes, 0 as none. If the first call finds 400 left
    // it says 7, and after that the marks at 180 and 60 speak.
    const int minutes = (RaiderFloatSeconds + 59) / 60;
    const bool mark = RaiderFloatSeconds % 60 == 0 && (minutes == 10 || minutes == 3 || minutes == 1);
    if (minutes < 1 || minutes > 10 || (warned_ && !mark))
        return;
    warned_ = true; // who comes home late reads it at once
    News::Urgent(Replace(Locale::TextOr("Raid/Coming", "Raiders are coming! Minutes left: {0}"), "{0}",
                         std::to_string(minutes)));
}

void LocationRaiderManager::SpawnRaiders() {
    constexpr std::size_t count = 3;
    waitingForRaiders = false;
    for (std::size_t i = 0; i < std::min(count, SpawnPoints.size()); ++i)
        if (raider && SpawnPoints[i])
            raiders.emplace_back(
                &Instantiate(*raider, SpawnPoints[i]->transform.Position(), Quat(1, 0, 0, 0), object));
    News::Urgent(Locale::TextOr("Raid/Here", "The raiders are here! Nothing kills them: get away!"));
}

void LocationRaiderManager::HeroFell() const {
    if (raiders.empty() || !RaidState::Instance)
        return;
    kRaideriesIsComming.Forget();
    kRaiderStatus.Set(RaiderStatus::RaidOver);
    RaidState::Instance->RaiderLooting();
}

void LocationRaiderManager::TakeTheirShare() {
    if (raiders.empty())
        return;
    // The list is emptied before the raiders go, so a second Choose finds nothing to settle.
    for (const Ref<Object>& one : std::exchange(raiders, {}))
        Destroy(one.Get());
    BuildingAssistant* base = BuildingAssistant::Instance.Get();
    if (!base || !base->model())
        return;
    PlayerPrefsExtend::Save(); // what lies in the boxes now is what they find
    base->ResetBuildingContainer();
    base->RunRaiderAttack();
    base->DrawBuildedItems();
}

} // namespace game
