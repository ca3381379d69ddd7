/*
 * Picks and makes the data directory, and reads, replaces, moves, removes and lists whole files.
 * The directory is one static string: DataDirectory asks SDL for it while it is empty, unless
 * SetDataDirectory has filled it before. Write puts the bytes into a part file, syncs that,
 * renames it over the target and then syncs the folder. Move falls back on Read, Write and Remove
 * where a plain renaming can't do it.
 */
#include "runtime/storage/files.hpp"

#include "runtime/text/log.hpp"

#include <SDL.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace rt::Files {

namespace {

std::string& Directory() {
    static std::string directory;
    return directory;
}

// Where the data directory would be, could it be made. Nothing is stored elsewhere instead: the player would
// miss his game there.
std::string OutOfReach() {
    Log::Error("No data directory: {}", SDL_GetError());
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    // With XDG_DATA_HOME unset and HOME=/home/me this gives /home/me/.local/share/bunker.
    return (data ? std::string(data) : std::string(home ? home : "") + "/.local/share") + "/bunker";
}

// Without this a power cut may forget the renaming.
void SyncDirectory(const fs::path& directory) {
    // A bare file name has an empty parent, which stands for the current directory.
    const int fd = open(directory.empty() ? "." : directory.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (fd < 0)
        return;
    fsync(fd);
    close(fd);
}

bool WriteAll(int fd, std::string_view bytes) {
    while (!bytes.empty()) {
        // write may take fewer bytes than it was given; the rest goes round again.
        const ssize_t n = write(fd, bytes.data(), bytes.size());
        if (n < 0 && errno == EINTR)
            continue;
        if (n <= 0)
            return false;
        bytes.remove_prefix(static_cast<std::size_t>(n));
    }
    // The bytes must be on the disk before the caller renames the file, or a power cut could leave
    // the new name with half its content.
    return fsync(fd) == 0;
}

} // namespace

const std::string& DataDirectory() {
    if (Directory().empty()) {
        if (const char* data = std::getenv("XDG_DATA_HOME"); data && !*data)
            unsetenv("XDG_DATA_HOME"); // means the same, but SDL would take it for the disk's root
        char* path = SDL_GetPrefPath(nullptr, "bunker");
        SetDataDirectory(path ? path : OutOfReach());
        SDL_free(path);
    }
    return Directory();
}

void SetDataDirectory(std::string directory) {
    // SDL's path ends in a slash: "/data/bunker/" becomes "/data/bunker", while a lone "/" stays.
    while (directory.size() > 1 && directory.back() == '/')
        directory.pop_back();
    std::error_code error;
    fs::create_directories(directory, error);
    if (error)
        Log::Error("{}: {}", directory, error.message());
    Directory() = std::move(directory);
}

std::optional<std::uint64_t> FreeBytes() {
    std::error_code error;
    const fs::space_info space = fs::space(DataDirectory(), error);
    if (error)
        return {};
    return space.available;
}

std::optional<std::string> Read(const std::string& file) {
    std::error_code error;
    if (!fs::is_regular_file(file, error))
        return {};
    std::ifstream in(file, std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(in), {});
    // A failed opening sets the fail bit and gives none; an empty file gives an empty string.
    if (!in.good() && !in.eof())
        return {};
    return bytes;
}

bool Write(const std::string& file, std::string_view bytes) {
    const fs::path parent = fs::path(file).parent_path();
    std::error_code ignored; // the opening below tells
    if (!parent.empty())
        fs::create_directories(parent, ignored);

    // Beside the target, since a rename works only within one file system.
    const std::string part = file + ".part";
    const int fd = open(part.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    bool done = fd >= 0 && WriteAll(fd, bytes);
    // Kept now, for close may change errno.
    int reason = errno;
    if (fd >= 0)
        close(fd);
    if (done && rename(part.c_str(), file.c_str()) != 0) {
        reason = errno;
        done = false;
    }
    if (!done) {
        Log::Error("{}: not written: {}", file, std::strerror(reason));
        if (fd >= 0)
            unlink(part.c_str());
        return false;
    }
    SyncDirectory(parent);
    return true;
}

bool Move(const std::string& from, const std::string& to) {
    std::error_code error;
    fs::rename(from, to, error);
    // Renaming doesn't reach another file system. The source is removed only once its copy is
    // written, so a failed copy leaves it in place.
    if (error == std::errc::cross_device_link) {
        const auto bytes = Read(from);
        return bytes && Write(to, *bytes) && Remove(from);
    }
    if (error)
        Log::Error("{} to {}: not moved: {}", from, to, error.message());
    return !error;
}

bool Remove(const std::string& file) {
    std::error_code error;
    return fs::remove(file, error);
}

std::vector<std::string> List(const std::string& directory) {
    std::vector<std::string> names;
    std::error_code error;
    // A folder that can't be opened gives an empty list; increment reports through error, where ++
    // would throw.
    for (fs::directory_iterator at(directory, error), end; !error && at != end; at.increment(error))
        if (std::error_code ignored; at->is_regular_file(ignored))
            names.push_back(at->path().filename().string());
    std::sort(names.begin(), names.end());
    return names;
}

} // namespace rt::Files
