/*
 * Turns '#' and 6 or 8 hex digits, of either case, into four parts from 0 to 1; other texts give
 * none.
 */
#include "runtime/text/colour.hpp"

#include <charconv>

namespace rt {

std::optional<Colour> ParseColour(std::string_view text) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9))
        return {};
    std::uint32_t bits = 0;
    auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
    if (error != std::errc{} || end != text.data() + text.size())
        return {};
    // Without alpha digits it is opaque: 0xE0A67E becomes 0xE0A67EFF.
    if (text.size() == 7)
        bits = bits << 8 | 0xff;
    auto part = [bits](int shift) { return static_cast<float>(bits >> shift & 0xff) / 255; };
    return Colour{part(24), part(16), part(8), part(0)};
}

} // namespace rt
