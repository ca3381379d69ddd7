/*
 * Turns UTF-8 text with marks in angle brackets into styled letters and breaks them into lines.
 * LayOut first lets Reader resolve the whole text into styles and letters, then walks the letters
 * and closes lines with EndLine, which also grows the size of the layout. The functions after the
 * namespace take UTF-8 apart and put it together by code points; Reader decodes with the same
 * NextLetter.
 */
#include "runtime/interface/letters.hpp"

#include "runtime/interface/font.hpp"
#include "runtime/render/sprite.hpp"
#include "runtime/text/colour.hpp"

#include <algorithm>
#include <charconv>

namespace rt {
namespace {

// All or nothing: "18" gives 18, while "18px" and an empty text give no number.
std::optional<float> ToNumber(std::string_view text) {
    float value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

class Reader {
public:
    // The plain style is styles[0] and the bottom of open_. Closing marks never remove it, so
    // open_.back() is valid throughout.
    Reader(TextLayout& layout, LetterStyle plain) : layout_(layout) {
        layout_.styles.push_back(plain);
        open_.push_back({"", 0});
    }

    void Read(std::string_view text) {
        while (!text.empty()) {
            // A '<' without a '>' behind it, or with an unknown mark, is read as an ordinary
            // letter. Carriage returns and U+200B are dropped.
            auto close = text.front() == '<' ? text.find('>') : text.npos;
            if (close != text.npos && Mark(text.substr(1, close - 1)))
                text.remove_prefix(close + 1);
            else if (char32_t letter = NextLetter(text); letter != '\r' && letter != 0x200b)
                Add(letter);
        }
    }

private:
    // The name of a mark points into the text being read, so that text must live until Read is
    // done.
    struct Open {
        std::string_view name;
        int style;
    };

    void Add(char32_t letter) {
        const LetterStyle& style = layout_.styles[static_cast<std::size_t>(open_.back().style)];
        float advance = letter == '\n' ? 0 : Font::Of(letter, style.bold).Advance(letter) * style.size;
        layout_.letters.push_back({letter, open_.back().style, advance});
    }

    bool Mark(std::string_view mark) { // false: it is no mark, but text
        if (mark.starts_with('/')) {
            // Only the innermost mark can close. If bold is closed while italic is still open
            // inside it, the closing mark stays as text.
            if (open_.size() < 2 || open_.back().name != mark.substr(1))
                return false;
            open_.pop_back();
            return true;
        }
        auto equals = mark.find('=');
        std::string_view name = mark.substr(0, equals);
        std::string_view value = equals == mark.npos ? "" : mark.substr(equals + 1);
        // A copy of the style in force: nested marks add up, and the outer style is unchanged when
        // this one closes.
        LetterStyle style = layout_.styles[static_cast<std::size_t>(open_.back().style)];
        if (name == "icon") {
            for (const Icon& icon : Icons())
                if (icon.name == value) {
                    Add(icon.letter);
                    return true;
                }
            return false;
        }
        if (name == "b") {
            style.bold = true;
        } else if (name == "i") {
            style.italic = true;
        } else if (name == "color" && ParseColour(value)) {
            style.colour = ParseColour(value);
        } else if (name == "size" && ToNumber(value)) {
            style.size = std::clamp(*ToNumber(value), 1.f, 200.f);
        } else {
            return false;
        }
        layout_.styles.push_back(style);
        open_.push_back({name, static_cast<int>(layout_.styles.size()) - 1});
        return true;
    }

    TextLayout& layout_;
    std::vector<Open> open_;
};

// Takes the letters from first up to, but not including, end. The tallest style sets the height; a
// line without letters takes the plain size, so blank lines keep their room.
void EndLine(TextLayout& layout, std::size_t first, std::size_t end) {
    TextLine line{first, end, 0, 0};
    for (std::size_t i = first; i < end; ++i) {
        line.width += layout.letters[i].advance;
        line.height =
            std::max(line.height, layout.styles[static_cast<std::size_t>(layout.letters[i].style)].size);
    }
    if (first == end)
        line.height = layout.styles.front().size;
    layout.size = {std::max(layout.size.x, line.width), layout.size.y + line.height};
    layout.lines.push_back(line);
}

} // namespace

// Needs a text that isn't empty. It takes at least one byte even from broken input, so loops over
// it end; a byte that doesn't continue the letter is left to start the next one.
char32_t NextLetter(std::string_view& text) {
    auto first = static_cast<unsigned char>(text.front());
    text.remove_prefix(1);
    if (first < 0x80)
        return first;
    int more = first >= 0xf0 ? 3 : first >= 0xe0 ? 2 : 1;
    if (first < 0xc2 || first > 0xf4)
        return 0xfffd;
    // For the bytes E2 82 AC `more` is 2, so the mask 0x0f leaves 2; the next byte makes it 0x82
    // and the last 0x20AC, the euro sign.
    char32_t letter = first & (0x3f >> more);
    for (; more > 0; --more) {
        if (text.empty() || (static_cast<unsigned char>(text.front()) & 0xc0) != 0x80)
            return 0xfffd;
        letter = letter << 6 | (static_cast<unsigned char>(text.front()) & 0x3f);
        text.remove_prefix(1);
    }
    return letter;
}

void RemoveLastLetter(std::string& text) {
    while (text.size() > 1 && (static_cast<unsigned char>(text.back()) & 0xc0) == 0x80)
        text.pop_back(); // what follows its first byte
    if (!text.empty())
        text.pop_back();
}

// Counts code points, not bytes. The result is a view into the given text, and a count beyond its
// end gives all of it.
std::string_view FirstLetters(std::string_view text, std::size_t count) {
    std::string_view rest = text;
    for (; count > 0 && !rest.empty(); --count)
        NextLetter(rest);
    return text.substr(0, text.size() - rest.size());
}

// 0xE9, for example, takes the second branch: 0xC0 | 3 gives C3, and the tail 0x80 | 0x29 gives
// A9.
void AppendLetter(std::string& text, char32_t letter) {
    auto tail = [&](int shift) { text += static_cast<char>(0x80 | (letter >> shift & 0x3f)); };
    if (letter < 0x80) {
        text += static_cast<char>(letter);
    } else if (letter < 0x800) {
        text += static_cast<char>(0xc0 | letter >> 6);
        tail(0);
    } else if (letter < 0x10000) {
        text += static_cast<char>(0xe0 | letter >> 12);
        tail(6), tail(0);
    } else {
        text += static_cast<char>(0xf0 | letter >> 18);
        tail(12), tail(6), tail(0);
    }
}

TextLayout LayOut(std::string_view text, LetterStyle plain, float width) {
    TextLayout layout;
    Reader(layout, plain).Read(text);
    const auto& letters = layout.letters;
    constexpr std::size_t kNone = ~std::size_t(0);
    std::size_t first = 0, space = kNone; // the last place where the line may break
    float used = 0;
    for (std::size_t i = 0; i < letters.size(); ++i) {
        if (letters[i].code == '\n') {
            EndLine(layout, first, i);
            first = i + 1, space = kNone, used = 0;
            continue;
        }
        if (letters[i].code == ' ')
            space = i;
        used += letters[i].advance;
        // The 0.01 forgives rounding in the sum. A line takes its first letter however narrow the
        // room, or the loop would never get on, and a space may hang over the edge.
        if (width < 0 || used <= width + 0.01f || i == first || letters[i].code == ' ')
            continue;
        if (space != kNone) {
            EndLine(layout, first, space);
            // Goes back to the space, so what follows it is measured again on the new line. With
            // room for 5 letters of width 1, "abc defg" overflows at the e and becomes "abc" and
            // "defg".
            i = space;
            first = space + 1;
        } else {
            layout.brokenWord = true;
            EndLine(layout, first, i);
            // The letter that didn't fit opens the next line; stepping back lets the loop measure
            // it again.
            first = i--;
        }
        space = kNone, used = 0;
    }
    // Closes what is left, even if that is nothing: an empty text still has one line.
    EndLine(layout, first, letters.size());
    return layout;
}

} // namespace rt
