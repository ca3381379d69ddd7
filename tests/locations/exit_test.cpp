// The ways out of a location, and how it becomes new again.
#include "building/building_assistant.hpp"
#include "core/hub.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "core/travel_state.hpp"
#include "hud/menu_exit.hpp"
#include "locations/halloween/halloween_week.hpp"
#include "locations/location_reloader.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/clock.hpp"
#include "worldmap/location_exit.hpp"

using namespace game;

namespace {

// Counts how often OnShow reaches it, so a test can tell one showing of the question from two.
struct Question : rt::Component {
    int asked = 0;
    void OnShow() { ++asked; }
    DESCRIBE(Question, (rt::Component), OnShow)
};

// Enter must run before hero is used, because hero is null until then.
struct ExitTest : WithHub {
    rt::Collider* hero = nullptr;
    LocationExit* Enter(const std::string& scene, const std::string& to) {
        rt::LoadScene(scene);
        world->Frame(0.02f);
        world->Frame(0.02f);
        // The current location is set after the load and both frames, so this name is what an exit
        // finds when it is taken.
        TravelState::Instance->SetCurrentLocation(scene);
        rt::Object& body = rt::Create("Somebody");
        body.SetTag("Player");
        hero = &body.Add<rt::SphereCollider>();
        // SceneNameTo is filled in after the component is added but before any trigger fires. The
        // scene's objects own the exit, and the caller gets a plain pointer to it.
        auto& exit = rt::Create("Exit").Add<LocationExit>();
        exit.SceneNameTo = to;
        return &exit;
    }
    std::string Next() { return PlayerPrefsExtend::GetString("NameNextScene"); }
};

} // namespace

TEST_F(ExitTest, WhoHasBuiltNothingIsAskedOnceToStay) {
    // This comes before Enter, which loads a scene. The manager taken from the fixture has to
    // outlast that load.
    KeepAcrossScenes(*rt::FindObject("GameManager"));
    LocationExit* exit = Enter("Level01", "Locations");
    auto& question = rt::Create("Question").Add<Question>();
    rt::Create("Builder").Add<BuildingAssistant>().exitLocationPopup = question.object;
    exit->OnTriggerEnter(*hero);
    // No OnTriggerExit lies between the two entries, so the second counts as the same visit: the
    // question is not repeated and no next scene is written.
    exit->OnTriggerEnter(*hero);
    EXPECT_EQ(question.asked, 1);
    EXPECT_EQ(Next(), "");
    // Stepping out and in again is the answer to the question. This entry travels, and both the
    // stored next scene and the current location change.
    exit->OnTriggerExit(*hero);
    exit->OnTriggerEnter(*hero);
    EXPECT_EQ(Next(), "Locations");
    EXPECT_EQ(TravelState::Instance->CurrentLocation(), "Locations");
    exit->SceneNameTo = "Elsewhere"; // a second trigger in the same frame
    // The first departure wins. SceneNameTo already reads "Elsewhere" here, yet the stored name
    // has to stay "Locations".
    exit->ExitFromLocation();
    EXPECT_EQ(Next(), "Locations");
}

TEST_F(ExitTest, TheNextSceneIsToldWhereHeComesFrom) {
    KeepAcrossScenes(*rt::FindObject("GameManager"));
    LocationExit* exit = Enter("bunker_03_floor3", "bunker_03_floor1");
    exit->ChangeNextSceneEnterPosition = exit->throughPortal = true;
    // Filled beforehand so that the check after the exit can see it being emptied.
    TravelState::Instance->CurrentNeighbor = "Ben";
    exit->ExitFromLocation();
    EXPECT_EQ(TravelState::Instance->CurrentNeighbor, "");
    EXPECT_TRUE(PlayerPrefsX::GetBool("BunkerEnter"));
    EXPECT_TRUE(PlayerPrefsX::GetBool("Turn_Portal_FX_On"));
    // The stored floor is the one he goes to, bunker_03_floor1, not bunker_03_floor3 which he
    // leaves.
    EXPECT_EQ(PlayerPrefsExtend::GetString("ChimLabFloor"), "bunker_03_floor1");
    // This second exit is a new component with neither flag set, and it leads out of the bunker.
    // The portal setting must therefore turn false and the stored floor be emptied, or both would
    // leak into later travels.
    Enter("bunker_03_floor1", "Taun_City")->ExitFromLocation();
    EXPECT_FALSE(PlayerPrefsX::GetBool("Turn_Portal_FX_On"));
    EXPECT_EQ(PlayerPrefsExtend::GetString("ChimLabFloor"), "");
}

