// Hunger, thirst, radiation and boosters: what changes them, and what they do to the hero.
#include "bag_window.hpp"
#include "characters/damage_info.hpp"
#include "core/boosters_state.hpp"
#include "core/game_dates.hpp"
#include "core/item_names.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hud/booster_menu.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_definition.hpp"
#include "items/stat_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/services/clock.hpp"

using namespace game;

namespace {

// Puts a hero in the scene who writes down each hit. He is added in SetUp, after the world exists;
// Restart runs Start and not SetUp, so hits() is for use before a restart.
struct Needs : BagWindow {
    struct HurtHero : PlayerMainCharacterController {
        std::string hits;
        // The base is not called, so a hit costs no health and the tests see the damage as it was
        // dealt, for instance "10Radiation ".
        int TakeDamage(const DamageInfo& hit) override {
            hits += std::to_string(hit.damage) + hit.source + " ";
            return hit.damage;
        }
        DESCRIBE(HurtHero, (PlayerMainCharacterController))
    };
    // Returns the record and clears it in one step, so each check sees just the hits since the
    // last one.
    std::string hits() {
        return std::exchange(static_cast<HurtHero&>(*PlayerMainCharacterController::Instance).hits, "");
    }
    void SetUp() override {
        BagWindow::SetUp();
        rt::Create("Hero").Add<HurtHero>();
    }
};

} // namespace

// The steps build on each other. A rise hurts by its whole points: 10 to 12.7 gives 2, and 12.7 to
// 13.2 gives a hit of 0 that is still reported. A fall gives none, and -4 is stored as 0 in both
// the state and the stat.
TEST_F(Needs, EveryRiseOfRadiationHurts) {
    Stat& radiation = stat(StatNames::Radiation);
    const struct {
        float value;
        const char* hits;
        float stored;
    } steps[] = {{10, "10Radiation ", 10},      {12.7f, "2Radiation ", 12.7f},
                 {13.2f, "0Radiation ", 13.2f}, {5, "", 5},
                 {7, "2Radiation ", 7},         {-4, "", 0}};
    for (const auto& [value, expected, stored] : steps) {
        radiation.SetCurrentValueRaw(value);
        EXPECT_EQ(hits(), expected) << value;
        EXPECT_EQ(PlayerState::Instance->radiation, stored);
        EXPECT_EQ(radiation.currentValue(), stored);
    }
}

// The pushed need falls from 1 by 3 and is held at 0. The hit carries the name of the other need:
// 1 for emptied hunger, or 2 if water was already at 0. Emptied water gives 1 too, but nothing if
// hunger was already at 0.
TEST_F(Needs, EmptinessHurts) {
    const struct {
        const char* pushed;
        float hunger, water;
        const char* hits;
    } cases[] = {{StatNames::Hunger, 1, 50, "1Water "},
                 {StatNames::Hunger, 1, 0, "2Water "},
                 {StatNames::Water, 50, 1, "1Hunger "},
                 {StatNames::Water, 0, 1, ""}};
    for (const auto& [pushed, hunger, water, expected] : cases) {
        PlayerState::Instance->SaveHunger(hunger);
        PlayerState::Instance->SaveWater(water);
        stat(pushed).ChangeCurrentValueRaw(-3);
        EXPECT_EQ(hits(), expected) << pushed << hunger << " " << water;
        EXPECT_EQ(stat(pushed).currentValue(), 0);
        EXPECT_EQ(pushed == StatNames::Hunger ? PlayerState::Instance->hunger : PlayerState::Instance->water,
                  0);
    }
}

// Loading brings radiation from nothing to 30, which as an ordinary rise would hurt. Health must
// still be 50, in the saved state as well as in the stat.
TEST_F(Needs, LoadingHurtsNobody) {
    PlayerState::Instance->SaveRadiation(30);
    PlayerState::Instance->SaveHP(50);
    // A restart throws the world away, so the values have to be written to the device first.
    Device::Save();
    Restart();
    EXPECT_EQ(PlayerState::Instance->HP, 50);
    EXPECT_EQ(stat(StatNames::HP).currentValue(), 50);
    EXPECT_EQ(stat(StatNames::Radiation).currentValue(), 30);
}

// The bat's attack takes the place of the hero's own and is not added to it. The second use takes
// the bat off, and his own value must come back.
TEST_F(Needs, WornThingsSetSpeedAndAttack) {
    const float own = stat(StatNames::Attack).currentValue();
    const ItemPtr bat = Some(ItemName::Weapons_Bat);
    const float ofBat = bat->definition.FindStat(StatNames::Attack)->floatValue();
    ASSERT_TRUE(InventoryManager::AddItem(bat));
    ASSERT_GE(bat->Use(), 0);
    EXPECT_EQ(stat(StatNames::Attack).currentValue(), ofBat);
    ASSERT_GE(bat->Use(), 0);
    EXPECT_EQ(stat(StatNames::Attack).currentValue(), own);
}

