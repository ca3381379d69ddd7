// What is stored of a neighbour: all under his name.
#pragma once

namespace game {

struct NeighborKeys {
    explicit NeighborKeys(const std::string& name)
        : building("NeighborBuildingNumber_" + name), step("NeighborStepNumber_" + name),
          lastAction("NeighborRodaState_" + name), openTime("Neighbor" + name + "RodaOpenTime"),
          completelyPassed(name + "LocationIsCompletelyPassed") {}

    std::string building, step;
    std::string lastAction;       // the name of what happened to his house, if the next may not be the same
    std::string openTime;         // when it did, in seconds since 1970
    std::string completelyPassed; // there once he has built all he wanted

    static std::string Place(const std::string& scene, const std::string& name) { // as it was left
        return "LocationSave" + scene + name;
    }
};

} // namespace game
