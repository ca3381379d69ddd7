/*
 * Draws cars at random in a new place, hangs a copy of the rig below each and ties it to the wreck
 * that fits the car's model. When the player comes back nothing is drawn: the saver at the end
 * reads the stored name and state and passes its rig through Instance to LoadBrokenCar. Both ways
 * meet in Wire, which alone decides whether a car can carry a rig.
 */
#include "locations/traps/explosive_trap_controller.hpp"

#include "core/this_place.hpp"
#include "items/item_storage.hpp"
#include "locations/saved_values.hpp"
#include "runtime/math/random.hpp"
#include "runtime/render/render.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <array>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ExplosiveTrapController)

std::string ExplosiveTrapController::ModelKey(const Object* car) {
    // Seven characters tell the models apart: "Car_04(Clone)" gives "Car_04(". A shorter name
    // comes back whole, and no car gives an empty key, which matches no model.
    return car ? car->Name().substr(0, 7) : "";
}

void ExplosiveTrapController::OnCreate() {
    if (!Instance)
        Instance = this;
}

void ExplosiveTrapController::OnStart() {
    if (ThisPlace::ComesBack() || !ExplosiveSettings)
        return;
    // Taken before any rig is made: an ExplosiveContainer is a ContainerObject too and would
    // otherwise be drawn as a car.
    std::vector<ContainerObject*> cars = object->GetAllInChildren<ContainerObject>();
    if (ExplosiveCarsCount > static_cast<int>(cars.size()))
        Log::Warning("{}: {} cars are to explode, but only {} stand here", object->Name(), ExplosiveCarsCount,
                     cars.size());
    // A drawn car leaves the list, so none gets two rigs. One that Wire refuses still uses up its
    // draw, so fewer than ExplosiveCarsCount may end up wired.
    for (int left = ExplosiveCarsCount; left > 0 && !cars.empty(); --left) {
        const auto chosen = cars.begin() + Random::Int(0, static_cast<int>(cars.size()));
        Object& rig = Instantiate(*ExplosiveSettings, (*chosen)->object);
        rig.SetName(ExplosiveSettings->Name()); // by which it is stored
        if (!rig.Get<ExplosiveContainer>() || !Wire(**chosen, *rig.Get<ExplosiveContainer>()))
            DestroyNow(&rig);
        cars.erase(chosen);
    }
}

bool ExplosiveTrapController::Wire(ContainerObject& car, ExplosiveContainer& rig) const {
    static constexpr std::array<std::string_view, 3> models{"Car_03B", "Car_03A", "Car_04("};
    const auto* renderer = car.object->GetInChildren<MeshRenderer>(); // its own come before the rig's
    Object* whole = renderer ? renderer->object : nullptr;
    const auto model = std::ranges::find(models, ModelKey(whole));
    const auto index = static_cast<std::size_t>(model - models.begin());
    // The place in models is also the place in BrokenCars: "Car_04(" has index 2 and is refused if
    // the list holds only two wrecks. Nothing has been changed on the car or the rig up to here.
    if (model == models.end() || index >= BrokenCars.size())
        return false;
    rig.BrokenCar = BrokenCars[index];
    rig.StartCar = whole;
    car.canInteract = false;
    return true;
}

void ExplosiveTrapController::LoadBrokenCar(ExplosiveContainer& explosiveSettings,
                                            const std::string& unicName, bool isDestroyed) {
    if (unicName.empty())
        return;
    for (ContainerObject* car : object->GetAllInChildren<ContainerObject>()) {
        const auto* box = car->object->Get<ItemContainer>();
        if (!box || box->uniqueName() != unicName)
            continue;
        explosiveSettings.object->SetParent(car->object, false);
        explosiveSettings.object->transform.SetLocal(Vec3(0), Quat(1, 0, 0, 0), Vec3(1));
        // Wire goes first because it fills in the car and its wreck; a car that it refuses isn't
        // wrecked either.
        if (Wire(*car, explosiveSettings) && isDestroyed)
            explosiveSettings.LeaveWreck();
        return;
    }
}

// Which car it sits on, and whether that has blown up.
class SaverLoaderExplosiveCars : public SaverLoaderObjectBase {
public:
    std::string SavedDataJson() override {
        const auto* rig = object->Get<ExplosiveContainer>();
        // The rig hangs below its car, so the name that finds the car again is looked for upwards.
        const auto* box = object->GetInParents<ItemContainer>();
        if (!rig || !box)
            return "";
        ValuesToSave values;
        values.Add("Car_TypeName", ExplosiveTrapController::ModelKey(rig->StartCar.Get()));
        values.Add("Car_Destroyed", rig->IsDestroyed);
        values.Add("Car_UnicName", box->uniqueName());
        return values.ToJson();
    }

    void LoadData(const std::string& data) override {
        const SavedValues values(data);
        bool destroyed = false;
        std::string name;
        values.Read("Car_Destroyed", destroyed);
        values.Read("Car_UnicName", name);
        if (auto* rig = object->Get<ExplosiveContainer>(); rig && ExplosiveTrapController::Instance)
            ExplosiveTrapController::Instance->LoadBrokenCar(*rig, name, destroyed);
    }
    DESCRIBE(SaverLoaderExplosiveCars, (SaverLoaderObjectBase))
};
REGISTER_COMPONENT(SaverLoaderExplosiveCars)

} // namespace game
