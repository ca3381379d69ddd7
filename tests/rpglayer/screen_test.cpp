#include "rpglayer/rpg_story.hpp"
#include "rpglayer/screens/player_character_ui.hpp"
#include "runtime/render/screen.hpp"

using namespace game::rpg;

namespace {

struct RpgScreen : RpgStory {
    void TearDown() override {
        rt::Screen::SetSize(1280, 720);
        RpgStory::TearDown();
    }
};

TEST_F(RpgScreen, AllStaysInReachInAnotherWindow) {
    Begin("RpgArena");
    Play(0.5f);
    auto& screen = *Hero().Get<PlayerCharacterUI>();
    for (const auto& [width, height] : {std::pair(960, 540), {1920, 1080}}) {
        rt::Screen::SetSize(width, height);
        Play(0.1f);
        const float below = static_cast<float>(height), wide = static_cast<float>(width);
        const auto tap = [&](Vec2 place) { Tap({place.x, place.y + 720 - below}); };
        tap({20 + 280, below - 150 + 95}); // "Item"
        EXPECT_TRUE(screen.itemRenderer.Show) << width;
        tap({wide - 320 + 240, 20 + 350}); // its "Close"
        EXPECT_FALSE(screen.itemRenderer.Show) << width;

        // The stick takes all of the left half.
        const Vec3 start = Hero().transform.Position();
        const Vec2 rest(wide / 2 - 40, below / 2);
        rt::Input::FeedTouch(0, rt::Input::Phase::Began, rest);
        Play(0.05f);
        rt::Input::FeedTouch(0, rt::Input::Phase::Moved, rest + Vec2(0, -80));
        Play(0.5f);
        rt::Input::FeedTouch(0, rt::Input::Phase::Ended, rest + Vec2(0, -80));
        Play(0.1f);
        EXPECT_GT(glm::distance(Hero().transform.Position(), start), 0.5f) << width;
    }
}

} // namespace
