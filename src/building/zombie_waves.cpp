/*
 * Plays out an attack on a base by dice: each wave comes from a random side, gathers the ruinable
 * pieces in a strip of the grid and wears down those that no other such piece shields. Durability
 * is lowered on the model's own items, so a later wave meets what earlier ones left, and a piece
 * worn to zero no longer shields what stands behind it. The result splits the pieces hurt into
 * damaged and broken.
 */
#include "building/base_attacks.hpp"
#include "items/crafting_blueprint.hpp"

#include <algorithm>
#include <cmath>
#include <set>

namespace game {

using Types = CraftingBlueprint::ConstructionTypes;

namespace {

constexpr int kMostWaves = 10;

struct Target {
    BuildingItem* item;
    const CraftingBlueprint* blueprint;
    int row, column;
};

// None stands before it on its line, seen from where they come.
bool IsExposed(const Target& target, const std::vector<Target>& all, WaveDirections direction) {
    const bool alongRow = direction == WaveDirections::FromLeft || direction == WaveDirections::FromRight;
    const bool fromLow = direction == WaveDirections::FromLeft || direction == WaveDirections::FromBottom;
    const auto line = [=](const Target& one) { return alongRow ? one.row : one.column; };
    const auto place = [=](const Target& one) { return alongRow ? one.column : one.row; };
    // Only pieces in the list shield, and the strict comparison lets two at the same place both be
    // exposed. From the left, with pieces of one row at columns 3 and 5, only column 3 is exposed.
    return std::ranges::none_of(all, [&](const Target& other) {
        return line(other) == line(target) &&
               (fromLow ? place(other) < place(target) : place(other) > place(target));
    });
}

int ChanceOfWall(const BaseDamage& damage, int level) {
    switch (level) {
    case 1:
        return damage.damageConstructionL1Chance;
    case 2:
        return damage.damageConstructionL2Chance;
    case 3:
        return damage.damageConstructionL3Chance;
    default:
        // Below any roll from 0 up, so construction of another level is not damaged.
        return -1;
    }
}

} // namespace

int WavesAfter(double days) {
    // Not even half a day counts as none: 0.4 rounds to 0 and is raised to 1 wave, 2.5 gives 2, 40
    // gives 10. The cap comes before the cast because a huge double would not fit an int.
    const double whole = std::nearbyint(days); // halves to the even number
    return whole < 0 ? 0 : std::clamp(static_cast<int>(std::min(whole, double(kMostWaves))), 1, kMostWaves);
}

HordeDamage RunZombieWaves(BuildingModel& model, const BaseDamage& damage, int waves, const Dice& dice) {
    // A base too small for a strip is attacked as a whole.
    const int startJ = dice(1, std::max(1, model.grid.rodaJ - damage.damageCellsCount));
    // Both strips are rolled once, before the waves, so waves from left and right share the same
    // rows, and the others the same columns.
    const int startI = dice(1, std::max(1, model.grid.rodaI - damage.damageCellsCount));
    std::set<const BuildingItem*> hit;
    for (int wave = 0; wave < waves; ++wave) {
        const auto direction = static_cast<WaveDirections>(dice(0, 3));
        const bool alongRow = direction == WaveDirections::FromLeft || direction == WaveDirections::FromRight;
        const int from = alongRow ? startJ : startI;

        std::vector<Target> targets;
        for (BuildingItem& item : model.GetAllBuildingItems()) {
            const CraftingBlueprint* blueprint = item.BuildingInventoryItem();
            if (!blueprint || !blueprint->isCanBeRuined || item.durability <= 0)
                continue;
            const Cell cell = item.CellItem(model.grid);
            const int line = alongRow ? cell.mapJ : cell.mapI;
            if (line >= from && line <= from + damage.damageCellsCount)
                targets.push_back({&item, blueprint, cell.mapJ, cell.mapI});
        }
        for (const Target& target : targets) {
            // Rolled before the exposure test, so each target uses up one roll whether it can be
            // reached or not.
            const int roll = dice(0, 99);
            if (!IsExposed(target, targets, direction))
                continue;
            const float before = target.item->durability;
            // Defence furniture that escapes here can still be hit as construction, with the same
            // roll.
            if (target.blueprint->isDefenceFurn && roll <= damage.damageFurnitureChance)
                target.item->durability -= static_cast<float>(damage.damageFurniture);
            else if (target.blueprint->constructionType == Types::Construction &&
                     roll <= ChanceOfWall(damage, target.blueprint->level))
                target.item->durability -= static_cast<float>(damage.damageConstruction);
            if (target.item->durability < before)
                hit.insert(target.item);
        }
    }
    // Counted after the last wave, so a piece first damaged and later broken counts once, as
    // broken.
    const auto broken = static_cast<int>(std::ranges::count_if(hit, &BuildingItem::IsBroken));
    return {.damaged = static_cast<int>(hit.size()) - broken, .broken = broken};
}

} // namespace game
