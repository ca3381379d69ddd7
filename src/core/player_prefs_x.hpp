// Stored values that the store has no type for: truths, 64-bit numbers, vectors and lists of numbers.
#pragma once

#include "runtime/math/math.hpp"

#include <cstdint>
#include <string>
#include <vector>

namespace game::PlayerPrefsX {

void SetBool(const std::string& name, bool value);
bool GetBool(const std::string& name, bool defaultValue = false); // true only for a stored 1

void SetLong(const std::string& key, std::int64_t value);
std::int64_t GetLong(const std::string& key, std::int64_t defaultValue = 0);

void SetVector3(const std::string& key, const rt::Vec3& vector);
rt::Vec3 GetVector3(const std::string& key); // zero when missing or damaged

void SetIntArray(const std::string& key, const std::vector<int>& array);
std::vector<int> GetIntArray(const std::string& key); // empty when missing or damaged

} // namespace game::PlayerPrefsX
