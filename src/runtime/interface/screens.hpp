// Immediate-mode screens, called from OnGui: absolute rectangles in pixels, from the top left corner of the
// screen or of the enclosing group. A button answers true once a click.
#pragma once

#include "runtime/interface/graphic.hpp"

namespace rt::Gui {

struct Box {
    float x, y, width, height;
};
struct Style {
    float fontSize = 18;
    Colour text{}, back{0.13f, 0.17f, 0.23f, 0.9f};
    Align align = Align::Centre;
};
enum class Fit { Stretch, Whole, Cover };

bool Button(Box box, std::string_view text, const Style* style = nullptr);
inline bool Button(Box box, const char* text, const Style* style = nullptr) {
    return Button(box, std::string_view(text), style);
}
inline bool Button(Box box, const std::string& text, const Style* style = nullptr) {
    return Button(box, std::string_view(text), style);
}
bool Button(Box box, const Asset<Sprite>& picture);
void Label(Box box, std::string_view text, const Style* style = nullptr);
void Panel(Box box, std::string_view title = "", const Style* style = nullptr);
void TextField(Box box, std::string& text); // edits in place; one field is open at a time
void Picture(Box box, const Asset<Sprite>& picture, Colour tint = {}, bool blend = true,
             Fit fit = Fit::Stretch);
void BeginGroup(Box box); // cuts, and moves the origin
void EndGroup();
Vec2 BeginScroll(Box view, Vec2 position, Box content);
void EndScroll();
void SetStyle(const Style* style); // for all that follow; null: the plain one
void SetDepth(int depth);          // of this component's screen; lower lies above
Vec2 LabelSize(std::string_view text, const Style* style = nullptr);

} // namespace rt::Gui
