// The game's way to the store. It remembers every key it has seen, by the type of its value, so that the
// whole store can be carried to another device.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace game::PlayerPrefsExtend {

inline constexpr const char* kVersionApp = "VersionApp"; // belongs to the device: no copy carries it

// Reading a missing key gives the default and remembers nothing.
float GetFloat(const std::string& key, float defaultValue = 0);
int GetInt(const std::string& key, int defaultValue = 0);
std::string GetString(const std::string& key, std::string_view defaultValue = "");

// For numbers that the game counts with: a damaged one must not carry it away.
float GetFloatWithin(const std::string& key, float defaultValue, float least, float most);
int GetIntWithin(const std::string& key, int defaultValue, int least, int most);

// Kept in memory until Save, see saving.hpp.
void SetFloat(const std::string& key, float value);
void SetInt(const std::string& key, int value);
void SetString(const std::string& key, std::string_view value);

bool HasKey(const std::string& key);
void DeleteKey(const std::string& key);
void DeleteAll(); // also on the disk

// In the order in which the keys were first seen. A key used with two types stands in two lists.
const std::vector<std::string>& ListOfKeyFloat();
const std::vector<std::string>& ListOfKeyInt();
const std::vector<std::string>& ListOfKeyString();

bool IsKeyOfLists(std::string_view key); // the lists are stored too; their keys are nobody else's

} // namespace game::PlayerPrefsExtend
