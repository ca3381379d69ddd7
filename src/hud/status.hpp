// The HUD of a place: how the hero fares, the buttons for him and for the windows, and all that the game
// tells the player. Whoever has news asks first whether a HUD is there.
#pragma once

#include "hero/hero_armour.hpp"
#include "hud/death_screen.hpp"
#include "hud/state_hero.hpp"
#include "hud/status_feed.hpp"
#include "hud/wear_warnings.hpp"
#include "items/inventory_item_base.hpp"
#include "items/stats_collection.hpp"
#include "runtime/services/clock.hpp"

namespace rt {
class Image;
class Panel;
class Text;
} // namespace rt

namespace game {

class BaseCharacterController;

class Status : public rt::Component, public DeathScreen, public WearWarnings {
public:
    static inline rt::Ref<Status> Instance; // none without the hub

    // --- how the hero fares
    rt::Ref<rt::Image> sliderHp, sliderHunger, sliderWater, ExperienceSlider; // filled bars
    rt::Ref<rt::Text> textHp, textHunger, textWater, textExperience, LVLText, moneyText, energyText,
        ResearchPoints;
    rt::Ref<rt::Image> ResearchPointsbackground;
    rt::Ref<rt::Object> enemyBar;     // shown while there is an enemy to aim at
    rt::Ref<rt::Object> enemyCurrent; // that the hero aims at by himself; he sets it
    rt::Ref<rt::Image> sliderHpEnemy;
    rt::Ref<rt::Text> enemyName, textHpEnemy;

    static std::string HealthText(const Stat& stat); // as every bar and window shows it: "52/100"
    void StatHPChanged(const Stat& stat);
    void StatExpChanged();
    void StatLVLChanged();
    void StatHungerChanged(const Stat& stat);
    void StatWaterChanged(const Stat& stat);
    void StatResearchPointChanged();
    void CurrencyGoldChange();
    bool IsEnemyTargetVisible() const;
    void ShowEnemyTargetStat(const BaseCharacterController* target); // none or a dead one: hides the bar

    void ReanimateStart() { DeathScreen::ReanimateStart(); } // buttons call these
    void LoadHomeLocationAfterDeath() { DeathScreen::LoadHomeLocationAfterDeath(); }

    // --- buttons
    rt::Ref<rt::Image> AttackIcon, InteractIcon, PocketIcon;
    rt::Ref<rt::Object> DurabilityGO;
    rt::Asset<rt::Sprite> iconInteractDefault;
    rt::Ref<rt::Text> PocketCount;                  // on the picture of its badge
    rt::Ref<rt::Text> ShopCounter, QuestCounterAll; // of unread mail; of quests and the day's tasks
    rt::Ref<rt::Object> BlueprintsCounter;
    rt::Ref<rt::Object> energyBuff; // what his bed at home adds; the text stands in its child "HP"
    rt::Ref<rt::Panel> SettingsPanel;

    void SetWeaponIcon(const rt::Asset<rt::Sprite>& icon, bool durability); // "": none
    void SetInteractionIcon(const rt::Asset<rt::Sprite>& icon);             // "": the usual one
    void SetPocket(const ItemPtr& item, std::uint32_t count);
    void OnSetCountBlueprints();
    void ShowCounters();
    void CheckEnergyBuff();

    void OnAttackButtonDown();
    void OnAttackButtonUp();
    void OnInteractionButtonDown();
    void OnInteractionButtonUp();
    void OnAuto();
    void OnSneak();
    void OnPocketUse(); // uses, puts on or swaps what lies in the first quick slot
    void OpenBagWnd();
    void OpenSettingsWnd();
    void OnStore();
    void OnCrafting();
    void OnQuest();
    void OnNote(); // one more of the notes that lie about
    void OnRulesWnd();

    // --- news: one message at a time with room to read it, and two feeds of short lines
    rt::Ref<rt::Text> StateHeroText, QuestMessageText; // each on a panel with an Animator
    rt::Ref<rt::Image> StateHeroIcon;
    rt::Asset<rt::Sprite> SpriteHeroHungry, SpriteHeroThirsty;
    float StateHeroTimeDef = 60; // seconds from one warning of hunger or thirst to the next
    std::deque<StateHero> StateHeroList;
    float StateHeroTimer = 0;
    StatusFeed ItemInfo, EXPInfo;

    void AddQuestMessage(const std::string& message);  // at once; of all that waits only Meanwhile stays
    void DropQuestMessage(const std::string& message); // whether it waits or stands there
    void AddZombyMessage(const std::string& message);  // briefly, if nothing else is told; once a minute
    void StateHeroListClear(bool flagAll);             // but for Meanwhile; false: and for messages
    void AddItemInfo(const std::string& itemName, std::uint32_t itemCount);
    void AddMessage(const std::string& message);
    void AddExpInfo(int AddEXP);

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(Status, (rt::Component, DeathScreen, WearWarnings), ReanimateStart, LoadHomeLocationAfterDeath,
             sliderHp, sliderHunger, sliderWater, ExperienceSlider, textHp, textHunger, textWater,
             textExperience, LVLText, moneyText, energyText, ResearchPoints, enemyBar, sliderHpEnemy,
             enemyName, textHpEnemy, ResearchPointsbackground, AttackIcon, InteractIcon, PocketIcon,
             DurabilityGO, iconInteractDefault, PocketCount, BlueprintsCounter, SettingsPanel,
             OnAttackButtonDown, OnAttackButtonUp, OnInteractionButtonDown, OnInteractionButtonUp, OnAuto,
             OnSneak, OnPocketUse, OpenBagWnd, OpenSettingsWnd, ShopCounter, OnStore, OnCrafting, OnQuest,
             OnNote, OnRulesWnd, QuestCounterAll, energyBuff, StateHeroText, QuestMessageText, StateHeroIcon,
             SpriteHeroHungry, SpriteHeroThirsty, StateHeroTimeDef, ItemInfo, EXPInfo, AddQuestMessage,
             AddMessage)

private:
    void ReadInPeace();
    static inline int unread_ = 0; // chapter opened by a letter, also in the place before; 0: none
    double troubled_ = -60;        // game time when somebody was after him or something hurt him
    void FollowHero();
    void ShowWeapon();
    void ShowGarment(const HeroArmour::Garment& garment);
    void ConnectStats();
    void WarnOf(StateHeroEnum need);
    void StateHeroShow();
    void ShowNeed(StateHeroEnum need);
    void AddMeanwhile(const std::string& message); // before all warnings

    rt::DateTime rodaMsgTime; // of the last zombie message
    int energyShown_ = -1;
    StateHeroEnum told_{}; // last
};

} // namespace game
