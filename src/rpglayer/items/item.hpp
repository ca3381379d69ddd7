// What the layer's characters carry: things known by their place in the scene's list.
#pragma once

#include "rpglayer/sounds.hpp"
#include "runtime/render/assets.hpp"
#include "runtime/scene/world.hpp"

#include <memory>

namespace game::rpg {

enum class ItemType { Weapon, Edible, Misc }; // worn, used, only carried
BOOST_DESCRIBE_ENUM(ItemType, Weapon, Edible, Misc)
enum class WeaponType { Melee, Ranged };
BOOST_DESCRIBE_ENUM(WeaponType, Melee, Ranged)

struct ItemCollector {
    rt::Asset<rt::Sprite> Icon;
    std::string Name = "Item Name", Description = "Description";
    int Price = 0; // bought and sold for as much
    rpg::ItemType ItemType = rpg::ItemType::Weapon;
    rt::Ref<rt::Object> ItemModel; // worn: what is held; used: what it does to whoever uses it
    rt::Ref<rt::Object> ItemModelDrop;
    DESCRIBE(ItemCollector, (), Icon, Name, Description, Price, ItemType, ItemModel, ItemModelDrop)
};

// Every thing there is in the scene.
class ItemManager : public rt::Component {
public:
    static constexpr int Potion = 4; // asked for by the quick button and by a quest

    std::vector<ItemCollector> Items;
    const ItemCollector* Find(int index) const; // none outside the list
    DESCRIBE(ItemManager, (rt::Component), Items)
};

// So many pieces. Worn things and the bag share one entry.
struct ItemSlot {
    int Index = 0, Num = 0;
    bool Active = false;
};
using ItemSlotRef = std::shared_ptr<ItemSlot>;

// On the model of a thing that can be worn.
class ItemInventory : public rt::Component {
public:
    int Damage = 0, Defend = 0;
    float Distance = 2; // reach, metres
    WeaponType Type = WeaponType::Melee;
    rt::Ref<rt::Object> Missle;
    int ItemEmbedSlotIndex = 0; // which of the wearer's points it hangs at
    Sounds SoundHit, SoundLaunch;
    float SpeedAttack = 1;
    bool PrimaryWeapon = false;
    DESCRIBE(ItemInventory, (rt::Component), Damage, Defend, Distance, Type, Missle, ItemEmbedSlotIndex,
             SoundHit, SoundLaunch, SpeedAttack, PrimaryWeapon)
};

} // namespace game::rpg
