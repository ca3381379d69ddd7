// Who leads the hero, and how far he steps.
#include "rpglayer/character/character_system.hpp"
#include "rpglayer/control/orbit.hpp"
#include "rpglayer/rpg_story.hpp"
#include "runtime/render/render.hpp"

using namespace game::rpg;

namespace {

// Adds to the story fixture an arena without enemies and a way to switch the control as the player
// does. From the start each NextControl() goes one further: Sticks, Taps, Automatic.
struct RpgControl : RpgStory {
    // Horde is switched off before the enemies are destroyed, and the short play afterwards lets
    // both take effect before a test begins.
    void EnterAlone() {
        Begin("RpgArena");
        rt::FindObject("Horde")->SetActive(false);
        for (rt::Object* enemy : rt::FindTagged("Enemy"))
            rt::Destroy(enemy);
        Play(0.1f);
    }
    void NextControl() { // by the button of the pause
        Key("Escape");
        Tap({640, 390});
        Key("Escape");
    }
    // Returns the name of the first child of Controls that is switched on itself, or an empty
    // string if none is.
    static std::string Control() {
        for (const rt::Object* control : rt::FindObject("Controls")->Children())
            if (control->ActiveSelf())
                return control->Name();
        return "";
    }
};

// Four enemies, 3 away on each side, are set on him at two places. He has a minute to beat them
// without any touch.
TEST_F(RpgControl, AutomaticFightsWhoeverComes) {
    EnterAlone();
    NextControl();
    NextControl();
    ASSERT_EQ(Control(), "Automatic");
    for (const Vec3 place : {Vec3(0, 0, 0), Vec3(-14, 0, 12)}) { // the second on a slope
        ASSERT_TRUE(Hero().Get<rt::NavAgent>()->Warp(place));
        // A Ref turns false when its object is destroyed, so counting those that are still true
        // gives the survivors.
        std::vector<rt::Ref<rt::Object>> enemies;
        for (const Vec3 side : {Vec3(3, 0, 0), Vec3(-3, 0, 0), Vec3(0, 0, 3), Vec3(0, 0, -3)})
            enemies.push_back(
                Instantiate(*rt::LoadTemplate("Rpg/Fighters/Infected"), place + side, rt::FromYaw(0)));
        // Enough health to outlast the minute: what counts is whether he fights, not whether he
        // lives.
        Stats().BaseHPmax = Stats().HP = 1000;
        Play(60);
        EXPECT_EQ(std::ranges::count_if(enemies, [](auto& enemy) { return bool(enemy); }), 0) << place.x;
    }
}

TEST_F(RpgControl, OnAutomaticHeStaysWhereATapLedHim) { // he ran back at once, away from the trader
    EnterAlone();
    NextControl();
    NextControl();
    Play(3);
    // The place on the screen holds only for where the camera stands now, so it is worked out
    // right before the tap. Tap counts y from the top of a screen 720 high, hence 720 - y.
    const Vec3 place(-1.5f, 0, -4.5f), seen = rt::Camera::Main()->WorldToScreen(place);
    Tap({seen.x, 720 - seen.y});
    Play(6);
    EXPECT_LT(glm::distance(Hero().transform.Position(), place), 1);
}

// He dies and starts again, which builds a new hero. The control has to be remembered outside him,
// and its name is kept as a copy for the same reason.
TEST_F(RpgControl, TheChosenControlStays) {
    EnterAlone();
    NextControl();
    const std::string chosen = Control();
    EXPECT_NE(chosen, "Sticks");
    Stats().HP = 0;
    Play(0.2f);
    Tap({640, 390}); // again, at once
    Play(0.5f);
    ASSERT_TRUE(rt::FindFirst<PlayerManagerDB>());
    EXPECT_EQ(Control(), chosen);
}

TEST_F(RpgControl, TheOldGateLeadsBackToTheShelter) {
    EnterAlone();
    for (const char* control : {"Sticks", "Taps", "Automatic"}) {
        // Makes sure that the round really runs under the control it is named after, before he is
        // put on the gate.
        ASSERT_EQ(Control(), control);
        ASSERT_TRUE(Hero().Get<rt::NavAgent>()->Warp(rt::FindObject("Gate")->transform.Position()));
        Play(2);
        EXPECT_LT(glm::distance(Hero().transform.Position(), rt::FindObject("Spawn")->transform.Position()),
                  3)
            << control;
        NextControl();
    }
}

TEST_F(RpgControl, ATapIsMarkedForAMoment) {
    EnterAlone();
    NextControl();
    ASSERT_EQ(Control(), "Taps");
    Tap({800, 300});
    // The Ref turns false once the mark is gone, which has to happen within the second that
    // follows.
    const rt::Ref<rt::Object> mark = rt::FindObject("Tapped(Clone)");
    ASSERT_TRUE(mark);
    Play(1);
    EXPECT_FALSE(mark);
}

// One second after his death the body is still solid and the camera is on it. After 9.2 seconds it
// is fading but must still exist, since body refers into it.
TEST_F(RpgControl, TheCameraStaysWithTheFallenUntilHeFades) {
    EnterAlone();
    Stats().HP = 0;
    Play(1);
    const auto* fallen = rt::FindFirst<PlayerInstance>();
    ASSERT_TRUE(fallen);
    EXPECT_EQ(rt::FindFirst<OrbitObject>()->Target, fallen->object);
    const auto& body = *fallen->object->Get<rt::SkinnedRenderer>();
    EXPECT_EQ(body.tint.a, 1);
    Play(8.2f);
    EXPECT_LT(body.tint.a, 0.6f);
}

TEST_F(RpgControl, ArrivesHoweverSlowTheFramesAre) {
    EnterAlone();
    // No control may be on, or it would steer him as well as the calls below.
    rt::FindObject("Controls")->SetActive(false);
    // Down to four frames a second, where one step lasts a quarter of a second and could carry him
    // past the aim again and again. Each round gives him six seconds for about 8.2 of way, and he
    // starts with his back to it.
    for (const int framesPerSecond : {60, 15, 8, 4}) {
        ASSERT_TRUE(Hero().Get<rt::NavAgent>()->Warp({0, 0, -6}));
        Hero().transform.SetRotation(rt::FromYaw(180));
        const Vec3 aim(2, 0, 2);
        for (int i = 0; i < 6 * framesPerSecond; ++i) {
            Hero().Get<CharacterSystem>()->MoveToPosition(aim, 1, 1);
            world->Frame(1.f / static_cast<float>(framesPerSecond));
        }
        EXPECT_LT(glm::distance(Hero().transform.Position(), aim), 0.15f) << framesPerSecond;
    }
}

} // namespace
