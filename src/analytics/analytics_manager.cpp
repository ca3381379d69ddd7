// What is reported of all that happens.
#include "analytics/analytics_manager.hpp"

#include "building/building_assistant.hpp"
#include "core/game.hpp"
#include "core/player_state.hpp"
#include "core/presses.hpp"
#include "core/visited_place.hpp"
#include "crafting/crafting_window_standard.hpp"
#include "crafting/learning.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/after_death.hpp"
#include "hero/hero_armour.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/inventory_main.hpp"
#include "inventory/item_collection_slot_ui.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "locations/interaction_object.hpp"
#include "locations/location_settings.hpp"
#include "quests/daily/daily_tasks.hpp"
#include "quests/mia_quests.hpp"
#include "quests/windows/quest_list.hpp"
#include "start/license.hpp"
#include "store/offer_popup.hpp"
#include "store/store_mail_box.hpp"
#include "trade/deal.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/travel/traveller.hpp"

namespace game {

namespace {

// Does nothing while nobody reports.
template<class Said> void Report(Said said) {
    if (AnalyticsManager* reports = AnalyticsManager::Instance.Get())
        said(*reports);
}
using To = AnalyticsManager;

const int launches = Game::Loaded.Add([] {
    Report([](To& to) { to.AppLaunch("ordinary"); });
    PlayerState::Instance->StatSaved.Add([](PlayerStat stat, float value, bool) {
        if (stat == PlayerStat::LVL)
            Report([&](To& to) { to.LevelUp(static_cast<int>(value)); });
    });
});

const int licences = License::Decided.Add(
    [](const std::string& decision) { Report([&](To& to) { to.SystemLicenseAgreement(decision); }); });

// --- places

const int menus = Game::SceneEntered.Add([](const std::string& scene) {
    Report([&](To& to) {
        if (scene == "Locations")
            to.MapOpen();
        if (scene == "MainMenu")
            to.location1 = scene;
        else if (to.location1 == "MainMenu")
            to.location2 = to.location1;
    });
});

std::string Place() {
    return kLocName.Get();
}

const int arrivals = LocationSettings::Entered.Add([] {
    Report([](To& to) {
        to.location1 = Place();
        to.Progression();
        to.ChangeLocation();
        to.MapLocationVisit();
        to.mapWay = "Enter";
        to.mapWayPrice = 0;
    });
});

const int departures = LocationSettings::Left.Add([] { Report([](To& to) { to.location2 = Place(); }); });

const int journeys = Traveller::SetOut.Add([](const Journey& way) {
    Report([&](To& to) {
        to.mapWay = way.by == Travel::Drive ? "Moto" : rt::EnumName(way.by);
        to.mapWayPrice = way.price;
        if (way.by != Travel::Drive)
            return;
        to.location1 = way.destination;
        to.MapTransportUse(InventoryMain::Instance ? InventoryMain::Instance->CountSlotsInTransport() : 0);
    });
});

const int walks = Traveller::Arrived.Add([](const Journey& way) {
    if (way.by == Travel::Walk)
        Report([&](To& to) { to.RunTap(way.owed); });
});
const int building =
    BuildingAssistant::Begun.Add([] { Report([](To& to) { to.buildingMenuIsOpen = true; }); });
const int built =
    BuildingAssistant::Finished.Add([] { Report([](To& to) { to.buildingMenuIsOpen = false; }); });
const int raiders = EnterCurrentLocation::Entering.Add([](const std::string& scene) {
    if (scene == "RaiderCamp")
        Report([](To& to) { to.Raiders("Come to raiders location"); });
    if (scene == "TipOffFromRaiders")
        Report([](To& to) { to.Raiders("Go raiding"); });
});

// --- the hero

const int fights = EnemyCharacterController::Fought.Add([](const EnemyCharacterController::Fight& fight) {
    Report([&](To& to) { to.Fight(fight.kind, fight.damage, fight.passed, fight.outcome); });
});

const int wear = HeroArmour::GearWore.Add([](const HeroArmour::GearWear& gear) {
    if (rt::RoundHalfEven(gear.left) == 0) // half or less is left
        Report([&](To& to) {
            to.EquipmentBroken(gear.source, rt::EnumName(gear.slot), gear.slot == EquipmentName::Weapon);
        });
});

const int autoPlay = PlayerMainCharacterController::AutoEnded.Add(
    [](const std::string& why) { Report([&](To& to) { to.GameplayAutoplayFinish(why); }); });

const int deaths = PlayerMainCharacterController::Killed.Add(
    [](const std::string& source) { Report([&](To& to) { to.GameplayDeath(source); }); });
const int lives = AfterDeath::Saved.Add(
    [](const std::string& alive) { Report([&](To& to) { to.GameplaySurviveTime(alive); }); });
const int revivals = AfterDeath::DroneCalled.Add([] { Report([](To& to) { to.ReanimateTap(); }); });
const int returns = AfterDeath::GoingHome.Add([] { Report([](To& to) { to.ResurrectTap(); }); });

// --- things

const int finds = InventoryManager::Given.Add(
    [](const InventoryItemBase& item) { Report([&](To& to) { to.GetObject(item.name()); }); });
const int uses = InventoryItemBase::Used.Add(
    [](const InventoryItemBase& item) { Report([&](To& to) { to.ChooseItem(item.name()); }); });
const int boxes = ItemCollectionSlotUI::MovedByBox.Add([](const ItemCollectionSlotUI::BoxMove& move) {
    Report([&](To& to) {
        if (move.out)
            to.TakeStock(move.item.name(), move.amount, move.done ? "Ok" : "Inventory is full");
        else
            to.HoldOverStock(move.item.name(), move.amount);
    });
});

const int sources = InteractionObject::Used.Add(
    [](const std::string& source) { Report([&](To& to) { to.currentItemSource = source; }); });

const int learning = LearningAsked.Add(
    [](const CraftingBlueprint&) { Report([](To& to) { to.BlueprintsOpen("Skillpoint"); }); });
const int resets = ResetDecided.Add(
    [](const std::string& decision) { Report([&](To& to) { to.ResetButtonTap(decision); }); });
const int byHand = CraftingWindowStandard::Asked.Add(
    [](const CraftingCategory& category, const CraftingBlueprint& blueprint) {
        Report([&](To& to) {
            to.SelectItemForCraft(category.name, blueprint.name());
            to.CraftButtonTap("Self", category.name, blueprint.name());
        });
    });
const int inStations = OnItemCrafted.Add([](const ItemCrafted& crafted) {
    const ItemPtr item = crafted.byHand ? nullptr : ItemManager::database().Create(crafted.item);
    if (item)
        Report([&](To& to) { to.CraftButtonTap(crafted.category.name, item->categoryName(), item->name()); });
});

std::string Received(const Deal& deal) {
    std::string names;
    for (const ItemAmountRow& asked : deal.offer->requiredItems)
        names += ItemManager::database()[asked.item].name + ", ";
    return names;
}
const int offers = Deal::Offered.Add([](const Deal& deal) {
    Report([&](To& to) { to.StartDeal(Received(deal), ItemManager::database()[deal.Box()].name); });
});
const int deals = Deal::Done.Add([](const Deal& deal) {
    Report([&](To& to) { to.Deal(Received(deal), ItemManager::database()[deal.Box()].name); });
});

const int mail =
    StoreMailBox::MailOpen.Add([](bool taken) { Report([taken](To& to) { to.MailOpen(taken); }); });
const int takes = StoreMailBox::Took.Add([](const StoreMailBox::Take& take) {
    Report([&](To& to) {
        to.TakingMailedItems(ItemManager::database()[take.mail.item].name, take.moved == take.wanted,
                             take.moved);
    });
});

const int specialOffers = OfferPopup::Decided.Add([](const OfferPopup::Decision& decision) {
    Report([&](To& to) {
        to.ShowSpecialOffer(decision.offer, decision.buys);
        if (decision.buys)
            to.BuySpecialOffer(decision.offer, false);
    });
});

const int lists =
    QuestList::Opened.Add([](int quests) { Report([quests](To& to) { to.QuestMenuOpen(quests); }); });
const int newTasks = DailyTasks::Drawn.Add(
    [](const DailyTask& task) { Report([&](To& to) { to.NewQuest(task.questID, true); }); });
const int doneTasks = DailyTasks::Done.Add(
    [](const DailyTask& task) { Report([&](To& to) { to.QuestComplete(task.questID, true); }); });

const auto idOf = [](const MiaQuest& step) { return "MiaQuest_" + std::to_string(step.index); };
const int newSteps = MiaQuests::Taken.Add(
    [](const MiaQuest& step) { Report([&](To& to) { to.NewQuest(idOf(step), false); }); });
const int doneSteps = MiaQuests::Done.Add([](const MiaQuest& step) {
    Report([&](To& to) {
        to.QuestComplete(idOf(step), false);
        if (step.keyAction <= MiaQuestKeyAction::HintBuilding)
            to.TutorialWorldSteps(rt::EnumName(step.keyAction));
    });
});
const int laterStarts =
    MiaQuests::BegunLater.Add([] { Report([](To& to) { to.MiaQuestStartExperiencedPlayers(); }); });

const int presses = Presses::Made.Add([](Press press) {
    Report([press](To& to) {
        if (press == Press::Auto)
            to.SearchObjectsStart();
        if (press == Press::Rules)
            to.RulesTap();
        if (press == Press::Pocket)
            to.currentItemSource = "Pocket";
        if (press == Press::Store)
            to.currentItemSource = "Mail";
        if (press == Press::Bag) {
            to.currentItemSource = "Inventory";
            to.BackpackOpen();
        }
    });
});

} // namespace

} // namespace game
