/*
 * Builds values out of the ints and strings that PlayerPrefsExtend can hold. Truths become an int
 * and 64-bit numbers two ints under derived keys. Vectors and lists go through SetBlock into a
 * Base64 string with a type byte in front, which GetBlock checks before it reads the numbers back.
 */
#include "core/player_prefs_x.hpp"

#include "core/player_prefs_extend.hpp"
#include "runtime/scene/kind.hpp"
#include "runtime/text/codec.hpp"
#include "runtime/text/log.hpp"

#include <boost/describe/enum.hpp>

#include <bit>
#include <span>

namespace game::PlayerPrefsX {
using namespace rt;

namespace {

// First byte of a stored block; 4 bytes a number follow, the lowest first.
enum class ArrayType { Float, Int32, Bool, String, Vector2, Vector3, Quaternion, Color };
// Gives EnumName the names for the message in GetBlock. The position of each is what gets stored,
// so reordering them would make old blocks unreadable.
BOOST_DESCRIBE_ENUM(ArrayType, Float, Int32, Bool, String, Vector2, Vector3, Quaternion, Color)

template<class T> void SetBlock(const std::string& key, ArrayType type, std::span<const T> values) {
    std::string block(1, static_cast<char>(type));
    for (const T value : values) {
        // bit_cast demands a T of 4 bytes. The number 258 is stored as the bytes 2, 1, 0, 0.
        const auto bits = std::bit_cast<std::uint32_t>(value);
        for (int shift = 0; shift < 32; shift += 8)
            block += static_cast<char>(bits >> shift & 255);
    }
    PlayerPrefsExtend::SetString(key, ToBase64(block));
}

template<class T> std::vector<T> GetBlock(const std::string& key, ArrayType type) {
    if (!PlayerPrefsExtend::HasKey(key))
        return {};
    const std::string block = FromBase64(PlayerPrefsExtend::GetString(key)).value_or("");
    // One type byte and 4 for each number always leave 1: two numbers take 9 bytes. Text that
    // cannot be decoded becomes an empty block and fails here too, so block[0] below exists.
    if (block.size() % 4 != 1) {
        Log::Error("Corrupt preference file for {}", key);
        return {};
    }
    if (block[0] != static_cast<char>(type)) {
        Log::Error("{} is not a {} array", key, EnumName(type));
        return {};
    }
    std::vector<T> values;
    for (std::size_t at = 1; at < block.size(); at += 4) {
        std::uint32_t bits = 0;
        // Starts at the highest byte, the reverse of SetBlock. Without the cast to unsigned char,
        // a byte above 127 could be extended with ones and spoil the higher bits.
        for (int i = 3; i >= 0; --i)
            bits = bits << 8 | static_cast<unsigned char>(block[at + i]);
        values.push_back(std::bit_cast<T>(bits));
    }
    return values;
}

} // namespace

void SetBool(const std::string& name, bool value) {
    PlayerPrefsExtend::SetInt(name, value);
}
bool GetBool(const std::string& name, bool defaultValue) {
    return PlayerPrefsExtend::GetInt(name, defaultValue) == 1;
}

void SetLong(const std::string& key, std::int64_t value) {
    PlayerPrefsExtend::SetInt(key + "_lowBits", static_cast<std::int32_t>(value));
    PlayerPrefsExtend::SetInt(key + "_highBits", static_cast<std::int32_t>(value >> 32));
}
std::int64_t GetLong(const std::string& key, std::int64_t defaultValue) {
    // Each half falls back to its own half of the default.
    const int low = PlayerPrefsExtend::GetInt(key + "_lowBits", static_cast<std::int32_t>(defaultValue));
    const int high =
        PlayerPrefsExtend::GetInt(key + "_highBits", static_cast<std::int32_t>(defaultValue >> 32));
    // The low half must lose its sign first: 4294967295 is stored as low -1 and high 0, and a
    // signed -1 would fill the high half with ones.
    return std::int64_t{high} << 32 | static_cast<std::uint32_t>(low);
}

void SetVector3(const std::string& key, const Vec3& vector) {
    const float values[] = {vector.x, vector.y, vector.z};
    SetBlock<float>(key, ArrayType::Float, values);
}
Vec3 GetVector3(const std::string& key) {
    // Stored as a Float block, not Vector3, so both sides must keep naming the same type. Fewer
    // than three numbers give zero.
    const auto values = GetBlock<float>(key, ArrayType::Float);
    return values.size() < 3 ? Vec3(0) : Vec3(values[0], values[1], values[2]);
}

void SetIntArray(const std::string& key, const std::vector<int>& array) {
    SetBlock<int>(key, ArrayType::Int32, array);
}
std::vector<int> GetIntArray(const std::string& key) {
    return GetBlock<int>(key, ArrayType::Int32);
}

} // namespace game::PlayerPrefsX
