// State machines, clips and their events, played by stepping time.
#include "fresh_name.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/animation/clip.hpp"
#include "runtime/render/render.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/log.hpp"

#include <gtest/gtest.h>

#include <filesystem>

using namespace rt;

namespace {

struct Hearer : Component {
    std::vector<std::string> heard;
    std::function<void(const std::string&)> answer;
    void Hear(std::string what) {
        heard.push_back(what);
        if (answer)
            answer(what);
    }
    void Hit() { Hear("Hit"); }
    void Mark(int number) { Hear(std::to_string(number)); }
    void AttackCompleted() { Hear("AttackCompleted"); }
    void IdleCompleted() { Hear("IdleCompleted"); }
    void PickUpOrInteractionCompleted() { Hear("PickUpOrInteractionCompleted"); }
    void SlamPerformed() { Hear("SlamPerformed"); }
    void SpecialCompleted() { Hear("SpecialCompleted"); }
    std::string Heard() {
        std::string all;
        for (auto& line : std::exchange(heard, {}))
            all += (all.empty() ? "" : " ") + line;
        return all;
    }
    DESCRIBE(Hearer, (Component), Hit, Mark, AttackCompleted, IdleCompleted, PickUpOrInteractionCompleted,
             SlamPerformed, SpecialCompleted)
};

struct Lamp : Component {
    float power = 0;
    bool lit = false;
    DESCRIBE(Lamp, (Component), power, lit)
};

struct Animation : testing::Test {
    World world;
    Object& actor = Create("actor");
    Hearer& hearer = actor.Add<Hearer>();

    static void SetUpTestSuite() {
        const std::string folder = Files::DataDirectory() + "/animation";
        auto write = [&](const std::string& file, const char* text) {
            std::filesystem::create_directories(std::filesystem::path(folder + "/" + file).parent_path());
            ASSERT_TRUE(Files::Write(folder + "/" + file, text));
        };
        write("clips/t_round.json", R"({"length": 0.5, "loop": true, "events": [
            {"at": 0.5, "call": "Mark", "argument": 3}, {"at": 0, "call": "Mark", "argument": 1},
            {"at": 0.2, "call": "Mark", "argument": 2}, {"at": 0.2, "call": "NobodyHearsThis"}]})");
        write("clips/t_odd.json", R"({"length": 1.4, "loop": true, "events": [{"at": 0, "call": "Hit"},
            {"at": 0.5, "call": "Hit"}, {"at": 1.1, "call": "Hit"}]})");
        write("clips/t_blow.json", R"({"length": 1, "bones": {"ArmR": [[0, 0, 0, 0], [1, -90, 0, 0]]},
            "events": [{"at": 0.4, "call": "Hit"}, {"at": 1, "call": "AttackCompleted"}]})");
        write("clips/t_still.json",
              R"({"length": 2, "loop": true, "bones": {"ArmR": [0, 0, 0], "LegR": [40, 0, 0]}})");
        write("clips/t_lid.json",
              R"({"length": 1, "fields": {"Lid:transform.euler": [[0, 0, 0, 0], [1, -90, 0, 0]],
            "Lid:Lamp.power": [[0, 1], [1, 3]], "Lid:Lamp.lit": [[0, 0], [0.5, 1]], "Gone:Lamp.power": [[0, 1], [1, 3]]},
            "events": [{"at": 0.25, "call": "Mark", "argument": 1}, {"at": 0.75, "call": "Mark", "argument": 2}]})");
        write("controllers/t_round.json", R"({"parameters": {"Pace": 1.0},
            "states": {"Round": {"clip": "t_round", "speed": "Pace"}}})");
        write("controllers/t_fight.json",
              R"({"parameters": {"Go": "trigger", "Ready": false, "Kind": 0, "Flinch": "trigger"},
            "states": {
                "Still": {"clip": "t_still", "tag": "Idle", "to": [{"state": "Blow", "when": "Go, Ready, Kind != 2", "blend": 0.5}]},
                "Blow": {"clip": "t_blow", "to": [{"state": "Still", "exit": 1, "blend": 0}]}},
            "layers": [{"bones": ["Spine"], "states": {"None": {},
                "Raised": {"clip": "t_blow", "to": [{"state": "None", "exit": 1, "blend": 0}]}},
                "any": [{"state": "Raised", "when": "Flinch", "blend": 0}]}]})");
        ASSERT_TRUE(Content::Mount(folder));
    }

    Animator& Animate(const char* controller) {
        Animator& animator = actor.Add<Animator>();
        animator.controller = controller;
        return animator;
    }
    void Play(float seconds, float step) {
        for (int i = 0, n = static_cast<int>(std::lround(seconds / step)); i < n; ++i)
            world.Frame(step);
    }
};

