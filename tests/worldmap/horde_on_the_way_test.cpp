// The horde's way over the map goes on whatever the player does meanwhile.
#include "core/attacked_while_away.hpp"
#include "core/game_dates.hpp"
#include "core/horde_schedule.hpp"
#include "core/hub.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/storage/files.hpp"
#include "worldmap/threat/zombies_horde_comming.hpp"

using namespace game;
using rt::Vec3;
namespace TrustedClock = rt::TrustedClock;

namespace {

constexpr int kDay = 86400;

struct HordeOnTheWay : WithHub {
    ZombiesHordeComming& OpenMap() {
        world.reset();
        Start();
        rt::Create("Map", &rt::Create("MapCanvas"));
        rt::Create("Home", &rt::Create("LocationParentsWrapper"));
        auto& horde = rt::Create("Horde").Add<ZombiesHordeComming>();
        horde.lair = {800, -470, 0};
        world->Frame(0.1f);
        return horde;
    }
    static double AttackIn() { // seconds
        const rt::DateTime now = TrustedClock::LocalNow();
        return double(GameDates::ReadTimestamp(kZombieAttackTime.key, now).ticks - now.ticks) /
               rt::kTicksASecond;
    }
};

} // namespace

TEST_F(HordeOnTheWay, ComesNearerAlsoWhileTheGameIsClosed) {
    struct Case {
        const char* name;
        double away; // seconds since it set out
        int left;    // until the attack
        bool passed;
    };
    for (const Case& c :
         {Case{"at once", 0, kDay, false}, Case{"half a day", kDay / 2, kDay / 2, false},
          Case{"a second before", kDay - 1, 1, false}, Case{"just missed", kDay, kDay, true},
          Case{"a week later", 7 * kDay, kDay, true}, Case{"the clock was set back", -3600, kDay, false}}) {
        SCOPED_TRACE(c.name);
        kZombiesIsComming.Forget();
        kZombieWavePassed.Set(false);
        OpenMap();
        EXPECT_EQ(AttackIn(), kDay);
        TrustedClock::Advance(c.away);
        const auto& horde = OpenMap();
        EXPECT_EQ(horde.ZombFloatSeconds, c.left);
        EXPECT_EQ(kZombieWavePassed.Get(), c.passed);
        EXPECT_EQ(kZombieAttackTime.Exists(), !c.passed);
        const Vec3 at = horde.ZombiesImage->transform.LocalPosition();
        EXPECT_NEAR(glm::distance(at, Vec3(110, 50, 0)), 850.f * float(c.left) / kDay, 15);
    }
}

TEST_F(HordeOnTheWay, ArrivesBeforeThePlayersEyesAndWaitsForHimAtHome) {
    OpenMap();
    TrustedClock::Advance(kDay - 3);
    const auto& horde = OpenMap();
    for (int i = 0; i < 40; ++i)
        world->Frame(0.1f);
    EXPECT_FALSE(horde.ZombiesImage->Active());
    EXPECT_TRUE(kZombieWaveComeIn.Get());
    EXPECT_FALSE(kZombieWavePassed.Get());
    EXPECT_FALSE(kZombiesIsComming.Exists());
}
