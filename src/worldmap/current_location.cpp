/*
 * Keeps the place where the hero stands on the map, from the start through each departure and
 * arrival. Show comes before the map is moved, since it sets local, which both JumpTo and the
 * function given to Follow read.
 */
#include "worldmap/current_location.hpp"

#include "core/event_manager.hpp"
#include "core/move_hero.hpp"
#include "core/player_prefs_x.hpp"
#include "core/visited_place.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/map_scroll.hpp"
#include "worldmap/travel/traveller.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(CurrentLocation)

FindWayToLocation* CurrentLocation::Place() const {
    return CurLocation ? CurLocation->Get<FindWayToLocation>() : nullptr;
}

void CurrentLocation::OnStart() {
    if (!Home)
        Home = FindObjectAt("LocationParentsWrapper/Home");
    // A stored place that still exists wins over one already set in CurLocation; Home serves only
    // when there is neither.
    if (const auto* place = FindWayToLocation::Find(kLocName.Get()))
        CurLocation = place->object;
    if (!CurLocation)
        CurLocation = Home;
    if (const auto* place = Place())
        MoveHero(place->MapPlace()); // the one that was stored may be no more
    Show(true);
    if (MapScroll::Instance)
        MapScroll::Instance->JumpTo(local);
}

void CurrentLocation::SetLocationToMain() {
    // Only the first tagged object counts; with none, the last place is kept and shown again.
    if (const auto tagged = FindTagged("CurrentLocation"); !tagged.empty())
        CurLocation = tagged.front();
    Show(true);
    GoToLocation();
}

void CurrentLocation::Leave() {
    Show(false);
    // Otherwise SetLocationToMain could find the place he left instead of the one he has reached.
    if (CurLocation)
        CurLocation->SetTag("Untagged");
    GoToLocation();
}

void CurrentLocation::Show(bool here) {
    if (CurLocation) {
        // Also done when he leaves, so local remains the place he set out from. The event below
        // goes out even without a place.
        local = CurLocation->transform.LocalPosition();
        PlayerPrefsX::SetVector3("localPosition", local);
        for (const char* child : {"ButtonEnterLocation", "PlayerImage"})
            if (Object* shown = CurLocation->FindPath(child))
                shown->SetActive(here);
    }
    EventManager::TriggerEvent(Events::Vector2CurrentLoc);
}

void CurrentLocation::GoToLocation() {
    if (MapScroll::Instance)
        MapScroll::Instance->Follow([this] {
            // Looked up at each call, so one function serves throughout: the journey's place while
            // there is one, local otherwise.
            const Journey* way = Traveller::Instance ? Traveller::Instance->Way() : nullptr;
            return way ? way->Place() : local;
        });
}

} // namespace game
