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
    pictures_.clear();
    x_ = y_ = row_ = 0;
    for (int y = 0; y < height_; ++y)
        std::memset(fonts_.TexPixelsAlpha8 + (top_ + y) * fonts_.TexWidth + left_, 0,
                    static_cast<std::size_t>(width_));
}

bool Atlas::Restarted() {
    return std::exchange(restarted_, false);
}

const Atlas::Picture& Atlas::Get(const Font& font, char32_t letter, float pixels, float shift) {
    const auto size = static_cast<std::uint64_t>(std::lround(std::clamp(pixels, 4.f, kLargest) * 4));
    const auto phase = static_cast<std::uint64_t>(shift * 4);
    const std::uint64_t key = static_cast<std::uint64_t>(letter) << 32 | size << 8 | phase << 4 |
                              static_cast<std::uint64_t>(font.Index());
    auto [found, isNew] = pictures_.try_emplace(key);
    if (!isNew)
        return found->second;
    const float exact = static_cast<float>(size) / 4;
    Font::Box box = font.Bounds(letter, exact, static_cast<float>(phase) / 4);
    if (box.width <= 0 || box.height <= 0 || box.width > width_ || box.height > height_)
        return found->second;
    if (x_ + box.width > width_) {
        x_ = 0;
        y_ += row_ + kGap;
        row_ = 0;
    }
    if (y_ + box.height > height_) {
        Clear();
        restarted_ = true;
        return Get(font, letter, pixels, shift);
    }
    int x = left_ + x_, y = top_ + y_;
    font.Draw(letter, exact, static_cast<float>(phase) / 4, box,
              fonts_.TexPixelsAlpha8 + y * fonts_.TexWidth + x, fonts_.TexWidth);
    x_ += box.width + kGap;
    row_ = std::max(row_, box.height);
    fonts_.TexID = nullptr; // to be uploaded
    auto part = [&](int px, int py) {
        return ImVec2(static_cast<float>(px) * fonts_.TexUvScale.x,
                      static_cast<float>(py) * fonts_.TexUvScale.y);
    };
    return found->second = {part(x, y),
                            part(x + box.width, y + box.height),
                            static_cast<float>(box.left),
                            static_cast<float>(box.top),
                            static_cast<float>(box.width),
                            static_cast<float>(box.height)};
}

} // namespace rt
