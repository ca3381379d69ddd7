// PNG and JPEG, in and out of memory.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace rt {

struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint8_t> rgba; // rows from the top
};

constexpr int kLargestPicture = 8192; // pixels a side; larger files are refused

bool PictureSize(std::string_view encoded, int& width, int& height);
std::optional<Pixels> DecodePicture(std::string_view encoded);
const char* PictureError(); // why the last one failed
std::string EncodePng(const Pixels& pixels);
std::string EncodeJpeg(const Pixels& pixels, int quality); // to 100

} // namespace rt
