// Lists of whole numbers as the store keeps them: "0=12;1=40" and "7;9".
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace game {

using NumberPairs = std::vector<std::pair<int, int>>;

std::string TextOf(const NumberPairs& pairs);
NumberPairs PairsFrom(std::string_view text); // what is no pair of numbers is left out
std::string TextOf(const std::vector<int>& numbers);
std::vector<int> NumbersFrom(std::string_view text);

// The parts of a text, without empty ones.
std::vector<std::string_view> PartsOf(std::string_view text, char separator);

} // namespace game
