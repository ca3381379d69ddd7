/*
 * Finds how a text breaks into lines and what room that takes. A room with a height goes through
 * Fit, which may shrink the letters; a height below 0 only measures, at full size.
 */
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/letters.hpp"
#include "runtime/interface/place.hpp"

#include <algorithm>

namespace rt {

REGISTER_COMPONENT(Text)

// The last two questions and their answers: texts rarely change, but are asked for every frame.
struct Text::Cache {
    struct Entry {
        std::string text;
        float fontSize = -1, smallest = 0;
        bool bold = false, wrap = false;
        Vec2 room{0};
        std::shared_ptr<const TextLayout> layout;
    };
    Entry drawn, measured;
};

namespace {

TextLayout Fit(const Text& text, Vec2 room) {
    float width = text.wrap ? room.x : -1;
    LetterStyle style{text.fontSize, text.bold, false, {}};
    TextLayout layout = LayOut(text.text, style, width);
    auto tooBig = [&] {
        return layout.brokenWord || layout.size.x > room.x + 0.5f || layout.size.y > room.y + 0.5f;
    };
    if (text.smallest <= 0 || room.x < 0)
        return layout;
    while (tooBig() && style.size > text.smallest) {
        // From 18 with `smallest` 17.2 it tries 17.5, then 17.2, and keeps that last layout even
        // if it is still too big.
        style.size = std::max(text.smallest, style.size - 0.5f);
        layout = LayOut(text.text, style, width);
    }
    return layout;
}

} // namespace

std::shared_ptr<const TextLayout> Text::LayoutIn(Vec2 room) const {
    if (!cache_)
        cache_ = std::make_shared<Cache>();
    // Separate entries, so that measuring and drawing in the same frame don't push each other out.
    Cache::Entry& entry = room.y < 0 ? cache_->measured : cache_->drawn;
    // Whatever changes the layout must be compared here and stored below, or a stale one is
    // returned. The text comes last as the costliest to compare.
    if (entry.layout && entry.fontSize == fontSize && entry.smallest == smallest && entry.bold == bold &&
        entry.wrap == wrap && entry.room == room && entry.text == text)
        return entry.layout;
    TextLayout layout = room.y < 0 ? LayOut(text, {fontSize, bold, false, {}}, room.x) : Fit(*this, room);
    entry = {
        text, fontSize, smallest, bold, wrap, room, std::make_shared<const TextLayout>(std::move(layout))};
    return entry.layout;
}

Vec2 Text::SizeWithin(float width) const {
    return LayoutIn({wrap ? width : -1, -1})->size;
}

float Text::PreferredWidth() const {
    return SizeWithin(-1).x;
}

} // namespace rt
