// What happened to the base while nobody was there to see it: the dead that came by, and raiders. Both change
// only what is stored; the base is drawn with its ruins afterwards.
#pragma once

#include "building/base_damage.hpp"
#include "building/rooms.hpp"

#include <functional>
#include <vector>

namespace game {

struct BuildingItem;
class BuildingModel;

using Dice = std::function<int(int from, int to)>; // both ends included

// --- the dead: each wave comes from one side and hits what stands foremost in one strip of the base

enum class WaveDirections { FromTop, FromBottom, FromRight, FromLeft };

int WavesAfter(double days); // since the last visit; none when the clock went back
struct HordeDamage {
    int damaged = 0, broken = 0; // parts of the base
};
HordeDamage RunZombieWaves(BuildingModel& model, const BaseDamage& damage, int waves, const Dice& dice);

// --- raiders: they break into each room through its weakest wall, and from there into a room inside it

struct RaiderAttackedConstruction {
    Wall cell;
    int level = 0;
    Wall parentCell; // has to break first; none for an outer wall
};
Rooms GetPotentionalRoomsForRaiderAttack(const BuildingModel& model);
std::vector<RaiderAttackedConstruction> GetPotentionaCellForRaiderAttack(BuildingModel& model, Rooms rooms);
Walls CheckRaiderAttackConstructions(const std::vector<RaiderAttackedConstruction>& attacked,
                                     const BaseDamage& damage,
                                     const Dice& dice); // those that break

// Breaks what they break; returns the furniture that stands open to them now.
std::vector<BuildingItem*> RunRaiderAttack(BuildingModel& model, const BaseDamage& damage, const Dice& dice);

} // namespace game
