/*
 * Makes a card for every place found on the map and links the two both ways. A card writes the
 * place's name and danger into its texts at the start, and again when the language changes or the
 * place's reloader signals Forgotten. Pressing a card passes the press on to its place.
 */
#include "worldmap/place_card.hpp"

#include "locations/location_reloader.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/travel/danger_and_loot.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(LocationNameTransformUI)
REGISTER_COMPONENT(PlaceCards)

void LocationNameTransformUI::OnStart() {
    ShowName();
    Locale::Changed().Add(*this, [this] { ShowName(); });
    // A card without a place has no reloader to listen to.
    if (auto* reloader = place ? place->object->Get<LocationReloader>() : nullptr)
        reloader->Forgotten.Add(*this, [this] { ShowName(); });
}

void LocationNameTransformUI::ShowName() {
    if (!place)
        return;
    nameText->SetText(place->LocalName());
    const auto* found = place->object->Get<LocationDangerAndLootToPopup>();
    // Without an entrance no danger is shown, whatever its level.
    const bool dangerous = place->Entrance() && found && found->DangerLevel > 0;
    // The default look replaces the text and colour of an earlier call.
    const DangerLook look = dangerous ? found->LookNow() : DangerLook{};
    danger->SetText(look.text);
    danger->colour = look.colour;
}

void LocationNameTransformUI::Press() {
    if (place)
        place->FindVector2();
}

bool LocationNameTransformUI::Follows() {
    // An inactive place is not followed.
    return place && place->object->Active() && !TestActive();
}

void PlaceCards::OnStart() {
    for (FindWayToLocation* place : FindAll<FindWayToLocation>(true)) {
        Object& made = Instantiate(*card, object);
        made.SetName(place->object->Name());
        auto& own = *made.Get<LocationNameTransformUI>();
        own.place = place;
        own.child = place->object;
        place->card = &own;
        if (auto* reloader = place->object->Get<LocationReloader>()) {
            // The reloader gets this card's own timer parts to work with; a place without a
            // reloader leaves them unassigned.
            reloader->TimerBorder = own.timer;
            reloader->TimerOfLocation = own.timerText;
        }
    }
}

} // namespace game
