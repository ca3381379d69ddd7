/*
 * Shows what awaits the player at a place, offers the ways to get there and sends him off. Show
 * fills in what belongs to the place and remembers it in to_; ShowModes fills in what can change
 * and runs again each frame while the window is shown. Start checks for obstacles once more before
 * the Traveller sets out, and Tell turns a refusal for lack of energy or fuel into the second
 * window, replenish.
 */
#include "worldmap/travel/travel_popup.hpp"

#include "core/game.hpp"
#include "core/transport.hpp"
#include "core/travel_energy.hpp"
#include "core/travel_state.hpp"
#include "items/inventory_message.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/current_location.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/threat/raid_threat.hpp"
#include "worldmap/travel/danger_and_loot.hpp"

#include <fmt/format.h>

namespace game {
using namespace rt;

REGISTER_COMPONENT(TravelPopup)

namespace {

// A count above the number of pips lights all of them, and 0 lights none.
void Light(const std::vector<Ref<Object>>& pips, int count) {
    for (std::size_t i = 0; i < pips.size(); ++i)
        pips[i]->SetActive(static_cast<int>(i) < count);
}

// While he is on his way he stands nowhere, whatever place CurrentLocation still gives.
bool StandsAt(const FindWayToLocation& place) {
    return !Traveller::Instance->Way() && CurrentLocation::Instance->Place() == &place;
}

} // namespace

void TravelPopup::Show(FindWayToLocation& to) {
    if (StandsAt(to)) {
        static InventoryNoticeMessage here("{0}", "Travel/IsHere");
        // A place without an entrance gets no notice either. In both cases to_ keeps its former
        // value.
        if (to.Entrance())
            here.Show({to.LocalName()});
        return;
    }
    to_ = &to;
    picture->sprite = to.LockationPrewImage;
    const auto* found = to.object->Get<LocationDangerAndLootToPopup>();
    // A place without data of its own is shown with these defaults: danger 1 and nothing to find.
    const LocationDangerAndLootToPopup unknown;
    const auto& levels = found ? *found : unknown;
    const int dangerNow = levels.DangerNow();
    // Taken from the level alone and not from LookNow, because armed men have their own sign
    // below.
    const DangerLook look = DangerLook::Of(dangerNow);
    danger->SetText(look.text);
    danger->colour = look.colour;
    armed->SetActive(levels.ArmedNow());
    // The warning is for the first blow only: once provoked, the owner no longer looms.
    owners->SetActive(levels.owned && RaidThreat::Looms(to.NeighbourName()));
    bring->SetText(Locale::TextOr(levels.bring, ""));
    // The parent is switched, so that whatever surrounds the text goes with it.
    bring->object->Parent()->SetActive(!levels.bring.empty());
    Light(dangerPips, dangerNow);
    Light(woodPips, levels.WoodLevel);
    Light(rockPips, levels.RockLevel);
    Light(steelPips, levels.SteelLevel);
    Light(lootPips, levels.LootLevel);
    ShowModes();
    window->Show();
}

// Gives the first reason that keeps him from going, or an empty text, which ShowModes and Start
// take as leave to go. The order decides what he reads when several apply.
std::string TravelPopup::Obstacle(const Fare& fare) const {
    if (Traveller::Instance->Way())
        return Locale::TextOr("Travel/Busy", "You are on your way. Choose again when you arrive");
    if (!to_->object->Active())
        return Locale::TextOr("Travel/Gone", "It is over. Nothing is left there");
    const bool drives = TravelState::Instance->travelTransport == Transport::Moto;
    // 1 can be reached on foot and 2 needs the motorcycle; any other number counts as closed, as
    // does a missing entrance.
    if (!to_->Entrance() || to_->NeedTransportInt < 1 || to_->NeedTransportInt > 2)
        return Locale::TextOr(to_->closed, "Nobody has found a way in yet");
    if (to_->NeedTransportInt == 2 && !drives)
        return Locale::TextOr("Travel/NeedsTransport", "Too far on foot: come with a motorcycle");
    // Judged by the time of a run; a walk that alone would be too slow is locked in ShowModes. For
    // a driver the end of the place is no obstacle.
    if (to_->Vanishes(fare.run) && !drives)
        return Locale::TextOr("Travel/TooLate", "It will be over before you get there");
    return "";
}

void TravelPopup::ShowModes() {
    title->SetText(to_->LocalName());
    TravelState& hub = *TravelState::Instance;
    const bool drives = hub.travelTransport == Transport::Moto;
    // These two places offer no walk or run to a player who comes with the motorcycle.
    const bool onlyDrive = drives && (to_->nameID == "Ghost Forest" || to_->nameID == "The Roda Shelter");
    const Fare fare = to_->FareFrom(CurrentLocation::Instance->local, to_->object->transform.LocalPosition());
    const std::string obstacle = Obstacle(fare);
    message->SetText(obstacle);

    const auto show = [&](Mode& mode, Travel by, bool shown, int price, float has) {
        mode.button->object->SetActive(shown && obstacle.empty());
        // If the place is gone in 300 seconds, a walk of 600 is locked while a run of 200 is not.
        mode.button->interactable = by == Travel::Drive || !to_->Vanishes(fare.Seconds(by));
        mode.time->SetText(ConvertToTime(fare.Seconds(by)));
        if (mode.price)
            mode.price->SetText("-" + std::to_string(price));
        // Too little energy or fuel only dims the button. It can still be pressed, so that Tell
        // can say what is lacking: 5 energy against a price of 8 gives 0.55.
        mode.button->object->GetOrAdd<CanvasGroup>().alpha = has < static_cast<float>(price) ? 0.55f : 1;
    };
    // With 0 for both price and supply a walk is never dimmed.
    show(walk, Travel::Walk, !onlyDrive, 0, 0);
    show(run, Travel::Run, !onlyDrive, fare.energy, hub.Energy());
    show(drive, Travel::Drive, drives, fare.fuel, hub.GetFuel(Transport::Moto));
}

void TravelPopup::OnUpdate() {
    if (window->shown && to_) // energy comes back, events end, he arrives
        StandsAt(*to_) ? window->Hide() : ShowModes();
}

void TravelPopup::Start(Travel by) {
    if (!to_)
        return;
    // Reckoned afresh, and the obstacle with it, as things may have changed since the buttons were
    // last drawn.
    const Fare fare = to_->FareFrom(CurrentLocation::Instance->local, to_->object->transform.LocalPosition());
    if (Obstacle(fare).empty())
        Tell(Traveller::Instance->Go(*to_, by), fare);
}

void TravelPopup::RunTheRest() {
    // Taken before he begins to run, so that Tell can name the price of the rest as it was when he
    // asked.
    const Fare fare = Traveller::Instance->FareOfRest();
    Tell(Traveller::Instance->RunTheRest(), fare);
}

void TravelPopup::BuyFuel() {
    replenish->Hide();
    Game::OpeningStore("Map", "fuel");
}

void TravelPopup::Tell(Traveller::Answer answer, const Fare& fare) {
    // The window closes whatever the answer; only the two refusals below open another.
    window->Hide();
    TravelState& hub = *TravelState::Instance;
    const auto text = [](const char* term, const char* otherwise, int price, int has) {
        // Filled in two passes, price first: with 8 and 5 the text reads "That run takes 8 energy,
        // you have 5."
        const std::string filled =
            Locale::Fill(Locale::TextOr(term, otherwise), "count", std::to_string(price));
        return Locale::Fill(filled, "has", std::to_string(has));
    };
    if (answer == Traveller::Answer::NoEnergy)
        Replenish("Travel/NoEnergyTitle", "icon:energy",
                  text("Travel/NoEnergy", "That run takes {[count]} energy, you have {[has]}.", fare.energy,
                       hub.EnergyInt()),
                  false);
    if (answer == Traveller::Answer::NoFuel)
        Replenish("Travel/NoFuelTitle", "icon:moto",
                  text("Travel/NoFuel", "That drive takes {[count]} fuel, the tank holds {[has]}.", fare.fuel,
                       static_cast<int>(hub.GetFuel(Transport::Moto))),
                  true);
}

void TravelPopup::ShowEnergy() {
    const bool full = TravelState::Instance->Energy() >= fullEnergy;
    Replenish("Travel/Energy", "icon:energy",
              Locale::TextOr(full ? "Travel/Energy_Full" : "Travel/Energy_About", ""), false);
}

void TravelPopup::Replenish(const char* name, const char* icon, const std::string& text, bool fuelLacks) {
    replenishTitle->SetTerm(name);
    replenishIcon->sprite = icon;
    replenishText->SetText(text);
    // Exactly one of the two is active, so the window offers either what helps with fuel or what
    // helps with energy.
    fuel->SetActive(fuelLacks);
    energy->SetActive(!fuelLacks);
    replenish->Show();
}

} // namespace game
