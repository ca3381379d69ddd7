// Outlines of letters. Sizes count from the highest to the lowest part of a line.
#pragma once

#include <memory>
#include <vector>

namespace rt {

class Font {
public:
    static const Font& Of(char32_t letter, bool bold); // icons come from the icon font
    static bool IsIcon(char32_t letter) { return letter >= 0xe000 && letter < 0xf900; }

    float Advance(char32_t letter) const; // for size 1
    float Ascent() const;                 // from the top of the line to the foot of the letters, for size 1
    int Index() const { return index_; }

    struct Box { // pixels, from the foot of the letters; y down
        int left, top, width, height;
    };
    Box Bounds(char32_t letter, float pixels, float shift) const;
    void Draw(char32_t letter, float pixels, float shift, const Box& box, unsigned char* out,
              int stride) const;

    ~Font();

private:
    Font(int index, const char* name, const char* installed);
    int GlyphOf(char32_t letter) const;
    struct File;
    std::unique_ptr<File> file_; // none when the font is missing
    int index_;
    mutable std::vector<float> advances_; // of the first letters; below 0: not asked yet
};

} // namespace rt
