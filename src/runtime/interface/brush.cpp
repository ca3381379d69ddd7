/*
 * Turns frames, sprites and laid out text into triangles on an ImGui draw list. Text places its
 * letters line by line and hands them to Letter, as Icon does with its single one; Letter fetches
 * the pixels from the atlas and writes a quad. Sprites go through PicturePart with their own
 * texture, whole or in nine parts. Letter writes with whatever texture the list has set, so that
 * has to be the font texture the atlas lives in.
 */
#include "runtime/interface/brush.hpp"

#include "runtime/render/interface_draw.hpp"
#include "runtime/render/render.hpp"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace rt {
namespace {

constexpr float kPi = std::numbers::pi_v<float>;

} // namespace

ImU32 Packed(Colour colour) {
    return ImGui::ColorConvertFloat4ToU32({colour.r, colour.g, colour.b, colour.a});
}

void Brush::Pie(Frame frame, Colour colour, float corner, float part) {
    part = std::clamp(part, 0.f, 1.f);
    if (part <= 0)
        return;
    ImVec2 half{frame.Width() / 2, frame.Height() / 2};
    ImVec2 centre{frame.min.x + half.x, frame.min.y + half.y};
    corner = std::min(corner, std::min(half.x, half.y));
    auto edge = [&](float angle) { // where a ray from the centre leaves the rounded rectangle
        // Angle 0 points up and grows clockwise, as y runs down.
        ImVec2 way{std::sin(angle), -std::cos(angle)};
        // Distance to the nearer of the two sides the ray heads for. The small floor avoids
        // dividing by zero when the ray runs along an axis.
        float far =
            std::min(half.x / std::max(std::abs(way.x), 1e-5f), half.y / std::max(std::abs(way.y), 1e-5f));
        ImVec2 round{half.x - corner, half.y - corner}; // centre of the corner's arc
        ImVec2 hit{std::abs(way.x) * far, std::abs(way.y) * far};
        if (corner > 0 && hit.x > round.x && hit.y > round.y) {
            // `along` is how far the arc's centre lies along the ray, `away` its squared distance
            // from it. With halves of 10, a corner of 4 and 45 degrees, the sides give 14.1,
            // `along` is 8.5, `away` is 0, and the ray ends at 12.5.
            float along = std::abs(way.x) * round.x + std::abs(way.y) * round.y;
            float away = round.x * round.x + round.y * round.y - along * along;
            far = along + std::sqrt(std::max(0.f, corner * corner - away));
        }
        return ImVec2(centre.x + way.x * far, centre.y + way.y * far);
    };
    // In halves: a filled path has to be convex.
    for (float from = 0; from < part; from += 0.5f) {
        float to = std::min(part, from + 0.5f);
        // A half turn takes 80 steps, a quarter 40; a sliver still gets two.
        int steps = std::max(2, static_cast<int>((to - from) * 160));
        list.PathLineTo(centre);
        for (int i = 0; i <= steps; ++i)
            list.PathLineTo(
                edge(2 * kPi * (from + (to - from) * static_cast<float>(i) / static_cast<float>(steps))));
        list.PathFillConvex(Packed(colour));
    }
}

// `from` and `to` are shares of the sprite, 0 to 1, not of the sheet it lies in. Nothing is drawn
// without a texture.
void Brush::PicturePart(Frame frame, const Sprite& sprite, Colour tint, ImVec2 from, ImVec2 to) {
    const auto inSheet = [&](ImVec2 part) {
        return ImVec2(std::lerp(sprite.from.x, sprite.to.x, part.x),
                      std::lerp(sprite.from.y, sprite.to.y, part.y));
    };
    if (ImTextureID texture = TextureOf(sprite))
        list.AddImage(texture, frame.min, frame.max, inSheet(from), inSheet(to), Packed(tint));
}

void Brush::Picture(Frame frame, const Sprite& sprite, Colour tint, float scale) {
    if (sprite.icon)
        return Icon(frame, sprite.icon, tint);
    if (sprite.border == Vec4(0))
        return PicturePart(frame, sprite, tint, {0, 0}, {1, 1});
    // Nine parts: corners keep their size unless the frame is too small for them.
    float shrink = std::min({scale, frame.Width() / std::max(1.f, sprite.border.x + sprite.border.z),
                             frame.Height() / std::max(1.f, sprite.border.y + sprite.border.w)});
    const auto width = static_cast<float>(sprite.width), height = static_cast<float>(sprite.height);
    const float x[] = {frame.min.x, frame.min.x + sprite.border.x * shrink,
                       frame.max.x - sprite.border.z * shrink, frame.max.x};
    const float y[] = {frame.min.y, frame.min.y + sprite.border.y * shrink,
                       frame.max.y - sprite.border.w * shrink, frame.max.y};
    // Where to cut the sprite depends on its own pixels, so `shrink` has no place here.
    const float u[] = {0, sprite.border.x / width, 1 - sprite.border.z / width, 1};
    const float v[] = {0, sprite.border.y / height, 1 - sprite.border.w / height, 1};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            PicturePart({{x[column], y[row]}, {x[column + 1], y[row + 1]}}, sprite, tint, {u[column], v[row]},
                        {u[column + 1], v[row + 1]});
}

