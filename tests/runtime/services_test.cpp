/*
 * Checks that services give their answers later and not inside the call that asks. Requests put
 * their answers into a queue, and DeliverAnswers hands out those that are due. The saved games are
 * tried through the local service, whose settings can call up delays and faults. Queue, settings
 * and files outlast a single test, so each fixture run starts by clearing them.
 */
#include "runtime/services/answers.hpp"
#include "runtime/services/saved_games.hpp"
#include "runtime/services/social.hpp"
#include "runtime/storage/files.hpp"

#include <gtest/gtest.h>

#include <filesystem>
#include <stdexcept>

using namespace rt;
using Status = SavedGames::Status;

TEST(Answers, ComeInLaterFramesInTheirOrder) {
    DropAnswers();
    std::string heard;
    // Each delivery lets 0.1 s pass, so this comes with the third although it was asked for first.
    DeliverNextFrame([&] { heard += "late "; }, 0.3f);
    DeliverNextFrame([&] {
        heard += "first ";
        // An answer asked for during a delivery waits for the next one.
        DeliverNextFrame([&] { heard += "nested "; });
    });
    // An error in one answer must not keep those behind it from coming.
    DeliverNextFrame([] { throw std::runtime_error("a bad answer"); });
    DeliverNextFrame([&] { heard += "second "; });
    EXPECT_EQ(heard, "");
    DeliverAnswers(0.1f);
    EXPECT_EQ(heard, "first second ");
    DeliverAnswers(0.1f);
    EXPECT_EQ(heard, "first second nested ");
    DeliverAnswers(0.1f);
    EXPECT_EQ(heard, "first second nested late ");
}

TEST(Social, ComesUpInTheNextFrame) {
    Social::Start();
    Social::Reset(); // that start no longer counts
    DeliverAnswers(0);
    EXPECT_FALSE(Social::Initialised());
    Social::Start();
    EXPECT_FALSE(Social::Initialised());
    DeliverAnswers(0);
    EXPECT_TRUE(Social::Initialised());
    Social::Reset();
}

class SavedGamesTest : public testing::Test {
protected:
    SavedGamesTest() {
        DropAnswers();
        std::filesystem::remove_all(Files::DataDirectory() + "/saved_games");
        LocalSavedGames() = {};
        SavedGames::Replace(nullptr);
    }
    ~SavedGamesTest() override {
        LocalSavedGames() = {};
        SavedGames::Replace(nullptr);
    }
    // Asks, delivers once and returns what came. Timeout stands for no answer, which the callers
    // would see if it were late. The answer writes to a local variable, so one that is still
    // waiting afterwards must be dropped and not delivered.
    Status Commit(const std::string& name, const std::string& data) {
        Status result = Status::Timeout;
        SavedGames::Service().Commit({name, 0, "about"}, data, [&](Status s, auto) { result = s; });
        DeliverAnswers(0);
        return result;
    }
    std::string Read(const std::string& name) {
        std::string data = "no answer";
        SavedGames::Service().Read({name, 0, ""},
                                   [&](Status s, std::string d) { data = s == Status::Ok ? d : "error"; });
        DeliverAnswers(0);
        return data;
    }
    std::vector<SavedGames::Slot> List() {
        std::vector<SavedGames::Slot> slots;
        SavedGames::Service().List([&](Status, auto found) { slots = found; });
        DeliverAnswers(0);
        return slots;
    }
};

TEST_F(SavedGamesTest, SlotsOfAnyNameKeepTheirData) {
    // Names that are hard on a file system: empty, with path parts, in other letters, and longer
    // than a file name may usually be. The last two differ only in length, so cutting them short
    // would make them one slot.
    const std::string names[] = {"Save",
                                 "SaveAdded",
                                 "",
                                 "../../escape",
                                 "a/b",
                                 "Сохранение 1",
                                 std::string(5000, 'x'),
                                 std::string(5001, 'x')};
    // All are written before any is read, and each holds its own name, so a slot that overwrote
    // another is found out.
    for (const std::string& name : names)
        ASSERT_EQ(Commit(name, "{\n" + name), Status::Ok);
    for (const std::string& name : names)
        EXPECT_EQ(Read(name), "{\n" + name);
    EXPECT_EQ(List().size(), std::size(names));
    EXPECT_FALSE(std::filesystem::exists(Files::DataDirectory() + "/escape.save"));
    // Slots belong to an account; another one starts with none.
    LocalSavedGames().account = "another";
    EXPECT_TRUE(List().empty());
}

TEST_F(SavedGamesTest, OpenMakesWhatIsMissingAndRemoveTakesIt) {
    SavedGames& service = SavedGames::Service();
    Status opened = Status::Timeout, removed = Status::Timeout;
    SavedGames::Slot slot;
    service.Open("new", [&](Status s, SavedGames::Slot found) { opened = s, slot = found; });
    // The request has been made but not yet delivered, so the starting value must still be there.
    EXPECT_EQ(opened, Status::Timeout); // never inside the call
    DeliverAnswers(0);
    EXPECT_EQ(opened, Status::Ok);
    EXPECT_EQ(Read("new"), "");
    service.Remove(slot, [&](Status s) { removed = s; });
    DeliverAnswers(0);
    EXPECT_EQ(removed, Status::Ok);
    EXPECT_TRUE(List().empty());
}

TEST_F(SavedGamesTest, FaultsAndDelay) {
    ASSERT_EQ(Commit("a", "kept"), Status::Ok);
    LocalSavedGames().fail = Status::NetworkError;
    // The failed commit may not touch the slot: "kept" is read again further down.
    EXPECT_EQ(Commit("a", "lost"), Status::NetworkError);
    LocalSavedGames() = {};
    LocalSavedGames().delay = 2;
    EXPECT_EQ(Read("a"), "no answer");
    // The late answer still points at a local variable of Read, which has returned. It has to go
    // before anything is delivered again.
    DropAnswers();
    LocalSavedGames() = {};
    EXPECT_EQ(Read("a"), "kept");

    LocalSavedGames().signInFails = true;
    SavedGames::Service().SignIn([](bool ok) { EXPECT_FALSE(ok); });
    DeliverAnswers(0);
    EXPECT_FALSE(SavedGames::Service().SignedIn());
    EXPECT_EQ(Commit("a", "x"), Status::NotSignedIn);
}
