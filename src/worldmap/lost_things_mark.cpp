// The hero died somewhere, and what he carried still lies there: the map shows where.
#include "runtime/scene/world.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/off_screen_indicator.hpp"
#include "worldmap/place_card.hpp"

#include <algorithm>

namespace game {
using namespace rt;

// On the card of a place.
class LostThingsMark : public Component {
public:
    Ref<Object> mark;

    void OnStart() override {
        const auto* card = object->Get<LocationNameTransformUI>();
        mark->SetActive(card && card->place && card->place->HeroLiesHere());
    }
    DESCRIBE(LostThingsMark, (Component), mark)
};
REGISTER_COMPONENT(LostThingsMark)

// On an arrow at the map's edge. Home has one of its own.
class LostThingsArrow : public Component {
public:
    void OnStart() override {
        const auto places = FindAll<FindWayToLocation>(true);
        const auto found = std::ranges::find_if(places, [](const FindWayToLocation* place) {
            return place->nameID != "Home" && place->HeroLiesHere();
        });
        if (found != places.end())
            object->Get<OffScreenIndicator>()->target = (*found)->object;
    }
    DESCRIBE(LostThingsArrow, (Component))
};
REGISTER_COMPONENT(LostThingsArrow)

} // namespace game
