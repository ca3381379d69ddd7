// Places of widgets: rectangles on a 960 x 540 reference screen, scaled to any size and kept clear of
// notches. Axes as on paper turned up: x right, y up; a value below the top edge is negative.
#pragma once

#include "runtime/scene/world.hpp"

#include <optional>

namespace rt {

struct Area { // min is the lower left corner
    Vec2 min{0}, max{0};
    Vec2 Size() const { return max - min; }
    Vec2 Centre() const { return (min + max) * 0.5f; }
    bool Contains(Vec2 p) const { return p.x >= min.x && p.y >= min.y && p.x < max.x && p.y < max.y; }
    bool Contains(const Area& a) const {
        return a.min.x >= min.x && a.min.y >= min.y && a.max.x <= max.x && a.max.y <= max.y;
    }
    bool Meets(const Area& a) const { // more than at an edge
        return a.min.x < max.x && a.max.x > min.x && a.min.y < max.y && a.max.y > min.y;
    }
    std::vector<Area> Without(const Area& hole) const; // up to four parts that lie around it
};

// Every widget's object has one. Anchors are parts (0 to 1) of the parent's rectangle.
class UiRect : public Component {
public:
    Vec2 anchorMin{0.5f}, anchorMax{0.5f}, pivot{0.5f};
    Vec2 position{0}; // of the pivot, from the anchors
    Vec2 size{100};   // beyond what lies between the anchors

    Vec2 OffsetMin() const; // lower left corner from the lower left anchor
    Vec2 OffsetMax() const;
    void SetOffsets(Vec2 min, Vec2 max);
    Vec2 Size() const;                                   // as laid out, reference units
    Area OnScreen() const;                               // pixels; up to date after changes in this frame
    std::optional<Vec2> ScreenToLocal(Vec2 pixel) const; // from the pivot, reference units
    void SetLocalPosition(Vec2 fromParentPivot);

    DESCRIBE(UiRect, (Component), anchorMin, anchorMax, pivot, position, size)
};

// Root of a tree of widgets. Draw order is tree order; higher `depth` lies above lower.
class Canvas : public Component {
public:
    int depth = 0;
    bool inWorld =
        false; // hangs at the object's place in the world: names and bars over heads, under all screens
    float Scale() const; // pixels a reference unit
    void OnEnable() override;
    DESCRIBE(Canvas, (Component), depth, inWorld)
};

// Opacity, and whether fingers reach it, for all below.
class CanvasGroup : public Component {
public:
    float alpha = 1;
    bool interactable = true, blocksTouches = true;
    DESCRIBE(CanvasGroup, (Component), alpha, interactable, blocksTouches)
};

// Cuts all below at its edges.
class Mask : public Component {
public:
    DESCRIBE(Mask, (Component))
};

enum class Axis { Horizontal, Vertical };
BOOST_DESCRIBE_ENUM(Axis, Horizontal, Vertical)

// Places its active children. Texts among them get the room their lines need, others keep their size.
class LayoutGroup : public Component {
public:
    virtual void Arrange() = 0;                 // once a frame, and when a place is asked for
    virtual Vec2 Wanted(float width) const = 0; // reference units; a width below 0 is free
    DESCRIBE(LayoutGroup, (Component))
};

// One after another.
class RowLayout : public LayoutGroup {
public:
    Axis axis = Axis::Vertical;
    float spacing = 0;
    float left = 0, top = 0, right = 0, bottom = 0;
    bool stretch = true;  // children take the whole breadth
    bool fitSize = false; // grows and shrinks with its children
    void Arrange() override;
    Vec2 Wanted(float width) const override;
    DESCRIBE(RowLayout, (LayoutGroup), axis, spacing, left, top, right, bottom, stretch, fitSize)
};
class GridLayout : public LayoutGroup {
public:
    Vec2 cell{64}, spacing{8};
    float left = 0, top = 0, right = 0, bottom = 0;
    int columns = 0;      // 0: as many as fit
    bool fitSize = false; // grows downward with its rows
    bool shrink = false;  // smaller cells, more in a row, when they would run out below
    void Arrange() override;
    Vec2 Wanted(float width) const override;
    bool JustLaidAnew() const; // in cells of another size: a finger on its way meant what lay there before
    DESCRIBE(GridLayout, (LayoutGroup), cell, spacing, left, top, right, bottom, columns, fitSize, shrink)

private:
    Vec2 size_{0};        // of the cells; 0: never laid yet
    double laidAnew_ = 0; // real time; 0: never yet
};
class LayoutElement : public Component {
public:
    Vec2 preferred{-1};  // -1: its own
    float grow = 0;      // share of the free room
    bool ignore = false; // placed by its anchors
    DESCRIBE(LayoutElement, (Component), preferred, grow, ignore)
};

} // namespace rt
