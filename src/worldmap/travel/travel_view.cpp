// The way as the player sees it: the line, the traveller with his countdown, and where he is or goes to.
#include "core/transport.hpp"
#include "core/travel_state.hpp"
#include "effects/follower_card.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/current_location.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/map_line.hpp"
#include "worldmap/map_scroll.hpp"
#include "worldmap/travel/travel_popup.hpp"

namespace game {
using namespace rt;

class TravelView : public Component {
public:
    static constexpr int order = 60; // he stands somewhere, or is on his way

    Ref<Text> caption, placeName; // "You are at", "On the way to"
    Ref<Image> icon;              // of the hero's card
    Ref<Text> countdown;
    Ref<Object> enter, closed; // he can go in, or not yet
    Ref<Object> runRest;
    Ref<Text> runRestPrice;
    Ref<MapLine> line;
    Ref<Text> fuel;
    Ref<Object> fuelPanel;

    void RunTheRest() {
        if (TravelPopup::Instance)
            TravelPopup::Instance->RunTheRest();
    }
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(TravelView, (Component), caption, placeName, icon, countdown, enter, closed, runRest,
             runRestPrice, line, fuel, fuelPanel, RunTheRest)

private:
    void Stand();
    void Leave();
    Ref<Object> mark_; // moves over the map; the hero's card follows it
};
REGISTER_COMPONENT(TravelView)

void TravelView::OnStart() {
    mark_ = &Create("PlayerImage", MapScroll::Instance->map.Get());
    mark_->SetActive(false);
    Stand();
    Locale::Changed().Add(*this, [this] { mark_->ActiveSelf() ? Leave() : Stand(); });
}

void TravelView::Stand() {
    mark_->SetActive(false);
    line->points.clear();
    const FindWayToLocation* place = CurrentLocation::Instance->Place();
    caption->SetText(Locale::TextOr("Travel/Here", "You are at"));
    placeName->SetText(place ? place->LocalName() : "");
    icon->sprite = "icon:person";
    enter->SetActive(place && place->Entrance());
    closed->SetActive(place && !place->Entrance());
}

void TravelView::Leave() {
    mark_->SetActive(true);
    enter->SetActive(false);
    closed->SetActive(false);
    const FindWayToLocation* to = Traveller::Instance->Destination();
    caption->SetText(Locale::TextOr("Travel/OnTheWay", "On the way to"));
    placeName->SetText(to ? to->LocalName() : "");
}

void TravelView::OnUpdate() {
    TravelState& hub = *TravelState::Instance;
    fuelPanel->SetActive(hub.travelTransport == Transport::Moto);
    fuel->SetText(std::to_string(static_cast<int>(hub.GetFuel(Transport::Moto))) + " / " +
                  std::to_string(static_cast<int>(hub.GetTank(Transport::Moto))));

    const Journey* way = Traveller::Instance->Way();
    if (mark_->ActiveSelf() != (way != nullptr))
        way ? Leave() : Stand();
    countdown->object->SetActive(way);
    const bool walks = way && way->by == Travel::Walk && !way->runsRest;
    const int price = walks ? Traveller::Instance->FareOfRest().energy : 0;
    runRest->SetActive(price > 0);                             // nearly there he just walks on
    const bool west = way && way->target.x < way->departure.x; // all his pictures look to the east
    icon->object->transform.SetLocalScale({west ? -1 : 1, 1, 1});
    if (!way)
        return;
    mark_->transform.SetLocalPosition(way->Place());
    line->points = {way->Place(), way->target};
    icon->sprite = walks ? "walk" : way->by == Travel::Drive ? "icon:moto" : "run";
    countdown->SetText(MinuteClock(static_cast<int>(way->Left())));
    runRestPrice->SetText("-" + std::to_string(price));
}

} // namespace game
