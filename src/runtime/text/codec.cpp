/*
 * Packs bytes into one zlib stream and back, and turns bytes into Base64 and back. Both directions
 * of zlib empty a 16 KiB block into the result after every call, so its size need not be known
 * beforehand. Decompress and DecompressStart share Inflate and differ in what a failure means: the
 * one drops the bytes, the other returns them.
 */
#include "runtime/text/codec.hpp"

#include <zlib.h>

#include <algorithm>
#include <array>
#include <stdexcept>

namespace rt {

namespace {

constexpr std::string_view kDigits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

} // namespace

// Level 9, but with shorter searches: a quarter of the time for a few more bytes in a hundred.
std::string Compress(std::string_view bytes) {
    z_stream z{};
    z.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    z.avail_in = static_cast<uInt>(bytes.size());
    // avail_in may be narrower than size_t; a size that didn't survive the cast would compress
    // only a part, so it is refused before zlib sets anything up.
    if (z.avail_in != bytes.size() || deflateInit(&z, Z_BEST_COMPRESSION) != Z_OK)
        throw std::runtime_error("too much to compress");
    deflateTune(&z, 8, 32, 128, 256);
    std::string stream;
    std::array<char, 16384> block;
    int result = Z_OK;
    // With Z_FINISH deflate answers Z_OK while the block is too small for the rest, and
    // Z_STREAM_END once all is out.
    while (result == Z_OK) {
        z.next_out = reinterpret_cast<Bytef*>(block.data());
        z.avail_out = block.size();
        result = deflate(&z, Z_FINISH);
        stream.append(block.data(), block.size() - z.avail_out);
    }
    deflateEnd(&z);
    return stream;
}

// True when the whole stream could be read.
static bool Inflate(std::string_view stream, std::size_t limit, std::string& bytes) {
    z_stream z{};
    z.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(stream.data()));
    z.avail_in = static_cast<uInt>(stream.size());
    if (z.avail_in != stream.size() || inflateInit(&z) != Z_OK)
        return false;
    std::array<char, 16384> block;
    int result = Z_OK;
    // The limit is checked between blocks, so bytes may pass it by up to one block before the loop
    // ends.
    while (result == Z_OK && bytes.size() <= limit) {
        z.next_out = reinterpret_cast<Bytef*>(block.data());
        z.avail_out = block.size();
        result = inflate(&z, Z_NO_FLUSH); // a cut stream ends with Z_BUF_ERROR
        bytes.append(block.data(), block.size() - z.avail_out);
    }
    inflateEnd(&z);
    // Input left over behind the end of the stream counts as damage too.
    return result == Z_STREAM_END && z.avail_in == 0 && bytes.size() <= limit;
}

std::optional<std::string> Decompress(std::string_view stream, std::size_t limit) {
    std::string bytes;
    if (!Inflate(stream, limit, bytes))
        return {};
    return bytes;
}

std::string DecompressStart(std::string_view stream) {
    std::string bytes;
    Inflate(stream, std::size_t(64) << 20, bytes);
    return bytes;
}

std::string ToBase64(std::string_view bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        const std::size_t n = std::min<std::size_t>(3, bytes.size() - i);
        unsigned group = 0;
        for (std::size_t k = 0; k < 3; ++k)
            group = group << 8 | (k < n ? static_cast<unsigned char>(bytes[i + k]) : 0u);
        // n bytes fill n + 1 digits, the rest is padding: the one byte 77 gives digits 19 and 16,
        // so "TQ==".
        for (std::size_t k = 0; k < 4; ++k)
            text += k <= n ? kDigits[group >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    if (text.size() % 4 != 0)
        return {};
    // A third '=' stays and is then refused as no digit.
    for (int i = 0; i < 2 && text.ends_with('='); ++i)
        text.remove_suffix(1);
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3 + 2);
    unsigned group = 0;
    int bits = 0;
    for (const char c : text) {
        const auto digit = kDigits.find(c);
        if (digit == kDigits.npos)
            return {};
        group = group << 6 | static_cast<unsigned>(digit);
        bits += 6;
        if (bits >= 8) {
            bits -= 8;
            bytes += static_cast<char>(group >> bits & 255);
        }
    }
    return bytes;
}

} // namespace rt
