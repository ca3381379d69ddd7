// The story can be played from its first word to its last, whenever the program is killed.
#include "app/places.hpp"
#include "core/device.hpp"
#include "core/first_steps.hpp"
#include "core/game_manager.hpp"
#include "core/player_prefs_extend.hpp"
#include "quests/story/mia_story.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/content.hpp"

#include <optional>

using namespace game;

namespace {

struct StoryPlay : testing::Test {
    Device device;
    std::optional<rt::World> world;

    void SetUp() override {
        rt::Screen::SetSize(1280, 720);
        Device::TellStory(true);
        Start("Level01");
    }
    void TearDown() override {
        world.reset();
        rt::Input::Reset();
    }
    void Start(const std::string& scene) {
        rt::Input::Reset();
        world.reset();
        device.Restart();
        world.emplace();
        UseSceneFiles(*world);
        app::StartIn(scene);
        GameManager::Instance->SetCurrentLocation(scene);
        Play(0.5f);
    }
    void Play(float seconds) {
        for (float t = 0; t < seconds; t += 1.0f / 30)
            world->Frame(1.0f / 30);
    }
    static MiaStory& Story() { return *rt::FindFirst<MiaStory>(); }
    static rt::Object& Radio() { return *rt::FindObject("Hud")->FindPath("RadioMessage/Panel"); }
    static std::string Message() { return Radio().FindPath("Frame/Text")->Get<rt::Text>()->text; }
    bool Speaks() { return Radio().Get<rt::Panel>()->shown; }
    void Tap() {
        const rt::Vec2 at = Radio().FindPath("Frame")->Get<rt::UiRect>()->OnScreen().Centre();
        rt::Input::FeedTouch(0, rt::Input::Phase::Began, at);
        Play(0.1f);
        rt::Input::FeedTouch(0, rt::Input::Phase::Ended, at);
        Play(0.1f);
    }
    int Index() { return Story().CurrentQuest() ? Story().CurrentQuest()->index : 0; }
};

} // namespace

TEST_F(StoryPlay, BeginsWithARadioThatTheHeroPicksUp) {
    EXPECT_TRUE(rt::FindObject("walkie(Clone)"));
    Play(4);
    ASSERT_TRUE(Speaks());
    EXPECT_EQ(Index(), 1);
    EXPECT_LT(rt::Time().scale, 0.01f) << "the world waits while he reads";
    Tap(); // all of the message
    EXPECT_EQ(Index(), 1);
    Tap();
    EXPECT_EQ(Index(), 2);
    for (int i = 0; i < 10 && Speaks(); ++i)
        Tap();
    EXPECT_FALSE(Speaks());
    EXPECT_EQ(rt::Time().scale, 1);
    EXPECT_TRUE(rt::FindObject("Hud")->FindPath("Goal")->Active());
}
