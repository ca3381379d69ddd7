/*
 * Ties events of the game to the collectors and writes what these hold to the database. The
 * handlers add to memory; entering a play scene or saving to the cloud also asks for a commit,
 * which runs a frame later. There the collectors write in one transaction, each behind a
 * savepoint, and are emptied after it has held. While errorInitialize is set, neither a commit nor
 * the mean price touches the database.
 */
#include "analytics/statistic_manager.hpp"

#include "building/building_assistant.hpp"
#include "core/cloud_save_controller.hpp"
#include "core/exception_extention.hpp"
#include "core/game.hpp"
#include "core/game_scenes.hpp"
#include "core/travel_state.hpp"
#include "crafting/item_crafted.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/consumable_inventory_item.hpp"
#include "items/crafting_blueprint.hpp"
#include "runtime/text/log.hpp"
#include "start/my_disk_utils.hpp"
#include "store/offer_controller.hpp"
#include "store/sales.hpp"
#include "worldmap/travel/traveller.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(StatisticManager)

namespace {

// The constant is there for its initialiser, which hands over the answer at program start. Without
// a manager, a database or a readable table the answer is 0.
const bool prices = OfferController::MeanPrice.Answer([] {
    StatisticManager* statistics = StatisticManager::Instance.Get();
    if (!statistics || statistics->errorInitialize)
        return 0.f;
    try {
        return PurchaserStatisticManager::GetMidAmountCheckUser(statistics->managerDB);
    } catch (const DatabaseError& error) {
        Log::Error("{}", error.what());
        return 0.f;
    }
});

} // namespace

void StatisticManager::OnCreate() {
    // A second manager stops here and doesn't listen, so no event is counted twice.
    if (Instance)
        return;
    Instance = this;
    try {
        managerDB.PrepareDB();
        errorInitialize = false;
    } catch (const std::exception& error) {
        // errorInitialize is still true here, since it is cleared only after PrepareDB has
        // returned.
        ExceptionExtention::ShowException("", error);
    }
    Listen();
}

void StatisticManager::Listen() {
    Game::SceneEntered.Add(*this, [this](const std::string& scene) {
        if (!GameScenes::IsPlayScene(scene))
            return;
        // The map is no arrival, but entering it still commits. An arrival is added before the
        // commit is asked for, so it is part of that write.
        if (scene != GameScenes::map)
            traveling.AddTravelComeIn(TravelState::GetCurrentLocationName(false));
        CommitToDatabase();
    });
    CloudSaveController::Saving.Add(*this, [this](bool) { CommitToDatabase(); });
    Traveller::Arrived.Add(*this, [this](const Journey&) {
        traveling.AddTravelWalk(TravelState::GetCurrentLocationName(false));
    });
    PlayerMainCharacterController::Killed.Add(*this, [this](const std::string&) {
        deathHero.AddDieHero(TravelState::GetCurrentLocationName(false));
    });
    ConsumableInventoryItem::Consumed.Add(
        *this, [this](const InventoryItemBase& item) { useItem.AddUseItem(item.ID(), 1); });
    Sales::Sold.Add(*this, [this](const Sale& sale) {
        if (!sale.forGold)
            sale.box ? purchaser.AddLootBoxPack(sale.pack) : purchaser.AddStaticPack(sale.pack);
    });
    BuildingAssistant::MaterialsSpent.Add(
        *this, [this](const CraftingBlueprint& blueprint) { building.AddBuilding(blueprint); });
    // Its materials are gone once it is made, not when it is put up.
    OnItemCrafted.Add(*this, [this](const ItemCrafted& crafted) {
        // Only the first result counts: a blueprint with a second one doesn't add its materials
        // again for that.
        if (crafted.byHand && crafted.item == crafted.blueprint.resultItems.front().item &&
            NewItem(crafted.item)->categoryName() == "Furniture")
            building.AddBuilding(crafted.blueprint);
    });
}

void StatisticManager::CommitToDatabase() {
    if (errorInitialize)
        return;
    // Whichever of these checks returns early, the facts stay gathered for a later call.
    if (MyDiskUtils::GetFreeSpace() < 15 * MyDiskUtils::MEGA_BYTE)
        return Log::Error("Not enough free space on device.");
    if (managerDB.File().InTransaction())
        return Log::Error("Is in transaction. Probably, error occurred in the during of the transaction.");
    StartRoutine(CommitInNextFrame());
}

Routine StatisticManager::CommitInNextFrame() {
    // Write runs without a pause, so if two commits were asked for in one frame and the first
    // holds, the second finds the collectors empty.
    co_await NextFrame{};
    try {
        Write();
    } catch (const std::exception& error) { // all is undone, and kept for the next time
        Log::Error("{}", error.what());
    }
}

void StatisticManager::Write() {
    const std::initializer_list<StatisticCollector*> all{&purchaser, &traveling, &building, &deathHero,
                                                         &useItem};
    Database& file = managerDB.File();
    Transaction together(file);
    for (StatisticCollector* collector : all) {
        file.Execute("SAVEPOINT collector");
        try {
            collector->CommitToDatabase(managerDB);
        } catch (const std::exception& error) {
            Log::Error("{}", error.what());
            // ROLLBACK TO undoes this collector's rows but keeps the savepoint open, so the
            // RELEASE below is needed in both cases. What the collectors before it wrote stays.
            file.Execute("ROLLBACK TO collector");
        }
        file.Execute("RELEASE collector");
    }
    together.Commit();
    // Clearing comes after the commit: had that thrown, the facts would still be here. A collector
    // that was rolled back above is emptied too.
    for (StatisticCollector* collector : all)
        collector->ClearData();
    Log::Info("Commit has been completed!");
}

} // namespace game
