// Steered by keys he gets past the small things that stand about, instead of running on the spot.
#include "app/all_places.hpp"
#include "app/in_place.hpp"
#include "core/the_hero.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"

using namespace game;
using rt::Vec3;

namespace {

struct Steering : InPlace {
    void SetUp() override { Device::TellStory(false); }
    static rt::Object& Hero() { return *TheHero::object; }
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
