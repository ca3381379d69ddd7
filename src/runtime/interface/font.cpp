/*
 * Measures and draws single letters from three TrueType fonts with stb_truetype. The first call of
 * Of loads all three, and they stay for the life of the program. A font that could not be read
 * keeps file_ empty: Advance, Ascent and Bounds then return fixed values, while Draw needs a
 * loaded font, so callers must skip it when the box is empty.
 */
#include "runtime/interface/font.hpp"

#include "runtime/storage/files.hpp"
#include "runtime/text/log.hpp"

#include <stb/stb_truetype.h>

#include <string>

namespace rt {
namespace {

constexpr std::size_t kFastLetters = 0x530; // Latin and Cyrillic
constexpr float kAdvanceWithoutFont = 0.5f;

} // namespace

// stbtt_fontinfo points into the bytes and does not copy them, so both live in one object that
// stays put on the heap.
struct Font::File {
    std::string bytes;
    stbtt_fontinfo info{};
    int ascent = 0, descent = 0;
};

// A copy in content goes before the installed one: phones have no font packages.
Font::Font(int index, const char* name, const char* installed)
    : index_(index), advances_(kFastLetters, -1.f) {
    auto bytes = Content::Read(std::string("fonts/") + name);
    if (!bytes)
        bytes = Files::Read(std::string(installed) + name);
    auto file = std::make_unique<File>();
    if (bytes) {
        file->bytes = std::move(*bytes);
        const auto* data = reinterpret_cast<const unsigned char*>(file->bytes.data());
        // A file of 1000 bytes or less is not parsed at all; -1, which the library also returns
        // for an unknown format, leads to the error below.
        int start = file->bytes.size() > 1000 ? stbtt_GetFontOffsetForIndex(data, 0) : -1;
        if (start >= 0 && stbtt_InitFont(&file->info, data, start)) {
            int gap = 0;
            stbtt_GetFontVMetrics(&file->info, &file->ascent, &file->descent, &gap);
            file_ = std::move(file);
            return;
        }
    }
    Log::Error("Font {}{} is missing or damaged: its letters stay invisible", installed, name);
}

Font::~Font() = default;

const Font& Font::Of(char32_t letter, bool bold) {
    static const Font plain(0, "Roboto-Medium.ttf", "/usr/share/fonts/truetype/roboto/unhinted/RobotoTTF/");
    static const Font heavy(1, "Roboto-Black.ttf", "/usr/share/fonts/truetype/roboto/unhinted/RobotoTTF/");
    static const Font icons(2, "fontawesome-webfont.ttf", "/usr/share/fonts/truetype/font-awesome/");
    return IsIcon(letter) ? icons : bold ? heavy : plain;
}

int Font::GlyphOf(char32_t letter) const {
    if (letter == 0xa0 || letter == 0x202f) // spaces that keep a line together
        letter = ' ';
    int glyph = stbtt_FindGlyphIndex(&file_->info, static_cast<int>(letter));
    // Glyph 0 means that the font lacks the letter, and a question mark is shown in its place.
    return glyph ? glyph : stbtt_FindGlyphIndex(&file_->info, '?');
}

float Font::Advance(char32_t letter) const {
    if (!file_)
        return kAdvanceWithoutFont;
    // Letters below 0x530 are measured once and remembered. Higher ones, icons among them, are
    // measured at every call.
    if (letter < kFastLetters && advances_[letter] >= 0)
        return advances_[letter];
    int advance = 0, side = 0;
    stbtt_GetGlyphHMetrics(&file_->info, GlyphOf(letter), &advance, &side);
    // The scale for height 1 is one over ascent minus descent. With 1900 and -500, an advance of
    // 1200 gives 0.5, which callers multiply by the font size.
    float result = static_cast<float>(advance) * stbtt_ScaleForPixelHeight(&file_->info, 1);
    if (letter < kFastLetters)
        advances_[letter] = result;
    return result;
}

float Font::Ascent() const {
    // The descent is negative, so subtracting it gives the full height: 1900 and -500 make 1900 /
    // 2400, about 0.79.
    return file_ ? static_cast<float>(file_->ascent) / static_cast<float>(file_->ascent - file_->descent)
                 : 0.8f;
}

Font::Box Font::Bounds(char32_t letter, float pixels, float shift) const {
    if (!file_)
        return {};
    float scale = stbtt_ScaleForPixelHeight(&file_->info, pixels);
    int left = 0, top = 0, right = 0, bottom = 0;
    stbtt_GetGlyphBitmapBoxSubpixel(&file_->info, GlyphOf(letter), scale, scale, shift, 0, &left, &top,
                                    &right, &bottom);
    // With y down, the top of most letters is negative: edges 1, -12, 9 and 0 become left 1, top
    // -12, width 8, height 12.
    return {left, top, right - left, bottom - top};
}

void Font::Draw(char32_t letter, float pixels, float shift, const Box& box, unsigned char* out,
                int stride) const {
    // Size and shift must be those that gave the box, or the letter does not fit the bitmap.
    float scale = stbtt_ScaleForPixelHeight(&file_->info, pixels);
    stbtt_MakeGlyphBitmapSubpixel(&file_->info, out, box.width, box.height, stride, scale, scale, shift, 0,
                                  GlyphOf(letter));
}

} // namespace rt
