// A location as stored text: what stood there when the player left.
#pragma once

#include "items/inventory_item_base.hpp"
#include "runtime/math/math.hpp"
#include "runtime/scene/describe.hpp"

#include <optional>

namespace game {

struct SaveItem { // one place of a box with something in it
    std::uint32_t id = 0, amount = 0;
    std::int32_t durability = 0, repair = 0, index = 0;
    DESCRIBE(SaveItem, (), id, amount, durability, repair, index)
};

struct SaveObject {
    enum TypeObject { Resource, Enemy, Chest, Loot, Door, NotSave, None };

    std::string name; // of its template; of a dead body "EnemyLoot\" stands before it
    std::string tag;
    rt::Vec3 position{0};
    rt::Quat rotation{1, 0, 0, 0};
    rt::Vec3 scale{1};
    int typeObject = None;
    std::string uniqueName;    // of a box, or of what opens and breaks
    bool isGenDynamic = false; // made while the game ran
    std::string itemsJson;     // of a box: SaveItem
    std::string paramsJson;    // of its SaverLoaderObjectBase
    bool isOpen = false, isBroken = false;
    bool FirstCheck = true; // nobody has searched it yet
    DESCRIBE(SaveObject, (), name, tag, position, rotation, scale, typeObject, uniqueName, isGenDynamic,
             itemsJson, paramsJson, isOpen, isBroken, FirstCheck)

    bool StandsInScene() const { // and is only brought back to its state
        return !isGenDynamic && (typeObject == Chest || typeObject == Door);
    }
    bool IsHisBody() const { return name.ends_with("Hero_v2") && !itemsJson.empty(); } // something lies on it
    // What nobody has searched yet of him whom he kills once in his life.
    bool IsReward() const { return FirstCheck && name == "EnemyLoot\\Bunker_mutant"; }
    // Also when the place is new again.
    bool Lasts() const { return IsHisBody() || IsReward() || typeObject == Door; }

    static constexpr const char* kSack = "EnemyLoot\\Dropped";
    bool IsSack() const { return name == kSack; }
    bool IsDeadCreature() const { // a sack keeps no such values
        return typeObject == Loot && !paramsJson.empty() && !IsHisBody();
    }
};

std::string WriteLocation(const std::vector<SaveObject>& objects);
// The text may come from another device. None, with the reason in the log, when it can't be what a game
// wrote; single objects that can't be are left out, and of the dead all but the latest.
std::optional<std::vector<SaveObject>> ReadLocation(const std::string& text);

std::string WriteItems(const ItemList& items); // "" when there are none
// At least that many places. Items that don't exist or lie nowhere are left out.
ItemList ReadItems(const std::string& text, int places);

} // namespace game
