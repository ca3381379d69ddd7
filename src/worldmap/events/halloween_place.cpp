// The ball is on the map for a week; longer only for whoever is there or on his way then.
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/visited_place.hpp"
#include "locations/halloween/halloween_week.hpp"
#include "runtime/scene/object.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/travel/journey.hpp"

namespace game {
using namespace rt;

class HalloweenPlace : public Component {
public:
    static constexpr int order = -10; // before the map looks for where the hero is
    Ref<FindWayToLocation> place;

    void OnStart() override {
        if (!place)
            return;
        const std::string& name = place->nameID;
        const auto journey = Journey::Stored();
        const bool held = kLocName.Get() == name || (journey && journey->destination == name);
        const bool stands = IsHalloween() || held;
        place->object->SetActive(stands);
        if (!stands)
            place->End();                                       // next year's is another one
        if (IsHalloween() && !PlayerPrefsExtend::HasKey(kBall)) // hasn't been there yet
            CallLater(
                [] { News::Urgent(Locale::TextOr("Celebrate/Helloween/Music", "Music from the woods")); }, 3);
    }
    DESCRIBE(HalloweenPlace, (Component), place)

private:
    static constexpr const char* kBall = "LocationSaveHalloween";
};
REGISTER_COMPONENT(HalloweenPlace)

} // namespace game
