// Who comes to somebody's house without a tool is told what it takes, once each time he comes.
#include "core/news.hpp"
#include "enemies/fight.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/environment.hpp"

using namespace game;

TEST_F(Fight, AHouseTellsOnceWhatItTakesEachTimeHeComes) {
    int told = 0;
    const int listener = News::Urgent.Add([&](const std::string&) { ++told; });
    hero->object->SetTag("Player");
    hero->object->Add<rt::CapsuleCollider>().trigger = true;
    std::vector<rt::Object*> walls;
    for (const float x : {-2.f, 0.f, 2.f})
        walls.push_back(&Instantiate(*rt::LoadTemplate("NeighborPrefabs/Wall"), {x, 0, 10}, rt::FromYaw(0)));
    Play(0.1f);
    for (int time = 1; time <= 3; ++time) {
        MoveHero({1, 0, 9});
        Play(0.3f);
        MoveHero({-1, 0, 9}); // along it
        Play(0.3f);
        EXPECT_EQ(told, time);
        if (time == 2)
            rt::Destroy(walls.front()); // while he stands there
        Play(0.1f);
        MoveHero({0, 0, 0});
        Play(0.3f);
    }
    News::Urgent.Remove(listener);
}