float Turn(const Pose& pose, Bone bone) {
    const float degrees = ToEuler(pose.rotation[bone]).x;
    return degrees > 180 ? degrees - 360 : degrees;
}

} // namespace

TEST_F(Animation, EachEventComesOnceAPassHoweverTimeSteps) {
    struct Case {
        float pace, step;
        std::string heard;
    };
    const std::string two = "1 2 3 1 2 3 1 2", four = "1 2 3 1 2 3 " + two, back = "3 2 1 3 2 1 3";
    for (const Case& c : {Case{1, 0.01f, two},
                          {1, 0.05f, two},
                          {1, 0.25f, two},
                          {1, 1.25f, two},
                          {1.9f, 0.125f, four},
                          {1.9f, 1.25f, four},
                          {-1, 0.05f, back},
                          {-1, 1.25f, back},
                          {0, 0.05f, ""}}) {
        Object& other = Create("other");
        Hearer& ear = other.Add<Hearer>();
        Animator& animator = other.Add<Animator>();
        animator.controller = "t_round";
        animator.SetFloat("Pace", c.pace);
        Play(1.25f, c.step);
        EXPECT_EQ(ear.Heard(), c.heard) << "pace " << c.pace << ", step " << c.step;
        DestroyNow(&other);
    }
}

TEST_F(Animation, ATriggerWaitsUntilItIsUsedOrReset) {
    Animator& animator = Animate("t_fight");
    animator.SetTrigger("Go");
    world.Frame(0.1f);
    EXPECT_EQ(animator.State(), "Still");
    EXPECT_TRUE(animator.StateTagIs("Idle"));
    animator.SetInt("Kind", 2);
    animator.SetBool("Ready", true);
    world.Frame(0.1f);
    EXPECT_EQ(animator.State(), "Still");
    animator.SetInt("Kind", 1);
    world.Frame(0.1f);
    EXPECT_EQ(animator.State(), "Blow");
    EXPECT_TRUE(animator.InTransition());
    EXPECT_FALSE(animator.GetBool("Go"));

    Play(1, 0.1f); // one blow, then back, and not again
    EXPECT_EQ(animator.State(), "Still");
    EXPECT_EQ(hearer.Heard(), "Hit AttackCompleted");
    EXPECT_TRUE(CallByName(animator, "SetTrigger", std::string("Go")));
    EXPECT_TRUE(animator.GetBool("Go"));
    animator.ResetTrigger("Go");
    world.Frame(0.1f);
    EXPECT_EQ(animator.State(), "Still");
    EXPECT_TRUE(animator.Has("Ready"));
    EXPECT_FALSE(animator.Has("Unready"));
}

TEST_F(Animation, AHandlerMayStartTheNextBlowWithinTheSameStep) {
    for (float step : {0.05f, 2.5f}) {
        Animator& animator = actor.GetOrAdd<Animator>();
        animator.SetController("t_fight");
        animator.SetBool("Ready", true);
        animator.SetTrigger("Go");
        hearer.answer = [&](const std::string& what) {
            if (what == "AttackCompleted")
                animator.SetTrigger("Go");
        };
        Play(2.5f, step);
        EXPECT_EQ(hearer.Heard(), "Hit AttackCompleted Hit AttackCompleted Hit") << step;
    }
}

TEST_F(Animation, AHandlerMayEndIt) {
    const std::function<void(Animator&)> ends[] = {
        [](Animator& a) { a.SetEnabled(false); },  [](Animator& a) { a.object->SetActive(false); },
        [](Animator& a) { Destroy(a.object); },    [](Animator& a) { a.SetController("t_still_nowhere"); },
        [](Animator& a) { DestroyNow(a.object); },
    };
    for (auto& end : ends) {
        Object& other = Create("other");
        std::string heard; // outlives the hearer
        Ref<Animator> animator = other.Add<Animator>();
        animator->controller = "t_fight";
        other.Add<Hearer>().answer = [&heard, &end, animator](const std::string& what) {
            heard += what;
            end(*animator);
        };
        animator->Play("Blow");
        world.Frame(3);
        world.Frame(0.1f);
        EXPECT_EQ(heard, "Hit");
    }
}

