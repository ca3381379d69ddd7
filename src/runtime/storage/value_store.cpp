/*
 * Holds the values in memory and writes to the file only what has changed. Open reads the rows
 * into one static state, the getters look there, and the setters and deletions note the keys they
 * touch. Flush hands these to DatabaseFile and forgets them only when the write succeeds, so after
 * a failure the next one tries again. Close drops everything, changes not yet flushed included.
 */
#include "runtime/storage/value_store.hpp"

#include "runtime/storage/database_file.hpp"

#include <set>
#include <unordered_map>

namespace rt::ValueStore {

namespace {

struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
};

// Apart from Opened, so that an Attempt copies and restores just this, without the file or its
// state. A changed key that has no value is one to delete.
struct Contents {
    std::unordered_map<std::string, StoredValue, Hash, std::equal_to<>> values;
    // What differs from the file. Sorted: neighbours in the file are then written together.
    std::set<std::string, std::less<>> changed;
    bool cleared = false; // everything in the file is to go first
};
struct Opened : Contents {
    DatabaseFile file;
    int timesChanged = 0;
    ValueStoreState state = ValueStoreState::Sound;
    bool refused = false;
};
Opened& Get() {
    static Opened state;
    return state;
}

template<class T> const T* Find(std::string_view key) {
    const auto found = Get().values.find(key);
    // A value of another type gives null like a missing one, so GetInt on a float returns its
    // otherwise.
    return found == Get().values.end() ? nullptr : std::get_if<T>(&found->second);
}

template<class T> void Set(std::string_view key, T value) {
    Opened& state = Get();
    // An equal value of the same type returns early and costs no write; the int 1 over the float 1
    // is a change, for the type differs.
    auto found = state.values.find(key);
    if (found == state.values.end())
        found = state.values.emplace(std::string(key), std::move(value)).first;
    else if (const T* old = std::get_if<T>(&found->second); old && *old == value)
        return;
    else
        found->second = std::move(value);
    if (!state.changed.contains(key))
        state.changed.emplace(key);
}

} // namespace

int GetInt(std::string_view key, int otherwise) {
    const int* value = Find<int>(key);
    return value ? *value : otherwise;
}
float GetFloat(std::string_view key, float otherwise) {
    const float* value = Find<float>(key);
    return value ? *value : otherwise;
}
std::string GetString(std::string_view key, std::string_view otherwise) {
    const std::string* value = Find<std::string>(key);
    return value ? *value : std::string(otherwise);
}

void SetInt(std::string_view key, int value) {
    Set(key, value);
}
void SetFloat(std::string_view key, float value) {
    Set(key, value);
}
void SetString(std::string_view key, std::string_view value) {
    Set(key, std::string(value));
}

bool Has(std::string_view key) {
    return Get().values.contains(key);
}

Held TypeOf(std::string_view key) {
    const auto found = Get().values.find(key);
    // The variant's index plus one: an int, at index 0, gives 1. Held must keep the order of
    // StoredValue after Nothing.
    return found == Get().values.end() ? Held::Nothing : static_cast<Held>(found->second.index() + 1);
}

void Delete(std::string_view key) {
    Opened& state = Get();
    const auto found = state.values.find(key);
    if (found == state.values.end())
        return;
    // Noted before the erasing, because key may point into the very string that erase frees.
    state.changed.emplace(key);
    state.values.erase(found);
}

void DeleteAll() {
    Opened& state = Get();
    state.values.clear();
    state.changed.clear();
    state.cleared = true;
}

void ForEachKey(const std::function<void(const std::string&, Held)>& call) {
    // call may set a key that is there, but must not add or delete keys, which could invalidate
    // the loop's iterator.
    for (const auto& [key, value] : Get().values)
        call(key, static_cast<Held>(value.index() + 1));
}

bool Flush() {
    Opened& state = Get();
    if (state.changed.empty() && !state.cleared)
        return true;
    // Holds views and pointers into changed and values, so neither may be altered until Write
    // returns.
    std::vector<DatabaseFile::Change> changes;
    changes.reserve(state.changed.size());
    for (const std::string& key : state.changed) {
        const auto found = state.values.find(key);
        changes.push_back({key, found == state.values.end() ? nullptr : &found->second});
    }
    const bool written = state.file.Write(changes, state.cleared);
    if (written) {
        state.changed.clear();
        state.cleared = false;
    }
    // Tells only when the outcome flips: a first failure calls refused(true), a second one
    // nothing, the next success refused(false).
    if (std::exchange(state.refused, !written) == written)
        refused(!written);
    return written;
}

bool Refused() {
    return Get().refused;
}

struct Attempt::Before : Contents {};

Attempt::Attempt() : before_(std::make_unique<Before>(Before{Get()})) {}
void Attempt::Keep() {
    before_.reset();
}
Attempt::~Attempt() {
    if (before_)
        static_cast<Contents&>(Get()) = std::move(*before_);
}

ValueStoreState Open(const std::string& directory) {
    Close();
    Opened& state = Get();
    return state.state = state.file.Open(directory + "/store.db", [&](std::string key, StoredValue value) {
        // Not by Set, which would mark each row as changed. Of a key that comes twice the last row
        // counts.
        state.values.insert_or_assign(std::move(key), std::move(value));
    });
}

ValueStoreState State() {
    return Get().state;
}
bool Usable() {
    return State() == ValueStoreState::Sound || State() == ValueStoreState::Mended;
}

void Close() {
    Opened& state = Get();
    ++state.timesChanged;
    state.file.Close();
    state.values.clear();
    state.changed.clear();
    state.cleared = false;
    state.state = ValueStoreState::Sound;
    state.refused = false;
}

int TimesChanged() {
    return Get().timesChanged;
}

} // namespace rt::ValueStore
