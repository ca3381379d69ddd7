#pragma once

#include "hero/held_weapon.hpp"
#include "runtime/render/assets.hpp"

namespace game {

class IWeapon;

// What the hero strikes and shoots with: what it does, how it looks in his hand, and its wear.
class HeroWeapon : public rt::Component {
public:
    static inline rt::Signal<> WeaponChanged, PocketChanged; // another one, or the same has worn
    static inline rt::Signal<> OnActiveWeaponBreak;

    // --- set in the template
    std::vector<WeaponModel> WeaponModels;
    rt::Asset<rt::Sprite> NoWeaponSprite;

    // --- as it is now
    enum class WeaponType { Unarmed, Melee, Range };
    ItemName currentWeaponID = kNoItem;
    int currentWeaponDamage = 6;
    float currentWeaponRange = 1.5f, currentAttackSpeed = 1.8f;
    WeaponType currentWeaponType = WeaponType::Unarmed;
    float meleeDamageMultiplayer = 1;
    rt::Ref<rt::Object> currentWeaponGO;
    bool attackPrepare = false; // he has raised it

    void FollowEquipment(); // each frame
    void OnWeaponSwitch();  // reads what he wears now
    void StatMeleeDamageChanged();
    void Show(bool shown); // a tool may take its place
    void ChangeDurabilityWeapon();
    bool TakeAnother();       // into an empty hand; false: he has none for it
    void ReplaceFromPocket(); // what broke there, if a weapon lies ready
    void UpdateWeaponUI() { WeaponChanged(); }
    void OnHit(bool enemyWasAttacked) const;

    // --- called by clips
    void HitAtEnemy() { OnHit(false); }
    void Aim();
    void Relax();

    void OnStart() override;
    DESCRIBE(HeroWeapon, (rt::Component), WeaponModels, NoWeaponSprite, HitAtEnemy, Aim, Relax)

private:
    IWeapon* Held() const;
    void Raise(bool raised);
    void TakeInHand(const InventoryItemBase* weapon);

    ItemPtr weapon_; // as last read
    bool weaponRead_ = false;
};

} // namespace game