TEST_F(ExitTest, AVisitedPlaceIsForgottenWhenItsTimeHasCome) {
    // Builds the place anew, as is needed after each Restart. The object's name matters: it has to
    // equal LocName for an entry to be recorded, and it begins the key
    // "SuburbsLocationReloadTime".
    const auto mark = [&] {
        rt::Object& object = rt::Create("Suburbs");
        auto& reloader = object.Add<LocationReloader>();
        // 3725 seconds are 3600 + 120 + 5, which the timer shows as 01:02:05.
        reloader.ReloadSeconds = 3725;
        reloader.KeyDeletedName = {"LocationSaveSuburbs"};
        reloader.TimerOfLocation = rt::Create("Text", &object).Add<rt::Text>();
        // A frame of zero length lets the reloader do its work without using up any of the time
        // being measured.
        world->Frame(0);
        return &reloader;
    };
    LocationReloader* reloader = mark();
    reloader->TimeEnterWthrite(); // the player is elsewhere
    EXPECT_FALSE(PlayerPrefsExtend::HasKey("SuburbsLocationReloadTime"));
    PlayerPrefsExtend::SetString("LocName", "Suburbs");
    PlayerPrefsExtend::SetString("LocationSaveSuburbs", "felled");
    PlayerPrefsX::SetBool("ContinueChimLab", true);
    reloader->TimeEnterWthrite();
    // Saved before the restart, so that the entry time and the marks are there to be read
    // afterwards.
    Device::Save();

    Restart();
    reloader = mark();
    EXPECT_EQ(reloader->TimerOfLocation->text, "01:02:05");
    EXPECT_EQ(PlayerPrefsExtend::GetString("LocationSaveSuburbs"), "felled");
    // One second past 13:02:05, which is noon plus the 3725 seconds.
    rt::TrustedClock::Set(rt::DateTime::Of(2030, 5, 1, 13, 2, 6, rt::DateTime::Kind::Utc));
    Restart();
    // Only the frame inside mark is needed here: the reloader notices by itself that the time is
    // up and deletes the keys.
    mark();
    EXPECT_FALSE(PlayerPrefsExtend::HasKey("LocationSaveSuburbs"));
    EXPECT_FALSE(PlayerPrefsExtend::HasKey("SuburbsLocationReloadTime"));
    // Cleared along with the rest although KeyDeletedName does not list it.
    EXPECT_FALSE(PlayerPrefsX::GetBool("ContinueChimLab"));
}

TEST_F(ExitTest, NoPlaceStaysOldForLongerThanItsTimeNorThanTwoDays) {
    // Gives the timer text of a new reloader with that many hours. The object is destroyed before
    // returning, so the next call does not meet an older one of the same name.
    const auto clockOf = [&](int hours) {
        rt::Object& object = rt::Create("Far");
        auto& reloader = object.Add<LocationReloader>();
        reloader.ReloadSeconds = hours * 3600;
        reloader.TimerOfLocation = rt::Create("Text", &object).Add<rt::Text>();
        // Written only when no time is stored, so a later call works with what an earlier one left
        // behind.
        if (!PlayerPrefsExtend::HasKey("FarLocationReloadTime"))
            reloader.TimeEnterWthrite();
        world->Frame(0);
        const std::string shown = reloader.TimerOfLocation->text;
        rt::DestroyNow(&object);
        return shown;
    };
    PlayerPrefsExtend::SetString("LocName", "Far");
    // 100 hours are asked for, but the wait is cut to two days.
    EXPECT_EQ(clockOf(100), "48:00:00");
    // With the clock a year earlier, the stored time lies far ahead. The wait must shrink to the
    // 24 hours of the place instead of growing by that year, and a second look must show the same.
    rt::TrustedClock::Set(rt::DateTime::Of(2029, 5, 1, 12, 0, 0, rt::DateTime::Kind::Utc));
    for (int look = 0; look < 2; ++look)
        EXPECT_EQ(clockOf(24), "24:00:00") << "the clock was set back";
}

