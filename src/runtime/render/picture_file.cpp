/*
 * Converts between encoded pictures in memory and RGBA pixels through the stb libraries. Decoding
 * first reads the size from the header and refuses pictures above the limit before memory for
 * their pixels is taken. Encoding gathers stb's output in a string.
 */
#include "runtime/render/picture_file.hpp"

#include <stb/stb_image.h>
#include <stb/stb_image_write.h>

#include <memory>

namespace rt {
namespace {

const stbi_uc* Bytes(std::string_view text) {
    return reinterpret_cast<const stbi_uc*>(text.data());
}

} // namespace

bool PictureSize(std::string_view encoded, int& width, int& height) {
    int channels = 0;
    return stbi_info_from_memory(Bytes(encoded), static_cast<int>(encoded.size()), &width, &height,
                                 &channels) &&
           width <= kLargestPicture && height <= kLargestPicture;
}

std::optional<Pixels> DecodePicture(std::string_view encoded) {
    Pixels pixels;
    if (!PictureSize(encoded, pixels.width, pixels.height))
        return std::nullopt;
    int channels = 0;
    // stb allocates this buffer, so stbi_image_free has to release it. The 4 asks for RGBA
    // whatever channels the file holds, which the copy below relies on.
    std::unique_ptr<stbi_uc, decltype(&stbi_image_free)> data(
        stbi_load_from_memory(Bytes(encoded), static_cast<int>(encoded.size()), &pixels.width, &pixels.height,
                              &channels, 4),
        &stbi_image_free);
    if (!data)
        return std::nullopt;
    pixels.rgba.assign(data.get(), data.get() + std::size_t(pixels.width) * pixels.height * 4);
    return pixels;
}

const char* PictureError() {
    const char* reason = stbi_failure_reason();
    return reason ? reason : "too large";
}

// stb may call this several times for one picture, so each piece goes on the end.
static void Append(void* out, void* data, int size) {
    static_cast<std::string*>(out)->append(static_cast<const char*>(data), static_cast<std::size_t>(size));
}

std::string EncodePng(const Pixels& pixels) {
    std::string png;
    stbi_write_png_to_func(Append, &png, pixels.width, pixels.height, 4, pixels.rgba.data(),
                           pixels.width * 4);
    return png;
}

std::string EncodeJpeg(const Pixels& pixels, int quality) {
    std::string jpeg;
    stbi_write_jpg_to_func(Append, &jpeg, pixels.width, pixels.height, 4, pixels.rgba.data(), quality);
    return jpeg;
}

} // namespace rt
