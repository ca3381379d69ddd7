/*
 * Passes each read and write of a declared value to the store function for its type, chosen at
 * compile time. The bodies stand here and not in the header, so code that declares values needn't
 * include the store's own headers.
 */
#include "core/stored_value.hpp"

#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"

namespace game {

// A range applies only where the declaration gives a least below its most; left out, both are 0
// and the number is read unbounded. A string declared without a default has a null pointer there,
// which is replaced by an empty text.
template<class T> T StoredValue<T>::Get() const {
    if constexpr (std::is_same_v<T, bool>)
        return PlayerPrefsX::GetBool(key, otherwise);
    else if constexpr (std::is_same_v<T, int>)
        return least < most ? PlayerPrefsExtend::GetIntWithin(key, otherwise, least, most)
                            : PlayerPrefsExtend::GetInt(key, otherwise);
    else if constexpr (std::is_same_v<T, float>)
        return least < most ? PlayerPrefsExtend::GetFloatWithin(key, otherwise, least, most)
                            : PlayerPrefsExtend::GetFloat(key, otherwise);
    else
        return PlayerPrefsExtend::GetString(key, otherwise ? otherwise : "");
}

template<class T> void StoredValue<T>::Set(const T& value) const {
    if constexpr (std::is_same_v<T, bool>)
        PlayerPrefsX::SetBool(key, value);
    else if constexpr (std::is_same_v<T, int>)
        PlayerPrefsExtend::SetInt(key, value);
    else if constexpr (std::is_same_v<T, float>)
        PlayerPrefsExtend::SetFloat(key, value);
    else
        PlayerPrefsExtend::SetString(key, value);
}

template<class T> bool StoredValue<T>::Exists() const {
    return PlayerPrefsExtend::HasKey(key);
}

template<class T> void StoredValue<T>::Forget() const {
    PlayerPrefsExtend::DeleteKey(key);
}

// Another type would compile where it is used but fail to link without a line here. It also needs
// its own branch in Get and Set, or it falls into the one for strings.
template struct StoredValue<bool>;
template struct StoredValue<int>;
template struct StoredValue<float>;
template struct StoredValue<std::string>;

} // namespace game
