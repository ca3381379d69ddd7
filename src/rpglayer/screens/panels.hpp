// The panels of the player's screen and of traders.
#pragma once

#include "rpglayer/items/character_inventory.hpp"
#include "rpglayer/quests/quest_base.hpp"
#include "rpglayer/screens/frame.hpp"
#include "rpglayer/skills/character_skill.hpp"

namespace game::rpg {

enum class ItemRenderMode { Player, Sell, Buy };
enum class QuestRenderMode { NonActive, Active }; // a trader's offers; what the player has taken

// Portrait, bars, and the buttons that open the others.
class MainUIRenderer : public Frame {
public:
    void Inz(rt::Vec2 position, PlayerCharacterUI* ui) override;
    void Draw(const CharacterStatus& status);
};

class StatusRenderer : public Frame {
public:
    void Draw(CharacterStatus& status);
};

class ItemRenderer : public Frame {
public:
    rt::Ref<ItemManager> itemManage;
    rt::Vec2 scrollPosition{0};

    void Inz(rt::Vec2 position, PlayerCharacterUI* ui) override;
    void Draw(const std::vector<ItemSlotRef>& Items, CharacterInventory* inventory, ItemRenderMode mode,
              const std::string& headertext);

private:
    bool DrawRow(int position, const ItemSlotRef& slot, CharacterInventory* inventory, ItemRenderMode mode,
                 float y);
};

// The button of a row: uses, wears, sells or buys. What it does to the bag waits until the list is drawn.
struct ItemAction {
    std::string caption; // empty: no button
    void (*act)(CharacterInventory& inventory, const ItemSlotRef& slot, const ItemCollector& item) = nullptr;
};
ItemAction ActionFor(const CharacterInventory& inventory, const ItemSlotRef& slot, const ItemCollector& item,
                     ItemRenderMode mode);

class SkillRenderer : public Frame {
public:
    rt::Ref<SkillManager> skillManage;
    rt::Vec2 scrollPosition{0};

    void Inz(rt::Vec2 position, PlayerCharacterUI* ui) override;
    void Draw(CharacterSkillManager* skills);

private:
    bool DrowSkill(CharacterSkillManager& skills, int position, float y);
};

class QuestRenderer : public Frame {
public:
    rt::Ref<QuestBase> currentQuestShowing;
    rt::Vec2 scrollPosition{0};
    int step = 0; // 0: the list, 1: one quest

    void Draw(const std::vector<rt::Ref<QuestBase>>& quests, const std::string& headertext,
              QuestRenderMode mode);

private:
    void DrawList(const std::vector<rt::Ref<QuestBase>>& quests, QuestRenderMode mode);
    void DrawQuest();
};

} // namespace game::rpg
