/*
 * Answers each question by reading the settings file again, so an edited file counts from the next
 * call on. The exception is the content address, which is worked out once and kept until
 * SetCdnAddress() replaces or clears it. Faults in a file are logged, and the defaults stand in
 * for what could not be read. The version does not come from the settings but from the packed
 * content.
 */
#include "start/config.hpp"

#include "core/travel_state.hpp"
#include "runtime/services/http.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/json_reader.hpp"
#include "runtime/text/log.hpp"
#include "start/game_design_settings.hpp"

#include <SDL.h>

#include <algorithm>
#include <set>

namespace game::Config {
using namespace rt;

namespace {

// Extends the design settings, so that one file holds both and GameDesignSettings::Read() can use
// the same reader.
struct Settings : GameDesignSettings {
    std::string contentServer, storePage, savedGames, errorReports, purchases, videos, logServer, fbPage,
        vkPage, reports;
    bool reminders = false, developer = false;
    Profile profile;
    DESCRIBE(Settings, (GameDesignSettings), contentServer, storePage, savedGames, errorReports, purchases,
             videos, logServer, fbPage, vkPage, reports, reminders, developer, profile)
};

std::string ProgramFolder() {
    // SDL hands over a string that the caller must free, or null when it can't tell; then the
    // current folder serves.
    char* path = SDL_GetBasePath(); // with "/" at its end
    std::string folder = path ? path : "./";
    SDL_free(path);
    return folder;
}

// A wrong setting stays as it is without the file, and is named.
class SettingsReader : public JsonReader {
public:
    std::vector<std::string> faults;

    SettingsReader() { takesAnyAsText_ = false; }
    // Text that is no JSON leaves a fault and gives false. Valid JSON that is no object, such as a
    // bare list, gives false too.
    bool Read(std::string_view text, Settings& settings) { // false: no settings at all
        try {
            const Json json = ParseJson(text);
            ReadValue(json, KindOf<Settings>(), &settings);
            return json.is_object();
        } catch (const Json::exception& error) {
            faults.push_back(error.what());
            return false;
        }
    }

private:
    // Collects instead of logging at once, since the caller decides whether these faults have been
    // told before.
    void Wrong(const std::string& reason) override { faults.push_back(place_ + ": " + reason); }
    void UnknownMember(const std::string&, const Json&) override { Wrong("there is no such setting"); }
};

// The player's own file comes before the one that stands beside the program.
Settings ReadSettings() {
    Settings settings;
    // The first file that holds an object wins as a whole; the two are not merged. A setting left
    // out of the player's file therefore takes its default, not the value beside the program.
    for (const std::string& file :
         {Files::DataDirectory() + "/settings.json", ProgramFolder() + "settings.json"}) {
        const auto text = Files::Read(file);
        if (!text)
            continue;
        SettingsReader reader;
        const bool read = reader.Read(*text, settings);
        // Remembers texts, not file names: the same faults are logged once in a run, but an edited
        // file is judged anew.
        static std::set<std::string> told; // it is read anew for every setting
        if (told.insert(*text).second)
            for (const std::string& fault : reader.faults)
                Log::Error("{}: {}", file, fault);
        if (read)
            break;
    }
    return settings;
}

std::string AddressOfFolder(std::string path) {
    // "%" must come first, or the signs put in by the others would be coded again: "a b" would
    // become "a%2520b" instead of "a%20b".
    for (const auto& [sign, code] : {std::pair{"%", "%25"}, {" ", "%20"}, {"#", "%23"}, {"?", "%3F"}})
        path = Replace(std::move(path), sign, code);
    return "file://" + path;
}

std::string cdnAddress;

} // namespace

const std::string& CdnAddress() {
    // Empty means not yet worked out. Both branches below give a text that isn't empty, so the
    // settings are read for this only once.
    if (cdnAddress.empty()) {
        const std::string configured = ReadSettings().contentServer;
        SetCdnAddress(configured.empty() ? AddressOfFolder(ProgramFolder() + "server/") : configured);
    }
    return cdnAddress;
}

void SetCdnAddress(std::string address) {
    // The callers append paths directly, so the "/" is added where it is missing. An empty address
    // stays empty, which makes CdnAddress() go back to the settings.
    if (!address.empty() && !address.ends_with('/'))
        address += '/';
    // Done here so that it holds for both the default folder and an address set from outside, and
    // after the "/" has been added.
    if (address.starts_with("file://"))
        Http::TrustFiles(address);
    cdnAddress = std::move(address);
}

std::string CdnUpdateFileAddress() {
    return CdnAddress() + "AssetBundles/update";
}
std::string CdnBundleAddress() {
    return CdnAddress() + "AssetBundles/" + BundleFolder;
}

std::string StorePage() {
    return ReadSettings().storePage;
}

std::string ErrorReportAddress() {
    return ReadSettings().errorReports;
}

std::string SavedGamesFolder() {
    const std::string configured = ReadSettings().savedGames;
    // The ending is joined to the directory's name, with no "/" between: "data/game" gives
    // "data/game-cloud", a neighbour and not a folder within.
    return configured.empty() ? Files::DataDirectory() + "-cloud" : configured;
}

std::string Purchases() {
    return ReadSettings().purchases;
}

std::string Videos() {
    return ReadSettings().videos;
}

std::string FbPage() {
    return ReadSettings().fbPage;
}

std::string VkPage() {
    return ReadSettings().vkPage;
}

Profile PlayerProfile() {
    return ReadSettings().profile;
}

std::string ReportAddress() {
    const std::string address = ReadSettings().reports;
    if (address.empty() || address.starts_with("https://"))
        return address;
    Log::Error("settings: \"reports\" must be an https address");
    return "";
}

std::string LogServer() {
    return ReadSettings().logServer;
}

bool Reminders() {
    return ReadSettings().reminders;
}

bool Developer() {
    return ReadSettings().developer;
}

std::string AppVersion() {
    std::string part = Content::Read("version.txt").value_or("");
    std::erase_if(part, [](unsigned char c) { return !std::isalnum(c); });
    return "1.0.0." + (part.empty() ? "0" : part);
}

} // namespace game::Config

namespace game {

GameDesignSettings GameDesignSettings::Read() {
    // Only the base part of the settings is kept in the copy.
    return Config::ReadSettings();
}

void GameDesignSettings::Apply() const {
    // Without a TravelState nothing is applied and nothing remembered, so this has to be called
    // when one exists.
    if (TravelState* hub = TravelState::Instance.Get()) {
        hub->difficulty = customSceneDifficulty;
        hub->travelTransport = customTransport;
    }
}

} // namespace game
