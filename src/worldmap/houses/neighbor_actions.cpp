// All that may have happened to a neighbour's house.
#include "core/player_prefs_extend.hpp"
#include "core/travel_state.hpp"
#include "locations/location_saver_loader.hpp"
#include "worldmap/houses/neighbor_keys.hpp"
#include "worldmap/houses/neighbor_location.hpp"

namespace game {

bool ActionNeighborBase::CanHappen(const NeighborVisit& visit) const {
    const std::string& name = object->Name();
    return visit.secondsSince >= Cooldown && visit.step >= MinimumStep &&
           (name == "NextStep" || name != visit.lastAction) && (!MustBeNextStep || visit.hasNextStep) &&
           Probability >= visit.draw;
}

namespace {

// The house of this step; `fresh`: nothing of how it was left stays.
const Neighbor::Location* Build(const std::string& neighbour, NeighborLocationBuilder& builder, int steps,
                                bool fresh) {
    const NeighborKeys keys(neighbour);
    // A stored step of 2 with one more builds Step3; with none more it builds Step2 again.
    const int step = PlayerPrefsExtend::GetInt(keys.step) + steps;
    // Comes before BuildLocation, so that the new house isn't put up on what was kept of the last
    // visit. Without a TravelState there is no place to name.
    if (fresh && TravelState::Instance)
        LocationSaverLoader::Renew(NeighborKeys::Place(TravelState::Instance->CurrentLocation(), neighbour));
    if (steps > 0)
        PlayerPrefsExtend::SetInt(keys.step, step);
    const auto* house = Neighbor::GetLocationFile(PlayerPrefsExtend::GetInt(keys.building), step);
    if (house)
        builder.BuildLocation(*house, fresh);
    // Null if there is no record for this step; nothing has been built then.
    return house;
}

} // namespace

class FirstStart : public ActionNeighborBase {
    void Action(const std::string& neighbour, NeighborLocationBuilder& builder) override {
        const NeighborKeys keys(neighbour);
        // Building and step must be stored before Build, which reads both back and so starts with
        // Step0.
        PlayerPrefsExtend::SetInt(keys.building, GetRandomStaticNeighborNumber());
        PlayerPrefsExtend::SetInt(keys.step, 0);
        Build(neighbour, builder, 0, true);
    }

public:
    DESCRIBE(FirstStart, (ActionNeighborBase))
};
REGISTER_COMPONENT(FirstStart)

// He has built on.
class NeighborNextStep : public ActionNeighborBase {
    void Action(const std::string& neighbour, NeighborLocationBuilder& builder) override {
        Build(neighbour, builder, 1, true);
    }

public:
    DESCRIBE(NeighborNextStep, (ActionNeighborBase))
};
REGISTER_COMPONENT(NeighborNextStep)

// The same, and then raiders came.
class DestroyNextStep : public ActionNeighborBase {
    void Action(const std::string& neighbour, NeighborLocationBuilder& builder) override {
        // The house is first put up whole, as the destruction works on what stands; without a
        // record there is nothing to destroy.
        if (const auto* house = Build(neighbour, builder, 1, true))
            builder.DestroyLocation(*house);
    }

public:
    DESCRIBE(DestroyNextStep, (ActionNeighborBase))
};
REGISTER_COMPONENT(DestroyNextStep)

// He has mended what was broken and filled his boxes.
class RestoreCurrentStep : public ActionNeighborBase {
    void Action(const std::string& neighbour, NeighborLocationBuilder& builder) override {
        // The step stays the same, but what was kept of the place is renewed, unlike in
        // NotEnoughTimeHasPassed.
        Build(neighbour, builder, 0, true);
    }

public:
    DESCRIBE(RestoreCurrentStep, (ActionNeighborBase))
};
REGISTER_COMPONENT(RestoreCurrentStep)

class NotEnoughTimeHasPassed : public ActionNeighborBase {
    void Action(const std::string& neighbour, NeighborLocationBuilder& builder) override {
        // Neither the step nor the saved state is touched, so the hero finds the house as he left
        // it.
        Build(neighbour, builder, 0, false);
    }

public:
    DESCRIBE(NotEnoughTimeHasPassed, (ActionNeighborBase))
};
REGISTER_COMPONENT(NotEnoughTimeHasPassed)

} // namespace game