void Brush::Icon(Frame frame, char32_t icon, Colour colour) {
    const Font& font = Font::Of(icon, false);
    float pixels = std::round(std::min(frame.Width(), frame.Height()));
    Font::Box box = font.Bounds(icon, pixels, 0);
    if (box.width <= 0)
        return;
    // A wide icon is measured again at the smaller size, since the centring below needs the box
    // that is drawn.
    if (static_cast<float>(box.width) > frame.Width()) {
        pixels *= frame.Width() / static_cast<float>(box.width);
        box = font.Bounds(icon, pixels, 0);
    }
    // Centres the visible pixels, not the pen: in a frame from 0 to 20, a box 12 wide with left 1
    // puts the pen at 3 and the pixels from 4 to 16.
    float x = (frame.min.x + frame.max.x - static_cast<float>(box.width)) / 2 - static_cast<float>(box.left);
    float foot =
        (frame.min.y + frame.max.y - static_cast<float>(box.height)) / 2 - static_cast<float>(box.top);
    Letter(font, icon, pixels, std::round(x), std::round(foot), Packed(colour), false);
}

void Brush::Letter(const Font& font, char32_t letter, float pixels, float x, float foot, ImU32 colour,
                   bool italic, float outline) {
    constexpr float kFine = 30; // from here on a quarter of a pixel isn't seen
    // At small sizes x = 10.6 becomes pixel 10 with shift 0.5, at large ones pixel 11 with none.
    // Four shifts at most keep the number of pictures in the atlas low.
    float whole = pixels < kFine ? std::floor(x) : std::round(x);
    float shift = pixels < kFine ? std::floor((x - whole) * 4) / 4 : 0;
    const Atlas::Picture& picture = atlas_.Get(font, letter, pixels, shift, outline);
    if (picture.width <= 0)
        return;
    ImVec2 a{whole + picture.left, foot + picture.top};
    ImVec2 c{a.x + picture.width, a.y + picture.height};
    // Reserved after the check for an empty picture, because reserved room has to be filled.
    list.PrimReserve(6, 4);
    if (!italic)
        return list.PrimRectUV(a, c, picture.from, picture.to, colour);
    // Slanted about the foot, which stays in place: with top -20 and height 25 the upper edge
    // moves 4 right and the lower one 1 left.
    float lean = 0.2f, top = -picture.top * lean, bottom = -(picture.top + picture.height) * lean;
    list.PrimQuadUV({a.x + top, a.y}, {c.x + top, a.y}, {c.x + bottom, c.y}, {a.x + bottom, c.y},
                    picture.from, {picture.to.x, picture.from.y}, picture.to, {picture.from.x, picture.to.y},
                    colour);
}

void Brush::Text(Frame frame, const TextLayout& layout, const TextLook& look) {
    // The value counts through a grid of three by three: 5 is column 2, row 1, so right and half
    // way down.
    const int column = static_cast<int>(look.align) % 3, row = static_cast<int>(look.align) / 3;
    float top = frame.min.y + (frame.Height() - layout.size.y * look.scale) * static_cast<float>(row) / 2;
    const float ascent = Font::Of('x', false).Ascent();
    // One pass over the text. `lower` moves it down, and `only` replaces the colours of all
    // letters.
    auto draw = [&](float lower, float outline, const Colour* only) {
        float y = top;
        for (const TextLine& line : layout.lines) {
            float x =
                frame.min.x + (frame.Width() - line.width * look.scale) * static_cast<float>(column) / 2;
            // Rounded for each line from an unrounded y, so the errors don't add up down the text.
            float foot = std::round(y + line.height * ascent * look.scale);
            for (std::size_t i = line.first; i < line.end; ++i) {
                const rt::Letter& letter = layout.letters[i];
                const LetterStyle& style = layout.styles[static_cast<std::size_t>(letter.style)];
                Colour colour = only ? *only : style.colour.value_or(look.colour);
                // Without a colour of its own a letter already carries the look's alpha. With 0.5
                // of its own and 0.8 in the look, the letter gets 0.4 and its shadow 0.5 * 0.8 *
                // 0.5 = 0.2.
                if (style.colour) // what can't be seen has no shadow either
                    colour.a *= only ? style.colour->a : look.colour.a;
                if (letter.code != ' ')
                    Letter(Font::Of(letter.code, style.bold), letter.code, style.size * look.scale, x,
                           foot + lower, Packed(colour), style.italic, outline);
                x += letter.advance * look.scale;
            }
            y += line.height * look.scale;
        }
    };
    // Shadow, outline and letters are separate passes over the whole text, so one letter's outline
    // can't cover the face of its neighbour.
    if (look.shadow > 0) {
        Colour dark{0, 0, 0, 0.5f * look.colour.a};
        draw(std::max(1.f, std::round(look.shadow)), 0, &dark);
    }
    if (look.outline > 0) {
        Colour around = Faded(look.outlineColour, look.colour.a);
        draw(0, look.outline, &around);
    }
    draw(0, 0, nullptr);
}

} // namespace rt
