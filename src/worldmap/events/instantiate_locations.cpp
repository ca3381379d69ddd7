/*
 * Runs the coming of places when the map opens. Restore first shows what still stands and clears
 * what doesn't, then InstanceLock does one thing: it shows a threat, brings the chosen place, or
 * lets the calendar choose for the next time. InstantHideLocation finds a spot, prepares what the
 * kind needs, and passes the place to Show and Announce. The marks already lie in the scene as
 * children named like the places; they are moved and switched on, not created.
 */
#include "worldmap/events/instantiate_locations.hpp"

#include "core/in_turn.hpp"
#include "core/news.hpp"
#include "core/player_prefs_x.hpp"
#include "core/player_state.hpp"
#include "core/raid_countdown.hpp"
#include "core/raider_status.hpp"
#include "core/shops_state.hpp"
#include "core/visited_place.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/math/random.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/events/event_calendar.hpp"
#include "worldmap/events/event_life.hpp"
#include "worldmap/events/free_spot.hpp"
#include "worldmap/events/place_name.hpp"
#include "worldmap/events/timer_destroy_locations.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/fog_of_war.hpp"
#include "worldmap/map_scroll.hpp"
#include "worldmap/place_card.hpp"
#include "worldmap/threat/raid_threat.hpp"
#include "worldmap/threat/threat_of_attack.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(InstantiateLocations)

namespace {

// Restore asks only whether it exists, so the number itself doesn't matter.
constexpr StoredValue<int> kTrueCampShown{"RaidersTrueLockShow"};

// Null when the scene lacks the parent or the mark, so the result has to be checked.
Object* MarkOf(const EventPlace& place) {
    Object* const places = FindObject("LocationParentsWrapper");
    return places ? places->FindPath(place.name) : nullptr;
}

// Hidden marks don't count, so a place that is gone no longer keeps others away. The positions are
// local to the parent, like the spots that FreeSpot returns.
std::vector<Vec3> OtherPlaces() {
    std::vector<Vec3> spots;
    if (const Object* places = FindObject("LocationParentsWrapper"))
        for (const Object* place : places->Children())
            if (place->Active() && place->Get<FindWayToLocation>())
                spots.push_back(place->transform.LocalPosition());
    return spots;
}

} // namespace

void InstantiateLocations::OnStart() {
    if (!PlayerState::Instance)
        return;
    // The order matters: Restore clears expired records before the calendar asks what is on the
    // map, and the pauses that are over must end before InstanceLock, or their kinds would still
    // be refused.
    Restore();
    EventCalendar::EndPauses(TimeLocationPause);
    InstanceLock();
    PlayerState::Instance->StatSaved.Add(*this, [this](PlayerStat stat, float level, bool) {
        // Answers only to the level that equals the least one. The place then comes at once,
        // without waiting for the map to open again.
        if (stat != PlayerStat::LVL || level != static_cast<float>(EventCalendar::leastLevel))
            return;
        if (const auto kind = EventCalendar::TakeChosen()) // it has waited for that
            InstantHideLocation(*kind);
    });
}

void InstantiateLocations::Restore() {
    if (FakeRaidersLock)
        FakeRaidersLock->SetActive(!kTrueCampShown.Exists());
    bool any = false;
    for (const EventPlace& place : kEventPlaces) {
        Object* const mark = MarkOf(place);
        // Where he stands is there, also when the story has already sent for another.
        const bool stands = mark && (place.OnMap() || kLocName.Get() == place.name);
        // Read before Forget, which deletes the position. A place that is off the record but still
        // holds the hero needs it to be shown where it was.
        const auto spot = place.Spot();
        if (!stands || !place.OnMap())
            place.Forget();
        if (!stands) {
            if (const auto* way = mark ? mark->Get<FindWayToLocation>() : nullptr)
                way->End();
            continue;
        }
        any = true;
        if (spot)
            mark->transform.SetLocalPosition(*spot);
        Show(place, *mark);
    }
    if (!any)
        kLastEvent.Set("");
    // A kind that is already chosen isn't overwritten. Otherwise a lost camp, or a target still
    // promised, is put in line here, and InstanceLock can take it at this same opening.
    if (kNextEvent.Exists())
        return;
    // The raiders have called, but their camp was never placed: without it their story would end.
    const EventPlace& camp = kEventPlaces[kRaiderCamp];
    const Object* const mark = MarkOf(camp);
    if (kRaiderStatus.Get() == RaiderStatus::Called && !camp.OnMap() && mark &&
        mark->Get<FindWayToLocation>()->Entrance())
        kNextEvent.Set(kRaiderCamp);
    else if (kTargetWaits.Get() && !kEventPlaces[kRaidersTarget].OnMap())
        kNextEvent.Set(kRaidersTarget);
}

// The steps exclude each other. TakeChosen runs before ChooseNext, so what is chosen now can't
// come before a later call.
void InstantiateLocations::InstanceLock() {
    if (RaidThreat::TakeNews())
        RaidThreat::Begin();
    // Returns before TakeChosen, so a place in line stays stored while the threat waits for its
    // answer.
    if (RaidThreat::AwaitsAnswer()) {
        if (threat)
            threat->Show();
        return;
    }
    if (const auto kind = EventCalendar::TakeChosen())
        return InstantHideLocation(*kind);
    if (PlayerState::Instance->LVL < EventCalendar::leastLevel)
        return;
    NothingNew();
    EventCalendar::ChooseNext();
}

