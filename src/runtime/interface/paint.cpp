/*
 * Turns a view into ImGui draw commands, in the order of its items. Paint skips what can't be seen
 * and keeps the clip rectangle, and PaintItem draws an image or a text and then warps the vertices
 * this added. Areas count y from the bottom of the screen and frames from the top, so FrameOf
 * stands between them, and lengths in reference units are multiplied by the scale of the place.
 */
#include "runtime/interface/paint.hpp"

#include "runtime/render/sprite.hpp"

#include <algorithm>
#include <cmath>

namespace rt {

REGISTER_COMPONENT(Image)

namespace {

// Light darkens the colour alone and alpha fades it alone, so a dimmed widget stays as opaque as
// it was.
Colour Lit(Colour colour, const ViewItem& item) {
    return {colour.r * item.light, colour.g * item.light, colour.b * item.light, colour.a * item.alpha};
}

// Whole pixels keep edges sharp.
Frame FrameOf(const Area& area) {
    // On a screen 540 high, an area from y 100 to 140.4 becomes a frame from 400 to 440: its upper
    // edge turns into the smaller y.
    auto screen = static_cast<float>(Screen::Height());
    return {{std::round(area.min.x), std::round(screen - area.max.y)},
            {std::round(area.max.x), std::round(screen - area.min.y)}};
}

// What a fill leaves of a frame, and of its picture.
struct Cut {
    Frame frame;
    ImVec2 from{0, 0}, to{1, 1};
};
// Frame and picture lose the same part, so the picture isn't squeezed. A frame 200 wide, filled
// 0.25 from the right, keeps its last 50 pixels and shows the picture from 0.75 to 1. None and
// Radial leave both whole.
Cut FillOf(Frame frame, ImageFill fill, float part) {
    part = std::clamp(part, 0.f, 1.f);
    Cut cut{frame};
    float width = frame.Width() * part, height = frame.Height() * part;
    switch (fill) {
    case ImageFill::Left:
        cut.frame.max.x = frame.min.x + width, cut.to.x = part;
        break;
    case ImageFill::Right:
        cut.frame.min.x = frame.max.x - width, cut.from.x = 1 - part;
        break;
    case ImageFill::Top:
        cut.frame.max.y = frame.min.y + height, cut.to.y = part;
        break;
    case ImageFill::Bottom:
        cut.frame.min.y = frame.max.y - height, cut.from.y = 1 - part;
        break;
    default:
        break;
    }
    return cut;
}

void PaintSprite(Brush& brush, Frame frame, const Image& image, const Sprite& sprite, Colour tint,
                 float scale) {
    if (image.keepAspect && !sprite.icon && sprite.width > 0 && sprite.height > 0) {
        // The largest frame of the sprite's shape, centred: a sprite of 200 by 100 in a frame of
        // 100 by 100 gets 100 by 50, with 25 left above and below.
        float ratio = static_cast<float>(sprite.width) / static_cast<float>(sprite.height);
        float width = std::min(frame.Width(), frame.Height() * ratio), height = width / ratio;
        float x = (frame.Width() - width) / 2, y = (frame.Height() - height) / 2;
        frame = {{frame.min.x + x, frame.min.y + y}, {frame.max.x - x, frame.max.y - y}};
    }
    if (image.fill == ImageFill::None)
        return brush.Picture(frame, sprite, tint, scale);
    Cut cut = FillOf(frame, image.fill, image.filled);
    if (!sprite.icon)
        return brush.PicturePart(cut.frame, sprite, tint, cut.from, cut.to);
    // An icon is drawn at its full frame behind a clip, so a partial fill cuts it and doesn't
    // shrink it. The true keeps the clip within the one already set.
    brush.list.PushClipRect(cut.frame.min, cut.frame.max, true);
    brush.Icon(frame, sprite.icon, tint);
    brush.list.PopClipRect();
}

void PaintImage(Brush& brush, const ViewItem& item, const Image& image) {
    Frame frame = FrameOf(item.place.area);
    const float scale = item.place.scale;
    if (!image.sprite.name.empty()) {
        // A named sprite that can't be had draws nothing, rather than a plain panel in its place.
        if (const Sprite* sprite = image.sprite.Get(); sprite && image.colour.a > 0)
            PaintSprite(brush, frame, image, *sprite, Lit(image.colour, item), scale);
        return;
    }
    if (image.keepAspect)
        return; // a frame for a picture that isn't there yet
    if (image.fill == ImageFill::Radial)
        return brush.Pie(frame, Lit(image.colour, item), image.corner * scale, image.filled);
    // An empty bar would otherwise reach Panel as a frame without width or height.
    if (image.fill != ImageFill::None && image.filled <= 0)
        return;
    PanelLook look;
    look.upper = Lit(image.colour, item);
    // A lower colour with alpha 0 means no gradient.
    look.lower = image.lower.a > 0 ? Lit(image.lower, item) : look.upper;
    look.rim = Lit(image.rim, item);
    look.corner = image.corner * scale;
    // A rim never rounds away: width 1 at scale 0.4 would give 0 and is raised to 1 pixel.
    look.rimWidth = image.rimWidth > 0 ? std::max(1.f, std::round(image.rimWidth * scale)) : 0;
    look.shadow = image.shadow * scale;
    brush.Panel(FillOf(frame, image.fill, image.filled).frame, look);
}

void PaintText(Brush& brush, const ViewItem& item, const Text& text) {
    if (text.text.empty())
        return;
    const float scale = item.place.scale;
    TextLook look;
    look.colour = Lit(text.colour, item);
    look.outlineColour = text.outlineColour;
    look.outline = text.outline * scale;
    look.shadow = text.outline > 0 ? 0 : text.shadow * scale;
    look.align = text.align;
    look.scale = scale;
    // The room is given in reference units, so lines break at the same words whatever the scale;
    // only the look carries pixels.
    brush.Text(FrameOf(item.place.area), *text.LayoutIn(item.place.area.Size() / scale), look);
}

// Moves the vertices from `first` on. A warp counts y upwards and vertices count it downwards,
// hence the flip before and after.
void ApplyWarp(ImDrawList& list, int first, const Warp& warp) {
    auto height = static_cast<float>(Screen::Height());
    for (int i = first; i < list.VtxBuffer.Size; ++i) {
        ImVec2& point = list.VtxBuffer[i].pos;
        Vec2 moved = warp * Vec2(point.x, height - point.y);
        point = {moved.x, height - moved.y};
    }
}

void PaintItem(Brush& brush, const ViewItem& item) {
    int first = brush.list.VtxBuffer.Size;
    if (const auto* image = dynamic_cast<const Image*>(item.graphic))
        PaintImage(brush, item, *image);
    else if (const auto* text = dynamic_cast<const Text*>(item.graphic))
        PaintText(brush, item, *text);
    if (item.place.warp != Warp{})
        ApplyWarp(brush.list, first, item.place.warp);
}

// With its shadow or outline.
Area Painted(const ViewItem& item) {
    const auto* image = dynamic_cast<const Image*>(item.graphic);
    // A shadow of 10 at scale 2 adds (13 + 1) * 2 = 28 pixels on each side; what is no image gets
    // a flat 5 units.
    const float more = (image ? image->shadow * 1.3f + 1 : 5) * item.place.scale;
    const Area area = item.place.OnScreen();
    return {area.min - more, area.max + more};
}

} // namespace

void Paint(Brush& brush, const std::vector<ViewItem>& view, const Cover& cover) {
    const Area* clip = nullptr;
    for (std::size_t i = 0; i < view.size(); ++i) {
        const ViewItem& item = view[i];
        // The cover must hide the shadow too, so it is asked with the Painted bounds, not the bare
        // ones.
        if (!item.graphic || item.alpha <= 0 || !item.clip.Meets(item.place.OnScreen()) ||
            cover.Hides(i, Painted(item)))
            continue;
        // Neighbours with equal clips share one push. The pointer leads into the view, which must
        // not change during the loop.
        if (!clip || clip->min != item.clip.min || clip->max != item.clip.max) {
            if (clip)
                brush.list.PopClipRect();
            clip = &item.clip;
            Frame frame = FrameOf(*clip);
            brush.list.PushClipRect(frame.min, frame.max);
        }
        if (i >= cover.item || !item.place.OnScreen().Contains(cover.area)) {
            PaintItem(brush, item);
            continue;
        }
        // The item lies before the cover and reaches around it, so it is painted once for each
        // part of its clip outside the covered area. These clips replace the current one, which is
        // why they are cut from item.clip itself.
        for (const Area& part : item.clip.Without(cover.area)) { // what dims the screen around a window
            const Frame frame = FrameOf(part);
            brush.list.PushClipRect(frame.min, frame.max);
            PaintItem(brush, item);
            brush.list.PopClipRect();
        }
    }
    if (clip)
        brush.list.PopClipRect();
}

} // namespace rt
