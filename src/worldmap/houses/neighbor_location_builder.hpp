// Puts up a neighbour's house, and can have it robbed.
#pragma once

#include "runtime/scene/object.hpp"
#include "worldmap/houses/neighbor_house.hpp"

#include <array>
#include <map>

namespace game {

class AnothersWallObject;
class GeneratorSelection;

class NeighborLocationBuilder : public rt::Component {
public:
    static constexpr int order = -940; // the place has found what it kept of the house

    rt::Ref<rt::Object> LocationParent; // of the house; its origin is the corner of the grid

    // Each at most once a visit, before the place looks for what it kept. `isFirstTime`: all boxes are filled
    // anew; otherwise the house comes back as it was left.
    void BuildLocation(const Neighbor::Location& house, bool isFirstTime);
    void DestroyLocation(const Neighbor::Location& house); // raiders were here

    void OnCreate() override;
    DESCRIBE(NeighborLocationBuilder, (rt::Component), LocationParent)

private:
    using Breakables = std::map<std::string, rt::Ref<AnothersWallObject>>;

    rt::Object* Place(const std::string& piece, rt::Vec3 place, float turn) const;
    void InstantiateBench(const Neighbor::Bench& bench, bool isFirstTime);
    void InstantiateWall(const Neighbor::Wall& wall);
    void ChooseBigBox();
    void BreakOpen(const std::string& bench);
    std::vector<Neighbor::Cell> WaysInto(const Neighbor::Room& room) const;

    std::map<int, rt::Ref<rt::Object>> _roofs; // by the number of the room
    Breakables _benches, _walls;
    std::vector<rt::Ref<GeneratorSelection>> _loot, _bigBoxes;
    std::array<std::array<Neighbor::Cell, Neighbor::kGrid>, Neighbor::kGrid> _grid; // [row][column]
};

} // namespace game
