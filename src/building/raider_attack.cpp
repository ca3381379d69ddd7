/*
 * Works out which walls raiders break and which furniture then lies open to them. The rooms are
 * turned into a chain of walls from the outside inwards, each with the wall that must fall before
 * it; dice decide how far along the chain the raiders get. RunRaiderAttack writes the damage into
 * the model, saves it, and works out the rooms again to see what is still shut in.
 */
#include "building/base_attacks.hpp"
#include "building/roofs.hpp"
#include "items/crafting_blueprint.hpp"

#include <algorithm>

namespace game {

using Types = CraftingBlueprint::ConstructionTypes;

namespace {

struct Standing { // whole, and can be broken
    BuildingItem* item;
    const CraftingBlueprint* blueprint;
    Cell cell;
};

// Standing points to the items themselves, which is how Break reaches them; use the list only
// while the model's collection stays as it is.
template<class Which> std::vector<Standing> Targets(BuildingModel& model, Which which) {
    std::vector<Standing> found;
    for (BuildingItem& item : model.GetAllBuildingItems())
        if (const CraftingBlueprint* blueprint = item.BuildingInventoryItem();
            blueprint && item.durability > 0 && which(*blueprint))
            found.push_back({&item, blueprint, item.CellItem(model.grid)});
    return found;
}

bool IsRuinableWall(const CraftingBlueprint& blueprint) {
    return blueprint.constructionType == Types::Construction && blueprint.isCanBeRuined;
}

bool IsSameSide(const Cell& a, const Cell& b) {
    return a.IsAt(b.mapJ, b.mapI) && a.position == b.position;
}

// Finds the weakest breakable wall on the outline of each room, records it with its parent, takes
// it out and does the same with what is still closed. Each step has one wall less, so it comes to
// an end. The parent always enters the chain before its children.
void AddChain(const std::vector<Standing>& ruinable, const Rooms& rooms, const Wall& parent,
              std::vector<RaiderAttackedConstruction>& chain) {
    rooms.ForEach([&](const std::string& key, const Walls& room) {
        Rooms one;
        one[key] = room;
        Wall weakest;
        int level = 0;
        CutOffInternalRoomCell(one).ForEach([&](const std::string&, const Walls& outline) {
            for (const Wall& wall : outline)
                for (const Standing& standing : ruinable)
                    if (IsSameSide(standing.cell, *wall)) {
                        // The lowest level wins, and on a tie the first one found: of levels 3, 1,
                        // 2 and 1 it is the second wall.
                        if (!weakest || standing.blueprint->level < level) {
                            weakest = wall;
                            level = standing.blueprint->level;
                        }
                        break;
                    }
        });
        if (!weakest)
            return; // nothing that they could break: they can't get in
        chain.push_back({weakest, level, parent});
        // Taken out of the copy; the caller's rooms stay whole.
        std::erase(*one.Find(key), weakest);
        AddChain(ruinable, CutOffExtraCell(one), weakest, chain); // what still is closed lies behind it
    });
}

template<class Test> void Break(std::vector<Standing>& standing, Test test) {
    const auto found = std::ranges::find_if(standing, test);
    if (found != standing.end())
        found->item->durability = 0;
}

} // namespace

// A room within another is merged into it, so the chain begins at the outer walls and finds the
// inner ones behind them.
Rooms GetPotentionalRoomsForRaiderAttack(const BuildingModel& model) {
    Rooms rooms = CalculateRooms(model);
    for (const RAInternalRoomKey& inside : GetInternalRoomKeys(CreateRoofShingle(rooms, model.grid))) {
        const Walls* inner = rooms.Find(inside.key);
        Walls* outer = rooms.Find(inside.parentKey);
        if (!inner || !outer)
            continue;
        outer->insert(outer->end(), inner->begin(), inner->end());
        rooms.Remove(inside.key);
    }
    return rooms;
}

std::vector<RaiderAttackedConstruction> GetPotentionaCellForRaiderAttack(BuildingModel& model, Rooms rooms) {
    std::vector<RaiderAttackedConstruction> chain;
    // A null parent marks the walls that can be attacked straight from outside.
    AddChain(Targets(model, IsRuinableWall), rooms, nullptr, chain);
    return chain;
}

Walls CheckRaiderAttackConstructions(const std::vector<RaiderAttackedConstruction>& attacked,
                                     const BaseDamage& damage, const Dice& dice) {
    const int chances[] = {damage.raDamageL1Chances, damage.raDamageL2Chances, damage.raDamageL3Chances,
                           damage.raDamageL4Chances};
    Walls broken;
    for (const RaiderAttackedConstruction& one : attacked) {
        // Rolled for each wall, even one out of reach, so the number of rolls depends on the
        // chain's length alone.
        const int roll = dice(0, 99);
        // Looking through the walls broken so far is enough, because parents stand earlier in the
        // chain. If the outer wall holds, what lies behind it holds too.
        const bool reached = !one.parentCell || std::ranges::find(broken, one.parentCell) != broken.end();
        // Levels 1 to 4 pick entries 0 to 3. A chance of 30 is met by rolls 0 to 29; a chance of 0
        // by none.
        if (reached && one.level >= 1 && one.level <= 4 && roll < chances[one.level - 1])
            broken.push_back(one.cell);
    }
    return broken;
}

std::vector<BuildingItem*> RunRaiderAttack(BuildingModel& model, const BaseDamage& damage, const Dice& dice) {
    const Walls broken = CheckRaiderAttackConstructions(
        GetPotentionaCellForRaiderAttack(model, GetPotentionalRoomsForRaiderAttack(model)), damage, dice);
    auto walls = Targets(model, [](const CraftingBlueprint& one) {
        return one.constructionType == Types::Construction && (one.isCanBeRuined || one.isDefenceFurn);
    });
    auto defenders = Targets(model, [](const CraftingBlueprint& one) { return one.isDefenceFurn; });
    for (const Wall& wall : broken) {
        const Cell behind = AcrossSide(*wall);
        Break(walls, [&](const Standing& one) { return IsSameSide(one.cell, *wall); });
        // One defender in the cell across the broken side falls with the wall.
        Break(defenders, [&](const Standing& one) { return one.cell.IsAt(behind.mapJ, behind.mapI); });
    }
    model.SaveCollection();

    // Has to follow the breaking: furniture that is still within a closed room is struck off, and
    // the rest is plunder.
    const Rooms closed = CalculateRooms(model);
    std::vector<BuildingItem*> plunder = model.GetBuiltFurniture();
    std::erase_if(plunder, [&](const BuildingItem* item) {
        bool inside = false;
        closed.ForEach(
            [&](const std::string&, const Walls& room) { inside |= IsBuildingItemInRoom(*item, room); });
        return inside;
    });
    return plunder;
}

} // namespace game
