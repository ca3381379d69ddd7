/*
 * Takes the hero over the map: a journey is paid for at its start, stored with its price, and
 * picked up again after a restart. Go fills way_ and OnUpdate steps it until Arrive empties it;
 * OnStart restores a stored one. Whether he travels is told by way_ alone, since destination_
 * stays set after the arrival.
 */
#include "worldmap/travel/traveller.hpp"

#include "core/move_hero.hpp"
#include "core/saving.hpp"
#include "core/transport.hpp"
#include "core/travel_state.hpp"
#include "core/visited_place.hpp"
#include "runtime/services/notifications.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/current_location.hpp"
#include "worldmap/find_way_to_location.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(Traveller)

Traveller::Answer Traveller::Go(FindWayToLocation& to, Travel by) {
    if (way_)
        return Answer::Travels;
    Journey way;
    way.destination = to.nameID;
    way.by = by;
    way.departure = CurrentLocation::Instance->local;
    way.target = to.object->transform.LocalPosition();
    const Fare fare = to.FareFrom(way.departure, way.target);
    way.seconds = fare.Seconds(by);

    TravelState& hub = *TravelState::Instance;
    // Both checks come before the first change, so a refusal leaves energy, fuel and place as they
    // were. Just enough will do: 5 energy pays a fare of 5. A walk is never refused for want of
    // either.
    if (by == Travel::Run && hub.Energy() < static_cast<float>(fare.energy))
        return Answer::NoEnergy;
    if (by == Travel::Drive && hub.GetFuel(Transport::Moto) < static_cast<float>(fare.fuel))
        return Answer::NoFuel;

    const PlayerPrefsExtend::OneCommit together; // else a kill would take the price and not the way
    if (by == Travel::Run)
        hub.SetEnergy(hub.Energy() - static_cast<float>(fare.energy));
    if (by == Travel::Drive)
        hub.ChangeFuel(Transport::Moto, -static_cast<float>(fare.fuel));
    kLockNameWhereRun.Set(kLocName.Get());
    kWeDrive.Set(by == Travel::Drive);
    destination_ = &to;
    way.price = by == Travel::Run ? fare.energy : by == Travel::Drive ? fare.fuel : 0;
    // Keep reads way_ and destination_, so both are set before it. SetOut comes last, when the
    // journey is stored.
    way_ = way;
    Keep();
    CurrentLocation::Instance->Leave();
    SetOut(*way_);
    return Answer::Goes;
}

Fare Traveller::FareOfRest() const {
    return way_ && destination_ ? destination_->FareFrom(way_->Place(), way_->target) : Fare{};
}

Traveller::Answer Traveller::RunTheRest() {
    // Travels also answers when he stands still, drives or runs: there is no walk to shorten.
    if (!way_ || way_->by != Travel::Walk || way_->runsRest)
        return Answer::Travels;
    const Fare rest = FareOfRest();
    TravelState& hub = *TravelState::Instance;
    if (hub.Energy() < static_cast<float>(rest.energy))
        return Answer::NoEnergy;
    const PlayerPrefsExtend::OneCommit together;
    hub.SetEnergy(hub.Energy() - static_cast<float>(rest.energy));
    way_->RunTheRest(rest);
    Keep();
    return Answer::Goes;
}

// Whoever is on his way counts as being where he goes to.
void Traveller::Keep() const {
    const PlayerPrefsExtend::OneCommit together;
    way_->Store();
    if (destination_)
        MoveHero(destination_->MapPlace());
    PlayerPrefsExtend::Save();
}

void Traveller::OnStart() {
    way_ = Journey::Stored();
    if (!way_)
        return;
    destination_ = FindWayToLocation::Find(way_->destination);
    if (destination_)
        way_->seconds = destination_->FareFrom(way_->departure, way_->target)
                            .Seconds(way_->runsRest ? Travel::Run : way_->by);
    else // this version knows no such place
        destination_ = FindWayToLocation::Find("Home");
    // As in Go, but without SetOut, for nothing is paid now.
    CurrentLocation::Instance->Leave();
}

void Traveller::OnUpdate() {
    if (way_ && way_->Step(Time().unscaledDelta))
        Arrive();
}

void Traveller::Arrive() {
    // Emptied first, so that listeners to Arrived already find Way() null; the copy is what they
    // are told of.
    const Journey way = *std::exchange(way_, {});
    const PlayerPrefsExtend::OneCommit together;
    Journey::Forget();
    kLockNameWhereRun.Set("");
    if (destination_)
        destination_->SetCurLocationReset();
    PlayerPrefsExtend::Save();
    Arrived(way);
}

void Traveller::OnPause(bool paused) {
    if (!way_)
        return;
    constexpr int walkEnds = 1000;
    // Cancelled on both pause and return: a quit after a pause schedules no second notice, and
    // none comes while he plays.
    Notifications::Cancel(walkEnds);
    if (paused) {
        Keep();
        if (way_->by == Travel::Walk)
            Notifications::Schedule(
                {walkEnds, Locale::TextOr("Notification_Messages/Walk_Title", "You have arrived"),
                 Locale::TextOr("Notification_Messages/Walk_Message", "Time to look around")},
                way_->Left());
    } else if (const auto kept = Journey::Stored()) {
        // Just the elapsed time is taken over; if the journey is over by now, the next OnUpdate
        // lets him arrive.
        way_->elapsed = kept->elapsed;
    }
}

} // namespace game
