/*
 * Packs letters and plate corners into one large rectangle reserved in ImGui's font texture. A
 * request is first looked up by its measures; on a miss it gets a place in a row of pictures of
 * similar height, is drawn straight into the texture's pixels and is remembered. When no further
 * row fits, everything is thrown away and filling starts again, which the caller learns from
 * Restarted. Get hands out references into the maps, so a later Get that restarts the atlas leaves
 * them dangling.
 */
#include "runtime/interface/atlas.hpp"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <numbers>
#include <utility>

namespace rt {
namespace {

constexpr int kSide = 1024, kHeight = 2048; // enough for a window on the largest screens
constexpr int kGap = 1;                     // keeps neighbours apart when the texture is filtered
constexpr float kLargest = 200;             // pixels

// Eight copies of a letter around where it stands, as one picture with a margin for them.
void DrawAround(const std::vector<unsigned char>& letter, const Font::Box& box, float away, int margin,
                unsigned char* to, int row) {
    const auto at = [&](int x, int y) {
        const bool inside = x >= 0 && y >= 0 && x < box.width && y < box.height;
        return inside ? static_cast<float>(letter[static_cast<std::size_t>(y * box.width + x)]) / 255 : 0.f;
    };
    for (int y = 0; y < box.height + 2 * margin; ++y)
        for (int x = 0; x < box.width + 2 * margin; ++x) {
            // The share of this pixel still uncovered. Multiplying lets the copies add up without
            // passing full cover: two that cover half each give 1 - 0.5 * 0.5 = 0.75.
            float open = 1;
            for (int i = 0; i < 8; ++i) {
                const float angle = std::numbers::pi_v<float> * static_cast<float>(i) / 4;
                const Vec2 from =
                    Vec2(x - margin, y - margin) - Vec2(std::cos(angle), std::sin(angle)) * away;
                // Floor and not a cast, because places in the margin are negative: -0.25 has to
                // split into -1 and 0.75.
                const Vec2 whole = glm::floor(from), part = from - whole;
                const int left = static_cast<int>(whole.x), top = static_cast<int>(whole.y);
                open *= 1 - std::lerp(std::lerp(at(left, top), at(left + 1, top), part.x),
                                      std::lerp(at(left, top + 1), at(left + 1, top + 1), part.x), part.y);
            }
            to[y * row + x] = static_cast<unsigned char>(std::lround((1 - open) * 255));
        }
}

} // namespace

Atlas::Atlas() : fonts_(*ImGui::GetIO().Fonts) {
    // The smallest font the library takes, for the white pixel and the lines; the rest of the texture is
    // ours.
    static const ImWchar space[] = {' ', ' ', 0};
    ImFontConfig config;
    // The library keeps the pointer and reads it in Build, hence the static array.
    config.GlyphRanges = space;
    config.SizePixels = 13;
    config.OversampleH = 1;
    fonts_.Flags |= ImFontAtlasFlags_NoMouseCursors;
    fonts_.TexDesiredWidth = kSide;
    fonts_.TexGlyphPadding = kGap;
    fonts_.AddFontDefault(&config);
    int ours = fonts_.AddCustomRectRegular(kSide - 80, kHeight - 4);
    fonts_.Build();
    // Build does the packing, so the place can't be read any earlier.
    const ImFontAtlasCustomRect* rect = fonts_.GetCustomRectByIndex(ours);
    left_ = rect->X, top_ = rect->Y;
    width_ = rect->Width, height_ = rect->Height;
    Clear();
}

// Pixels, maps and rows go together: an entry that outlived its pixels would show whatever is
// drawn there next.
void Atlas::Clear() {
    letters_.clear();
    corners_.clear();
    rows_.clear();
    for (int y = 0; y < height_; ++y)
        std::memset(fonts_.TexPixelsAlpha8 + (top_ + y) * fonts_.TexWidth + left_, 0,
                    static_cast<std::size_t>(width_));
}

// Reading the flag lowers it, so a second call before the next restart gets false.
bool Atlas::Restarted() {
    return std::exchange(restarted_, false);
}

// The size check also guarantees that the picture fits at the top after a restart. What fails it
// comes back with width 0, which callers take for nothing to draw.
Atlas::Picture Atlas::Room(int width, int height) {
    if (width <= 0 || height <= 0 || width > width_ || height > height_)
        return {};
    // A row takes three quarters of its height up to all of it: one 20 high takes pictures from 15
    // to 20.
    auto row = std::ranges::find_if(rows_, [&](const Row& r) {
        return height <= r.height && height * 4 >= r.height * 3 && r.filled + width <= width_;
    });
    if (row == rows_.end()) {
        int top = rows_.empty() ? 0 : rows_.back().top + rows_.back().height + kGap;
        if (top + height > height_) {
            Clear();
            restarted_ = true;
            top = 0;
        }
        row = rows_.insert(rows_.end(), {top, height, 0});
    }
    const int x = left_ + row->filled, y = top_ + row->top;
    row->filled += width + kGap;
    fonts_.TexID = nullptr; // to be uploaded
    const ImVec2 scale = fonts_.TexUvScale;
    const auto w = static_cast<float>(width), h = static_cast<float>(height);
    const ImVec2 from{static_cast<float>(x) * scale.x, static_cast<float>(y) * scale.y};
    return {from, {from.x + w * scale.x, from.y + h * scale.y}, 0, 0, w, h};
}

unsigned char* Atlas::Pixels(const Picture& picture) const {
    // Rounded, since dividing the scale out again may end just below the whole pixel.
    return fonts_.TexPixelsAlpha8 + std::lround(picture.from.y / fonts_.TexUvScale.y) * fonts_.TexWidth +
           std::lround(picture.from.x / fonts_.TexUvScale.x);
}

const Atlas::Picture& Atlas::Get(const Font& font, char32_t letter, float pixels, float shift,
                                 float outline) {
    // In quarters of a pixel, 16 to 800, so close sizes share a picture.
    const auto size = static_cast<std::uint64_t>(std::lround(std::clamp(pixels, 4.f, kLargest) * 4));
    const auto phase = static_cast<std::uint64_t>(shift * 4);
    const auto around = static_cast<std::uint64_t>(std::lround(std::clamp(outline, 0.f, 15.f) * 8));
    // Size takes ten bits from bit 8, the outline at most 120 from bit 20. Shift has to be below 1
    // and the font's index below 16, or they run into the neighbouring fields.
    const std::uint64_t key = static_cast<std::uint64_t>(letter) << 32 | around << 20 | size << 8 |
                              phase << 4 | static_cast<std::uint64_t>(font.Index());
    if (const auto found = letters_.find(key); found != letters_.end())
        return found->second;
    const float exact = static_cast<float>(size) / 4;
    const Font::Box box = font.Bounds(letter, exact, static_cast<float>(phase) / 4);
    const float away = static_cast<float>(around) / 8;
    const int margin = static_cast<int>(std::ceil(away));
    Picture picture;
    if (box.width > 0 && box.height > 0)
        picture = Room(box.width + 2 * margin, box.height + 2 * margin);
    if (picture.width > 0 && around == 0) {
        font.Draw(letter, exact, static_cast<float>(phase) / 4, box, Pixels(picture), fonts_.TexWidth);
    } else if (picture.width > 0) {
        std::vector<unsigned char> face(static_cast<std::size_t>(box.width * box.height));
        font.Draw(letter, exact, static_cast<float>(phase) / 4, box, face.data(), box.width);
        DrawAround(face, box, away, margin, Pixels(picture), fonts_.TexWidth);
    }
    picture.left = static_cast<float>(box.left - margin);
    picture.top = static_cast<float>(box.top - margin);
    // Stored after Room, which may just have emptied the map. Letters without pixels are stored
    // too, so a space isn't measured again each time.
    return letters_[key] = picture;
}

const Atlas::Picture& Atlas::Get(const RoundCorner& corner) {
    if (const auto found = corners_.find(corner); found != corners_.end())
        return found->second;
    const Vec2 outside = corner.Outside();
    const Vec2 size = outside + corner.Inside() + 1.f; // a warped plate mixes its last pixels with the next
    const Picture picture = Room(static_cast<int>(size.x), static_cast<int>(size.y));
    // Cover is asked at pixel centres, counted from the plate's corner; the picture itself begins
    // `outside` before it.
    for (int y = 0; y < static_cast<int>(picture.height); ++y)
        for (int x = 0; x < static_cast<int>(picture.width); ++x)
            Pixels(picture)[y * fonts_.TexWidth + x] =
                static_cast<unsigned char>(std::lround(corner.Cover(Vec2(x, y) + 0.5f - outside) * 255));
    return corners_[corner] = picture;
}

} // namespace rt
