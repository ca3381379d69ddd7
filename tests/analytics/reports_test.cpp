// What is reported, letter by letter: whoever reads the reports relies on it.
#include "core/difficulty_type.hpp"
#include "core/hub.hpp"
#include "core/location_name.hpp"
#include "core/player_state.hpp"
#include "core/travel_state.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/format.hpp"
#include "start/config.hpp"
#include "written_reports.hpp"

using namespace game;

namespace {

// Plays in Level02 with a manager whose reports end up in lines. The tests set the manager's
// fields directly, in place of the game code that would fill them.
struct ReportsTest : WithHub {
    std::vector<std::string> lines;
    AnalyticsManager* reports = nullptr;

    void SetUp() override {
        WithHub::SetUp();
        reports = &WrittenReports::Begin(lines);
        rt::LoadScene("Level02");
        // Whatever the start and the scene report by themselves comes within these frames and is
        // then thrown away, so a test begins with empty lines.
        world->Frame(0);
        world->Frame(0);
        lines.clear();
    }
    // Of the first stream only, without its name.
    std::string Heard() {
        // Takes the lines away as it reads them, so each call tells what came since the one
        // before. Where the result isn't used, the call just empties them. "events " has 7
        // characters, hence the substr.
        std::string heard;
        for (const std::string& line : std::exchange(lines, {}))
            if (line.starts_with("events "))
                heard += line.substr(7) + "\n";
        return heard;
    }
};

} // namespace

