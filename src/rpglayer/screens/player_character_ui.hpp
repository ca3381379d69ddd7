#pragma once

#include "rpglayer/quests/player_quest_manager.hpp"
#include "rpglayer/screens/on_screen.hpp"
#include "rpglayer/screens/panels.hpp"
#include "rpglayer/screens/shotcut_renderer.hpp"

namespace game::rpg {

// Base of screens that deal with things.
class ItemUI : public rt::Component {
public:
    rt::Ref<CharacterInventory> characterInventory;
    rt::Ref<ItemManager> itemManage;

    void SettingItemUI();
    DESCRIBE(ItemUI, (rt::Component))
};

// All that the player sees of his character. Only one of its larger panels is open at a time: they would lie
// on each other.
class PlayerCharacterUI : public ItemUI {
public:
    bool Active = true;
    InterfaceSkin skin;
    rt::Ref<CharacterSystem> character;
    rt::Ref<CharacterSkillManager> characterSkill;
    rt::Ref<PlayerQuestManager> playerQuestManage;
    StatusRenderer statueRenderer;
    MainUIRenderer mainUIRenderer;
    ItemRenderer itemRenderer;
    QuestRenderer questRenderer;
    ShotcutRenderer shotcutRenderer;
    SkillRenderer skillRenderer;

    bool Talking = false; // with a trader, who ends it when this is taken back

    void Toggle(Frame& panel);
    bool Back();       // closes all that is open; false: nothing was
    void HidePanels(); // where a trader's come up
    bool PanelOpen() const { return itemRenderer.Show || questRenderer.Show || skillRenderer.Show; }

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override; // panels that are dragged
    void OnGui() override;
    DESCRIBE(PlayerCharacterUI, (ItemUI), Active)

private:
    void Arrange();
    ScreenChange screenChanged_;
};

} // namespace game::rpg
