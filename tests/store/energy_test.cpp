// Energy that is bought, watched for or slept for.
#include "building/building_model.hpp"
#include "core/game_dates.hpp"
#include "core/hub.hpp"
#include "core/player_state.hpp"
#include "core/travel_state.hpp"
#include "core/visited_place.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/services/notifications.hpp"
#include "runtime/storage/files.hpp"
#include "store/energy_refill.hpp"

using namespace game;
namespace TrustedClock = rt::TrustedClock;

namespace {

// Checks the ways energy comes back: for gold, by videos, and by rest at home, along with the
// reminder that he is rested. The tests set energy and gold on the shared state objects, move the
// trusted clock by hand and read the result, with a restart where it must have been saved.
struct Energy : WithHub {};

TEST_F(Energy, GoldFillsItUpOnce) {
    PlayerState::Instance->SaveGold(15);
    EXPECT_FALSE(EnergyRefill::Buy(15)) << "he is rested";
    // Now he needs energy, so only the price decides: 16 is more than his 15 gold and takes
    // nothing, while exactly 15 is enough.
    TravelState::Instance->SetEnergy(20);
    EXPECT_FALSE(EnergyRefill::Buy(16));
    EXPECT_EQ(PlayerState::Instance->gold, 15);
    EXPECT_TRUE(EnergyRefill::Buy(15));
    Restart();
    EXPECT_EQ(TravelState::Instance->EnergyInt(), 100);
    EXPECT_EQ(PlayerState::Instance->gold, 0);
}

TEST_F(Energy, FiveVideosADay) {
    for (int left = 5; left > 0; --left) {
        EXPECT_EQ(EnergyRefill::VideosLeft(), left);
        EnergyRefill::CountVideo();
    }
    Restart();
    EXPECT_EQ(EnergyRefill::VideosLeft(), 0);
    // One second short of a day brings no video back; the full day brings all five at once.
    TrustedClock::Advance(86399);
    EXPECT_EQ(EnergyRefill::VideosLeft(), 0);
    TrustedClock::Advance(1);
    EXPECT_EQ(EnergyRefill::VideosLeft(), 5);
    EnergyRefill::CountVideo();
    EXPECT_EQ(EnergyRefill::VideosLeft(), 4);
}

TEST_F(Energy, ABedAtHomeRestsHimBetter) {
    rt::FindObject("GameManager")->Add<BuildingModel>();
    struct Row {
        std::vector<const char*> furniture;
        const char* place;
        double seconds;
        float energy; // of 40
        bool goesOn;  // he still rests
    };
    // Each row starts at 40. In 3000 seconds he gains 10 by himself, one per 300 seconds, 11 with
    // a sofa and 12 with a bed. The best piece counts alone: doubles or a sofa beside the bed add
    // nothing. A bed's 30000 seconds would give 120 in all, which is held at 100.
    for (const Row& row :
         {Row{{}, "Home", 3000, 50, false}, Row{{"Furniture_Bed"}, "Home", 3000, 52, true},
          Row{{"Furniture_Sofa"}, "", 3000, 51, true},
          Row{{"Furniture_Bed", "Furniture_Sofa"}, "Home", 3000, 52, true},
          Row{{"Furniture_Bed", "Furniture_Bed", "Furniture_Sofa"}, "Home", 3000, 52, true},
          Row{{"Furniture_Sofa", "Furniture_Sofa"}, "Home", 3000, 51, true},
          Row{{"Furniture_Bed"}, "Pinery", 3000, 50, false}, Row{{"Furniture_Bed"}, "Home", 30000, 100, true},
          Row{{"Furniture_Bed"}, "Home", -3000, 40, true}}) {
        BuildingModel::Instance->ClearCollection();
        // The cell is declared once per row and moves on with each piece, so no two pieces lie on
        // the same spot.
        for (Cell cell; const char* name : row.furniture) {
            ++cell.mapJ;
            BuildingModel::Instance->AddItemToCollection(
                {"", *InventoryManager::GetBuildingBlueprint(name), cell, 0});
        }
        kLocName.Set(row.place);
        // A negative row doesn't turn the clock back but writes an arrival 3000 seconds ahead,
        // which must bring no energy and take none.
        GameDates::WriteTimestamp(kTimeAtHome.key, TrustedClock::LocalNow().Plus(row.seconds < 0 ? 3000 : 0));
        TravelState::Instance->SetEnergy(40);
        TrustedClock::Advance(std::max(0., row.seconds));
        EnergyRefill::CalculateEnergyAndSave();
        EXPECT_NEAR(TravelState::Instance->Energy(), row.energy, 0.01f) << row.place << row.furniture.size();
        EXPECT_EQ(kTimeAtHome.Exists(), row.goesOn);
        // No time has passed since the first call, so a gain here would mean the same rest was
        // counted twice.
        EnergyRefill::CalculateEnergyAndSave();
        EXPECT_NEAR(TravelState::Instance->Energy(), row.energy, 0.01f) << "only once";
    }
}

TEST_F(Energy, TheDesktopTellsWhenHeIsRested) {
    rt::FindObject("GameManager")->Add<EnergyReminder>();
    world->Frame(0);
    std::vector<int> told;
    const auto before =
        std::exchange(rt::Notifications::shower, [&](const auto& one) { told.push_back(one.id); });
    const auto passes = [&](double seconds) {
        TrustedClock::Advance(seconds);
        rt::Notifications::Deliver();
        return told.size();
    };
    rt::Notifications::Schedule({1, "another's", ""}, 1000);
    // Half a point is missing, which takes 150 seconds at one per 300. Hence 200 seconds after his
    // return show that the reminder was withdrawn, and below nothing comes at 149 but one at 151.
    TravelState::Instance->SetEnergy(99.5f);
    world->Pause(true);
    world->Pause(false);
    EXPECT_EQ(passes(200), 0u) << "he is back";
    TravelState::Instance->SetEnergy(99.5f);
    world->Pause(true);
    // Pausing twice in a row must not leave two reminders.
    world->Pause(true);
    EXPECT_EQ(passes(149), 0u);
    EXPECT_EQ(passes(2), 1u);
    EXPECT_EQ(told.front(), 2000);
    world->Pause(false);
    world->Pause(true);
    // The foreign notification has survived all the withdrawals and makes the second; at full
    // energy none is added.
    EXPECT_EQ(passes(10000), 2u) << "only another's: he is full";
    rt::Notifications::shower = before;
}

} // namespace
