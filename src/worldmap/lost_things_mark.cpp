// On the card of a place: he died there, and what he carried still lies there.
#include "locations/location_saver_loader.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/place_card.hpp"

namespace game {

class LostThingsMark : public rt::Component {
public:
    rt::Ref<rt::Object> mark;

    void OnStart() override {
        const auto* card = object->Get<LocationNameTransformUI>();
        const auto* entrance = card && card->place ? card->place->Entrance() : nullptr;
        mark->SetActive(
            entrance &&
            (LocationSaverLoader::HeroLiesAt(entrance->nameLocation, entrance->difficulty) ||
             LocationSaverLoader::HeroLiesAt(entrance->nameLocation + "_floor1", entrance->difficulty)));
    }
    DESCRIBE(LostThingsMark, (rt::Component), mark)
};
REGISTER_COMPONENT(LostThingsMark)

} // namespace game
