// A value in the store, declared once, beside its owner. PlayerPrefsExtend is for keys that are made while
// the game runs.
//
//   inline constexpr StoredValue<int> kNotes{"NotesCounter"};
//   kNotes.Set(kNotes.Get() + 1);
#pragma once

#include <string>
#include <type_traits>

namespace game {

template<class T> struct StoredValue { // of a bool, int, float or std::string
    const char* key;
    using Value = std::conditional_t<std::is_same_v<T, std::string>, const char*, T>;
    Value otherwise{};     // while nothing is stored
    Value least{}, most{}; // of a number that the game counts with: a damaged one must not carry it away

    T Get() const;
    void Set(const T& value) const;
    bool Exists() const;
    void Forget() const;
};

} // namespace game