void InstantiateLocations::InstantHideLocation(EventKind kind) {
    const EventPlace& place = kEventPlaces[kind];
    Object* const mark = MarkOf(place);
    if (!mark)
        return;
    // Stays empty when the place is still on the map, its kind pauses or no room is found; nothing
    // comes then.
    std::optional<Vec3> spot;
    if (!place.OnMap() && !EventCalendar::Pauses(place))
        spot = mark->Active() ? mark->transform.LocalPosition() // he stands there: it takes him nowhere
                              : FreeSpot({MinX, MinY}, {MaxX, MaxY}, OtherPlaces(), closed);
    // Must be read before the next step overwrites it, as the camp's time below depends on whether
    // the house had been promised.
    const bool promised = kind == kRaidersTarget && kTargetWaits.Get();
    if (kind == kRaidersTarget)
        kTargetWaits.Set(!spot);
    // TakeChosen has already removed the kind, so one that comes by chance is dropped here. The
    // raiders' target was marked as waiting above, and Restore puts it in line again.
    if (!spot) {
        if (kind == kRaidersTarget && mark->Active())
            News::Urgent(Locale::TextOr("Raiders/HouseWaits", "The last house must go first"));
        return;
    }
    if (kind == kRaiderCamp) {
        PlayerPrefsX::SetVector3(kRaiderCampPlace, *spot);
        kTrueCampShown.Set(1);
        kRaiderLocationClose.Set(0); // of the camp before
        if (FakeRaidersLock)
            FakeRaidersLock->SetActive(false);
    }
    if (kind == kVendor) // what he asks for holds until he leaves: it takes a trip to fetch
        ShopsState::Instance->CallTrader();
    if (kind == kRaidersTarget) {
        // Name and look are drawn before Show and Announce, which read them. The look is 0 to 5,
        // the index of a child of "Models".
        kTargetName.Set(MadeUpPlaceName());
        kTargetModel.Set(Random::Int(0, 6));
    }
    if (const EventPlace& camp = kEventPlaces[kRaiderCamp];
        kind == kRaidersTarget && kRaiderStatus.Get() == RaiderStatus::SentOut && camp.OnMap()) {
        // A promised house gives the camp a day, 86400 seconds. Otherwise the camp stays at least
        // as long as the house: 10000 left become 28800, while 100000 are kept.
        const auto stands = static_cast<float>(place.mostLife); // for who has missed the house before, too
        TimerDestroyLocations::SetLeft(camp, promised ? kTimeForTarget
                                                      : std::max(stands, EventLife(camp).Left().value_or(0)));
    }
    if (const auto* way = mark->Get<FindWayToLocation>(); way && way->Entrance())
        LocationSaverLoader::Renew("LocationSave" + way->Entrance()->nameLocation);
    // Note and the position come before Show: once the mark's timer is enabled, it files a new
    // life under the name that Note sets, and stores the mark's position as its spot.
    EventCalendar::Note(place);
    mark->transform.SetLocalPosition(*spot);
    Show(place, *mark);
    Announce(kind, *mark);
}

// Serves both a new place and one restored from the store. A trader above zero is left as he is,
// so reopening the map doesn't call him anew.
void InstantiateLocations::Show(const EventPlace& place, Object& mark) {
    ShopsState& hub = *ShopsState::Instance;
    if (&place == &kEventPlaces[kVendor] && hub.GetTrader("Trader") <= 0)
        hub.CallTrader();
    // Exactly the child whose index was drawn is switched on; marks without "Models" skip this.
    if (const Object* models = mark.FindPath("Models")) // one of several houses
        for (Object* model : models->Children())
            model->SetActive(model->SiblingIndex() == kTargetModel.Get());
    mark.SetActive(true);
    if (const auto* way = mark.Get<FindWayToLocation>(); way && way->card)
        way->card->ShowName();
    FogOfWarPE2D::UpdateFogMapAction(); // the map may have been open already
}

void InstantiateLocations::Announce(EventKind kind, const Object& mark) {
    if (!EventPopup)
        return;
    // Kept for CameraGoToNewLock, which runs later and isn't told the place.
    announced_ = mark.transform.LocalPosition();
    const auto* way = mark.Get<FindWayToLocation>();
    LocationName->SetText(kind == kRaidersTarget ? Locale::TextOr("Event_Popup/Event_text_ForRaider", "")
                          : way                  ? way->LocalName()
                                                 : mark.Name());
    // The target's made-up name replaces "house" in the text, so it must be stored by now.
    TimeLocationPopupText->SetText(
        Locale::Fill(Locale::TextOr(kEventPlaces[kind].news, ""), "house", kTargetName.Get()));
    if (way && !way->LockationPrewImage.name.empty())
        ImageLockInPopupSmall->sprite = way->LockationPrewImage;
    InTurn::Show(*EventPopup);
}

void InstantiateLocations::CameraGoToNewLock() {
    EventPopup->Hide();
    // The position is read when the delayed call runs, not when it is made.
    CallLater([this] { MapScroll::Instance->JumpTo(announced_); }, 0.1f);
}

} // namespace game
