/*
 * Refills the player's travel energy by gold, by videos and by rest at home, and shows its state
 * in the pop-up, on the map and in a reminder. TravelState holds the points; the preferences hold
 * the count of videos and the start of the rest. In the pop-up, gold is paid and energy filled at
 * once, whereas a video is only requested from AdManager, which calls CountVideo when it begins.
 * Either way the decision is passed on once the window hides.
 */
#include "store/energy_refill.hpp"

#include "building/building_model.hpp"
#include "core/game.hpp"
#include "core/game_dates.hpp"
#include "core/player_state.hpp"
#include "core/saving.hpp"
#include "core/travel_energy.hpp"
#include "core/travel_state.hpp"
#include "core/visited_place.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/services/notifications.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "store/ad_manager.hpp"
#include "worldmap/events/event_calendar.hpp"
#include "worldmap/travel/travel_popup.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(CoinEnergyPlus)
REGISTER_COMPONENT(EnergyTimer)
REGISTER_COMPONENT(EnergyReminder)

namespace {

constexpr int kNotice = 2000; // its id
constexpr StoredValue<int> kVideos{"ReclameCount", 0, 0, EnergyRefill::mostVideos};
constexpr StoredValue<std::string> kFirstVideo{"ReclameOg"}; // a timestamp

// The day runs from the first video, not from midnight: after one at 18:00 the count holds until
// 18:00 on the next day. Without a timestamp no day is running.
bool VideosCount() { // for a day
    const auto since = GameDates::SecondsSince(kFirstVideo.key);
    return since && *since < kSecondsADay;
}

bool Built(const char* kind) {
    return BuildingModel::Instance &&
           std::ranges::any_of(BuildingModel::Instance->GetBuiltFurniture(),
                               [kind](const BuildingItem* built) {
                                   return built->blueprintName.find(kind) != std::string::npos;
                               });
}

} // namespace

int EnergyRefill::VideosLeft() {
    // Once the day is over the stored count is out of date and ignored; CountVideo resets it with
    // the next video.
    return VideosCount() ? mostVideos - kVideos.Get() : mostVideos;
}

void EnergyRefill::CountVideo() {
    // The first video of a new day clears the count and starts the clock, then is counted below,
    // which leaves 1.
    if (!VideosCount()) {
        kVideos.Set(0);
        GameDates::WriteTimestamp(kFirstVideo.key, TrustedClock::LocalNow());
    }
    kVideos.Set(std::min(kVideos.Get() + 1, mostVideos));
    PlayerPrefsExtend::Save();
}

bool EnergyRefill::Buy(int price) {
    TravelState& hub = *TravelState::Instance;
    const PlayerPrefsExtend::OneCommit together;
    // Energy is compared first, so a rested player is never charged. False thus means either full
    // energy or too little gold.
    if (hub.Energy() >= fullEnergy || !PlayerState::Instance->Pay(static_cast<float>(price)))
        return false;
    hub.SetEnergy(fullEnergy);
    kEnergyBought.Set(1);
    PlayerPrefsExtend::Save();
    return true;
}

int EnergyRefill::MoreAtHome() {
    // Percent of the full rate. A bed outranks a sofa, and the two don't add up.
    return Built("Bed") ? 20 : Built("Sofa") ? 10 : 0;
}

void EnergyRefill::CalculateEnergyAndSave() {
    const auto rested = GameDates::SecondsSince(kTimeAtHome.key);
    if (!rested)
        return;
    const std::string place = kLocName.Get();
    const bool home = place.empty() || place == "Home";
    const int more = home ? MoreAtHome() : 0;
    // Away from home, or without a bed or sofa, the start is forgotten, so that this time isn't
    // credited later.
    if (more == 0)
        return kTimeAtHome.Forget();
    const PlayerPrefsExtend::OneCommit together;
    // A rest of 50 times timeOneEnergy makes 50 points; with a sofa, 10 percent of them count,
    // which is 5.
    const float points = static_cast<float>(*rested) / timeOneEnergy;
    TravelState::Instance->SetEnergy(TravelState::Instance->Energy() +
                                     points * static_cast<float>(more) / 100);
    // Starts the measure anew, else the next call would credit the same seconds again.
    GameDates::WriteTimestamp(kTimeAtHome.key, TrustedClock::LocalNow());
    PlayerPrefsExtend::Save();
}

// --- the pop-up

