// The persistent key-value store: one value a key, kept in memory, written to disk only by Flush.
#pragma once

#include "runtime/scene/signal.hpp"

#include <boost/describe/enum.hpp>

#include <memory>
#include <string>
#include <string_view>

namespace rt {

enum class ValueStoreState {
    Sound,
    Mended,    // it was damaged: what could be read of it goes on, the damaged file is set aside
    InUse,     // by another program, most likely a second copy of the game
    OutOfReach // it can't be read and written
};
BOOST_DESCRIBE_ENUM(ValueStoreState, Sound, Mended, InUse, OutOfReach)

namespace ValueStore {

// A key of another type reads as the default.
int GetInt(std::string_view key, int otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);
std::string GetString(std::string_view key, std::string_view otherwise = "");
void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
void SetString(std::string_view key, std::string_view value);
bool Has(std::string_view key);
enum class Held { Nothing, Int, Float, Text };
Held TypeOf(std::string_view key);
void Delete(std::string_view key);
void DeleteAll();
void ForEachKey(const std::function<void(const std::string&, Held)>& call);

// Writes all changes in one transaction; a kill at any moment leaves the last flushed state. False, with a
// line in the log, when the disk refuses; the changes stay for the next flush.
bool Flush();

// All changes made while it lives are taken back at its end, unless kept. Nothing may be flushed before the
// last change: what is on the disk stays there.
class Attempt {
public:
    Attempt();
    ~Attempt();
    Attempt(const Attempt&) = delete;
    Attempt& operator=(const Attempt&) = delete;
    void Keep();

private:
    struct Before;
    std::unique_ptr<Before> before_;
};

// Called when the disk begins to refuse (true), and when it takes everything again (false).
inline Signal<bool> refused;
bool Refused();

// Opens store.db in the data directory. Without Open the store lives in memory alone.
ValueStoreState Open(const std::string& directory);
ValueStoreState State();
bool Usable();      // else it is empty though there may be a game, and nothing can be saved
void Close();       // drops what was not flushed
int TimesChanged(); // grows with every Open and Close: what was noted about the keys is then out of date

} // namespace ValueStore
} // namespace rt
