/*
 * Builds one of the fixed layouts under its own object and notes when the hero opens something in
 * it. OnCreate first subscribes to falling walls and closed boxes, then takes the layout number
 * from kTargetPlan or draws and stores one, so later visits build the same house. BuildLocation
 * makes the roofs first, because walls refer to them by number, and gives each piece its unique
 * name once it is made.
 */
#include "worldmap/houses/neighbor_location_from_raiders.hpp"

#include "building/anothers_wall_object.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/generator_selection.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/load_once.hpp"
#include "worldmap/events/event_place.hpp"

#include <array>

namespace game {
using namespace rt;

REGISTER_COMPONENT(NeighborLocationFromRaiders)

namespace {

constexpr StoredValue<int> kPreviousNumber{"prevRaiderLocationNumber", -1};

constexpr std::array kNumbers{10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24,
                              25, 26, 27, 28, 29, 30, 31, 32, 33, 34, 35, 37, 38, 39};
constexpr const char* kBigBox = "Big_box";

} // namespace

const std::span<const int> NeighborLocationFromRaiders::Locations = kNumbers;

int NeighborLocationFromRaiders::GetRandomLocationNumber() {
    int number = kPreviousNumber.Get();
    // Draws until the number differs from the last one. The default -1 is not in the list, so
    // without a stored number the first draw counts.
    while (number == kPreviousNumber.Get())
        number = kNumbers[static_cast<std::size_t>(Random::Int(0, static_cast<int>(kNumbers.size())))];
    kPreviousNumber.Set(number);
    return number;
}

const RaidedHouse* NeighborLocationFromRaiders::GetLocationFile(int number) {
    return LoadRecordOnce<RaidedHouse>("NeighborBuildingsFromRaiders",
                                       "Building" + std::to_string(number) + "/Step0");
}

void NeighborLocationFromRaiders::OnCreate() {
    kTargetSeen.Set(TargetOpened());
    const auto note = [this](const Component& opened) {
        // The events tell of any wall or box; only those below this house's object count. Place
        // puts the pieces there.
        if (opened.object->GetInParents<NeighborLocationFromRaiders>() == this)
            kTargetSeen.Set(true);
    };
    AnothersWallObject::CameDown.Add(*this, note);
    BoxTrigger::Closed.Add(*this, note);
    int number = kTargetPlan.Get();
    // A number that is not among the layouts is replaced, and the new one is stored at once.
    if (std::ranges::find(kNumbers, number) == kNumbers.end()) {
        number = GetRandomLocationNumber();
        kTargetPlan.Set(number);
    }
    if (const RaidedHouse* house = GetLocationFile(number))
        BuildLocation(*house);
}

Object* NeighborLocationFromRaiders::Place(const std::string& piece, Vec3 position, Quat rotation) const {
    const Object* source = LoadTemplate("NeighborPrefabs/" + piece);
    return source ? &Instantiate(*source, position, rotation, object) : nullptr;
}

void NeighborLocationFromRaiders::BuildLocation(const RaidedHouse& house) {
    std::map<int, Ref<Object>> roofs;
    for (const RaidedHouse::Roof& roof : house.Roofs) {
        Ref<Object>& over = roofs[roof.Number];
        if (!over)
            over = Create("Roof" + std::to_string(roof.Number));
        // The tiles are placed in the world first and then moved to the roof object of their room,
        // which the walls hold on to.
        for (const Vec3 tile : roof.RoofPosition)
            if (Object* made = Place("Roof", tile, Quat(1, 0, 0, 0)))
                made->SetParent(over.Get());
    }
    // The quaternion takes w first, so this is no turn at all.
    for (const RaidedHouse::Floor& floor : house.Floors)
        Place(floor.PrefabName, floor.PrefabPosition, Quat(1, 0, 0, 0));
    for (const RaidedHouse::Wall& wall : house.Walls) {
        const Object* made = Place(wall.PrefabName, wall.PrefabPosition, wall.PrefabRotation);
        auto* breakable = made ? made->Get<AnothersWallObject>() : nullptr;
        // Such a wall still stands, but has no name and brings no roof down.
        if (!breakable)
            continue;
        breakable->_uniqueName = wall.UniqueName;
        for (const int number : wall.Roofs)
            if (const auto roof = roofs.find(number); roof != roofs.end())
                breakable->RoofObjects.push_back(roof->second);
            else
                Log::Warning("{}: there is no roof {}", wall.UniqueName, number);
    }
    int bigBox = 0;
    for (const RaidedHouse::Piece& piece : house.Mechanism) {
        const Object* made = Place(piece.PrefabName, piece.PrefabPosition, piece.PrefabRotation);
        if (!made)
            continue;
        // The suffix keeps the name of the furniture apart from that of the loot in it, which
        // bears the plain one.
        if (auto* breakable = made->Get<AnothersWallObject>())
            breakable->_uniqueName = piece.UniqueName + "_shut";
        auto* loot = made->Get<GeneratorSelection>();
        if (!loot)
            continue;
        // Big boxes are numbered 1 to 4 in the order of the layout; a fifth gets 1 again.
        if (piece.PrefabName == kBigBox)
            loot->BigBoxNumber = bigBox++ % 4 + 1;
        loot->UniqueName = piece.UniqueName;
        loot->OnCreate(); // now it has its name
    }
}

} // namespace game
