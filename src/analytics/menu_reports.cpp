// What is reported of the game's start, its settings and the buttons of the HUD.
#include "analytics/analytics_manager.hpp"
#include "core/game.hpp"
#include "core/game_manager.hpp"
#include "core/presses.hpp"
#include "hud/exit_game.hpp"
#include "hud/settings_popup.hpp"
#include "start/license.hpp"
#include "start/link_to_social.hpp"

namespace game {

namespace {

using Hub = AnalyticsManager;

const int launches = Game::Loaded.Add([] {
    Hub::Report(Reported::AppLaunch, {"ordinary"});
    // StatSaved belongs to the GameManager object, so it can't be joined at program start like the
    // events around it; the object must exist by the time Loaded comes.
    GameManager::Instance->StatSaved.Add(*GameManager::Instance, [](PlayerStat stat, float value, bool) {
        // Each save of the level is told, whether or not it rose; the fraction is cut off, so 7.0
        // becomes 7.
        if (stat == PlayerStat::LVL)
            Hub::Report(Reported::LevelUp, {static_cast<int>(value)});
    });
});

const int licences = License::Decided.Add(
    [](const std::string& decision) { Hub::Report(Reported::SystemLicenseAgreement, {decision}); });
const int settings =
    SettingsPopup::Closed.Add([](bool changed) { Hub::Report(Reported::SettingsOpen, {changed}); });
const int exits =
    ExitGame::Decided.Add([](const std::string& decision) { Hub::Report(Reported::ExitTap, {decision}); });
// Any network but Vk is reported as FB.
const int pages = LinkToSocial::Opened.Add([](LinkToSocial::Network network) {
    Hub::Report(network == LinkToSocial::Vk ? Reported::SystemTapBlogVK : Reported::SystemTapBlogFB);
});

// The bag press is also heard in item_reports.cpp, which sets the item source. Which of the two
// runs first isn't fixed, so neither may rely on the other.
const int presses = Presses::Made.Add([](Press press) {
    if (press == Press::Auto)
        Hub::Report(Reported::SearchObjectsStart);
    if (press == Press::Rules)
        Hub::Report(Reported::RulesTap);
    if (press == Press::Bag)
        Hub::Report(Reported::BackpackOpen);
});

} // namespace

} // namespace game
