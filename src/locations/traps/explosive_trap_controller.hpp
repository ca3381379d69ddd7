#pragma once

#include "locations/traps/explosive_container.hpp"

namespace game {

// Wires up some of the cars below its object when the place is new. Which wreck a car leaves is told by the
// name of its model: the first of the list for Car_03B, then Car_03A and Car_04(.
class ExplosiveTrapController : public rt::Component {
public:
    static inline rt::Ref<ExplosiveTrapController> Instance;

    std::vector<rt::Ref<rt::Object>> BrokenCars; // templates
    int ExplosiveCarsCount = 4;
    rt::Ref<rt::Object> ExplosiveSettings; // template with the ExplosiveContainer

    // Puts what was stored back onto its car.
    void LoadBrokenCar(ExplosiveContainer& explosiveSettings, const std::string& unicName, bool isDestroyed);
    static std::string ModelKey(const rt::Object* car);

    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(ExplosiveTrapController, (rt::Component), BrokenCars, ExplosiveCarsCount, ExplosiveSettings)

private:
    bool Wire(ContainerObject& car, ExplosiveContainer& rig) const;
};

} // namespace game
