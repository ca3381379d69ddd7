// Lone armed people: who comes, when, and from where.
#include "enemies/fight.hpp"

#include "core/device.hpp"
#include "core/event_manager.hpp"
#include "core/game_dates.hpp"
#include "core/make_hub.hpp"
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "core/player_state.hpp"
#include "core/travel_state.hpp"
#include "enemies/bot_spawn.hpp"
#include "enemies/survivors/zozezuri_character_controller.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/services/clock.hpp"

using namespace game;

namespace {

// Sets up a fight with a spawner that has three entries, lets seconds pass and counts the bots
// that have come. Whether one comes depends on the difficulty, the hero's level, the stored times
// of earlier deaths and bots restored with the place, so the tests set these before they play on.
// Place sets the difficulty before it adds the spawner.
struct Bots : Fight {
    Device device;
    void SetUp() override {
        Fight::SetUp();
        MakeHub();
        Play(kFrame);
    }
    BotSpawn& Place(DifficultyType difficulty = DifficultyType::Medium) {
        TravelState::Instance->difficulty = difficulty;
        rt::Object& object = rt::Create("Bots");
        auto& spawner = object.Add<BotSpawn>();
        auto* bot = rt::LoadTemplate("Enemy/Marauder");
        spawner.BotPrefabsArray = {{DifficultyType::Medium, bot, 1, 10, 5},
                                   {DifficultyType::Medium, bot, 8, 20, 2},
                                   {DifficultyType::Hard, bot, 1, 20, 2}};
        return spawner;
    }
    static std::size_t Here() { return rt::FindAll<ZozezuriCharacterController>().size(); }
};

} // namespace

TEST_F(Bots, TheLastRuleThatFitsCountsAndHeComesFromAfar) {
    // Level 12 is beyond the first entry's 1 to 10 but within the second's 8 to 20, so the delay
    // of 2 seconds counts: nobody after 1.5 seconds, one after 2.5.
    PlayerState::Instance->LVL = 12;
    Place();
    Play(1.5f);
    EXPECT_EQ(Here(), 0u);
    Play(1);
    ASSERT_EQ(Here(), 1u);
    EXPECT_GT(glm::length(rt::FindAll<ZozezuriCharacterController>()[0]->object->transform.Position()), 15);
    // Ten more seconds bring no second bot, so the spawner sends one and stops.
    Play(10);
    EXPECT_EQ(Here(), 1u);
}

TEST_F(Bots, StayAwayForAWhileAfterADeath) {
    struct Case {
        DifficultyType difficulty;
        int killedHero, died; // minutes ago; 0: never
        bool comes;
    };
    // The pairs close in on the limits: after the hero's death 10 minutes are too few and 16
    // enough, after a bot's death on Hard 29 are too few and 31 enough. On Medium 5 minutes after
    // a bot's death already do. Easy has no entry in the spawner, so nobody comes.
    for (const Case& c : {Case{DifficultyType::Medium, 10, 0, false},
                          {DifficultyType::Medium, 16, 0, true},
                          {DifficultyType::Medium, 0, 5, true},
                          {DifficultyType::Hard, 0, 29, false},
                          {DifficultyType::Hard, 0, 31, true},
                          {DifficultyType::Easy, 0, 0, false},
                          {DifficultyType::Hard, 0, -600, true}}) { // the clock was set back
        // Plus takes seconds, hence the 60. The -600 of the last case gives a time ten hours
        // ahead, which must not keep bots away.
        const auto ago = [](int minutes) { return rt::TrustedClock::UtcNow().Plus(-60.0 * minutes); };
        PlayerPrefsX::SetLong(ZozezuriCharacterController::PlayerKilledBot,
                              c.killedHero ? ago(c.killedHero).ToBinary() : 0);
        // The time written by the case before would otherwise count for this one too.
        PlayerPrefsExtend::DeleteKey("BotTimeDie");
        if (c.died)
            GameDates::WriteTimestamp("BotTimeDie", ago(c.died));
        BotSpawn& spawner = Place(c.difficulty);
        // Longer than the longest delay among the entries, 5 seconds.
        Play(6);
        EXPECT_EQ(Here(), c.comes ? 1u : 0u) << rt::EnumName(c.difficulty) << c.killedHero << " " << c.died;
        // Both the bots and their spawner go, so that the next case counts from zero.
        for (auto* bot : rt::FindAll<ZozezuriCharacterController>())
            rt::DestroyNow(bot->object);
        rt::DestroyNow(spawner.object);
    }
}

TEST_F(Bots, NoneJoinsOneWhoWasRestored) {
    Place(DifficultyType::Hard);
    rt::Object& left = Instantiate(*rt::LoadTemplate("Enemy/Marauder"), {9, 0, 9}, rt::FromYaw(0));
    // Reports the bot as restored before the spawner's 2 seconds are over, so the one counted
    // below is this one.
    LocationSaverLoader::ObjectRestored(left);
    Play(6);
    EXPECT_EQ(Here(), 1u);
    left.Get<ZozezuriCharacterController>()->Die();
    EXPECT_NE(PlayerPrefsExtend::GetString("BotTimeDie"), "") << "nor does one come soon after his death";
}

TEST_F(Bots, NobodyIsAfterHimWhereOnlyABodyWasRestored) {
    Place(DifficultyType::Hard);
    rt::Object& body = Instantiate(*rt::LoadTemplate("Enemy/Marauder"), {9, 0, 9}, rt::FromYaw(0));
    // Turned into a body to be looted before it is reported as restored, so the spawner meets no
    // living bot.
    body.Get<ZozezuriCharacterController>()->ActivateHowLootContainer();
    LocationSaverLoader::ObjectRestored(body);
    int told = 0;
    const int listener = News::Urgent.Add([&](const std::string&) { ++told; });
    Play(3);
    // The listener writes to a local variable, so it has to be removed before the test ends.
    News::Urgent.Remove(listener);
    EXPECT_EQ(told, 0);
}
