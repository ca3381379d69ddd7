#include "runtime/interface/atlas.hpp"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

namespace rt {
namespace {

constexpr int kSide = 1024;
constexpr int kGap = 1;         // keeps neighbours apart when the texture is filtered
constexpr float kLargest = 200; // pixels

} // namespace

Atlas::Atlas() : fonts_(*ImGui::GetIO().Fonts) {
    // The smallest font the library takes, for the white pixel and the lines; the rest of the texture is
    // ours.
    static const ImWchar space[] = {' ', ' ', 0};
    ImFontConfig config;
    config.GlyphRanges = space;
    config.SizePixels = 13;
    config.OversampleH = 1;
    fonts_.Flags |= ImFontAtlasFlags_NoMouseCursors;
    fonts_.TexDesiredWidth = kSide;
    fonts_.TexGlyphPadding = kGap;
    fonts_.AddFontDefault(&config);
    int ours = fonts_.AddCustomRectRegular(kSide - 80, kSide - 4);
    fonts_.Build();
    const ImFontAtlasCustomRect* rect = fonts_.GetCustomRectByIndex(ours);
    left_ = rect->X, top_ = rect->Y;
    width_ = rect->Width, height_ = rect->Height;
    Clear();
}

void Atlas::Clear() {
    letters_.clear();
    corners_.clear();
    rows_.clear();
    for (int y = 0; y < height_; ++y)
        std::memset(fonts_.TexPixelsAlpha8 + (top_ + y) * fonts_.TexWidth + left_, 0,
                    static_cast<std::size_t>(width_));
}

bool Atlas::Restarted() {
    return std::exchange(restarted_, false);
}

Atlas::Picture Atlas::Room(int width, int height) {
    if (width <= 0 || height <= 0 || width > width_ || height > height_)
        return {};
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
    return fonts_.TexPixelsAlpha8 + std::lround(picture.from.y / fonts_.TexUvScale.y) * fonts_.TexWidth +
           std::lround(picture.from.x / fonts_.TexUvScale.x);
}

const Atlas::Picture& Atlas::Get(const Font& font, char32_t letter, float pixels, float shift) {
    const auto size = static_cast<std::uint64_t>(std::lround(std::clamp(pixels, 4.f, kLargest) * 4));
    const auto phase = static_cast<std::uint64_t>(shift * 4);
    const std::uint64_t key = static_cast<std::uint64_t>(letter) << 32 | size << 8 | phase << 4 |
                              static_cast<std::uint64_t>(font.Index());
    if (const auto found = letters_.find(key); found != letters_.end())
        return found->second;
    const float exact = static_cast<float>(size) / 4;
    const Font::Box box = font.Bounds(letter, exact, static_cast<float>(phase) / 4);
    Picture picture = Room(box.width, box.height);
    if (picture.width > 0)
        font.Draw(letter, exact, static_cast<float>(phase) / 4, box, Pixels(picture), fonts_.TexWidth);
    picture.left = static_cast<float>(box.left);
    picture.top = static_cast<float>(box.top);
    return letters_[key] = picture;
}

const Atlas::Picture& Atlas::Get(const RoundCorner& corner) {
    if (const auto found = corners_.find(corner); found != corners_.end())
        return found->second;
    const Vec2 outside = corner.Outside();
    const Vec2 size = outside + corner.Inside() + 1.f; // a warped plate mixes its last pixels with the next
    const Picture picture = Room(static_cast<int>(size.x), static_cast<int>(size.y));
    for (int y = 0; y < static_cast<int>(picture.height); ++y)
        for (int x = 0; x < static_cast<int>(picture.width); ++x)
            Pixels(picture)[y * fonts_.TexWidth + x] =
                static_cast<unsigned char>(std::lround(corner.Cover(Vec2(x, y) + 0.5f - outside) * 255));
    return corners_[corner] = picture;
}

} // namespace rt
