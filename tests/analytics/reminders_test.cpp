// Who has put the game aside is called back, each time by the right words.
#include "analytics/reminders.hpp"

#include "core/device.hpp"
#include "quests/tutorial/tutorial_progress.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/services/notifications.hpp"
#include "runtime/storage/files.hpp"

#include <cmath>
#include <optional>

using namespace game;
namespace Notifications = rt::Notifications;

namespace {

// Swaps the global shower for one that writes into told, so a test can compare a whole absence as
// one string. The world is optional because a test may start the game a second time.
struct Reminders : testing::Test {
    Device device;
    std::optional<rt::World> world;
    std::string told; // hour:id
    int hour = 0;
    // Taken while the fixture is constructed, before SetUp overwrites the shower, so TearDown has
    // the former one to put back.
    std::function<void(const Notifications::Notification&)> before = Notifications::shower;

    const std::string settings = rt::Files::DataDirectory() + "/settings.json";

    void SetUp() override {
        rt::Files::Write(settings, R"({"reminders": true})");
        Notifications::shower = [this](const auto& notification) {
            EXPECT_NE(notification.title, "");
            EXPECT_NE(notification.message, "");
            told += std::to_string(hour) + ":" + std::to_string(notification.id) + " ";
        };
    }
    void TearDown() override {
        // The world ends while the recorder is still in place. The recorder holds this and must
        // not outlive the fixture.
        world.reset();
        Notifications::shower = before;
        rt::Files::Remove(settings);
    }
    void Start() {
        world.emplace();
        rt::Create("Hub").Add<TestPush>();
        world->Frame(0.02f);
    }
    // Goes hour by hour with one frame after each step, since a single long jump would bring
    // several reminders due at once. The shower reads the member hour, so "24:30" means that id 30
    // came in the frame after the 24th hour.
    std::string Away(int hours) {
        told = "";
        for (hour = 1; hour <= hours; ++hour) {
            rt::TrustedClock::Advance(3600);
            world->Frame(0.02f);
        }
        return told;
    }
};

TEST_F(Reminders, ABeginnerHearsOthersThanWhoKnowsTheGame) {
    // The last id comes again 48 hours later: 204 at hour 204 and at 252. 260 hours take in one
    // repetition but not the next at 300.
    const char* const returning = "12:12 36:36 60:60 84:84 108:108 132:132 156:156 180:180 204:204 252:204 ";
    Start();
    world->Pause(true);
    world->Pause(false);
    world->Pause(true); // again: nothing is said twice
    EXPECT_EQ(Away(220), "1:30 1:45 2:2 24:30 48:48 72:30 96:96 120:30 144:144 168:168 216:168 ");

    // The world goes on running here, so the new value has to be noticed at the next pause.
    kTutorial.Set(false); // he came out of the bunker
    world->Pause(true);
    EXPECT_EQ(Away(170), "1:45 2:2 24:24 48:48 72:72 96:96 120:120 144:144 168:168 ");

    // A new world stands for a new start of the game, and it is this that turns the list into that
    // of a returning player.
    Start();
    world->Pause(true);
    EXPECT_EQ(Away(260), returning);
    kTutorial.Set(true);
    world->Pause(true);
    EXPECT_EQ(Away(36), "1:30 12:12 24:30 36:36 ");
}

TEST_F(Reminders, WhoPlaysIsNotCalledBack) {
    Start();
    world->Pause(true);
    world->Pause(false);
    EXPECT_EQ(Away(220), "");
    world->Pause(true);
    // No frame runs in these 60 hours, so several reminders are overdue together. Of those the
    // latest, 48, is shown and the earlier ones are dropped.
    rt::TrustedClock::Advance(60 * 3600); // the computer slept for a weekend
    EXPECT_EQ(Away(1), "1:48 ");
    // The settings change while the world runs, so they must be read anew when the game is paused.
    rt::Files::Write(settings, "{}");
    world->Pause(true);
    EXPECT_EQ(Away(220), "") << "he wants none";
}

TEST_F(Reminders, WhatStillWaitsAtTheEndIsLeftToTheDesktop) {
    // PATH is copied into a string, because setenv may invalidate what getenv returned.
    const std::string programs = device.folder + "/programs", calls = device.folder + "/calls",
                      path = getenv("PATH");
    std::filesystem::create_directories(programs);
    rt::Files::Write(programs + "/systemd-run", "#!/bin/sh\nprintf '%s|' \"$@\" >> " + calls + "\n");
    std::filesystem::permissions(programs + "/systemd-run", std::filesystem::perms::owner_all);
    setenv("PATH", (programs + ":" + path).c_str(), 1);
    Notifications::sender = "The game";
    Notifications::picture = "/a b/icon.png";
    // 60 returns as the interval of repetition and 90 as the first delay. Quotes, the leading
    // dashes and the semicolon must arrive unchanged, as single arguments behind the "--" that
    // ends the options.
    Notifications::Schedule({1, "A \"title\"", "--help; ls", 60}, 90);
    Notifications::LeaveToSystem();
    setenv("PATH", path.c_str(), 1);
    EXPECT_EQ(rt::Files::Read(calls),
              "--user|--collect|--unit=bunker-reminder-1|--on-active=90|--on-unit-active=60|"
              "notify-send|--app-name=The game|--icon=/a b/icon.png|"
              "--hint=string:sound-name:message-new-instant|--|A \"title\"|--help; ls|");
}

} // namespace
