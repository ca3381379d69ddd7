// The horde's way over the map goes on whatever the player does meanwhile.
#include "core/attacked_while_away.hpp"
#include "core/game_dates.hpp"
#include "core/horde_schedule.hpp"
#include "core/hub.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/storage/files.hpp"
#include "worldmap/threat/zombies_horde_comming.hpp"

using namespace game;
using rt::Vec3;
namespace TrustedClock = rt::TrustedClock;

namespace {

constexpr int kDay = 86400;

struct HordeOnTheWay : WithHub {
    // Replaces the world but leaves stored values alone, so a second call acts like closing the
    // game and opening it again. A horde returned earlier is gone after the next call.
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
    // A day that is exactly over already counts as passed, and the countdown shows a full day
    // again. With the clock set back an hour the countdown stays at one day and doesn't grow to
    // 90000 seconds.
    for (const Case& c :
         {Case{"at once", 0, kDay, false}, Case{"half a day", kDay / 2, kDay / 2, false},
          Case{"a second before", kDay - 1, 1, false}, Case{"just missed", kDay, kDay, true},
          Case{"a week later", 7 * kDay, kDay, true}, Case{"the clock was set back", -3600, kDay, false}}) {
        SCOPED_TRACE(c.name);
        // Without a stored time the first OpenMap has to set a new attack, a whole day ahead.
        kZombieAttackTime.Forget();
        kZombieWavePassed.Set(false);
        OpenMap();
        EXPECT_EQ(AttackIn(), kDay);
        TrustedClock::Advance(c.away);
        const auto& horde = OpenMap();
        EXPECT_EQ(horde.ZombFloatSeconds, c.left);
        EXPECT_EQ(kZombieWavePassed.Get(), c.passed);
        EXPECT_EQ(kZombieAttackTime.Exists(), !c.passed);
        const Vec3 at = horde.ZombiesImage->transform.LocalPosition();
        // From the lair to (110, 50) is about 864 (690 across, 520 up), so the 15 allowed covers
        // the rounding to 850.
        EXPECT_NEAR(glm::distance(at, Vec3(110, 50, 0)), 850.f * float(c.left) / kDay, 15);
    }
}

TEST_F(HordeOnTheWay, BreaksSomethingUnlessHeHasBeatenIt) {
    struct Case {
        const char* name;
        double away;      // seconds since it set out
        bool came, stays; // to his home while he was there; until he left
        bool breaks;
    };
    // Having come isn't enough to win: who fled has the fight on record too, but the stay flag is
    // still set, and something breaks.
    for (const Case& c :
         {Case{"he looks on from the map", kDay - 3, false, false, true},
          Case{"he was elsewhere", kDay + 60, false, false, true},
          Case{"he beat it", kDay + 60, true, false, false}, Case{"he fled", kDay + 60, true, true, true}}) {
        SCOPED_TRACE(c.name);
        kZombieWavePassed.Set(false);
        OpenMap();
        // The fight is recorded under the attack's own time, so it is copied after OpenMap and
        // before the clock moves on.
        if (c.came)
            kZombieAttackFought.Set(kZombieAttackTime.Get());
        kZombieWaveComeIn.Set(c.stays);
        TrustedClock::Advance(c.away);
        OpenMap();
        // Four seconds pass, so the attack that was three seconds off falls due while the map is
        // open.
        for (int i = 0; i < 40; ++i)
            world->Frame(0.1f);
        EXPECT_EQ(kZombieWavePassed.Get(), c.breaks);
        EXPECT_FALSE(kZombieWaveComeIn.Get());
        EXPECT_FALSE(kZombiesIsComming.Exists());
    }
}
