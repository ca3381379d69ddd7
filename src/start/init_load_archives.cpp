/*
 * Fetches the missing archives one after another. Each is downloaded under a temporary name,
 * mounted once as a test and only then moved to its own name, so a file under that name is the
 * sign of success that the loop and HasArchives go by. Any failure shows a pop-up and ends the
 * run; only a full pass reports to SetAssetBundelWasLoaded.
 */
#include "core/game_manager.hpp"
#include "core/saving.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/locale.hpp"
#include "runtime/text/log.hpp"
#include "start/config.hpp"
#include "start/init_load.hpp"
#include "start/my_disk_utils.hpp"

#include <algorithm>
#include <filesystem>

namespace game {
using namespace rt;
using MyDiskUtils::MEGA_BYTE;

static std::string ArchiveFolder() {
    return Files::DataDirectory() + "/AssetBundles";
}

bool InitLoad::HasArchives() const {
    // The version alone is not enough: PrepareFolder records it before the first download.
    return GameManager::VersionApp() == Config::AppVersion() &&
           std::ranges::all_of(nameAssetArray, [](const std::string& name) {
               return std::filesystem::exists(ArchiveFolder() + "/" + name);
           });
}

// Archives belong to one version of the app: another one fetches its own.
void InitLoad::PrepareFolder() {
    pathFolder = ArchiveFolder();
    const std::string version = Config::AppVersion();
    if (GameManager::VersionApp() != version)
        for (const std::string& name : Files::List(pathFolder))
            Files::Remove(pathFolder + "/" + name);
    // Recorded after the old files are removed. If the game ends in between, the next start still
    // sees the other version and clears the folder again.
    GameManager::SetVersionApp(version);
    PlayerPrefsExtend::Save();
}

Routine InitLoad::LoadAssetBundles() {
    PrepareFolder();
    Screen::NeverSleep(true);
    for (index = 0; index < nameAssetArray.size(); ++index) {
        const std::string& name = nameAssetArray[index];
        const bool isThere = std::filesystem::exists(pathFolder + "/" + name);
        progress->object->SetActive(!isThere);
        currentDownload->text =
            isThere ? ""
                    : Locale::Fill(Locale::TextOr("InitLoad/DownloadingFile", "Downloading file: {[file]}"),
                                   "file", name);
        if (isThere)
            continue;
        co_await DownloadAsset(name);
        // DownloadAsset returns nothing, so the file itself tells. When it is missing a pop-up is
        // already up, and the way to the main menu stays closed.
        if (!std::filesystem::exists(pathFolder + "/" + name))
            co_return;
    }
    progress->object->SetActive(false);
    currentDownload->text = "";
    Screen::NeverSleep(false);
    SetAssetBundelWasLoaded(true);
}

Routine InitLoad::DownloadAsset(std::string name) {
    const std::string file = pathFolder + "/" + name, temporary = pathFolder + "/temp_" + name;
    const std::string address = Config::CdnBundleAddress() + "/VANTREL/" + name;
    Log::Info("{}", address);
    // Held in a member, so that OnDestroy can abort whichever request is under way.
    request = Http::Head(address);
    while (!request.Done())
        co_await NextFrame{};
    const auto length = request.Result().length;
    Log::Info("File size: {}", length ? std::to_string(*length) : "");
    const std::int64_t free = MyDiskUtils::GetFreeSpace();
    // Keeps 10 megabytes in reserve: with 50 free, an archive of up to 40 passes. Comparing with
    // the reserve first keeps the difference from going negative, which would become a huge
    // unsigned number. Without a known length or a positive free space the check is skipped.
    if (free > 0 && length && (free < 10 * MEGA_BYTE || std::uint64_t(free - 10 * MEGA_BYTE) < *length)) {
        StopArchives(*errorMemoryPopUp);
        co_return;
    }

    request = Http::Download(address, temporary);
    while (!request.Done()) {
        progress->Set(request.Progress());
        co_await NextFrame{};
    }
    if (!request.Result().Ok()) {
        Log::Error("Error while Downloading Data: {}", request.Result().error);
        StopArchives(*errorPopUp);
        co_return;
    }
    // A network that asks for a login answers every address with its own page.
    if (!Content::Mount(temporary)) {
        Files::Remove(temporary);
        StopArchives(*errorPopUp);
        co_return;
    }
    // Mounted only to prove that it is an archive; it is released before the file is moved.
    Content::Unmount(temporary);
    if (!Files::Move(temporary, file)) {
        StopArchives(*errorPopUp);
        co_return;
    }
    Log::Info("Success");
}

// Each failure in DownloadAsset passes through here, because the loop then returns before its own
// line that lets the screen sleep again.
void InitLoad::StopArchives(Panel& popUp) {
    Screen::NeverSleep(false);
    popUp.Show();
}

void InitLoad::OnDestroy() {
    request.Abort();
}

} // namespace game