TEST_F(Animation, PosesBlendAndLayersCoverTheirBones) {
    SkinnedRenderer& skin = Create("body", &actor).Add<SkinnedRenderer>();
    Animator& animator = Animate("t_fight");
    world.Frame(0.1f);
    EXPECT_NEAR(Turn(skin.pose, LegR), 40, 0.1f);

    animator.SetTrigger("Flinch"); // the arm goes up, the leg stays
    Play(0.5f, 0.1f);
    EXPECT_NEAR(Turn(skin.pose, ArmR), -45, 0.5f);
    EXPECT_NEAR(Turn(skin.pose, LegR), 40, 0.1f);
    Play(0.6f, 0.1f);
    EXPECT_EQ(animator.State(1), "None");
    EXPECT_NEAR(Turn(skin.pose, ArmR), 0, 0.1f);

    animator.SetBool("Ready", true);
    animator.SetTrigger("Go");
    Play(0.25f, 0.05f); // half of the blend
    EXPECT_NEAR(Turn(skin.pose, LegR), 20, 0.5f);
    Play(0.3f, 0.05f);
    EXPECT_NEAR(Turn(skin.pose, LegR), 0, 0.1f);

    animator.SetEnabled(false); // whoever moves the bones now keeps them
    skin.pose = Pose();
    Play(0.2f, 0.1f);
    EXPECT_NEAR(Turn(skin.pose, ArmR), 0, 0.1f);
}

TEST_F(Animation, ClipsMoveFieldsBothWaysAndQueue) {
    Object& lid = Create("Lid", &actor);
    Lamp& lamp = lid.Add<Lamp>();
    ClipPlayer& player = actor.Add<ClipPlayer>();
    player.clips = {"t_lid", "t_blow"};
    player.playOnStart = true;
    Play(0.5f, 0.1f);
    EXPECT_NEAR(lid.transform.LocalEuler().x, 315, 0.5f);
    EXPECT_NEAR(lamp.power, 2, 0.01f);
    player.Queue("t_blow");
    Play(0.6f, 0.1f);
    EXPECT_TRUE(lamp.lit);
    EXPECT_NEAR(lamp.power, 3, 0.01f);
    EXPECT_TRUE(player.Playing("t_blow"));
    Play(1, 0.1f);
    EXPECT_FALSE(player.Playing());
    EXPECT_EQ(hearer.Heard(), "1 2 Hit AttackCompleted");

    player.SetSpeed("t_lid", -2);
    EXPECT_TRUE(CallByName(player, "Play"));
    world.Frame(0.25f);
    EXPECT_NEAR(lid.transform.LocalEuler().x, 315, 0.5f);
    world.Frame(5);
    EXPECT_NEAR(lid.transform.LocalRotation().x, 0, 0.01f);
    EXPECT_EQ(hearer.Heard(), "2 1");
}

// Moments that numbers can't tell exactly neither stop a clip nor cost it an event.
TEST_F(Animation, AWalkGoesOnForAnHour) {
    ClipPlayer& player = actor.Add<ClipPlayer>();
    player.clips = {"t_odd"};
    player.playOnStart = true;
    for (int i = 0; i < 60 * 3600; ++i)
        world.Frame(1 / 60.0f);
    EXPECT_NEAR(static_cast<double>(hearer.heard.size()), 3 * 3600 / 1.4, 4);
}