// While the game runs, a booster is counted down by its frames; while it is closed, by the clock.
// Five seconds of play and eight closed make 13.
TEST_F(Needs, ABoosterRunsDownAlsoWhileTheGameIsClosed) {
    Give(ItemName::Heal_RedStimulants, 2);
    const ItemPtr tincture = InventoryManager::FindItemInventory(ItemName::Heal_RedStimulants);
    // Finds the booster by the stat that the item carries. The result is dereferenced at once, so
    // the item must have one of them.
    const auto booster = *std::ranges::find_if(
        kBoosters, [&](Booster b) { return tincture->definition.FindStat(StatOf(b)) != nullptr; });
    const float lasts = tincture->definition.FindStat(StatNames::Invulnerability)->floatValue();
    ASSERT_GT(lasts, 10);

    ASSERT_EQ(tincture->Use(), 1);
    EXPECT_GT(BoostersState::Instance->Get(booster).value, 0);
    EXPECT_EQ(BoostersState::Instance->Get(booster).icon, ItemName::Heal_RedStimulants);
    Run(5);
    EXPECT_NEAR(window().TotalTime(booster), lasts - 5, 0.1f);
    EXPECT_EQ(tincture->Use(), -2) << "one of a kind at a time";
    EXPECT_EQ(tincture->currentStackSize, 1u);

    // Ten minutes pass on the clock with no frame run and before the save, and must cost the
    // booster nothing. Just the 8 s between save and restart count.
    rt::TrustedClock::Advance(600); // minimised
    Device::Save();
    rt::TrustedClock::Advance(8);
    Restart();
    EXPECT_NEAR(window().TotalTime(booster), lasts - 13, 1.2f);
    EXPECT_GT(stat(StatOf(booster)).currentValue(), 0);
    EXPECT_TRUE(BoosterMenu::Instance->allBoosters[static_cast<std::size_t>(booster)]->object->Active());
    // Longer than what is left, so the booster has surely ended and the bar has nothing more to
    // show.
    Run(lasts);
    EXPECT_EQ(BoostersState::Instance->Get(booster).value, 0);
    EXPECT_EQ(stat(StatOf(booster)).currentValue(), 0);
    EXPECT_FALSE(BoosterMenu::Instance->object->Active());

    ASSERT_EQ(InventoryManager::FindItemInventory(ItemName::Heal_RedStimulants)->Use(), 1);
    Device::Save();
    // The clock now reads a day earlier than the save. The time left must neither grow by that day
    // nor be lost.
    rt::TrustedClock::Advance(-86400); // it ran ahead
    Restart();
    EXPECT_NEAR(window().TotalTime(booster), lasts, 0.2f);
}

// The label reads days, hours and minutes: 1565 minutes are 1440 + 120 + 5, so "01:02:05". A
// minute after a booster of one day starts, 23 hours and 59 minutes are left; another day on, the
// bar disappears.
TEST_F(Needs, DoubleExperienceStandsOnTheBarUntilItEnds) {
    for (const auto& [minutes, text] : {std::pair{1565, "01:02:05"}, {4320, "03:00:00"}, {0, "00:00:00"}})
        EXPECT_EQ(XpItem::Label(minutes), text);
    const BoosterMenu& bar = *BoosterMenu::Instance;
    EXPECT_FALSE(bar.object->Active());
    Give(ItemName::Resources_XpBoosters);
    ASSERT_EQ(InventoryManager::FindItemInventory(ItemName::Resources_XpBoosters)->Use(), 1);
    EXPECT_TRUE(bar.xpBooster->object->Active());
    EXPECT_EQ(bar.xpBooster->timer->text, "01:00:00");
    rt::TrustedClock::Advance(60);
    Run(0.1f);
    EXPECT_EQ(bar.xpBooster->timer->text, "00:23:59");
    rt::TrustedClock::Advance(86400);
    Run(0.1f);
    EXPECT_FALSE(bar.object->Active());
}

// The bar is hidden without a booster, so one is used first. Half a second is enough for the fold
// to finish, and the scale must land on exactly 0 or 1.
TEST_F(Needs, TheBarFoldsAndUnfolds) {
    Give(ItemName::Resources_XpBoosters);
    InventoryManager::FindItemInventory(ItemName::Resources_XpBoosters)->Use();
    const BoosterMenu& bar = *BoosterMenu::Instance;
    const auto breadth = [&] { return bar.object->FindBelow("Cards")->transform.LocalScale().x; };
    Run(0.5f);
    EXPECT_EQ(breadth(), 1);
    bar.button->Click();
    Run(0.5f);
    EXPECT_EQ(breadth(), 0);
    bar.button->Click();
    Run(0.5f);
    EXPECT_EQ(breadth(), 1);
}

// The old end lies an hour in the past but an hour after the date set beside it, so 3600 s were
// left. Conversion moves the end to an hour from now. The second call must find that done, or the
// end would move again.
TEST_F(Needs, TheEndOfDoubleExperienceIsConvertedOnce) {
    const auto now = rt::TrustedClock::LocalNow();
    GameDates::SetDateLiveInGame(now.Plus(-7200));
    PlayerState::SetExperienceTime(now.Plus(-3600)); // an hour was left when that life began
    // Zero marks the conversion as still to be done.
    PlayerPrefsExtend::SetInt("ExperienceTimeUpdate", 0);
    for (int start = 0; start < 2; ++start) {
        BoosterMenu::Instance->CheckXpBooster();
        EXPECT_NEAR(static_cast<double>(PlayerState::ExperienceTime().ToUnix() - now.ToUnix()), 3600, 2);
    }
}

// Halves go to the even second: 59.5 becomes 60 and 58.5 becomes 58. Rounding comes before the
// split into minutes, or 59.6 would read "00:60" and not "01:00".
TEST_F(Needs, TimeLeftIsRounded) {
    auto& item = rt::Create("Item").Add<TinctureItem>();
    item.timer = rt::Create("Timer").Add<rt::Text>();
    for (const auto& [seconds, text] :
         {std::pair{125.4f, "02:05"}, {59.6f, "01:00"}, {59.5f, "01:00"}, {58.5f, "00:58"}}) {
        item.TinctureTimer(seconds);
        EXPECT_EQ(item.timer->text, text);
    }
}
