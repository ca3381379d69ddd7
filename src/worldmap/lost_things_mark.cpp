// On the card of a place: he died there, and what he carried still lies there.
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/place_card.hpp"

namespace game {

class LostThingsMark : public rt::Component {
public:
    rt::Ref<rt::Object> mark;

    void OnStart() override {
        const auto* card = object->Get<LocationNameTransformUI>();
        mark->SetActive(card && card->place && card->place->HeroLiesHere());
    }
    DESCRIBE(LostThingsMark, (rt::Component), mark)
};
REGISTER_COMPONENT(LostThingsMark)

} // namespace game
