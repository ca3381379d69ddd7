// Timed routines and delayed calls.
#include "runtime/scene/world.hpp"

#include <gtest/gtest.h>

using namespace rt;

namespace {

// Each routine writes a word into the log when it gets past a wait, so a single text tells both
// what ran and in which order.
struct Worker : Component {
    std::string log;
    bool ready = false;
    // Kept here so that a routine can reach its own handle while it runs.
    RoutineHandle own;
    void Note(const std::string& text) { log += text + " "; }
    void Ring() { Note("ring"); }

    Routine Work() {
        Note("begin");
        co_await Seconds{0.5f};
        Note("half");
        co_await NextFrame{};
        Note("next");
        co_await Until{[this] { return ready; }};
        Note("ready");
        co_await Nested(2);
        Note("end");
    }
    Routine Nested(int times) {
        for (int i = 0; i < times; ++i) {
            Note("n" + std::to_string(i));
            co_await NextFrame{};
        }
    }
    // Waits before it throws, so the error arises in a later frame and has to find its way to the
    // routine that waits for this one.
    Routine Failing() {
        co_await NextFrame{};
        throw std::runtime_error("no");
    }
    Routine Catching() {
        try {
            co_await Failing();
        } catch (std::runtime_error& e) {
            Note(e.what());
        }
    }
    // Stopping from within doesn't cut the routine off on the spot: it runs on to its next wait
    // and is not continued from there.
    Routine StopsItself() {
        co_await NextFrame{};
        own.Stop();
        Note("stopping");
        co_await NextFrame{};
        Note("never");
    }
    Routine Ticks() {
        for (;;) {
            co_await NextFrame{};
            Note("t");
        }
    }
    Routine Moments() {
        co_await PhysicsStep{};
        Note("physics");
        co_await EndOfFrame{};
        Note("frame end");
    }
    // Writes only directly after "physics", which places the late update between the physics step
    // and the end of the frame.
    void OnLateUpdate() override {
        if (log.ends_with("physics "))
            Note("late");
    }
    // Ring is described so that delayed calls can find it by its name.
    DESCRIBE(Worker, (Component), Ring)
};

struct Routines : testing::Test {
    World world;
    Worker& worker = Create("worker").Add<Worker>();
    // Empties the log as it hands it over, so each check sees only what was added since the one
    // before.
    std::string Log() { return std::exchange(worker.log, {}); }
    void Frames(int count, float dt = 0.1f) {
        for (int i = 0; i < count; ++i)
            world.Frame(dt);
    }
};

} // namespace

TEST_F(Routines, WaitForWhatTheyName) {
    auto handle = worker.StartRoutine(worker.Work());
    // The routine runs up to its first wait within StartRoutine itself.
    EXPECT_EQ(Log(), "begin ");
    // Four frames are 0.4 s, too short for the wait of half a second; the fifth completes it.
    Frames(4);
    EXPECT_EQ(Log(), "");
    Frames(1);
    EXPECT_EQ(Log(), "half ");
    Frames(1);
    EXPECT_EQ(Log(), "next ");
    Frames(3);
    EXPECT_EQ(Log(), "");
    worker.ready = true;
    Frames(1);
    // Once the condition holds, the routine goes on into the nested one within the same frame. The
    // end of the nested one likewise costs no frame of its own.
    EXPECT_EQ(Log(), "ready n0 ");
    EXPECT_TRUE(handle.Running());
    Frames(2);
    EXPECT_EQ(Log(), "n1 end ");
    EXPECT_FALSE(handle.Running());
    handle.Stop(); // nothing to stop

    worker.StartRoutine(worker.Moments());
    Frames(1, 0.02f);
    EXPECT_EQ(Log(), "physics late frame end ");
}

TEST_F(Routines, EndWithTheirObjectButNotWithTheirComponent) {
    worker.StartRoutine(worker.Ticks());
    // Disabling the component leaves its routines running; deactivating the object ends them for
    // good, and activating it again doesn't bring them back.
    worker.SetEnabled(false);
    Frames(2);
    EXPECT_EQ(Log(), "t t ");
    worker.object->SetActive(false);
    Frames(2);
    EXPECT_EQ(Log(), "");
    EXPECT_FALSE(worker.StartRoutine(worker.Ticks())); // refused while inactive
    worker.object->SetActive(true);
    Frames(2);
    EXPECT_EQ(Log(), "");
}

TEST_F(Routines, StopPauseAndFail) {
    worker.own = worker.StartRoutine(worker.StopsItself());
    Frames(3);
    EXPECT_EQ(Log(), "stopping ");

    worker.StartRoutine(worker.Catching());
    Frames(2);
    EXPECT_EQ(Log(), "no ");

    auto ticks = worker.StartRoutine(worker.Ticks());
    Frames(1);
    ticks.Pause();
    Frames(3);
    EXPECT_EQ(Log(), "t ");
    // Resuming runs nothing by itself; the routine would go on in the next frame, but it is
    // stopped before that.
    ticks.Resume(); // its wait is long over
    EXPECT_EQ(Log(), "t ");
    ticks.Stop();
    Frames(1);
    EXPECT_EQ(Log(), "");
}

TEST_F(Routines, GameTimeStandsStillAtScaleZero) {
    worker.StartRoutine(worker.Work());
    worker.CallLater("Ring", 0.3f);
    world.time.scale = 0;
    // Two seconds of frames pass without counting. Then the call comes in the third frame and the
    // routine goes on in the fifth.
    Frames(20);
    EXPECT_EQ(Log(), "begin ");
    world.time.scale = 1;
    Frames(5);
    EXPECT_EQ(Log(), "ring half ");
}

TEST_F(Routines, DelayedCallsComeOnTimeAndCanBeCancelled) {
    // Even without a delay the call waits for the next frame.
    worker.CallLater("Ring", 0);
    EXPECT_EQ(Log(), "");
    Frames(1);
    EXPECT_EQ(Log(), "ring ");
    worker.CallEvery("Ring", 0.1f, 0.2f);
    worker.CallLater([this] { worker.Note("once"); }, 0.1f);
    // In half a second the repeated call comes at 0.1, 0.3 and 0.5. The single one is also due at
    // 0.1 but was asked for later, so it follows the first ring.
    Frames(5);
    EXPECT_EQ(Log(), "ring once ring ring ");
    worker.CancelCalls("Ring");
    Frames(5);
    EXPECT_EQ(Log(), "");
    worker.CallLater("Ring", 0.1f); // survives deactivation, ends with the component
    worker.object->SetActive(false);
    Frames(2);
    EXPECT_EQ(Log(), "ring ");
    worker.CallLater("Ring", 0.1f);
    // The pending call must not reach the destroyed component. The log is gone with it, so nothing
    // may be read from worker afterwards; getting through the frames is the test.
    Destroy(worker.object);
    Frames(3);
}