TEST_F(ReportsTest, MatchTheGoldenFile) {
    using enum Reported;
    // The values in told are matched by position, not by name. Rows that differ in a bool or in an
    // empty text cover the separate wordings of one report. The order of the rows is the order of
    // the golden file, so a new row needs its lines at the same place there.
    const struct {
        Reported what;
        std::vector<ReportValue> told;
    } calls[] = {
        {AppLaunch, {"way"}},
        {SystemLicenseAgreement, {"decision"}},
        {TutorialBunkerSteps, {"steps"}},
        {TutorialWorldSteps, {"miaStatus"}},
        {MiaQuestStartExperiencedPlayers, {}},
        {SystemTapBlogFB, {}},
        {SystemTapBlogVK, {}},
        {SettingsOpen, {true}},
        {SettingsOpen, {false}},
        {ExitTap, {"decision"}},
        {RulesTap, {}},
        {GameplayLifeTime, {"H 1 : M 3 : S 4"}},
        {ShopOpen, {"source", true}},
        {ShopOpen, {"source", false}},
        {ShopLotChoice, {"item", "type", true}},
        {ShopLotChoice, {"item", "type", false}},
        {ShopLotBuy, {"packName", "type"}},
        {SelectItemsCount, {"packName"}},
        {ShowSpecialOffer, {"name", true}},
        {ShowSpecialOffer, {"name", false}},
        {BuySpecialOffer, {"name", true}},
        {BuySpecialOffer, {"name", false}},
        {ShopRewardedVideo, {}},
        {WheelSpinStart, {}},
        {WheelSpinStop, {"itemName"}},
        {MailOpen, {true}},
        {MailOpen, {false}},
        {TakingMailedItems, {"itemName", true, 3}},
        {TakingMailedItems, {"itemName", false, 3}},
        {PromoCode, {"promoName", true}},
        {PromoCode, {"promoName", false}},
        {Payment, {"paymentId", 2.5f, "inAppName", "inAppCurrencyISOCode", 3}},
        {InAppPurchase, {"purchaseId", "purchaseType", 3, 4, "purchaseCurrency"}},
        {QuestMenuOpen, {3}},
        {NewQuest, {"questID", true}},
        {NewQuest, {"questID", false}},
        {QuestComplete, {"questID", true}},
        {QuestComplete, {"questID", false}},
        {MapOpen, {}},
        {MapLocationVisit, {}},
        {ChangeLocation, {}},
        {MapTransportUse, {3}},
        {ReplenishEnergyForRunning, {"decision"}},
        {RunTap, {3}},
        {Raiders, {"decision"}},
        {Progression, {}},
        {SearchObjectsStart, {}},
        {GameplayAutoplayFinish, {"result"}},
        {Fight, {"enemyName", 3, 4, "outcome"}},
        {GameplayDeath, {"source"}},
        {GameplaySurviveTime, {"alive_time"}},
        {EquipmentBroken, {"Player", "type"}},
        {EquipmentBroken, {"source", "type"}},
        {ResurrectTap, {}},
        {ReanimateTap, {}},
        {BackpackOpen, {}},
        {LevelUp, {3}},
        {BlueprintsOpen, {"source"}},
        {ResetButtonTap, {"decision"}},
        {SelectItemForCraft, {"section", "itemName"}},
        {CraftButtonTap, {"source", "section", "itemName"}},
        {PrebuildFinished, {"itemName"}},
        {GetObject, {"itemName"}},
        {ChooseItem, {"itemName"}},
        {SeparateItem, {"itemName", 3}},
        {HoldOverStock, {"itemName", 3}},
        {TakeStock, {"itemName", 3, "result"}},
        {DropItems, {"itemName"}},
        {BuildingMenuOpen, {}},
        {BuildingItemSelect, {"itemName"}},
        {FurnitureItemSelect, {"itemName", "categoryName"}},
        {PlacingBuildingItem, {"type", "itemName"}},
        {ConstructionUpgrade, {"itemName", true}},
        {ConstructionUpgrade, {"", false}},
        {StartDeal, {"receivedItems", "giveItem"}},
        {Deal, {"receivedItems", "giveItem"}},
        {OpenDealBox, {"givenItem"}},
    };
    // Neither is what a new player has: the other tests here see Level=1, so a level that wasn't
    // read from the state would show in the file.
    PlayerState::Instance->LVL = 7;
    TravelState::Instance->difficulty = DifficultyType::Hard;
    std::string all;
    for (const auto& call : calls) {
        // Set anew before each call, because reports change these fields. ChangeLocation, for one,
        // uses up the way and its price, and the rows after it would otherwise depend on those
        // before.
        reports->location1 = "Town";
        reports->location2 = "Forest";
        reports->mapWay = "Run";
        reports->mapWayPrice = 12;
        reports->runPrice = 25;
        reports->currentItemSource = "Chest";
        AnalyticsManager::Report(call.what, call.told);
        // Lines of all three streams count here, unlike in Heard. The version is replaced by a
        // fixed word, so that a new release doesn't alter the golden file.
        for (const std::string& line : std::exchange(lines, {}))
            all += rt::Replace(line, Config::AppVersion(), "VERSION") + "\n";
    }
    EXPECT_EQ(all, *rt::Files::Read(PROJECT_DIRECTORY "/tests/analytics/reports.golden"));
}

TEST_F(ReportsTest, KnowTheWayFromPlaceToPlace) {
    reports->location1 = "Town";
    // With this name both reports are left out altogether, and location1 keeps its value for the
    // next journey.
    reports->location2 = "MainMenu"; // nowhere that counts
    AnalyticsManager::Report(Reported::ChangeLocation);
    AnalyticsManager::Report(Reported::MapTransportUse, {3});
    EXPECT_EQ(Heard(), "");
    EXPECT_EQ(reports->location1, "Town");

    // An empty name is told as "Home". The expected "Home_Town" shows the roles: location2 is the
    // place left, location1 the one visited.
    reports->location2 = "";
    reports->mapWay = "Moto";
    reports->mapWayPrice = 4;
    AnalyticsManager::Report(Reported::ChangeLocation);
    AnalyticsManager::Report(Reported::MapTransportUse, {3});
    AnalyticsManager::Report(Reported::MapOpen);
    // The way isn't set again before this second journey. It has fallen back to "Enter" at a price
    // of 0, so "Moto_4" is told for one journey and not for the next.
    AnalyticsManager::Report(Reported::ChangeLocation);
    EXPECT_EQ(
        Heard(),
        "Map Location Change: LocationLeft_LocationVisited=\"Home_Town\", Level=1, Way_Price=\"Moto_4\"\n"
        "Map Transport Use: Location=\"Home_Town\", Level=1, Full Slots=3\n"
        "Map open: LocationLeft=\"Town\", Level=1\n"
        "Map Location Change: LocationLeft_LocationVisited=\"Town_Home\", Level=1, Way_Price=\"Enter_0\"\n");

    rt::LoadScene("Locations");
    world->Frame(0);
    // Drops what loading the scene reported.
    Heard();
    // On the map the scene decides: the report says "Map" although location1 names a town.
    reports->location1 = "Town";
    AnalyticsManager::Report(Reported::RulesTap);
    EXPECT_EQ(Heard(), "Rules tap: Location=\"Map\", Level=1\n");
}

