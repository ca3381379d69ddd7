/*
 * Passes reads and writes on to ValueStore and notes each key in one of three lists by type. The
 * lists live in memory, are loaded again when the store has changed beneath them, and go into the
 * store just before it is flushed. Setters only change memory; Save writes, unless a OneCommit
 * holds it back. Rewrite replaces the whole content or restores the lists it found.
 */
#include "core/player_prefs_extend.hpp"

#include "core/saving.hpp"
#include "core/xml_helper.hpp"
#include "runtime/storage/value_store.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <unordered_set>

namespace game::PlayerPrefsExtend {
using namespace rt;

namespace {

// One list of keys: the vector keeps the order of first sight, the set answers whether a key is
// known. Add and Remove change both together, and `changed` spares Write the work when nothing is
// new.
struct KeyList {
    explicit KeyList(const char* name) : storedAs(name) {}
    const char* storedAs;
    std::vector<std::string> keys;
    std::unordered_set<std::string> known; // the same keys, for fast answers
    bool changed = false;

    void Add(const std::string& key) {
        if (known.insert(key).second) {
            keys.push_back(key);
            changed = true;
        }
    }
    void Remove(const std::string& key) {
        if (known.erase(key)) {
            std::erase(keys, key);
            changed = true;
        }
    }
    bool Load() { // false when it is damaged
        if (!ValueStore::Has(storedAs))
            return true;
        try {
            const auto stored =
                XMLHelper::Deserialize<std::vector<std::string>>(ValueStore::GetString(storedAs));
            // Keys that have gone from the store are dropped here. value() throws when the text
            // could not be read, which ends in the catch below.
            for (const std::string& key : stored.value())
                if (ValueStore::Has(key))
                    Add(key);
            return true;
        } catch (const std::exception& error) {
            Log::Error("{}: {}", storedAs, error.what());
            return false;
        }
    }
    void Write() {
        if (std::exchange(changed, false))
            ValueStore::SetString(storedAs, XMLHelper::Serialize(keys));
    }
};

struct Lists {
    int loadedFrom = -1; // which opening of the store
    KeyList floats{"_listOfKeyFloat"}, ints{"_listOfKeyInt"}, strings{"_listOfKeyString"};
};
Lists lists;

// Rebuilds the lists from the store's own keys and types. Add ignores known keys, so it may run
// over lists that are partly loaded.
void NoteAll() {
    ValueStore::ForEachKey([](const std::string& key, ValueStore::Held type) {
        if (!IsKeyOfLists(key) && key != kVersionApp)
            (type == ValueStore::Held::Int     ? lists.ints
             : type == ValueStore::Held::Float ? lists.floats
                                               : lists.strings)
                .Add(key);
    });
}

Lists& Loaded() {
    // The -1 at the start makes the first call load. Every access to the lists outside Clear and
    // NoteAll should come through here, or it may see those of an earlier store.
    if (lists.loadedFrom != ValueStore::TimesChanged()) {
        lists = {ValueStore::TimesChanged()};
        bool whole = ValueStore::State() != ValueStoreState::Mended; // the lists may be what was lost
        // Load stands before `whole` so that the remaining lists are still loaded after one has
        // failed.
        for (KeyList* list : {&lists.floats, &lists.ints, &lists.strings})
            whole = list->Load() && whole;
        if (!whole)
            NoteAll();
    }
    return lists;
}

void NoteRead(KeyList& list, const std::string& key) {
    if (ValueStore::Has(key))
        list.Add(key);
}

// Fresh lists have `changed` unset, which fits, since their stored forms went with everything
// else.
void Clear() {
    ValueStore::DeleteAll();
    for (KeyList* list : {&lists.floats, &lists.ints, &lists.strings})
        *list = KeyList(list->storedAs);
}

} // namespace

float GetFloat(const std::string& key, float defaultValue) {
    NoteRead(Loaded().floats, key);
    return ValueStore::GetFloat(key, defaultValue);
}
int GetInt(const std::string& key, int defaultValue) {
    NoteRead(Loaded().ints, key);
    return ValueStore::GetInt(key, defaultValue);
}
float GetFloatWithin(const std::string& key, float defaultValue, float least, float most) {
    const float value = GetFloat(key, defaultValue);
    // NaN needs its own test because clamp would let it through; 150 with bounds 0 and 100 becomes
    // 100.
    return std::isnan(value) ? defaultValue : std::clamp(value, least, most);
}
int GetIntWithin(const std::string& key, int defaultValue, int least, int most) {
    return std::clamp(GetInt(key, defaultValue), least, most);
}
std::string GetString(const std::string& key, std::string_view defaultValue) {
    NoteRead(Loaded().strings, key);
    return ValueStore::GetString(key, defaultValue);
}

void SetFloat(const std::string& key, float value) {
    Loaded().floats.Add(key);
    ValueStore::SetFloat(key, value);
}
void SetInt(const std::string& key, int value) {
    Loaded().ints.Add(key);
    ValueStore::SetInt(key, value);
}
void SetString(const std::string& key, std::string_view value) {
    Loaded().strings.Add(key);
    ValueStore::SetString(key, value);
}

bool HasKey(const std::string& key) {
    return ValueStore::Has(key);
}

void DeleteKey(const std::string& key) {
    // Brings the lists up to date first, so that the key is removed from the current ones.
    Loaded();
    for (KeyList* list : {&lists.floats, &lists.ints, &lists.strings})
        list->Remove(key);
    ValueStore::Delete(key);
}

void DeleteAll() {
    Clear();
    ValueStore::Flush();
}

namespace {
int heldBack = 0; // by that many
bool saveAsked = false;
} // namespace

OneCommit::OneCommit() {
    ++heldBack;
}
// With nested holds only the outermost one writes, and only if Save was called meanwhile. The
// result of that write is not passed on.
OneCommit::~OneCommit() {
    if (--heldBack == 0 && std::exchange(saveAsked, false))
        Save();
}

static bool Write() {
    Loaded();
    for (KeyList* list : {&lists.floats, &lists.ints, &lists.strings})
        list->Write();
    return ValueStore::Flush();
}

bool Save() {
    Saving();
    // While held back, the request is just remembered and the answer is true, before anything has
    // reached the disk.
    saveAsked = heldBack > 0;
    return saveAsked || Write();
}

void Rewrite(const std::function<void()>& write) {
    // A copy, since Clear empties the lists themselves.
    const Lists before = Loaded();
    ValueStore::Attempt attempt;
    try {
        Clear();
        write();
        // Calls Write and not Save, so a OneCommit cannot delay it and a failure is known before
        // the attempt is kept.
        if (!Write())
            throw std::runtime_error("the disk refuses");
    } catch (...) {
        // The lists return to the copy, and the error goes on to the caller with the attempt not
        // kept.
        lists = before;
        throw;
    }
    attempt.Keep();
}

const std::vector<std::string>& ListOfKeyFloat() {
    return Loaded().floats.keys;
}
const std::vector<std::string>& ListOfKeyInt() {
    return Loaded().ints.keys;
}
const std::vector<std::string>& ListOfKeyString() {
    return Loaded().strings.keys;
}

bool IsKeyOfLists(std::string_view key) {
    return key.starts_with("_listOfKey");
}

} // namespace game::PlayerPrefsExtend
