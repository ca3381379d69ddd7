// Compression and Base64 of stored texts.
#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace rt {

std::string Compress(std::string_view bytes); // one zlib stream at the best level
// None for a damaged stream or one that grows over the limit.
std::optional<std::string> Decompress(std::string_view stream, std::size_t limit = std::size_t(64) << 20);
std::string DecompressStart(std::string_view stream); // as far as a damaged stream can be read
std::string ToBase64(std::string_view bytes);         // no line breaks
std::optional<std::string> FromBase64(std::string_view text);

} // namespace rt