TEST_F(ExitTest, OnTheMapEveryPlaceThatRenewsItselfHasItsTimer) {
    rt::TrustedClock::Set(rt::DateTime::Of(2030, 5, 1, 12, 0, 0, rt::DateTime::Kind::Utc));
    // Loads the map afresh, so that its reloaders check the stored times against the clock of that
    // moment.
    const auto openMap = [&] {
        KeepAcrossScenes(*rt::FindObject("GameManager"));
        UseSceneFiles(*world);
        TravelState::Instance->SetCurrentLocation("Locations");
        rt::LoadScene("Locations");
        world->Frame(0.02f);
        world->Frame(0.02f);
    };
    openMap();
    // LocName has to name the place before its entry is written, otherwise nothing is recorded.
    PlayerPrefsExtend::SetString("LocName", "TentTown");
    rt::FindObject("TentTown")->Get<LocationReloader>()->TimeEnterWthrite();
    PlayerPrefsExtend::SetString("LocationSaveTentTown", "felled");
    PlayerPrefsExtend::SetString("LocationSaveAdventurer", "felled");
    PlayerPrefsExtend::SetString("LocationSaveHalloween", "felled");
    openMap();
    EXPECT_EQ(PlayerPrefsExtend::HasKey("LocationSaveHalloween"), IsHalloween()) << "next year's is new";
    EXPECT_TRUE(PlayerPrefsExtend::HasKey("LocationSaveTentTown"));
    // A day and one second after the entry, so a wait of 24 hours has just run out.
    rt::TrustedClock::Set(rt::DateTime::Of(2030, 5, 2, 12, 0, 1, rt::DateTime::Kind::Utc));
    openMap();
    EXPECT_FALSE(PlayerPrefsExtend::HasKey("LocationSaveTentTown"));
    EXPECT_TRUE(PlayerPrefsExtend::HasKey("LocationSaveAdventurer")); // never entered
}

TEST_F(ExitTest, TheQuestionToStayIsShownAndClosed) {
    KeepAcrossScenes(*rt::FindObject("GameManager"));
    UseSceneFiles(*world);
    rt::LoadScene("Level01");
    world->Frame(0.02f);
    rt::Object& question = *rt::FindObject("ExitLocationPopup");
    EXPECT_FALSE(question.Get<rt::Panel>()->shown);
    // Sent as a message to the popup's object, then given a frame before the panel is checked.
    question.SendMessage("OnShow", {}, true);
    world->Frame(0.02f);
    EXPECT_TRUE(question.Get<rt::Panel>()->shown);
    EXPECT_EQ(world->time.scale, 0) << "he doesn't walk on beneath it";
    EXPECT_TRUE(MenuExit::CloseTopmost());
    EXPECT_FALSE(question.Get<rt::Panel>()->shown);
    EXPECT_EQ(world->time.scale, 1);
    // Shown a second time because closing through the menu and closing through the button are
    // separate ways.
    question.SendMessage("OnShow", {}, true);
    question.GetInChildren<rt::Button>()->onClick.Invoke();
    EXPECT_FALSE(question.Get<rt::Panel>()->shown);
    // Leave is pressed while the panel is already hidden. What counts is that its click reaches
    // the scene's LocationExit and sets flagSaved.
    question.FindPath("Frame/Leave")->Get<rt::Button>()->onClick.Invoke();
    EXPECT_TRUE(rt::FindFirst<LocationExit>()->flagSaved);
}
