// A text as letters with their marks resolved, and as lines that fit a width. In reference units, the same at
// every screen size and without a window.
#pragma once

#include "runtime/math/math.hpp"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace rt {

struct LetterStyle {
    float size = 18;
    bool bold = false, italic = false;
    std::optional<Colour> colour;
};

struct Letter {
    char32_t code;
    int style; // index into TextLayout::styles
    float advance;
};

struct TextLine {
    std::size_t first, end; // letters; the space at a break is left out
    float width, height;
};

struct TextLayout {
    std::vector<LetterStyle> styles;
    std::vector<Letter> letters;
    std::vector<TextLine> lines;
    Vec2 size{0};
    bool brokenWord = false; // a word was wider than the room
};

// `width` below 0: only line breaks of the text itself.
TextLayout LayOut(std::string_view text, LetterStyle plain, float width);

char32_t NextLetter(std::string_view& text); // takes it off; U+FFFD for broken UTF-8
void AppendLetter(std::string& text, char32_t letter);
void RemoveLastLetter(std::string& text); // if there is one
std::string_view FirstLetters(std::string_view text, std::size_t count);

} // namespace rt
