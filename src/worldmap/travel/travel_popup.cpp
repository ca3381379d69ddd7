#include "worldmap/travel/travel_popup.hpp"

#include "core/game_manager.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/current_location.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/travel/danger_and_loot.hpp"

#include <fmt/format.h>

namespace game {
using namespace rt;

REGISTER_COMPONENT(TravelPopup)

namespace {

const Colour kEnough{1, 1, 1, 1}, kTooLittle{1, 0.54f, 0.47f, 1};

void Light(const std::vector<Ref<Object>>& pips, int count) {
    for (std::size_t i = 0; i < pips.size(); ++i)
        pips[i]->SetActive(static_cast<int>(i) < count);
}

std::string With(const char* term, const char* otherwise, int amount) {
    return Locale::Fill(Locale::TextOr(term, otherwise), "count", std::to_string(amount));
}

} // namespace

void TravelPopup::Show(FindWayToLocation& to) {
    if (Traveller::Instance->Way() || CurrentLocation::Instance->Place() == &to)
        return;
    to_ = &to;
    title->SetText(to.LocalName());
    picture->sprite = to.LockationPrewImage;
    const auto* found = to.object->Get<LocationDangerAndLootToPopup>();
    const LocationDangerAndLootToPopup unknown;
    const auto& levels = found ? *found : unknown;
    const DangerLook look = DangerLook::Of(levels.DangerLevel);
    danger->SetText(look.text);
    danger->colour = look.colour;
    Light(dangerPips, levels.DangerLevel);
    Light(woodPips, levels.WoodLevel);
    Light(rockPips, levels.RockLevel);
    Light(steelPips, levels.SteelLevel);
    Light(lootPips, levels.LootLevel);
    ShowModes();
    window->Show();
}

std::string TravelPopup::Obstacle(const Fare& fare) const {
    const bool drives = GameManager::Instance->travelTransport == Transport::Moto;
    if (!to_->Built() || to_->NeedTransportInt < 1 || to_->NeedTransportInt > 2)
        return Locale::TextOr("Travel/Closed", "Nobody has found a way in yet");
    if (to_->NeedTransportInt == 2 && !drives)
        return Locale::TextOr("Travel/NeedsTransport", "Too far on foot: come with a motorcycle");
    if (to_->Vanishes(fare.run) && !drives)
        return Locale::TextOr("Travel/TooLate", "It will be over before you get there");
    return "";
}

void TravelPopup::ShowModes() {
    GameManager& hub = *GameManager::Instance;
    const bool drives = hub.travelTransport == Transport::Moto;
    const bool onlyDrive = drives && (to_->nameID == "Ghost Forest" || to_->nameID == "The Roda Shelter");
    const Fare fare = to_->FareFrom(CurrentLocation::Instance->local, to_->object->transform.LocalPosition());
    const std::string obstacle = Obstacle(fare);
    message->SetText(obstacle);

    const auto show = [&](Mode& mode, Travel by, bool shown, int price, float has) {
        mode.button->object->SetActive(shown && obstacle.empty());
        mode.button->interactable = by == Travel::Drive || !to_->Vanishes(fare.Seconds(by));
        mode.time->SetText(Countdown(std::ceil(fare.Seconds(by))));
        if (mode.price) {
            mode.price->SetText("-" + std::to_string(price));
            mode.price->colour = has < static_cast<float>(price) ? kTooLittle : kEnough;
        }
    };
    show(walk, Travel::Walk, !onlyDrive, 0, 0);
    show(run, Travel::Run, !onlyDrive, fare.energy, hub.Energy());
    show(drive, Travel::Drive, drives, fare.fuel, hub.GetFuel(Transport::Moto));
}

void TravelPopup::OnUpdate() {
    if (window->shown && to_) // energy comes back, events end
        ShowModes();
}

void TravelPopup::Start(Travel by) {
    if (!to_)
        return;
    const int energy =
        to_->FareFrom(CurrentLocation::Instance->local, to_->object->transform.LocalPosition()).energy;
    Refuse(Traveller::Instance->Go(*to_, by), energy);
}

void TravelPopup::RunTheRest() {
    const int energy = Traveller::Instance->FareOfRest().energy;
    Refuse(Traveller::Instance->RunTheRest(), energy);
}

void TravelPopup::Refuse(Traveller::Answer answer, int energy) {
    if (answer == Traveller::Answer::NoFuel) {
        GameManager::OpenStore("Map", "fuel");
        return;
    }
    window->Hide();
    if (answer != Traveller::Answer::NoEnergy)
        return;
    replenishText->SetText(
        Locale::Fill(With("Travel/NoEnergy",
                          "A run there takes {[count]} energy, you have {[has]}. A point comes "
                          "back every 5 minutes, also while you are away.",
                          energy),
                     "has", std::to_string(GameManager::Instance->EnergyInt())));
    replenish->Show();
}

void TravelPopup::BuyEnergy() {
    replenish->Hide();
    GameManager::OpenStore("Replenish energy", "energy");
}

} // namespace game
