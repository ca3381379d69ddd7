// What walls are worth when the daily horde comes, by docs/balance.md: he waits for it inside, in a room of
// four floors, and holds his ground once it breaks in.
#include "app/at_home.hpp"
#include "app/fighting_hero.hpp"
#include "building/building_assistant.hpp"
#include "core/item_names.hpp"
#include "enemies/zombie_wave_control.hpp"
#include "items/crafting_blueprint.hpp"
#include "runtime/navigation/navigation.hpp"

using namespace game;
using enum ItemName;

namespace {

// Plays the same eight seeded evenings in the open yard, behind each of two kinds of wall, and
// behind the second kind with stakes and traps, then compares the averages. Evenings() has Draw()
// put up the room, warps the hero and starts the wave; Siege, created just before that, reads the
// building model every frame and stamps the first blow and the first fall. The walls must stand
// before the spawning begins.
struct Made {
    ItemName wall, door;
};

void Draw(const Made& of, bool defended) {
    using enum Cell::Positions;
    constexpr int j = 12, i = 10; // in the middle of the yard
    // Closes in two by two cells with two pieces a side: seven walls, and one door at j 12, i 11,
    // facing Right.
    for (const int next : {0, 1}) {
        AtHome::Build(of.wall, j + next, i, Left);
        AtHome::Build(next ? of.wall : of.door, j + next, i + 1, Right);
        AtHome::Build(of.wall, j, i + next, Bottom);
        AtHome::Build(of.wall, j + 1, i + next, Top);
        // Aside counts from the first cell: for i = 10, -1 gives 9 and 2 gives 12, just outside
        // cells 10 and 11. Stakes so cover two sides and traps the other two.
        for (const auto& [defence, aside] : {std::pair(Furniture_Stakes, -1), {Furniture_TrapForZombies, 2}})
            if (defended) {
                AtHome::Build(defence, j + next, i + aside, Left);
                AtHome::Build(defence, j + aside, i + next, Left);
            }
    }
    BuildingAssistant::Instance->ResetBuildingContainer();
    BuildingAssistant::Instance->DrawBuildedItems();
}

// Watches the walls.
struct Siege : rt::Component {
    float firstBlow = 0, firstFallen = 0, now = 0; // seconds; 0: not yet
    void OnUpdate() override {
        now += rt::Time().delta;
        for (const BuildingItem& one : AtHome::Model().GetAllBuildingItems()) {
            const CraftingBlueprint& made = *one.BuildingInventoryItem();
            if (made.constructionType != CraftingBlueprint::ConstructionTypes::Construction)
                continue;
            // Zero means "not yet", so only the first frame with a damaged piece is kept; now has
            // already advanced, which keeps a stamp from being zero.
            if (firstBlow == 0 && one.durability < made.maxDurability)
                firstBlow = now;
            if (firstFallen == 0 && one.IsBroken())
                firstFallen = now;
        }
    }
    DESCRIBE(Siege, (rt::Component))
};

struct Evening {
    float lost = 0, held = 0; // health; seconds from the first blow to the first wall that falls
};

Evening Evenings(const Made* walls, bool defended = false) {
    Evening mean;
    constexpr int evenings = 8; // one by itself says little
    for (std::uint64_t seed = 1; seed <= evenings; ++seed) {
        FightingHero hero("Level01", DifficultyType::None,
                          {Weapons_Axe, {Clothes_Jacket, Clothes_PantsWithPockets, Clothes_WorkingBoots}},
                          seed);
        hero.SendOthersAway();
        if (walls)
            Draw(*walls, defended);
        hero.Hero().object->Get<rt::NavAgent>()->Warp({0, 0, 0});
        hero.Play(0.3f);
        const auto& siege = rt::Create("Siege").Add<Siege>();
        ZombieWaveControl::Instance->startSpawnZombies = true;
        hero.Play(0.3f);
        hero.Hold();
        mean.lost += hero.lost / evenings;
        // Means something only if a wall fell, since firstFallen otherwise stays 0 and the
        // difference turns negative; the check below covers the undefended rooms, the only ones
        // whose held is read.
        mean.held += (siege.firstFallen - siege.firstBlow) / evenings;
        if (walls && !defended) {
            EXPECT_GT(siege.firstFallen, 0) << "it passed him by, evening " << seed;
        }
    }
    return mean;
}

} // namespace

TEST(BesiegedHouse, HoldsForAWhileAndSparesHimBlood) {
    constexpr Made wood{Building_Wall1, Building_Door1}, stone{Building_Wall2, Building_Door2};
    const Evening yard = Evenings(nullptr), hut = Evenings(&wood), house = Evenings(&stone),
                  fort = Evenings(&stone, true);
    EXPECT_GT(hut.held, 12);
    EXPECT_GT(house.held, hut.held * 1.5f);
    // With 60 health lost in the yard, the house passes below 72 and the fort below 45.
    EXPECT_LT(house.lost, yard.lost * 1.2f)
        << "spares him a sixth over many evenings; eight differ by as much";
    EXPECT_LT(fort.lost, yard.lost * 0.75f) << "behind stakes and traps";
}
