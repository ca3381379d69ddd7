#pragma once

#include "characters/gunman.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "items/inventory_item_base.hpp"

namespace rt {
struct MeshData;
}

namespace game {

class ZozezuriMovementController;

// A row of what an armed survivor may wear or hold.
struct ZozezuriEquip {
    ItemName Prefab = kNoItem; // none: nothing there, or bare hands
    int Durability = 50;       // percent that is left of it,
    int DeltaDurability = 20;  // give or take so many points
    float Chance = 50;         // percent: to be among those that one is chosen from
    DESCRIBE(ZozezuriEquip, (), Prefab, Durability, DeltaDurability, Chance)
};

// An armed survivor. Chance decides how he looks, what he wears and what he fights with; his clothes protect
// him as the hero's do, and all of it lies on his body.
class ZozezuriCharacterController : public EnemyCharacterController, public Gunman {
public:
    // When one of them last killed the hero hand to hand.
    static constexpr const char* PlayerKilledBot = "PlayerKilledBot";
    // What chance chose, by row. A saver sets it before the start.
    static constexpr int kNotDrawn = -1, kNothing = -2;
    struct Outfit {
        int head = kNotDrawn, body = kNotDrawn, legs = kNotDrawn, boots = kNotDrawn, weapon = kNotDrawn;
        int appearance = kNotDrawn;
    };

    std::vector<rt::Asset<rt::MeshData>> ZozezuriVariant; // bodies
    std::vector<ZozezuriEquip> HeadItems, BodyItems, LegsItems, BootsItems, WeaponItems;
    Outfit drawn;
    ItemName HeadID = kNoItem, BodyID = kNoItem, LegsID = kNoItem, BootsID = kNoItem, WeaponID = kNoItem;
    float currentWeaponRange = 0, currentAttackSpeed = 0;
    int currentWeaponDamage = 0;

    float ShotRange() const override;
    void SetStartHealth() override;
    void GenerateEquip();
    void Dress(); // in what is drawn: also a dead one, who never starts

    void Hit() override; // called by clips, like those below
    void Shoot() override;
    void Aim();
    void Relax();
    void IdleCompleted();

    void OnStart() override;
    DESCRIBE(ZozezuriCharacterController, (EnemyCharacterController), ZozezuriVariant, HeadItems, BodyItems,
             LegsItems, BootsItems, WeaponItems, Aim, Relax, IdleCompleted)

protected:
    int Reduction(int damage) const override;
    void Wounded(const DamageInfo& blow) override;
    rt::Ref<rt::Object> weaponGO;

private:
    const ZozezuriEquip* Draw(const std::vector<ZozezuriEquip>& table, int& row) const;
    ItemPtr GetRandomItem(const std::vector<ZozezuriEquip>& table, int& row, ItemName& id);
    void Arm(const InventoryItemBase* weapon);
    void StrikeHero(bool shot);
    ZozezuriMovementController& Mover() const;
};

} // namespace game