TEST_F(Animation, ABrokenClipIsNamedAndTheGameGoesOn) {
    const std::string broken = FreshName("t_broken"), nowhere = FreshName("t_nowhere");
    Files::Write(Files::DataDirectory() + "/animation/clips/" + broken + ".json",
                 R"({"length": 1, "bones": {"Tail": [0, 0, 0]}})");
    std::string log;
    const int sink = Log::AddSink([&](Log::Level, const std::string& line) { log += line + "\n"; });
    ClipPlayer& player = actor.Add<ClipPlayer>();
    player.clips = {broken, nowhere};
    player.Play();
    player.Play(nowhere);
    Animate(nowhere.c_str()).SetBool("Moving", true);
    Play(0.2f, 0.1f);
    Log::RemoveSink(sink);
    EXPECT_NE(log.find("clips/" + broken + ".json: bones/Tail"), log.npos) << log;
    EXPECT_NE(log.find("clips/" + nowhere + ".json"), log.npos) << log;
    EXPECT_NE(log.find("controllers/" + nowhere + ".json"), log.npos) << log;
}

// Fights and work wait for these: without the last event a character never acts again.
TEST_F(Animation, CharactersRaiseTheEventsThatRulesWaitFor) {
    struct Case {
        const char *controller, *trigger, *heard;
    };
    for (const Case& c : {Case{"hero", "Attack1Trigger", "Hit AttackCompleted"},
                          {"hero", "FellingTrigger", "Hit AttackCompleted"},
                          {"hero", "MiningTrigger", "Hit AttackCompleted"},
                          {"hero", "PickupTrigger", "PickUpOrInteractionCompleted"},
                          {"hero", "ActivateTrigger", "PickUpOrInteractionCompleted"},
                          {"zombie", "Attack1Trigger", "Hit AttackCompleted"},
                          {"zombie", "Attack2Trigger", "Hit AttackCompleted"},
                          {"zombie", "Attack3Trigger", "Hit AttackCompleted"},
                          {"zombie", "SpecialAttack1Trigger", "SlamPerformed SpecialCompleted"},
                          {"zombie", "Dead", ""}}) {
        Animator& animator = actor.GetOrAdd<Animator>();
        animator.SetController(c.controller);
        animator.SetTrigger(c.trigger);
        const bool untilStopped = std::string_view(c.controller) == "zombie"; // blow upon blow
        animator.SetBool("Attacking", untilStopped);
        Play(2.7f, 0.05f);
        const std::string heard = hearer.Heard(), expected = c.heard;
        EXPECT_EQ(untilStopped && !expected.empty() ? heard.substr(0, expected.size()) : heard, expected)
            << c.controller << " " << c.trigger;
        animator.SetBool("Attacking", false);
        Play(0.5f, 0.05f);
        hearer.Heard();
        EXPECT_EQ(animator.StateTagIs("Idle"), std::string(c.trigger) != "Dead");
        Play(5, 0.1f);
        EXPECT_EQ(hearer.Heard(), std::string(c.trigger) != "Dead" ? "IdleCompleted" : "");
    }
}

// A foot on the ground stays where it is while the body walks on, and none goes through the ground.
TEST_F(Animation, WalkingFeetNeitherSlideNorSink) {
    for (const std::string name :
         {"walk", "run", "sneak", "zombie_walk", "zombie_walk_lurch", "zombie_run"}) {
        const Clip* clip = LoadAsset(static_cast<Clip*>(nullptr), name);
        ASSERT_TRUE(clip);
        for (Bone foot : {FootL, FootR}) {
            float lowest = 1, slide = 0;
            int standing = 0;
            std::array<Vec3, 2> before{};
            const int steps = 240;
            for (int i = 0; i <= steps; ++i) {
                const float round = static_cast<float>(i) / steps;
                Pose pose;
                clip->Sample(static_cast<double>(round), pose);
                const Mat4 skin = SkinMatrices(pose)[foot];
                float least = 1;
                for (std::size_t end : {0, 1}) { // heel and toes
                    Vec3 at = Vec3(skin * Vec4(Skeleton::position[foot].x, 0, end ? 0.18f : -0.08f, 1));
                    at.z += clip->speed * clip->length * round;
                    lowest = std::min(lowest, at.y);
                    if (i > 0 && at.y < 0.004f && before[end].y < 0.004f) {
                        ++standing;
                        least =
                            std::min(least, glm::length(Vec2(at.x - before[end].x, at.z - before[end].z)));
                    }
                    before[end] = at;
                }
                slide += least < 1 ? least : 0;
            }
            EXPECT_GT(lowest, -0.015f) << name;
            EXPECT_GT(standing, steps / 5) << name;
            EXPECT_LT(slide, 0.05f) << name << " " << BoneName(foot);
        }
    }
}
