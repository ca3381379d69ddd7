// Numbers and dates as text, the same on every device whatever its language.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace rt {

// The shortest text that reads back as the same number: "5", "0.5", "100000".
std::string FormatFloat(float value);
// "0", "00", "0.00", "0.##", "#,0" and the like.
std::string FormatNumber(double value, std::string_view pattern);
// The whole text must be the number; blanks around it are allowed.
std::optional<float> ParseFloat(std::string_view text);
std::optional<int> ParseInt(std::string_view text);
std::optional<std::int64_t> ParseLong(std::string_view text);

std::string MinuteClock(int seconds); // "02:05"; "00:00" below 0
std::string HourClock(int seconds);   // "23:59:59"

std::string Replace(std::string text, std::string_view what, std::string_view with); // every one

} // namespace rt
