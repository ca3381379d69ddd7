// A file of scenes that came from outside. Only a whole one that holds scenes and nothing else is taken; then
// LoadScene finds its scenes before those of the game's own content.
//
//   auto archive = Archive::Open(file);
//   while (!archive->Advance())
//       co_await NextFrame{};
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

struct zip;

namespace rt {

class Archive {
public:
    // While somebody holds it, all get the same one.
    static std::shared_ptr<Archive> Open(const std::string& file);
    ~Archive(); // lets go of the file; scenes loaded from it stay

    bool Advance(); // reads on for 3 ms; true once all is read
    float Progress() const { return progress_; }
    bool Ready() const { return ready_; } // all is read and sound; else the log says why
    // Names for LoadScene, in the order of the file.
    const std::vector<std::string>& Scenes() const { return scenes_; }

private:
    explicit Archive(std::string file) : file_(std::move(file)) {}
    void ReadEntry();
    void End();

    std::string file_;
    std::unique_ptr<zip, void (*)(zip*)> zip_{nullptr, nullptr};
    std::uint64_t count_ = 0;
    std::vector<std::string> scenes_;
    float progress_ = 0;
    bool done_ = false, ready_ = false;
};

// Packs (path in the archive, bytes). The same entries always give the same file. Throws when it can't be
// written.
void WriteArchive(const std::string& file, const std::vector<std::pair<std::string, std::string>>& entries);

} // namespace rt
