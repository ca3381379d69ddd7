// The house of the raiders' tip. One of many layouts, which tools/houses makes, stands there for as long as
// the place is on the map:
//
//   content/NeighborBuildingsFromRaiders/Building10/Step0.json
//   {"Floors": [...], "Mechanism": [...], "Roofs": [...], "Walls": [...]}
//
// Each piece is a template of content/templates/NeighborPrefabs with a place of its own in the world.
#pragma once

#include "core/stored_value.hpp"
#include "runtime/scene/world.hpp"

#include <span>

namespace game {

struct LayoutPoint {
    float x = 0, y = 0, z = 0;
    operator rt::Vec3() const { return {x, y, z}; }
    DESCRIBE(LayoutPoint, (), x, y, z)
};
struct LayoutTurn {
    float x = 0, y = 0, z = 0, w = 1;
    operator rt::Quat() const { return rt::Quat(w, x, y, z); }
    DESCRIBE(LayoutTurn, (), x, y, z, w)
};

struct RaidedHouse {
    struct Floor {
        std::string PrefabName;
        LayoutPoint PrefabPosition;
        DESCRIBE(Floor, (), PrefabName, PrefabPosition)
    };
    struct Piece { // furniture, and what things lie in
        std::string PrefabName;
        LayoutPoint PrefabPosition;
        LayoutTurn PrefabRotation;
        int RoomNumber = 0;
        std::string UniqueName; // by which it is kept
        DESCRIBE(Piece, (), PrefabName, PrefabPosition, PrefabRotation, RoomNumber, UniqueName)
    };
    struct Roof { // of a room
        int Number = 0;
        std::vector<LayoutPoint> RoofPosition; // of each tile
        DESCRIBE(Roof, (), Number, RoofPosition)
    };
    struct Wall {
        std::string PrefabName;
        LayoutPoint PrefabPosition;
        LayoutTurn PrefabRotation;
        std::vector<int> Roofs; // gone when it falls
        std::string UniqueName;
        DESCRIBE(Wall, (), PrefabName, PrefabPosition, PrefabRotation, Roofs, UniqueName)
    };
    std::vector<Floor> Floors;
    std::vector<Piece> Mechanism;
    std::vector<Roof> Roofs;
    std::vector<Wall> Walls;
    DESCRIBE(RaidedHouse, (), Floors, Mechanism, Roofs, Walls)
};

class NeighborLocationFromRaiders : public rt::Component {
public:
    static constexpr int order = -940;           // the place finds what it kept in a house that stands
    static const std::span<const int> Locations; // the numbers of all layouts

    static int GetRandomLocationNumber(); // never that of the last house
    static const RaidedHouse* GetLocationFile(int number);
    void BuildLocation(const RaidedHouse& house);

    void OnCreate() override;
    DESCRIBE(NeighborLocationFromRaiders, (rt::Component))

private:
    rt::Object* Place(const std::string& piece, rt::Vec3 position, rt::Quat rotation) const;
};

} // namespace game
