#pragma once

#include "rpglayer/items/character_inventory.hpp"
#include "rpglayer/screens/frame.hpp"
#include "rpglayer/skills/character_skill.hpp"

#include <array>

namespace game::rpg {

struct ShotcutSlot {
    int Type = 0;  // 0: a thing, 1: a skill
    int Index = 0; // place in the bag, or in the list of known skills
    bool Active = false;
    std::string Key;      // fires it
    float cooldown = 0;   // seconds between two uses
    double timepress = 0; // game time of the last one
};

// Five things or skills at hand, by a tap or by the keys 1 to 5, and a potion beside them.
class ShotcutRenderer : public Frame {
public:
    std::array<ShotcutSlot, 5> Shotcut;
    rt::Ref<ItemManager> itemManage;
    rt::Ref<SkillManager> skillManage;

    void Inz(rt::Vec2 position, PlayerCharacterUI* ui) override;
    void AddShotCut(int index, int type, float cooldown);
    std::string SaveShotCut() const;
    void LoadShotCut(const std::string& data);
    void Draw();

private:
    void DrawItem(int index, rt::Vec2 position, CharacterInventory* inventory);
    void DrawSkill(int index, rt::Vec2 position, CharacterSkillManager* skills);
    void DrawPotion();
    bool Fired(ShotcutSlot& slot, bool pressed) const;
};

} // namespace game::rpg
