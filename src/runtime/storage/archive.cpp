/*
 * Checks a zip of scenes bit by bit and mounts it as content once every entry has passed. Advance
 * opens the file on its first call, then reads entry after entry, and End mounts the whole; any
 * exception on the way is logged and ends the reading with ready_ still false. WriteArchive goes
 * the other way and packs entries into such a file.
 */
#include "runtime/storage/archive.hpp"

#include "runtime/storage/files.hpp"
#include "runtime/text/log.hpp"

#include <zip.h>

#include <chrono>
#include <map>
#include <stdexcept>

namespace rt {

namespace {

constexpr zip_uint64_t kLargestScene = 16 << 20, kMostEntries = 10000;
constexpr std::string_view kFolder = "scenes/", kEnding = ".json";

using Zip = std::unique_ptr<zip_t, void (*)(zip_t*)>;

Zip OpenZip(const std::string& file, int flags) {
    int code = 0;
    zip_t* zip = zip_open(file.c_str(), flags, &code);
    if (zip)
        return {zip, zip_discard};
    zip_error_t error;
    zip_error_init_with_code(&error, code);
    std::string reason = zip_error_strerror(&error);
    zip_error_fini(&error);
    throw std::runtime_error(reason);
}

// The name is what stands between folder and ending: "scenes/hall.json" has 16 characters, less 7
// and 5 leaves the 4 of "hall". An empty name, a subfolder or any other path throws, which refuses
// the whole archive.
std::string SceneName(std::string_view path) {
    const bool isScene = path.starts_with(kFolder) && path.ends_with(kEnding) &&
                         path.size() > kFolder.size() + kEnding.size() &&
                         path.find_first_of("/\\", kFolder.size()) == path.npos;
    if (!isScene)
        throw std::runtime_error(fmt::format("\"{}\" is no scene", path));
    return std::string(path.substr(kFolder.size(), path.size() - kFolder.size() - kEnding.size()));
}

// Unpacking to the end is what compares the checksum.
void CheckEntry(zip_t* zip, zip_uint64_t index, const zip_stat_t& entry) {
    if (entry.size > kLargestScene)
        throw std::runtime_error(fmt::format("{}: {} bytes are too many", entry.name, entry.size));
    const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen_index(zip, index, 0), zip_fclose);
    char bytes[32768];
    zip_uint64_t size = 0;
    // Stays -1 when the entry can't be opened, so that case ends as damaged too.
    zip_int64_t read = -1;
    while (file && (read = zip_fread(file.get(), bytes, sizeof bytes)) > 0)
        size += static_cast<zip_uint64_t>(read);
    if (read < 0 || size != entry.size)
        throw std::runtime_error(fmt::format("{} is damaged", entry.name));
}

} // namespace

std::shared_ptr<Archive> Archive::Open(const std::string& file) {
    // Weak pointers, so this map keeps no archive mounted; once the last holder lets go, the next
    // Open reads the file anew.
    static std::map<std::string, std::weak_ptr<Archive>> held;
    std::shared_ptr<Archive> archive = held[file].lock();
    if (!archive)
        held[file] = archive = std::shared_ptr<Archive>(new Archive(file));
    return archive;
}

Archive::~Archive() {
    if (ready_)
        Content::Unmount(file_);
}

bool Archive::Advance() {
    const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(3);
    try {
        if (!zip_ && !done_) {
            zip_ = OpenZip(file_, ZIP_RDONLY | ZIP_CHECKCONS);
            count_ = static_cast<zip_uint64_t>(zip_get_num_entries(zip_.get(), 0));
            if (count_ > kMostEntries)
                throw std::runtime_error(fmt::format("{} entries are too many", count_));
        }
        // The time is looked at only between entries, so a large one may overrun the 3 ms.
        while (!done_ && std::chrono::steady_clock::now() < end)
            scenes_.size() < count_ ? ReadEntry() : End();
    } catch (const std::exception& error) {
        Log::Error("{}: {}", file_, error.what());
        done_ = true;
    }
    return done_;
}

void Archive::ReadEntry() {
    zip_stat_t entry;
    if (zip_stat_index(zip_.get(), scenes_.size(), 0, &entry))
        throw std::runtime_error(zip_strerror(zip_.get()));
    const std::string name = SceneName(entry.name);
    CheckEntry(zip_.get(), scenes_.size(), entry);
    // The number of scenes is also the index of the next entry, so each entry must add exactly one
    // name. After 3 of 4 entries progress is 0.75.
    scenes_.push_back(name);
    progress_ = static_cast<float>(scenes_.size()) / static_cast<float>(count_);
}

void Archive::End() {
    done_ = true;
    progress_ = 1;
    zip_.reset();
    ready_ = Content::Mount(file_);
}

void WriteArchive(const std::string& file, const std::vector<std::pair<std::string, std::string>>& entries) {
    Zip zip = OpenZip(file, ZIP_CREATE | ZIP_TRUNCATE);
    const auto need = [&](bool done) {
        if (!done)
            throw std::runtime_error(fmt::format("{}: {}", file, zip_strerror(zip.get())));
    };
    for (const auto& [path, bytes] : entries) {
        // The 0 leaves the bytes with the caller; libzip reads them only in zip_close, so entries
        // must live until then.
        zip_source_t* source = zip_source_buffer(zip.get(), bytes.data(), bytes.size(), 0);
        const zip_int64_t index = zip_file_add(zip.get(), path.c_str(), source, ZIP_FL_ENC_UTF_8);
        need(index >= 0);
        // A fixed time in place of the current one, or the same entries would give different
        // files.
        need(zip_file_set_mtime(zip.get(), static_cast<zip_uint64_t>(index), 0, 0) == 0);
    }
    need(zip_close(zip.get()) == 0);
    // A successful zip_close has freed the handle already; after a failed one the Zip still
    // discards it.
    zip.release();
}

} // namespace rt
