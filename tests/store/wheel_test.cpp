// The wheel of prizes, and what else a video brings: once, whatever is tapped or killed.
#include "core/game.hpp"
#include "core/player_state.hpp"
#include "inventory/bag_window.hpp"
#include "items/mails.hpp"
#include "quests/daily/daily_task_list.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/services/videos.hpp"
#include "start/tip_reel.hpp"
#include "store/ad_manager.hpp"
#include "store/store.hpp"
#include "store/store_packs.hpp"
#include "store/store_secret_box.hpp"

#include <set>

using namespace game;
using rt::VideoResult;

namespace {

struct Film : rt::Videos {
    bool ready = true;
    std::function<void(VideoResult)> result; // of the one that is shown
    bool Ready() const override { return ready; }
    void Show(std::function<void(VideoResult)> told) override { result = std::move(told); }
    void End(VideoResult how) {
        ASSERT_TRUE(result);
        // Emptied before it is called, so that a callback which starts another video does not have
        // its new result wiped out.
        std::exchange(result, nullptr)(how);
    }
};

} // namespace

class Wheel : public BagWindow {
protected:
    // rt::Videos owns it, so this pointer must not be used once another service has been put in
    // its place.
    Film* film = nullptr;
    void SetUp() override {
        auto made = std::make_unique<Film>();
        film = made.get();
        rt::Videos::Replace(std::move(made));
        BagWindow::SetUp();
    }
    void TearDown() override {
        BagWindow::TearDown();
        rt::Videos::Replace(nullptr);
    }
    static rt::Object& At(const char* path) { return *Store::Instance->object->FindPath(path); }
    void OpenShop() {
        Game::OpeningStore("test", "coins");
        Store::Instance->categories.front()->Set(true);
        Run(0.3f);
    }
    // Works only when the free hour is over, which is why tests that spin repeatedly advance the
    // clock by 3600 seconds between the rounds.
    void OpenWheel() {
        OpenShop();
        Tap(At("Window/Frame/Shop/Wheel/Free"));
        film->End(VideoResult::Finished);
        Run(0.4f);
        ASSERT_TRUE(At("Wheel").Get<rt::Panel>()->shown);
    }
    void SpinUp() {
        Tap(At("Wheel/Spin"), 2);
        Run(3);
    }
    // Gold and pieces of mail.
    struct Wealth {
        float gold;
        int pieces;
        bool operator==(const Wealth&) const = default;
    };
    // Adds up pieces and not mails, so a prize is seen even if it were to join a mail that is
    // already there.
    Wealth Has() {
        int pieces = 0;
        for (int i = 0; i < Mails::Count(); ++i)
            pieces += Mails::At(i).number;
        return {PlayerState::Instance->gold, pieces};
    }
};

TEST_F(Wheel, ThePrizeIsHisAtTheStopAndOnlyOnce) {
    OpenWheel();
    SpinUp();
    const Wealth before = Has();
    Tap(At("Wheel/Stop"), 3);
    // Taken while the wheel is still running out: the prize is his from the tap on, and neither
    // the end of the turn nor a restart may change the sum.
    const Wealth after = Has();
    EXPECT_NE(after, before);
    Run(30);
    EXPECT_FALSE(At("Wheel").Get<rt::Panel>()->shown);
    EXPECT_TRUE(At("WheelPrize").Get<rt::Panel>()->shown);
    EXPECT_EQ(Has(), after);
    Restart();
    EXPECT_EQ(Has(), after);
    OpenShop();
    EXPECT_FALSE(At("Window/Frame/Shop/Wheel/Free").Active()) << "the hour goes on after a kill";
    rt::TrustedClock::Advance(3600);
    Run(0.1f);
    EXPECT_TRUE(At("Window/Frame/Shop/Wheel/Free").Active());
}

TEST_F(Wheel, ASpinThatWasWatchedForOutlivesKillsUntilTheStop) {
    OpenWheel();
    const Wealth before = Has();
    // Killed twice before any stop. Both times the button has to open the wheel without a new
    // video, and only the second time is it spun, to be stopped below.
    for (const bool spins : {false, true}) {
        Restart(); // killed at the wheel
        EXPECT_EQ(Has(), before);
        OpenShop();
        Tap(At("Window/Frame/Shop/Wheel/Free"));
        EXPECT_FALSE(film->result) << "he has watched already";
        ASSERT_TRUE(At("Wheel").Get<rt::Panel>()->shown);
        if (spins)
            SpinUp();
    }
    Tap(At("Wheel/Stop"));
    const Wealth after = Has();
    EXPECT_NE(after, before);
    Restart();
    EXPECT_EQ(Has(), after);
    OpenShop();
    EXPECT_FALSE(At("Window/Frame/Shop/Wheel/Free").Active()) << "it was one spin";
}

