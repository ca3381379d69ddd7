// The app's own files, and the content that comes with the game or in archives.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace rt::Files {

// The app's data directory, made when missing; XDG_DATA_HOME moves it. No slash at
// its end. A test sets its own.
const std::string& DataDirectory();
void SetDataDirectory(std::string directory);
std::optional<std::uint64_t> FreeBytes(); // of its volume; none when it can't be told

std::optional<std::string> Read(const std::string& file);
bool Write(const std::string& file, std::string_view bytes); // whole or not at all
bool Move(const std::string& from, const std::string& to);
bool Remove(const std::string& file);
std::vector<std::string> List(const std::string& directory); // names of its files, sorted

} // namespace rt::Files

namespace rt::Content {

// Mounts the folder or archive that the game came with; called once by the program or test. Later archives
// cover earlier ones. Archives are data: no path leaves them, and no entry over the size cap is read.
bool Mount(const std::string& folderOrArchive);
bool Unmount(const std::string& folderOrArchive);
std::optional<std::string> Read(std::string_view path); // "scenes/Level01.json"; "\" and "/" are the same
bool Exists(std::string_view path);
std::vector<std::string> List(std::string_view folder); // paths of all files below it, sorted

} // namespace rt::Content
