// Reports what players do. None is made yet, so callers ask first whether there is one.
#pragma once

#include "runtime/scene/ref.hpp"

#include <string>

namespace game {

class AnalyticsManager {
public:
    static inline rt::Ref<AnalyticsManager> Instance;
    virtual ~AnalyticsManager() = default;

    std::string location1, location2; // the one just visited, the one just left
    std::string mapWay = "Enter";     // how he comes to the next place: "Walk", "Run", "Moto"
    int mapWayPrice = 0;              // energy or fuel
    std::string currentItemSource;    // of the thing used last: where items come from

    bool buildingMenuIsOpen = false;

    virtual void AppLaunch(const std::string& way) = 0;
    virtual void LevelUp(int level) = 0;
    virtual void SystemLicenseAgreement(const std::string& decision) = 0; // "Yes" or "No"

    virtual void Progression() = 0; // a new place; the two below too
    virtual void ChangeLocation() = 0;
    virtual void MapLocationVisit() = 0;
    virtual void MapOpen() = 0;
    virtual void MapTransportUse(int slots) = 0;    // a drive, with that many kinds of goods
    virtual void RunTap(int price) { (void)price; } // a walk has ended; energy for running the last part
    virtual void Raiders(const std::string& decision) { (void)decision; }
    virtual void BackpackOpen() = 0;
    virtual void RulesTap() = 0;
    virtual void SearchObjectsStart() = 0; // by himself: the auto button
    virtual void
    GameplayAutoplayFinish(const std::string& result) = 0; // "Death", "Inventory full" or "Location empty"

    virtual void GameplayDeath(const std::string& source) = 0; // of the last blow
    virtual void GameplaySurviveTime(const std::string& alive) = 0;
    virtual void ReanimateTap() = 0; // how he comes back: on the spot
    virtual void ResurrectTap() = 0; // or at home
    // By wear; type: the place it is worn in. weapon: by the hero himself, else source did it.
    virtual void EquipmentBroken(const std::string& source, const std::string& type, bool weapon) = 0;

    // Damage to the hero in that fight, before and after his armour. outcome: "Victory" or "Defeat", his.
    virtual void Fight(const std::string& enemy, int damage, int passedDamage,
                       const std::string& outcome) = 0;

    // Items, by their English names.
    virtual void GetObject(const std::string& item) = 0;
    virtual void ChooseItem(const std::string& item) = 0; // used
    virtual void TakeStock(const std::string& item, int amount,
                           const std::string& result) = 0;               // out of a box
    virtual void HoldOverStock(const std::string& item, int amount) = 0; // into a box

    // Recipes. source: "Self", and the recipe's category as section; or a station, and the kind of item.
    virtual void SelectItemForCraft(const std::string& section, const std::string& item) = 0;
    virtual void CraftButtonTap(const std::string& source, const std::string& section,
                                const std::string& item) = 0;
    virtual void BlueprintsOpen(const std::string& source) = 0;   // the button that learns one: "Skillpoint"
    virtual void ResetButtonTap(const std::string& decision) = 0; // "Reset" or "Cancel"

    // The mailbox: whether something was taken since it opened, and what.
    virtual void MailOpen(bool taken) { (void)taken; }
    virtual void TakingMailedItems(const std::string& item, bool all, int amount) {
        (void)item, (void)all, (void)amount;
    }

    // The shop. Packs by their English names; type: "gold" or "real money".
    virtual void SelectItemsCount(const std::string& packName) { (void)packName; }
    virtual void ShopOpen(const std::string& source, bool buy) { (void)source, (void)buy; }
    virtual void ShopLotChoice(const std::string& item, const std::string& type, bool buy) {
        (void)item, (void)type, (void)buy;
    }
    virtual void ShopLotBuy(const std::string& packName, const std::string& type) {
        (void)packName, (void)type;
    }
    virtual void InAppPurchase(const std::string& purchaseId, const std::string& purchaseType,
                               int purchaseAmount, int purchasePrice, const std::string& purchaseCurrency) {
        (void)purchaseId, (void)purchaseType, (void)purchaseAmount, (void)purchasePrice,
            (void)purchaseCurrency;
    }
    virtual void Payment(const std::string& paymentId, float inAppPrice, const std::string& inAppName,
                         const std::string& inAppCurrencyISOCode, int number) {
        (void)paymentId, (void)inAppPrice, (void)inAppName, (void)inAppCurrencyISOCode, (void)number;
    }
    virtual void PromoCode(const std::string& promoName, bool result) { (void)promoName, (void)result; }

    // An offer that came by itself, by its English name; bought, it is first reported as closed.
    virtual void ShowSpecialOffer(const std::string& offer, bool bought) { (void)offer, (void)bought; }
    virtual void BuySpecialOffer(const std::string& offer, bool inShop) { (void)offer, (void)inShop; }

    virtual void QuestMenuOpen(int quests) { (void)quests; } // the list, with so many in it
    // A task of the day, or a step of the story: "MiaQuest_12".
    virtual void NewQuest(const std::string& id, bool daily) { (void)id, (void)daily; }
    virtual void QuestComplete(const std::string& id, bool daily) { (void)id, (void)daily; }
    virtual void TutorialWorldSteps(const std::string& step) { (void)step; } // of the story: what it taught
    virtual void MiaQuestStartExperiencedPlayers() {}

    // A trader's offer, seen and taken. What he gets: names, each with ", " after it.
    virtual void StartDeal(const std::string& receivedItems, const std::string& giveItem) = 0;
    virtual void Deal(const std::string& receivedItems, const std::string& giveItem) = 0;
};

} // namespace game
