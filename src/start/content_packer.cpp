/*
 * Gathers the archived scenes into one archive, laid out as Config's addresses expect it, and
 * writes the update file and a checksum beside it. All scenes are read before anything is written,
 * so a missing one leaves earlier output as it was. The checksum ends up in Config::AppVersion().
 */
#include "start/content_packer.hpp"

#include "core/game_scenes.hpp"
#include "runtime/storage/archive.hpp"
#include "runtime/storage/files.hpp"
#include "start/config.hpp"

#include <fmt/core.h>
#include <zlib.h>

#include <filesystem>

namespace game {
using namespace rt;

namespace {

// The oldest version that may still play.
constexpr const char* kUpdate = R"({"items": [{"key": "min_ver_android_vantrel", "value": "1.0.0"}]})";

// For everybody: who plays, or serves the files, need not be who has built them.
void Write(const std::string& file, const std::string& bytes) {
    using std::filesystem::perms;
    std::filesystem::create_directories(std::filesystem::path(file).parent_path());
    if (!Files::Write(file, bytes))
        throw std::runtime_error(file + " can't be written");
    // Adds the rights to read and leaves the others as they are.
    std::filesystem::permissions(file, perms::group_read | perms::others_read,
                                 std::filesystem::perm_options::add);
}

} // namespace

void PackContent(const std::string& folder) {
    std::vector<std::pair<std::string, std::string>> scenes;
    uLong sum = 0;
    for (const std::string& name : GameScenes::archivedScenes) {
        const std::string path = "scenes/" + name + ".json";
        auto scene = Content::Read(path);
        if (!scene)
            throw std::runtime_error(path + " is missing");
        // The sum runs on from scene to scene and takes in the paths, so a renamed or reordered
        // scene changes the version too.
        for (const std::string& part : {path, *scene})
            sum = crc32_z(sum, reinterpret_cast<const Bytef*>(part.data()), part.size());
        scenes.emplace_back(path, std::move(*scene));
    }
    const std::string server = folder + "/server/AssetBundles/",
                      archives = server + Config::BundleFolder + "/VANTREL/";
    // The archive does not go through Write(), so its folder has to be made here.
    std::filesystem::create_directories(archives);
    WriteArchive(archives + "scenes", scenes);
    Write(server + "update", kUpdate);
    // Padded to eight digits: a sum of 0x1a2b is written as "00001a2b".
    Write(folder + "/made/version.txt", fmt::format("{:08x}\n", sum));
}

} // namespace game
