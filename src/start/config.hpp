// What is fixed for a build, and the few things that settings.json may change (see README.md).
#pragma once

#include "runtime/scene/describe.hpp"

#include <string>

namespace game {

enum class ApplicationType { Vantrel, Orsk };

// The player in his social network.
struct Profile {
    std::string id, name, picture; // the address of the latter
    DESCRIBE(Profile, (), id, name, picture)
};

namespace Config {

inline constexpr bool IsOffersEnabled = true;
inline constexpr bool IsOffersAlertEnabled = true;
inline constexpr bool IsSplunkEnabled = false;
inline constexpr bool IsInstallAttributionEnabled = true;
inline constexpr const char* BundleFolder = "0_1_4"; // the current set of content archives
inline constexpr ApplicationType AppType = ApplicationType::Vantrel;

// Base address of the content server, with "/" at its end. By default the folder "server" beside the program,
// which the build fills.
const std::string& CdnAddress();
std::string CdnUpdateFileAddress();      // the remote configuration
std::string CdnBundleAddress();          // where the content archives lie, no "/" at its end
void SetCdnAddress(std::string address); // "": as the settings say

std::string StorePage(); // the game's page in the app store; "" when there is none

std::string ErrorReportAddress(); // "": none are sent

// Where the cloud's stand-in keeps its accounts: beside the data directory, like a real cloud apart from it.
std::string SavedGamesFolder();

// Who sells for real money: "practice" plays it, "" nobody.
std::string Purchases();

std::string Videos(); // "none": the player is offered none for a reward

std::string FbPage(); // the game's pages in two social networks; "": none
std::string VkPage();

Profile PlayerProfile(); // empty: he has told none

std::string ReportAddress(); // that is told what the player does; "": nobody

std::string LogServer(); // that is sent all that is logged; "": none

// Whether the desktop calls the player back when the game has ended.
bool Reminders();

// Whether whoever plays also builds the game, and may reach its tools.
bool Developer();

// "1.0.0." and a part made from the packed content, so that changed content counts as a new version.
std::string AppVersion();

} // namespace Config
} // namespace game
