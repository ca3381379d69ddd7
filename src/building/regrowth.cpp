#include "building/building_assistant.hpp"
#include "core/game_dates.hpp"
#include "core/game_scenes.hpp"
#include "core/resources_prefabs.hpp"
#include "core/this_place.hpp"
#include "inventory/box_trigger.hpp"
#include "items/item_storage.hpp"
#include "locations/i_mechanism.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/saver_loader_object_base.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/format.hpp"

#include <algorithm>

namespace game {
using namespace rt;

// Other places come back whole some time after a visit. Home stays as the player left it, so here trees,
// plants and loose stones return by themselves: once a day, where nothing is built near them.
class Regrowth : public Component {
public:
    static constexpr int order = LocationSaverLoader::order + 1; // and before the ground is measured
    float fromBuildings = 5;                                     // metres

    void OnCreate() override {
        constexpr const char* grown = "HomeGrown";
        const auto since = GameDates::SecondsSince(grown);
        if (since && *since < kSecondsADay)
            return;
        GameDates::WriteTimestamp(grown, TrustedClock::LocalNow());
        if (!since) // the first day begins now
            return;
        // Before the place is loaded, which takes away what the player has felled.
        for (const Object* thing : FindTagged("Resource"))
            if (auto* saver = thing->Get<SaverLoaderObjectBase>();
                saver && !thing->Get<ItemContainer>() && !thing->Get<IMechanism>())
                planted_.push_back({Replace(thing->Name(), "(Clone)", ""), thing->transform.Position(),
                                    thing->transform.Rotation(), saver->SavedDataJson()});
    }

    void OnStart() override {
        if (!planted_.empty() && ThisPlace::ComesBack())
            Grow();
    }
    DESCRIBE(Regrowth, (Component), fromBuildings)

private:
    struct Plant {
        std::string name; // of its template
        Vec3 place;
        Quat turn;
        std::string looks;
    };

    void Grow() const {
        std::vector<Vec3> standing, built;
        for (const Object* thing : FindTagged("Resource"))
            standing.push_back(thing->transform.Position());
        const auto& assistant = BuildingAssistant::Instance;
        if (assistant && assistant->gridCont && assistant->model())
            for (const BuildingItem& item : assistant->model()->GetAllBuildingItems()) {
                const Cell cell = item.CellItem(assistant->model()->grid);
                built.push_back(assistant->gridCont->transform.Position() + Vec3(cell.PosX, 0, cell.PosZ));
            }
        std::vector<Vec3> boxes; // and bodies that can be searched
        for (const BoxTrigger* box : FindAll<BoxTrigger>())
            boxes.push_back(box->object->transform.Position());
        const auto none = [](const std::vector<Vec3>& things, Vec3 place, float within) {
            return std::ranges::none_of(things, [&](Vec3 thing) {
                return glm::distance(Vec2(thing.x, thing.z), Vec2(place.x, place.z)) < within;
            });
        };
        for (const Plant& plant : planted_)
            if (none(standing, plant.place, 0.5f) && none(boxes, plant.place, 1.2f) &&
                none(built, plant.place, fromBuildings))
                if (const Object* source = ResourcesPrefabs::GetPrefabEnemyByName("Resource\\" + plant.name))
                    Instantiate(*source, plant.place, plant.turn, GameScenes::GetParentOfTag("Resource"))
                        .Get<SaverLoaderObjectBase>()
                        ->LoadData(plant.looks);
    }

    std::vector<Plant> planted_;
};
REGISTER_COMPONENT(Regrowth)

} // namespace game
