#include "runtime/services/saved_games.hpp"

#include "runtime/services/answers.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/json_tree.hpp"
#include "runtime/text/log.hpp"

#include <fmt/format.h>

#include <cctype>
#include <filesystem>
#include <optional>

namespace rt {

namespace {

using Status = SavedGames::Status;

// A file name for any text, "" and "../x" included; two texts don't share one.
std::string SafeName(std::string_view text) {
    // The "_" gives "" a name too and keeps plain names apart from hashed ones, which start with
    // "~". "../x" becomes "_%2E%2E%2Fx".
    std::string name = "_";
    std::uint64_t hash = 0xcbf29ce484222325; // FNV-1a: the same in every build
    for (const char c : text) {
        const auto byte = static_cast<unsigned char>(c);
        // "%" is itself escaped, as "%25", so no text can imitate another's escapes. Bytes from
        // 128 up stay as they are, which keeps UTF-8 names readable.
        name += byte >= 128 || std::isalnum(byte) ? std::string(1, c) : fmt::format("%{:02X}", byte);
        hash = (hash ^ byte) * 0x100000001b3;
    }
    // Stopping at 200 leaves room for the endings ".save" and ".damaged".
    return name.size() <= 200 ? name : fmt::format("~{:016x}", hash); // file systems end at 255 bytes
}

// One file a slot: a line of JSON with the slot's name, time and description, then the data as it came.
struct Saved {
    SavedGames::Slot slot;
    std::string data;
};

constexpr std::uintmax_t kLargest = 16 << 20; // bytes; a long game takes under one million

std::optional<Saved> Load(const std::string& file) {
    std::error_code none;
    // For a missing file the size query sets the error code, so it passes on to Files::Read and
    // comes back empty without being logged as damaged.
    if (const auto size = std::filesystem::file_size(file, none); !none && size > kLargest) {
        Log::Error("{}: too large for a saved game", file); // reading it would stop the picture
        return {};
    }
    const auto bytes = Files::Read(file);
    if (!bytes)
        return {};
    // JSON escapes line breaks inside strings, so one in a name or description doesn't end the
    // head early. The data may hold line breaks, as only the first one counts.
    const auto end = bytes->find('\n');
    const Json head = TryParseJson(bytes->substr(0, end));
    try {
        // A head without a line break after it, a missing field or one of the wrong type all end
        // at the damaged report below.
        if (end != bytes->npos)
            return Saved{{head.at("name"), head.at("modified"), head.at("description")},
                         bytes->substr(end + 1)};
    } catch (const Json::exception&) {
    }
    Log::Error("{}: a damaged saved game", file);
    return {};
}

bool Save(const std::string& file, const Saved& saved) {
    const Json head{{"name", saved.slot.name},
                    {"modified", saved.slot.modified},
                    {"description", saved.slot.description}};
    return Files::Write(file, WriteJson(head) + "\n" + saved.data);
}

class LocalService : public SavedGames {
public:
    void SignIn(std::function<void(bool)> done) override {
        // Failure is decided at the time of the call, but signedIn_ changes only with the answer;
        // until then other calls go by the old state.
        const bool ok = !LocalSavedGames().signInFails;
        Answer([signedIn = signedIn_, done = std::move(done), ok] {
            *signedIn = ok;
            if (done)
                done(ok);
        });
    }
    bool SignedIn() const override { return *signedIn_; }

    void List(std::function<void(Status, std::vector<Slot>)> done) override {
        std::vector<Slot> slots;
        const Status status = Refusal();
        // Each file is read whole just for its head. Files that don't load are left out, and the
        // status stays Ok.
        if (status == Status::Ok)
            for (const std::string& name : Files::List(Folder()))
                if (name.ends_with(kEnding))
                    if (auto saved = Load(Folder() + name))
                        slots.push_back(std::move(saved->slot));
        Answer([=] { done(status, slots); });
    }

    void Open(std::string name, std::function<void(Status, Slot)> done) override {
        Status status = Refusal();
        Slot slot{name, TrustedClock::Seconds(), ""};
        if (status == Status::Ok) {
            const std::string file = FileOf(name);
            // When nothing loads, a file that exists is first moved aside as ".damaged", which
            // List passes over, and then an empty game is saved. If the move fails, Save is
            // skipped and the damaged file isn't overwritten. For a missing file only Save runs.
            if (auto saved = Load(file))
                slot = saved->slot;
            else if ((std::filesystem::exists(file) && !Files::Move(file, file + ".damaged")) ||
                     !Save(file, {slot, ""}))
                status = Status::InternalError;
        }
        Answer([=] { done(status, slot); });
    }

    void Read(Slot slot, std::function<void(Status, std::string)> done) override {
        Status status = Refusal();
        std::string data;
        if (status == Status::Ok) {
            // Unlike Open this makes nothing, so a missing slot is an InternalError.
            if (auto saved = Load(FileOf(slot.name)))
                data = std::move(saved->data);
            else
                status = Status::InternalError;
        }
        Answer([=] { done(status, data); });
    }

    void Commit(Slot slot, std::string data, std::function<void(Status, Slot)> done) override {
        Status status = Refusal();
        // The caller's time is replaced, and the answer carries the slot with the new one.
        slot.modified = TrustedClock::Seconds();
        if (status == Status::Ok && !Save(FileOf(slot.name), {slot, std::move(data)}))
            status = Status::InternalError;
        Answer([=] { done(status, slot); });
    }

    void Remove(Slot slot, std::function<void(Status)> done) override {
        Status status = Refusal();
        if (status == Status::Ok && !Files::Remove(FileOf(slot.name)))
            status = Status::InternalError;
        Answer([=] { done(status); });
    }

private:
    static constexpr const char* kEnding = ".save";

    static void Answer(std::function<void()> answer) {
        DeliverNextFrame(std::move(answer), LocalSavedGames().delay);
    }
    // Worked out on every call, so a changed folder or account counts from the next call on. The
    // account goes through SafeName and can't lead out of the folder.
    static std::string Folder() {
        const LocalSavedGamesFaults& local = LocalSavedGames();
        const std::string folder =
            local.folder.empty() ? Files::DataDirectory() + "/saved_games" : local.folder;
        return folder + "/" + SafeName(local.account) + "/";
    }
    static std::string FileOf(std::string_view name) { return Folder() + SafeName(name) + kEnding; }
    // Not being signed in comes before a fault that was set.
    Status Refusal() const { return *signedIn_ ? LocalSavedGames().fail : Status::NotSignedIn; }

    // Shared: answers may outlive the service.
    std::shared_ptr<bool> signedIn_ = std::make_shared<bool>(!LocalSavedGames().signInFails);
};

std::unique_ptr<SavedGames>& Current() {
    static std::unique_ptr<SavedGames> service;
    return service;
}

} // namespace

SavedGames& SavedGames::Service() {
    if (!Current())
        Current() = std::make_unique<LocalService>();
    return *Current();
}

void SavedGames::Replace(std::unique_ptr<SavedGames> service) {
    Current() = std::move(service);
}

LocalSavedGamesFaults& LocalSavedGames() {
    static LocalSavedGamesFaults faults;
    return faults;
}

} // namespace rt
