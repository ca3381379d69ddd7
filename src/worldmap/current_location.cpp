#include "worldmap/current_location.hpp"

#include "core/event_manager.hpp"
#include "core/player_prefs_x.hpp"
#include "core/visited_place.hpp"
#include "worldmap/find_way_to_location.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(CurrentLocation)

void CurrentLocation::OnStart() {
    if (!cam)
        cam = FindObjectAt("MapCanvas/Map");
    if (!Home)
        Home = FindObjectAt("LocationParentsWrapper/Home");
    const std::string stands = kLocName.Get();
    if (stands.empty())
        CurLocation = Home;
    else
        for (const auto* place : FindAll<FindWayToLocation>())
            if (place->nameID == stands)
                CurLocation = place->object;
    if (!CurLocation)
        CurLocation = Home;
    Show();
    if (cam)
        cam->transform.SetLocalPosition(-local);
}

void CurrentLocation::SetLocationToMain() {
    if (const auto tagged = FindTagged("CurrentLocation"); !tagged.empty())
        CurLocation = tagged.front();
    Show();
}

void CurrentLocation::Show() {
    if (CurLocation) {
        local = CurLocation->transform.LocalPosition();
        PlayerPrefsX::SetVector3("localPosition", local);
        for (const char* child : {"ButtonEnterLocation", "PlayerImage"})
            if (Object* shown = CurLocation->FindPath(child))
                shown->SetActive(true);
    }
    EventManager::TriggerEvent("Vector2CurrentLoc");
}

} // namespace game