TEST_F(Wheel, LandsOnWhatItShows) {
    for (int spin = 0; spin < 5; ++spin) {
        OpenWheel();
        SpinUp();
        Tap(At("Wheel/Stop"));
        Tap(At("Wheel/Touch")); // enough of it
        const auto& fields = StoreSecretBox::Instance->wheelItems;
        const auto won =
            std::ranges::find_if(fields, [](const auto& field) { return field->winMarker->ActiveSelf(); });
        ASSERT_NE(won, fields.end());
        // The field marked as won must have come to rest at the top of the disc: its icon within 2
        // units of the middle sideways and more than 50 above it.
        const rt::Vec2 middle = PlaceOf(At("Wheel/Disc")), icon = PlaceOf(*(*won)->icon->object);
        EXPECT_NEAR(icon.x, middle.x, 2);
        EXPECT_GT(icon.y, middle.y + 50) << "below the pointer";
        Run(2);
        EXPECT_EQ(At("WheelPrize/Icon").Get<rt::Image>()->sprite.name, (*won)->icon->sprite.name);
        At("WheelPrize").Get<rt::Panel>()->Hide();
        rt::TrustedClock::Advance(3600);
    }
}

TEST_F(Wheel, ATouchTellsWhatAFieldHolds) {
    OpenWheel();
    for (const int field : {0, 3, 7}) {
        const auto& touched = *StoreSecretBox::Instance->wheelItems[static_cast<std::size_t>(field)];
        Tap(*touched.icon->object);
        const InfoBox& box = *InfoBox::For(At("Wheel"));
        EXPECT_TRUE(box.window->shown);
        EXPECT_EQ(box.card->uiIcon->sprite.name, touched.icon->sprite.name);
    }
}

TEST_F(Wheel, WhoLeavesBeforeTheStopGetsOnePiece) {
    for (int time = 0; time < 12; ++time) {
        OpenWheel();
        const Wealth before = Has();
        if (time % 2)
            SpinUp();
        At("Wheel").Get<rt::Panel>()->Hide();
        Run(0.5f);
        const Wealth after = Has();
        // Exactly one of two outcomes, with and without a spin: more gold and the same mail, or
        // one more piece and no more gold. From 5 pieces it is either 5 with more gold, or 6.
        EXPECT_TRUE(after.gold > before.gold ? after.pieces == before.pieces
                                             : after.pieces == before.pieces + 1);
        EXPECT_FALSE(At("WheelPrize").Get<rt::Panel>()->shown);
        rt::TrustedClock::Advance(3600);
    }
}

TEST_F(Wheel, AVideoThatFailsOpensNothingAndCostsTheHour) {
    OpenShop();
    Tap(At("Window/Frame/Shop/Wheel/Free"));
    film->End(VideoResult::Skipped);
    Run(0.2f);
    EXPECT_FALSE(At("Wheel").Get<rt::Panel>()->shown);
    EXPECT_GT(SecretBoxTimer::totalTime(), 3590);
    // Two hours back would turn the hour into a wait of 10,800 seconds. A remainder that long
    // cannot be right, and 1800 is set in its place.
    rt::TrustedClock::Advance(-7200);
    EXPECT_EQ(SecretBoxTimer::totalTime(), 1800) << "the clock was set back";
    EXPECT_EQ(SecretBoxTimer::Text(1800.6), "30m 01s");
    // Rounded to whole seconds before it is split: 59.7 becomes 60 and then one minute, not 00m
    // 60s.
    EXPECT_EQ(SecretBoxTimer::Text(59.7), "01m 00s");
}

TEST_F(Wheel, HoldsTenDifferentThings) {
    for (int time = 0; time < 20; ++time) {
        std::set<ItemName> things;
        std::string groups;
        for (const StoreItem& field : PrizeWheel::Fields()) {
            things.insert(field.item);
            groups += std::to_string(static_cast<int>(field.group));
        }
        // One digit for each field in order: one field each of groups 0, 1 and 2, three of group 3
        // and four of group 4.
        EXPECT_EQ(groups, "0123334444");
        EXPECT_EQ(things.size(), 10u);
        EXPECT_EQ(PrizeWheel::RareThings(20).size(), 8u);
    }
}

