/*
 * Counts down the time of a place while its mark is active, and hands the number to EventLife
 * whenever the counting stops. Enabling the mark or coming back from a pause goes through Restore,
 * which takes off the time spent away. When nothing is left and the player doesn't hold the place,
 * Vanish clears its records and then tells the listeners.
 */
#include "worldmap/events/timer_destroy_locations.hpp"

#include "core/visited_place.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/events/event_life.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/fog_of_war.hpp"
#include "worldmap/place_card.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(TimerDestroyLocations)

void TimerDestroyLocations::OnCreate() {
    // Null when the object's name isn't in the table; the timer then does nothing.
    place_ = EventPlace::Named(object->Name());
    EnterCurrentLocation::Entering.Add(*this, [this](const std::string&) {
        if (kLocName.Get() == object->Name())
            SaveLockTimerQuitPauseEnter();
    });
}
void TimerDestroyLocations::OnEnable() {
    if (place_)
        TimeLocationTimeCalc();
}

void TimerDestroyLocations::SetLeft(const EventPlace& place, float seconds) {
    // Store and running timer must both change, or the timer's next save would write its old count
    // back.
    EventLife(place).Save(seconds);
    for (TimerDestroyLocations* timer : FindAll<TimerDestroyLocations>())
        if (timer->place_ == &place)
            timer->totalTimeDestroy = seconds;
}

void TimerDestroyLocations::VanishUnseen(const EventPlace& place, const std::string& scene) {
    // Read before Forget deletes it. No time on record is not the same as time run out, so such a
    // place is left alone, as it is while timers exist that can remove it themselves.
    const auto left = EventLife(place).Left();
    if (!place.OnMap() || !left || *left > 0 || EventLife(place).HeldByPlayer() ||
        !FindAll<TimerDestroyLocations>().empty())
        return;
    place.Forget();
    LocationSaverLoader::End("LocationSave" + scene);
    Vanished(place);
}

void TimerDestroyLocations::TimeLocationTimeCalc() {
    totalTimeDestroy = EventLife(*place_).Restore();
    place_->SetSpot(object->transform.LocalPosition());
}

void TimerDestroyLocations::SaveLockTimerQuitPauseEnter() {
    // A hidden mark isn't saved: that would write back the time that Forget has deleted.
    if (place_ && ActiveAndEnabled())
        EventLife(*place_).Save(totalTimeDestroy);
}

void TimerDestroyLocations::OnPause(bool paused) {
    if (paused)
        SaveLockTimerQuitPauseEnter();
    else if (place_ && ActiveAndEnabled())
        TimeLocationTimeCalc();
}
void TimerDestroyLocations::OnQuit() {
    SaveLockTimerQuitPauseEnter();
}

void TimerDestroyLocations::OnUpdate() {
    if (!place_)
        return;
    totalTimeDestroy -= Time().delta;
    timeDTime += Time().delta;
    // Stored about once a second instead of every frame. The counter starts at 1, so the first
    // update publishes at once.
    if (timeDTime >= 1) {
        EventLife(*place_).Publish(totalTimeDestroy);
        timeDTime = 0;
    }
    ShowTime();
    // While the player holds the place the count runs on below zero, and it goes at the first
    // update after he lets go.
    if (totalTimeDestroy <= 0 && !EventLife(*place_).HeldByPlayer())
        Vanish();
}

void TimerDestroyLocations::Vanish() {
    // Records go first and the signal comes last, so listeners find the place already off the map.
    place_->Forget();
    if (const auto* way = object->Get<FindWayToLocation>())
        way->End();
    object->SetActive(false);
    FogOfWarPE2D::UpdateFogMapAction();
    Vanished(*place_);
}

void TimerDestroyLocations::ShowTime() {
    const auto* way = object->Get<FindWayToLocation>();
    LocationNameTransformUI* card = way ? way->card.Get() : nullptr;
    if (!card || !card->timer)
        return;
    card->timer->SetActive(totalTimeDestroy > 0);
    card->timerLabel->SetText(Locale::TextOr("Event_Popup/Gone", "Will be gone in"));
    card->timerText->SetText(EventLife::Countdown(totalTimeDestroy));
}

} // namespace game