TEST_F(ReportsTest, TellWhatBecameOfTheBuildingWindow) {
    const std::string built = "Building Menu Open: Level=1, Decision=\"Build\"\n",
                      closed = "Building Menu Open: Level=1, Decision=\"Close\"\n",
                      placed = "Building Item Placed: Level=1, Type=\"Floor\", Item=\"Wood\"\n";
    const auto place = [] { AnalyticsManager::Report(Reported::PlacingBuildingItem, {"Floor", "Wood"}); };
    // Set by hand, as if the player had opened the window. The first placing then tells "Build"
    // ahead of its own line, and the second adds its own line alone.
    reports->buildingMenuIsOpen = true;
    place();
    place();
    // Something was placed, so this says "Build" once more. The same report right after it, with
    // nothing placed in between, says "Close".
    AnalyticsManager::Report(Reported::BuildingMenuOpen);
    EXPECT_EQ(Heard(), built + placed + placed + built);
    AnalyticsManager::Report(Reported::BuildingMenuOpen);
    EXPECT_EQ(Heard(), closed);
}

TEST_F(ReportsTest, TellTheTimePlayedWithoutWholeDays) {
    // 25 hours, 3 minutes and 4 seconds: the whole day is dropped and 25 becomes H 1. Going away
    // and coming back must give one line together, not two.
    rt::TrustedClock::Advance(25 * 3600 + 3 * 60 + 4);
    world->Pause(true);
    world->Pause(false);
    EXPECT_EQ(Heard(), "Gameplay Life Time: Lifetime=\"H 1 : M 3 : S 4\"\n");
}

TEST_F(ReportsTest, SurviveAStreamThatFails) {
    // Fails in one stream and writes the others as usual, so the test can see whether they still
    // get their share.
    struct Failing : WrittenReports {
        using WrittenReports::WrittenReports;
        void Send(Stream stream, const std::string& name, const Parameters& parameters) override {
            if (stream == Stream::Attribution)
                throw std::runtime_error("gone");
            WrittenReports::Send(stream, name, parameters);
        }
    };
    // Puts the failing writer in place of the one from SetUp. It writes to the same lines, which
    // are then cleared of what this new beginning reported.
    reports->Begin(std::make_unique<Failing>(lines));
    lines.clear();
    AnalyticsManager::Report(Reported::RulesTap);
    // A tap on the rules goes to three streams. Two lines remain if the exception is caught for
    // its stream alone and doesn't leave Report.
    EXPECT_EQ(lines.size(), 2u);
    world->Frame(0);
    world->Frame(0);
    EXPECT_TRUE(device.Logged("AF TrackRichEvent error!"));
}

// Built on WithHub and not on ReportsTest, whose SetUp would already have made a manager.
TEST_F(WithHub, NothingIsReportedWithoutAnAddress) {
    // The address in the second settings is turned down just like a missing one.
    for (const char* settings : {"{}", R"({"reports": "http://reports.example"})"}) {
        rt::Files::Write(rt::Files::DataDirectory() + "/settings.json", settings);
        rt::Create("Analytics").Add<AnalyticsManager>();
        // The component was added, yet it must not offer itself as Instance: callers take that as
        // the sign that nobody listens.
        EXPECT_FALSE(AnalyticsManager::Instance);
    }
    // The file lies in the data directory, where a later test would read it.
    rt::Files::Remove(rt::Files::DataDirectory() + "/settings.json");
}
