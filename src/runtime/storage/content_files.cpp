/*
 * Reads the game's content through PhysFS, which lays the mounted folders and archives over each
 * other as one tree. Mount and Unmount change that tree; Read, Exists and List first pass their
 * path through Clean, which also sets the library up on first use. Failures come back as empty
 * results or false, not as exceptions.
 */
#include "runtime/storage/files.hpp"
#include "runtime/text/log.hpp"

#include <physfs.h>

#include <algorithm>
#include <filesystem>
#include <memory>

namespace rt::Content {

namespace {

constexpr PHYSFS_sint64 kLargestEntry = 64 << 20;

// Tried only once: after a failure each later call gives false without a new attempt or log line.
bool Ready() {
    static const bool ready = [] {
        if (PHYSFS_init(nullptr))
            return true;
        Log::Error("Content: {}", PHYSFS_getErrorByCode(PHYSFS_getLastErrorCode()));
        return false;
    }();
    return ready;
}

const char* Reason() {
    return PHYSFS_getErrorByCode(PHYSFS_getLastErrorCode());
}

// None for a path that would leave the content. The library refuses ".." itself.
std::optional<std::string> Clean(std::string_view path) {
    std::string clean(path);
    // Comes before the test for a leading slash, so "\a.json" is refused just as "/a.json" is. A
    // zero byte is refused because the library takes C strings and would see a shorter path.
    std::replace(clean.begin(), clean.end(), '\\', '/');
    if (clean.find('\0') != clean.npos || clean.starts_with('/') || !Ready())
        return {};
    return clean;
}

void AddBelow(const std::string& folder, std::vector<std::string>& paths) {
    const std::unique_ptr<char*, void (*)(void*)> names(PHYSFS_enumerateFiles(folder.c_str()),
                                                        PHYSFS_freeList);
    // The list is null when the library fails; the folder then counts as empty.
    for (char** name = names.get(); name && *name; ++name) {
        // At the root no slash is put in front: "a.json", not "/a.json", which Clean would refuse.
        const std::string path = folder.empty() ? *name : folder + "/" + *name;
        PHYSFS_Stat stat;
        if (!PHYSFS_stat(path.c_str(), &stat))
            continue;
        if (stat.filetype == PHYSFS_FILETYPE_DIRECTORY)
            AddBelow(path, paths);
        else if (stat.filetype == PHYSFS_FILETYPE_REGULAR)
            paths.push_back(path);
    }
}

} // namespace

bool Mount(const std::string& folderOrArchive) {
    if (!Ready())
        return false;
    if (PHYSFS_getMountPoint(folderOrArchive.c_str()))
        PHYSFS_unmount(folderOrArchive.c_str()); // the file may be another one by now
    // The 0 puts it before what is mounted already: when two mounts hold the same path, the later
    // one's file is read.
    if (PHYSFS_mount(folderOrArchive.c_str(), nullptr, 0))
        return true;
    Log::Error("{}: no content there: {}", folderOrArchive, Reason());
    return false;
}

bool Unmount(const std::string& folderOrArchive) {
    return Ready() && PHYSFS_unmount(folderOrArchive.c_str());
}

std::optional<std::string> Read(std::string_view path) {
    const auto clean = Clean(path);
    if (!clean)
        return {};
    const std::unique_ptr<PHYSFS_File, int (*)(PHYSFS_File*)> file(PHYSFS_openRead(clean->c_str()),
                                                                   PHYSFS_close);
    if (!file) {
        // A file that isn't there is no error and gives an empty result silently; only one that
        // exists but can't be opened is logged.
        if (Exists(*clean))
            Log::Error("{}: {}", *clean, Reason());
        return {};
    }
    const PHYSFS_sint64 size = PHYSFS_fileLength(file.get());
    // The length is -1 when the library can't tell it; that must be caught before the cast to an
    // unsigned size.
    if (size < 0 || size > kLargestEntry) {
        Log::Error("{}: {} bytes are too many", *clean, size);
        return {};
    }
    std::string bytes(static_cast<std::size_t>(size), '\0');
    if (PHYSFS_readBytes(file.get(), bytes.data(), bytes.size()) != size) {
        Log::Error("{}: damaged: {}", *clean, Reason());
        return {};
    }
    return bytes;
}

bool Exists(std::string_view path) {
    const auto clean = Clean(path);
    PHYSFS_Stat stat;
    return clean && PHYSFS_stat(clean->c_str(), &stat) && stat.filetype == PHYSFS_FILETYPE_REGULAR;
}

std::vector<std::string> List(std::string_view folder) {
    auto clean = Clean(folder);
    std::vector<std::string> paths;
    if (!clean)
        return paths;
    // "levels//" becomes "levels", as AddBelow puts in its own slash.
    while (clean->ends_with('/'))
        clean->pop_back();
    AddBelow(*clean, paths);
    std::sort(paths.begin(), paths.end());
    return paths;
}

} // namespace rt::Content