void CoinEnergyPlus::OnStart() {
    // Each showing begins with "Close", so a window hidden in any way other than through Decide
    // counts as closed.
    PopupCoin->shownEvent.Add(*this, [this] { decision_ = "Close"; });
    PopupCoin->hiddenEvent.Add(*this, [this] {
        // Asks the button's parent, because OnUpdate hides the button itself when the player is
        // rested.
        if (buyButton->object->Parent()->Active()) // else it was about fuel
            Decided(decision_, CoinPrice);
    });
}

void CoinEnergyPlus::Decide(const char* decision) {
    // Has to be set before Hide, as the handler of hiddenEvent reads it.
    decision_ = decision;
    PopupCoin->Hide();
}

void CoinEnergyPlus::OnUpdate() {
    if (!PopupCoin->shown)
        return;
    const bool tired = TravelState::Instance->Energy() < fullEnergy;
    const int left = EnergyRefill::VideosLeft();
    CoinTextInPopup->SetText(std::to_string(static_cast<int>(PlayerState::Instance->gold)));
    buyButton->interactable = tired;
    BtnPriceText->SetText("-" + std::to_string(CoinPrice));
    buyButton->object->SetActive(tired); // who is rested has nothing to choose
    ReclameBtn->object->SetActive(tired && AdManager::Supported());
    ReclameBtn->interactable = tired && left > 0;
    const int missing = static_cast<int>(fullEnergy) - TravelState::Instance->EnergyInt();
    // A video promises no more than is missing: with 8 points to go and 15 for a video, the text
    // says 8.
    const int byVideo = AdManager::Instance ? std::min(missing, AdManager::Instance->EnergyUnitPlus) : 0;
    fillText->SetText(Locale::Fill(Locale::TextOr("Travel/FullEnergy", "+{[energy]}: fill it up"), "energy",
                                   std::to_string(missing)));
    // Two values go into one text, so the result of the first filling is the pattern for the
    // second.
    const std::string text =
        Locale::Fill(Locale::TextOr("Travel/TipsLeft", "+{[energy]}, {[left]} left today"), "energy",
                     std::to_string(byVideo));
    videosText->SetText(Locale::Fill(text, "left", std::to_string(left)));
}

void CoinEnergyPlus::BtnPressed() {
    if (!PopupCoin->shown || TravelState::Instance->Energy() >= fullEnergy)
        return;
    // Full energy was ruled out above, so a refusal here means that the gold doesn't suffice.
    if (!EnergyRefill::Buy(CoinPrice))
        return Game::LackingGold("Replenish energy", CoinPrice);
    Decide("Buy");
}

void CoinEnergyPlus::ReclameFunc() {
    if (!PopupCoin->shown || EnergyRefill::VideosLeft() <= 0 || !AdManager::Supported())
        return;
    // Only queues the request; the points come after the video has been watched to its end.
    AdManager::Instance->EnergyVideo();
    Decide("Reclame");
}

// --- the map

void EnergyTimer::OnUpdate() {
    const float energy = TravelState::Instance->Energy(), whole = std::floor(energy);
    reText->SetText(std::to_string(static_cast<int>(whole)) + " / 100");
    slider->filled = energy / fullEnergy;
    timer->object->SetActive(whole < fullEnergy);
    // Counts down to the next whole point: at 41.25 the fraction still missing is 0.75, hence
    // three quarters of timeOneEnergy.
    timer->SetText(MinuteClock(static_cast<int>((1 - energy + whole) * timeOneEnergy)));
}

void EnergyTimer::Replenish() {
    TravelPopup::Instance->ShowEnergy();
}

// --- the desktop

void EnergyReminder::EnergyFull() {
    // Drops the earlier notice first, so none with an outdated time remains, even when nothing is
    // missing now.
    Notifications::Cancel(kNotice);
    // Without a TravelState nothing counts as missing, and no notice is planned.
    const float missing = TravelState::Instance ? fullEnergy - TravelState::Instance->Energy() : 0;
    if (missing > 0)
        Notifications::Schedule({kNotice, Locale::TextOr("Notification_Messages/EnergyIsFull_Title", ""),
                                 Locale::TextOr("Notification_Messages/EnergyIsFull_Message", "")},
                                missing * timeOneEnergy);
}

void EnergyReminder::OnPause(bool paused) {
    // The notice is wanted only while the game is paused; on return the player sees his energy
    // himself.
    paused ? EnergyFull() : Notifications::Cancel(kNotice);
}

} // namespace game
