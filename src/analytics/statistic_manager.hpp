// Counts trips, deaths and the like in a database. None is made yet, so callers ask first whether there is
// one.
#pragma once

#include "core/location_name.hpp"
#include "runtime/scene/ref.hpp"

namespace game {

struct CraftingBlueprint;

class StatisticManager {
public:
    static inline rt::Ref<StatisticManager> Instance;
    virtual ~StatisticManager() = default;

    virtual void AddTravelComeIn(LocationName location) = 0;
    virtual void AddTravelWalk(LocationName location) = 0; // over the map
    virtual void AddDieHero(LocationName location) = 0;
    virtual void AddBuilding(const CraftingBlueprint& built) = 0; // its materials went into the base
    virtual void CommitToDatabase() = 0;
};

} // namespace game
