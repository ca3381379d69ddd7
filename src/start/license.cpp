/*
 * Holds back the start scene until the player has agreed to the terms and the server's least
 * version has been checked. OnCreate settles stored flags and switches CanvasGP off; OnUpdate
 * waits for licenseAgree and then starts GetParams once. That routine ends in Begin, which swaps
 * this object for the rest of the scene, or in a pop-up that leaves it off. When the server gives
 * no usable answer, only a player with all archives gets in.
 */
#include "start/license.hpp"

#include "core/first_steps.hpp"
#include "core/move_hero.hpp"
#include "core/player_name.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/saving.hpp"
#include "locations/saver_loader_object_base.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/math/random.hpp"
#include "runtime/services/http.hpp"
#include "runtime/services/social.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/log.hpp"
#include "start/config.hpp"
#include "start/init_load.hpp"

#include <array>
#include <optional>

namespace game {
using namespace rt;

REGISTER_COMPONENT(License)

namespace {

constexpr StoredValue<bool> kFixSaveChemicalLab{"fixSaveChemicalLab"};
constexpr StoredValue<bool> kLicenseAgree{"LicenseAgree"};

// No stored name means a new player, so the tutorial flag is set at each start until a name
// exists. A name without a flag gets false; when both exist, the flag stays as it is.
void SettleTutorial() {
    if (!kPlayerName.Exists()) {
        kFlagTutorial.Set(true);
        Log::Info("###Start Tutorial###");
    } else if (!kFlagTutorial.Exists()) {
        kFlagTutorial.Set(false);
        Log::Info("###Tutorial not started. Old gamer###");
    }
}

// Saves of the laboratory made by early versions can't be continued.
void RepairChemicalLab() {
    if (kFixSaveChemicalLab.Get())
        return;
    // Stored before the clean-up, so later starts return above and keep laboratory saves made
    // since.
    kFixSaveChemicalLab.Set(true);
    KeepLaboratory(false, "");
    for (const char* floor : {"1", "2", "3"})
        PlayerPrefsExtend::DeleteKey(std::string("LocationSavebunker_03_floor") + floor);
}

std::optional<std::array<int, 3>> VersionParts(std::string_view text) {
    std::array<int, 3> parts{};
    for (int& part : parts) {
        const auto point = text.find('.');
        const std::string_view digits = text.substr(0, point);
        const auto number = ParseInt(digits);
        // Whatever ParseInt accepts, a sign or letter is refused here, as in "-1" or "2b".
        if (!number || digits.find_first_not_of("0123456789") != digits.npos)
            return {};
        part = *number;
        if (point == text.npos)
            break;
        text.remove_prefix(point + 1);
    }
    return parts;
}

} // namespace

void License::OnCreate() {
    Log::SetConsole(false);
    SettleTutorial();
    CanvasGP->SetActive(false);
    // With an earlier agreement stored, the first OnUpdate can start the request, and ShowLicense
    // shows nothing.
    licenseAgree = kLicenseAgree.Get();
    RepairChemicalLab();
    Social::Start();
    StartRoutine(ShowLicense());
}

Routine License::ShowLicense() {
    co_await Until{Social::Initialised};
    if (!licenseAgree)
        licensePopUp->Show();
}

void License::LicenseAgree() {
    kLicenseAgree.Set(true);
    PlayerPrefsExtend::Save();
    licenseAgree = true;
    licensePopUp->Hide();
    Decided("Yes");
}

void License::LicenseReject() {
    World::Current().Quit();
    Decided("No");
}

void License::OnUpdate() {
    // The flag is exchanged only once licenseAgree is true; frames before that don't use up the
    // single start.
    if (licenseAgree && !std::exchange(flagGetParamsStart, true))
        StartRoutine(GetParams());
}

bool License::HasAllContent() const {
    const auto* next = CanvasGP->GetInChildren<InitLoad>(true);
    return next && next->HasArchives();
}

// The server has nothing to say to a player who has all content: he may play.
void License::NoAnswer() {
    if (HasAllContent())
        Begin();
    else
        errorPopUp->Show();
}

void License::Begin() {
    CanvasGP->SetActive(true);
    object->SetActive(false);
}

// A player with all content waits at most 3 seconds, since he gets in without an answer too;
// others wait up to 30. The answer may have 1 << 20 = 1048576 bytes.
Routine License::GetParams() {
    const std::string address = Config::CdnUpdateFileAddress();
    Log::Info("{}", address);
    // The random part keeps caches on the way from answering.
    const Http::Limits limits{.seconds = HasAllContent() ? 3 : 30, .bytes = 1 << 20};
    const Http::Request request = Http::Get(address + "?r=" + FormatFloat(Random::Unit() * 1e8f), {}, limits);
    while (!request.Done())
        co_await NextFrame{};
    if (!request.Result().Ok()) {
        Log::Error("{}", request.Result().error);
        NoAnswer();
        co_return;
    }
    // Stays empty when the answer lacks the key, and then no version is refused.
    std::string minVersion;
    try {
        const auto params = SaverLoaderObjectBase::FromJson(request.Result().body);
        if (const auto found = params.find("min_ver_android_vantrel"); found != params.end())
            minVersion = found->second;
    } catch (const std::exception& error) {
        Log::Error("{}: {}", address, error.what());
        NoAnswer();
        co_return;
    }
    if (!minVersion.empty() && NeedUpdate(Config::AppVersion(), minVersion)) {
        Log::Info("Need update. min version {}", minVersion);
        needUpdatePopUp->object->SetActive(true); // from now on quitting opens the store page
        needUpdatePopUp->Show();
        flagNeedUpdate = true;
        // Begin is not called on this path, so CanvasGP stays off behind the pop-up.
        co_return;
    }
    Begin();
}

bool License::NeedUpdate(const std::string& appVersion, const std::string& minVersion) {
    const auto app = VersionParts(appVersion), least = VersionParts(minVersion);
    // A version that can't be read counts as needing no update, so a bad server value doesn't lock
    // players out.
    if (!app || !least) {
        Log::Error("\"{}\" or \"{}\" is no version", appVersion, minVersion);
        return false;
    }
    // Arrays compare part by part as numbers: 1.9 is less than 1.10, though as text it would be
    // greater.
    return *app < *least;
}

} // namespace game