TEST_F(Wheel, NoTextIsCutOff) {
    OpenWheel();
    NothingIsCutOff(At("Wheel"));
    NothingIsCutOff(At("Window/Frame/Shop/Wheel"));
}

TEST_F(Wheel, AVideoIsWaitedForSomeTime) {
    film->ready = false;
    AdManager::Instance->EnergyVideo();
    Run(5);
    film->ready = true;
    Run(0.1f);
    EXPECT_TRUE(film->result);
    film->End(VideoResult::Failed);

    film->ready = false;
    AdManager::Instance->EnergyVideo();
    // A video that was ready after 5 seconds was still shown; after 21 the request has lapsed, and
    // one that becomes ready then must not start by itself.
    Run(21);
    film->ready = true;
    Run(0.1f);
    EXPECT_FALSE(film->result);
}

TEST_F(Wheel, AVideoPaysItsOwnTaskOnce) {
    DailyTasks& tasks = *DailyTasks::Instance;
    const DailyTask task = tasks.taskList()[1];
    const float gold = PlayerState::Instance->gold;
    for (int time = 0; time < 2; ++time) {
        AdManager::Instance->DailyTasksVideo(task);
        Run(0.1f);
        film->End(VideoResult::Finished);
        // The same sum in both rounds: the second video for a task already paid adds nothing.
        EXPECT_EQ(PlayerState::Instance->gold, gold + static_cast<float>(task.reward));
    }
    EXPECT_EQ(tasks.NumberTasks(), 2);

    const DailyTask old = tasks.taskList()[0];
    AdManager::Instance->DailyTasksVideo(old);
    Run(0.1f);
    // Days pass until the first task asks for another item. If the same one were drawn again, the
    // video would rightly pay for it, and the check below would prove nothing.
    do { // new ones are drawn while he watches
        rt::TrustedClock::Advance(86400);
        tasks.OnCreate();
    } while (tasks.taskList()[0].itemID == old.itemID);
    film->End(VideoResult::Finished);
    EXPECT_EQ(tasks.NumberTasks(), 3);
    Restart();
    EXPECT_EQ(PlayerState::Instance->gold, gold + static_cast<float>(task.reward));
}

TEST_F(Wheel, NobodyWatchesForWhatIsDone) {
    const DailyTask done = DailyTasks::Instance->taskList()[1];
    Give(static_cast<ItemName>(done.itemID), static_cast<std::uint32_t>(done.count));
    Tap(*hud->FindPath("OpenQuests"));
    Run(0.3f);
    std::string offered;
    for (const rt::Object* row : DailyTaskList::Instance->content->Children())
        offered += row->FindPath("Tips")->Active() ? "tips " : "done ";
    // Three rows in order. The items for the middle task were handed to him, so no video is
    // offered there.
    EXPECT_EQ(offered, "tips done tips ");
}

TEST_F(Wheel, TheTipsTakeTheirTimeWhileTheWorldStandsStill) {
    rt::Videos::Replace(std::make_unique<TipReel>());
    std::vector<VideoResult> told;
    const auto show = [&] {
        rt::Videos::Service()->Show([&](VideoResult how) { told.push_back(how); });
        EXPECT_FALSE(rt::Videos::Service()->Ready());
    };
    show();
    NothingIsCutOff(*TipReelScreen::Instance->object);
    rt::Screen::SetSize(1280, 720);
    // The reel runs on although the time scale is 0. After 13 seconds nothing has been told; 2.5
    // seconds later the first showing is over, which gives Finished, and the second is cut short,
    // which gives Skipped.
    Run(13);
    EXPECT_TRUE(told.empty());
    EXPECT_EQ(rt::Time().scale, 0);
    Run(2.5f);
    show();
    Run(0.5f);
    Tap(*TipReelScreen::Instance->object->FindPath("Window/Skip"), 2);
    EXPECT_EQ(told, (std::vector{VideoResult::Finished, VideoResult::Skipped}));
    EXPECT_EQ(rt::Time().scale, 1);
    EXPECT_TRUE(rt::Videos::Service()->Ready());
}
