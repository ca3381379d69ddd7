// Who was killed stays dead, and what lies there stays there, however often the game is killed and begun
// anew.
#include "app/all_places.hpp"
#include "app/at_home.hpp"
#include "building/night_guest/additional_controller_night_guests.hpp"
#include "characters/damage_info.hpp"
#include "core/game_dates.hpp"
#include "core/item_names.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/world_clock.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/loot_generator.hpp"
#include "runtime/services/clock.hpp"

#include <map>

using namespace game;
using rt::Vec3;

namespace {

// Compares what a place holds before and after the game is killed and started again. Found boils
// the world down to a map of counts, Start replaces the world, and KillAll makes the dead whose
// state must last. Start doesn't save by itself, so the tests call Device::Save first, and they
// take the "before" picture while the old world still runs.
struct Restarts : AtHome {
    void Start(const std::string& scene) {
        world.reset();
        device.Restart();
        // Set anew for each start and ahead of Visit, because Visit already plays a second of the
        // scene.
        PlayerMainCharacterController::IsInvisibleGenomActive = true;
        Visit(scene, 1);
    }
    static void KillAll() {
        for (auto* one : rt::FindAll<LootCharacterController>())
            while (one->Enabled() && !one->IsDead()) // some begin a second life
                one->TakeDamage({100000, DamageType::Hit, "Player"});
    }
    // The living, how they bite and what they may leave, the dead that can still be searched, and all that
    // lies in them and in boxes.
    static std::map<std::string, std::uint32_t> Found() {
        std::map<std::string, std::uint32_t> all;
        for (const auto* one : rt::FindAll<LootCharacterController>())
            if (one->Enabled() && !one->IsDead()) {
                const auto* teeth = dynamic_cast<const EnemyCharacterController*>(one);
                const auto* loot = one->LootContainer
                                       ? one->LootContainer->Get<InventoryItemPercentageLootGenerator>()
                                       : nullptr;
                // Bite and loot settings are part of the key, so a creature that returns with
                // other values shows up as a difference even if the number of living is the same.
                // One without teeth counts as 0, one without a loot container leaves an empty
                // name.
                ++all["living " + one->LocalizationNameKey + " who takes " +
                      std::to_string(teeth ? teeth->HitDamage : 0) + " and leaves " +
                      (loot ? loot->GeneratorSettings.name : "")];
            }
        // Inactive boxes are searched too. One that belongs to a creature counts only while it is
        // active; one that stands alone counts either way. Stacks are summed by item and owner's
        // kind, so 3 and 2 of an item in two boxes give 5.
        for (const auto* box : rt::FindAll<BoxTrigger>(true)) {
            const auto* owner = box->object->GetInParents<LootCharacterController>();
            for (const ItemPtr& item : box->items())
                if (item && (!owner || box->object->Active()))
                    all[(owner ? "on dead " + owner->LocalizationNameKey : "in boxes") + " " +
                        std::to_string(NumberOf(item->ID()))] += item->currentStackSize;
        }
        return all;
    }
};

} // namespace

TEST_F(Restarts, BringNobodyBackAndTakeNothingAway) {
    for (const std::string& scene : AllPlaces()) {
        SCOPED_TRACE(scene);
        PlayerPrefsExtend::DeleteAll();
        Device::TellStory(false);
        Start(scene);
        // First everyone is left alive, then killed. The last round finds nobody left to kill and
        // checks that the dead also outlast a second restart.
        for (const bool killed : {false, true, true}) {
            if (killed)
                KillAll();
            Device::Save();
            const auto before = Found();
            Start(scene);
            EXPECT_EQ(Found(), before) << (killed ? "killed" : "left alone");
        }
    }
}

TEST_F(Restarts, LeaveTheBodiesOfThoseWhoOnlyCameByToo) {
    Start("Level01");
    for (const char* name : {"NightGuest", "Horde_infected", "Bunker_mutant"}) {
        rt::Object& made =
            Instantiate(*rt::LoadTemplate(std::string("Enemy/") + name), Vec3(12, 0, 12), rt::FromYaw(0));
        Play(0.1f);
        KillAll();
        // Found lists a body by its items alone, so each gets a bandage; an empty one could
        // disappear unnoticed.
        made.Get<LootCharacterController>()->LootContainer->Get<BoxTrigger>()->SetItems(
            {NewItem(ItemName::Heal_Bandage)});
    }
    Device::Save();
    const auto before = Found();
    // The picture from before the first restart stays the measure for all three, so a loss that
    // builds up from save to save is caught as well.
    for (int time = 1; time <= 3; ++time) {
        Start("Level01");
        EXPECT_EQ(Found(), before) << time;
        Device::Save();
    }
}

TEST_F(Restarts, BringNoOtherNightGuestInTheNightInWhichOneWasKilled) {
    // The hour is set in the old world and reaches the next one through the save. chanceBool is
    // set after Start, since the new scene has its own NightGuestsControl.
    const auto comesAfterStartAt = [&](float partOfDay) {
        WorldClock::Instance->SetCurrentTimeOfDay(partOfDay);
        Device::Save();
        Start("Level01");
        rt::FindFirst<NightGuestsControl>()->chanceBool = true;
        Play(0.2f);
        return rt::FindFirst<AdditionalControllerNightGuests>() != nullptr;
    };
    constexpr float midnight = 0.02f, noon = 0.5f;
    Start("Level01");
    GameDates::SetDateLiveInGame(rt::TrustedClock::LocalNow().Plus(-3600));
    // Must hold before the rest means anything: without a guest here, KillAll would leave nothing
    // to remember.
    ASSERT_TRUE(comesAfterStartAt(midnight));
    KillAll();
    EXPECT_FALSE(comesAfterStartAt(midnight));
    // Noon brings no guest, but it parts the two nights. The midnight after it is a new one, and a
    // guest may come again.
    EXPECT_FALSE(comesAfterStartAt(noon));
    EXPECT_TRUE(comesAfterStartAt(midnight));
}
