// What is reported of the play, and under which names. Whoever reads the reports knows these names letter by
// letter, with all their odd spellings: they never change.
#pragma once

#include <span>
#include <vector>

namespace game {

// clang-format off
enum class Reported {
    // --- start, tutorial, settings
    AppLaunch, SystemLicenseAgreement, TutorialBunkerSteps, TutorialWorldSteps,
    MiaQuestStartExperiencedPlayers, SystemTapBlogFB, SystemTapBlogVK, SettingsOpen, ExitTap, RulesTap,
    GameplayLifeTime,
    // --- the shop, offers, mail
    ShopOpen, ShopLotChoice, ShopLotBuy, SelectItemsCount, ShowSpecialOffer, BuySpecialOffer,
    ShopRewardedVideo, WheelSpinStart, WheelSpinStop, MailOpen, TakingMailedItems, PromoCode, Payment,
    InAppPurchase,
    // --- quests
    QuestMenuOpen, NewQuest, QuestComplete,
    // --- the map and the ways
    MapOpen, MapLocationVisit, ChangeLocation, MapTransportUse, ReplenishEnergyForRunning, RunTap,
    Raiders, Progression,
    // --- in a place
    SearchObjectsStart, GameplayAutoplayFinish, Fight, GameplayDeath, GameplaySurviveTime,
    EquipmentBroken, ResurrectTap, ReanimateTap, BackpackOpen, LevelUp,
    // --- recipes
    BlueprintsOpen, ResetButtonTap, SelectItemForCraft, CraftButtonTap, PrebuildFinished,
    // --- things
    GetObject, ChooseItem, SeparateItem, HoldOverStock, TakeStock, DropItems,
    // --- the base
    BuildingMenuOpen, BuildingItemSelect, FurnitureItemSelect, PlacingBuildingItem, ConstructionUpgrade,
    // --- trade
    StartDeal, Deal, OpenDealBox
};
// clang-format on

struct ReportedValue {
    enum From {
        First, // what was told with it
        Second,
        Third,
        Fourth,
        Fifth,
        FirstIfAny,     // an empty one is left out
        FirstAndSecond, // these are joined by "_"
        LeftAndVisited,
        WayAndPrice,
        Fixed,
        Version,
        Level,      // the player's
        Difficulty, // of the place
        Location,   // where he is
        Left,       // where he was before
        Visited,
        RunPrice,
        ItemSource,
        Section, // of the shop
        Built
    } from;
    const char *event, *attribution, *social; // its name in each stream; none: it isn't told there
    const char* text = nullptr;               // with {0} for the value; of a yes or no: what yes is called
    const char* no = nullptr;
};

struct ReportedNames {
    Reported what;
    // A name with "call:" in front stands for a call of its own: a payment, a purchase, a new level, a
    // journey.
    const char *event, *attribution, *social;
    std::vector<ReportedValue> values;
};

std::span<const ReportedNames> AllReported(); // in the order of Reported

} // namespace game
