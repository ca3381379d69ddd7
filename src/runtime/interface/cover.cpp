/*
 * Searches the view for the single opaque image that hides the most whole pixels, and returns that
 * rectangle with the index of its item. Only plain panels qualify: a sprite, a partial fill, a
 * warp or a translucent colour rules an image out.
 */
#include "runtime/interface/cover.hpp"

#include "runtime/interface/graphic.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/render/sprite.hpp"

namespace rt {
namespace {

constexpr float kLeast = 0.15f; // of the screen: less isn't worth the trouble

bool IsOpaque(const ViewItem& item, const Image& image) {
    constexpr float whole = 0.999f;
    return image.sprite.name.empty() && !image.keepAspect && image.fill == ImageFill::None &&
           item.place.warp == Warp{} && image.colour.a * item.alpha >= whole &&
           (image.lower.a <= 0 || image.lower.a * item.alpha >= whole);
}

} // namespace

Cover CoverOf(const std::vector<ViewItem>& view) {
    Cover cover;
    // Starting from the least worthwhile area makes one comparison do both jobs; if nothing beats
    // it, the default Cover goes back.
    float largest = kLeast * static_cast<float>(Screen::Width()) * static_cast<float>(Screen::Height());
    for (std::size_t i = 0; i < view.size(); ++i) {
        const auto* image = dynamic_cast<const Image*>(view[i].graphic);
        if (!image || !IsOpaque(view[i], *image))
            continue;
        const Area& area = view[i].place.area;
        // A quarter circle of radius r leaves about 0.29 r of its corner bare along each axis,
        // hence 0.3. Corner 20 at scale 2 takes 13 pixels off every side.
        const float round =
            image->corner * view[i].place.scale * 0.3f + 1; // cut off by corners and soft edges
        // Rounds inwards, so that a pixel covered only in part does not count as hidden.
        const Area hidden{glm::ceil(glm::max(area.min + round, view[i].clip.min)),
                          glm::floor(glm::min(area.max - round, view[i].clip.max))};
        // An item wholly outside its clip can give two negative sides, whose product would pass
        // for a large area.
        const Vec2 size = glm::max(hidden.Size(), Vec2(0));
        if (size.x * size.y > largest) {
            largest = size.x * size.y;
            cover = {hidden, i};
        }
    }
    return cover;
}

} // namespace rt
