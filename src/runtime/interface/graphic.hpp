// Pictures and texts of a screen.
#pragma once

#include "runtime/math/math.hpp"
#include "runtime/render/assets.hpp"
#include "runtime/scene/world.hpp"

#include <memory>

namespace rt {

class Graphic : public Component {
public:
    Colour colour;
    bool touchable = true; // catches fingers
    DESCRIBE(Graphic, (Component), colour, touchable)
};

enum class ImageFill { None, Left, Right, Bottom, Top, Radial }; // from which edge `filled` grows
BOOST_DESCRIBE_ENUM(ImageFill, None, Left, Right, Bottom, Top, Radial)

// A picture, or with `corner` a rounded panel: fill, rim and shadow drawn crisp at any size.
class Image : public Graphic {
public:
    Asset<Sprite> sprite;
    float corner = 0;
    Colour rim{0, 0, 0, 0};
    float rimWidth = 0, shadow = 0;
    Colour lower{0, 0, 0, 0}; // colour at the lower edge, when its alpha is not 0
    ImageFill fill = ImageFill::None;
    float filled = 1;
    bool keepAspect = false; // only for pictures: shows nothing while `sprite` is empty
    DESCRIBE(Image, (Graphic), sprite, corner, rim, rimWidth, shadow, lower, fill, filled, keepAspect)
};

enum class Align { UpperLeft, Upper, UpperRight, Left, Centre, Right, LowerLeft, Lower, LowerRight };
BOOST_DESCRIBE_ENUM(Align, UpperLeft, Upper, UpperRight, Left, Centre, Right, LowerLeft, Lower, LowerRight)

struct TextLayout;

// Marks in a text: <b>, <i>, <color=#22BBC2FF>, <size=20>, each with its closing mark; <icon=hand> needs
// none.
class Text : public Graphic {
public:
    std::string text;
    float fontSize = 18;
    float smallest = 0; // shrinks down to this to fit; 0: keeps its size
    Align align = Align::Left;
    bool wrap = true, bold = false;
    float outline = 0;
    Colour outlineColour{0, 0, 0, 1};
    float shadow = 1;             // below the letters, reference units
    float PreferredWidth() const; // on one line
    void SetText(std::string value) { text = std::move(value); }
    Vec2 SizeWithin(float width) const;                          // a width below 0 is free
    std::shared_ptr<const TextLayout> LayoutIn(Vec2 room) const; // lines as they are drawn
    DESCRIBE(Text, (Graphic), text, fontSize, smallest, align, wrap, bold, outline, outlineColour, shadow,
             SetText)

private:
    struct Cache;
    mutable std::shared_ptr<Cache> cache_;
};

// Keeps the Text of its object in the player's language.
class LocalisedText : public Component {
public:
    std::string term; // "Group/Name"
    void SetTerm(std::string value);
    void SetParameter(const std::string& name, const std::string& value, bool refresh = true); // "{[name]}"
    void Refresh();
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(LocalisedText, (Component), term, SetTerm, Refresh)

private:
    int listening_ = 0;
    std::vector<std::pair<std::string, std::string>> parameters_;
};

} // namespace rt
