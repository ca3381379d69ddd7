/*
 * Reads and writes numbers without regard to the locale, and builds clock texts. Reading goes
 * through Parse, which trims blanks and demands that the number fill the rest. FormatNumber has
 * Pattern take the pattern apart, rounds the value as one whole number scaled up by the decimals,
 * then cuts its digits into whole part and decimals and adds groups, sign and the texts around.
 */
#include "runtime/text/format.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace rt {

namespace {

template<class T> std::optional<T> Parse(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n\f\v";
    const auto first = text.find_first_not_of(blanks);
    if (first == text.npos)
        return {};
    text = text.substr(first, text.find_last_not_of(blanks) - first + 1);
    // from_chars knows no plus sign, so it is taken off; "+-5" keeps it and is refused.
    if (text.size() > 1 && text[0] == '+' && text[1] != '-')
        text.remove_prefix(1);
    T value{};
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, value);
    if (error != std::errc() || stop != end)
        return {};
    return value;
}

// A number pattern taken apart: "#,0.0#" has 1 whole digit, groups, 1 to 2 decimals.
struct Pattern {
    std::string_view before, after; // texts around the digits
    std::size_t whole = 0, least = 0, most = 0;
    bool groups = false;

    explicit Pattern(std::string_view text) {
        const auto first = text.find_first_of("0#");
        if (first == text.npos) {
            before = text;
            return;
        }
        before = text.substr(0, first);
        auto end = text.find_first_not_of("0#,.", first);
        after = end == text.npos ? "" : text.substr(end);
        const std::string_view digits = text.substr(first, end == text.npos ? end : end - first);
        const auto point = digits.find('.');
        const std::string_view wholes = digits.substr(0, point);
        groups = wholes.find(',') != wholes.npos;
        // Places from the first 0 on must be filled, commas not counted: "#,##0" gives 1, "0,000"
        // gives 4.
        if (const auto zero = wholes.find('0'); zero != wholes.npos)
            whole = wholes.size() - zero - std::count(wholes.begin() + zero, wholes.end(), ',');
        if (point == digits.npos)
            return;
        const std::string_view decimals = digits.substr(point + 1);
        most = std::min<std::size_t>(decimals.size(), 15);
        least = std::min(decimals.rfind('0') + 1, most); // npos + 1 is 0
    }
};

} // namespace

std::string FormatFloat(float value) {
    return fmt::format("{}", value == 0 ? 0.0f : value); // no "-0"
}

std::string FormatNumber(double value, std::string_view patternText) {
    if (!std::isfinite(value))
        return fmt::format("{}", value);
    const Pattern pattern(patternText);
    if (pattern.after.find('%') != std::string_view::npos)
        value *= 100;
    // Halves go away from zero as the reader sees them: 1.005 with two decimals is 1.01, though stored a
    // little lower.
    const std::string seen = fmt::format("{:.15g}", std::abs(value) * std::pow(10.0, pattern.most));
    double scaled = 0;
    std::from_chars(seen.data(), seen.data() + seen.size(), scaled);
    std::string digits = fmt::format("{:.0f}", std::round(scaled));
    // -0.001 with two decimals rounds to 0 and loses its sign.
    const bool negative = value < 0 && digits != "0";

    // 0.05 with two decimals is only "5" here and needs a zero for the cut below.
    if (digits.size() < pattern.most)
        digits.insert(0, pattern.most - digits.size(), '0');
    std::string decimals = digits.substr(digits.size() - pattern.most);
    while (decimals.size() > pattern.least && decimals.back() == '0')
        decimals.pop_back();

    std::string whole = digits.substr(0, digits.size() - pattern.most);
    // Leading zeros go, a lone 0 too, so that the pattern alone decides: 0 gives "0" with "0" and
    // nothing with "#".
    whole.erase(0, std::min(whole.find_first_not_of('0'), whole.size()));
    if (whole.size() < pattern.whole)
        whole.insert(0, pattern.whole - whole.size(), '0');
    if (pattern.groups)
        for (std::size_t at = whole.size(); at > 3;)
            whole.insert(at -= 3, 1, ',');

    return fmt::format("{}{}{}{}{}{}", negative ? "-" : "", pattern.before, whole,
                       decimals.empty() ? "" : ".", decimals, pattern.after);
}

// from_chars also takes "inf" and "nan"; they are refused here.
std::optional<float> ParseFloat(std::string_view text) {
    const auto value = Parse<float>(text);
    return value && std::isfinite(*value) ? value : std::nullopt;
}
std::optional<int> ParseInt(std::string_view text) {
    return Parse<int>(text);
}
std::optional<std::int64_t> ParseLong(std::string_view text) {
    return Parse<std::int64_t>(text);
}

std::string MinuteClock(int seconds) {
    seconds = std::max(0, seconds);
    return fmt::format("{:02}:{:02}", seconds / 60, seconds % 60);
}
std::string HourClock(int seconds) {
    seconds = std::max(0, seconds);
    return fmt::format("{:02}:{}", seconds / 3600, MinuteClock(seconds % 3600));
}

std::string Replace(std::string text, std::string_view what, std::string_view with) {
    if (what.empty())
        return text;
    // Goes on behind the inserted text, so a replacement that contains what is sought isn't
    // replaced again.
    for (std::size_t at = 0; (at = text.find(what, at)) != text.npos; at += with.size())
        text.replace(at, what.size(), with);
    return text;
}

} // namespace rt
