// Steered by keys he gets past the small things that stand about, instead of running on the spot.
#include "app/all_places.hpp"
#include "app/in_place.hpp"
#include "core/the_hero.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "locations/location_settings.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"

using namespace game;
using rt::Vec3;

namespace {

struct Steering : InPlace {
    void SetUp() override { Device::TellStory(false); }
    static rt::Object& Hero() { return *TheHero::object; }
    // Turns a direction in the world into the two axes of the stick as the camera sees them.
    // Forward is the camera's right turned by a quarter, so it stays level however steeply the
    // camera looks down. A way equal to right gives 1 and 0. The way should have length one, and
    // the axes are let go at the end so that he stops.
    void Push(Vec3 way, float seconds) {
        const Vec3 right = rt::Camera::Main()->object->transform.Right(), forward = rt::FromYaw(-90) * right;
        rt::Input::SetAxis("Horizontal", glm::dot(way, right));
        rt::Input::SetAxis("Vertical", glm::dot(way, forward));
        Play(seconds);
        rt::Input::SetAxis("Horizontal", 0);
        rt::Input::SetAxis("Vertical", 0);
        Play(0.1f);
    }
};

} // namespace

TEST_F(Steering, GetsPastWhatStandsAboutInTheYard) {
    Start("Level01", 1);
    const struct {
        const char* thing;
        float yaw, aside; // which way he is pushed, and how far beside its middle
    } cases[] = {
        {"CookingPot", 180, 0}, {"CookingPot", 225, 0}, {"Stump2", 0, 0.2f}, {"ChoppingBlock", 0, 0.2f}};
    for (const auto& [name, yaw, aside] : cases) {
        const Vec3 at = rt::FindObject(name)->transform.Position(), way = rt::FromYaw(yaw) * rt::kForward;
        // He starts 1.8 metres before the middle of the thing and has to end more than 0.8 beyond
        // it, so he must get about 2.6 metres ahead in 2.5 seconds. Running on the spot, or
        // sliding off sideways, fails.
        const auto from = rt::NearestWalkable(at - way * 1.8f + rt::FromYaw(90) * way * aside, 0.3f);
        ASSERT_TRUE(from) << name << " " << yaw;
        Hero().Get<rt::NavAgent>()->Warp(*from);
        Push(way, 2.5f);
        EXPECT_GT(glm::dot(Hero().transform.Position() - at, way), 0.8f) << name << " " << yaw;
    }
}

TEST_F(Steering, WalksStraightOnThroughTheGapInThePineryRoadblock) {
    Visit("Level02", 1);
    const Vec3 from = Hero().transform.Position();
    Push(rt::FromYaw(-90) * rt::Camera::Main()->object->transform.Right(), 3.5f);
    EXPECT_GT(glm::distance(Hero().transform.Position(), from), 8);
}

// Whoever pressed Space to read on sent him at the infected that stood behind her words.
TEST_F(Steering, KeysStrikeAndUseNothingWhileMiaSpeaks) {
    Start("GhostForest");
    const rt::Object& enemy = *LocationSettings::Instance->EnemyBaseControllers.front()->object;
    const auto behind = rt::NearestWalkable(enemy.transform.Position() - enemy.transform.Forward() * 6.f, 1);
    ASSERT_TRUE(behind);
    Hero().Get<rt::NavAgent>()->Warp(*behind);
    // Presses and releases the key, then ends her speech and waits once more before it looks at
    // his state. A press that was merely put off until she fell silent would thus show up, too.
    const auto answersTo = [this](const char* key) {
        rt::Input::FeedKey(key, true);
        Play(0.1f);
        rt::Input::FeedKey(key, false);
        Play(0.3f);
        MiaQuests::FellSilent();
        Play(0.3f);
        return Hero().Get<PlayerMovementController>()->State != CharacterState::Idle;
    };
    for (const char* key : {"Space", "Z"}) {
        MiaQuests::Said("Wait.");
        Play(0.3f);
        EXPECT_FALSE(answersTo(key)) << key;
    }
    // The same key on the same spot does make him act when she is silent, so the refusals above
    // are owed to her words.
    EXPECT_TRUE(answersTo("Space"));
}
