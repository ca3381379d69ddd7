/*
 * Lays out the children of rows, columns and grids. Wanted tells how much space a group would
 * like, asking nested groups in turn, and Arrange fits the group's own size if told to, then
 * places its children. Sizes flow down: a group reads its laid size, which its parent's Arrange
 * may just have set, so outer groups have to be arranged before inner ones. ArrangeAll does this
 * for every visible group, ArrangeAbove for one widget and those above it.
 */
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/place.hpp"
#include "runtime/interface/view.hpp"

#include <algorithm>
#include <cmath>
#include <utility>

namespace rt {

REGISTER_COMPONENT(RowLayout)
REGISTER_COMPONENT(GridLayout)

namespace {

struct Child {
    UiRect* rect;
    const LayoutElement* element;
};

// Children left out here take no space and leave no gap. Wanted and Arrange both ask this
// function, so they count the same ones.
std::vector<Child> ChildrenOf(const Object& object) {
    std::vector<Child> children;
    for (Object* o : object.Children()) {
        auto* rect = o->ActiveSelf() && !o->Dying() ? o->Get<UiRect>() : nullptr;
        auto* element = rect ? o->Get<LayoutElement>() : nullptr;
        if (rect && !(element && element->ignore))
            children.push_back({rect, element});
    }
    return children;
}

bool Fits(const LayoutGroup& group) {
    if (auto* row = dynamic_cast<const RowLayout*>(&group))
        return row->fitSize;
    auto* grid = dynamic_cast<const GridLayout*>(&group);
    return grid && grid->fitSize;
}

// The later source wins: the child's own size, then what a fitting group or a text asks for, then
// the preferred size, each side by itself. A negative preference means none.
Vec2 WantedBy(const Child& child, float width) {
    Vec2 wanted = child.rect->size;
    const Object& object = *child.rect->object;
    if (const auto* group = object.Get<LayoutGroup>(); group && Fits(*group))
        wanted = group->Wanted(width);
    else if (const auto* text = object.Get<Text>())
        wanted = text->SizeWithin(width);
    if (child.element && child.element->preferred.x >= 0)
        wanted.x = child.element->preferred.x;
    if (child.element && child.element->preferred.y >= 0)
        wanted.y = child.element->preferred.y;
    return wanted;
}

// `corner` is the upper left one, from the parent's, downward counting as negative.
void Put(UiRect& rect, Vec2 corner, Vec2 size) {
    rect.anchorMin = rect.anchorMax = {0, 1};
    rect.size = size;
    // Moves from the corner to the pivot: a size of 100 by 40 with its pivot in the middle and its
    // corner at (10, -10) gets the position (60, -30).
    rect.position = corner + Vec2(size.x * rect.pivot.x, -size.y * (1 - rect.pivot.y));
}

void Fit(const LayoutGroup& group, bool breadthToo) {
    auto* rect = group.object->Get<UiRect>();
    if (!rect)
        return;
    Vec2 now = LaidSize(*rect);
    // A width of -1 leaves the breadth open. Otherwise the present width is kept, and only the
    // height follows from it.
    Vec2 wanted = group.Wanted(breadthToo ? -1 : now.x);
    // Changes `size` by the difference, since the laid size need not equal it.
    if (breadthToo)
        rect->size.x += wanted.x - now.x;
    rect->size.y += wanted.y - now.y;
}

} // namespace

Vec2 RowLayout::Wanted(float width) const {
    const bool across = axis == Axis::Horizontal;
    float inner = width < 0 ? -1 : width - left - right;
    Vec2 sum(0);
    auto children = ChildrenOf(*object);
    for (const Child& child : children) {
        // Only a stretching column knows how wide its children will be, so only there can the
        // height of a text follow from the width.
        Vec2 wanted = WantedBy(child, across ? -1 : stretch ? inner : -1);
        sum = across ? Vec2(sum.x + wanted.x, std::max(sum.y, wanted.y))
                     : Vec2(std::max(sum.x, wanted.x), sum.y + wanted.y);
    }
    // Three children 50 wide with spacing 10 need 170. Without children the unsigned count less
    // one would wrap round, hence the check.
    if (!children.empty())
        (across ? sum.x : sum.y) += spacing * static_cast<float>(children.size() - 1);
    // A column that is given a width reports that width, whatever its children want.
    if (!across && width >= 0)
        sum.x = inner;
    return sum + Vec2(left + right, top + bottom);
}

void RowLayout::Arrange() {
    auto* rect = object->Get<UiRect>();
    if (!rect)
        return;
    const bool across = axis == Axis::Horizontal;
    // Has to come before the inner size is measured, since it changes the rectangle.
    if (fitSize)
        Fit(*this, across);
    Vec2 inner = LaidSize(*rect) - Vec2(left + right, top + bottom);
    auto children = ChildrenOf(*object);
    std::vector<Vec2> sizes;
    float used = 0, shares = 0;
    for (const Child& child : children) {
        Vec2 wanted = WantedBy(child, !across && stretch ? inner.x : -1);
        if (stretch)
            (across ? wanted.y : wanted.x) = across ? inner.y : inner.x;
        used += across ? wanted.x : wanted.y;
        shares += child.element ? child.element->grow : 0;
        sizes.push_back(wanted);
    }
    if (!children.empty())
        used += spacing * static_cast<float>(children.size() - 1);
    // Never negative: children that want too much keep their length and run over the end.
    float free = std::max(0.f, (across ? inner.x : inner.y) - used);
    Vec2 corner(left, -top);
    for (std::size_t i = 0; i < children.size(); ++i) {
        // A reference, so that growing it also changes the size handed to Put.
        float& length = across ? sizes[i].x : sizes[i].y;
        // With 100 free and shares of 1 and 3, the children gain 25 and 75.
        if (shares > 0 && children[i].element)
            length += free * children[i].element->grow / shares;
        Vec2 at = corner;
        // Centres the child in the height of the row; in a column, children stay at the left.
        if (across && !stretch)
            at.y -= (inner.y - sizes[i].y) / 2;
        Put(*children[i].rect, at, sizes[i]);
        (across ? corner.x : corner.y) += (across ? 1.f : -1.f) * (length + spacing);
    }
}

namespace {

int ColumnsOf(const GridLayout& grid, float width) {
    if (grid.columns > 0)
        return grid.columns;
    // One spacing is added because n cells have only n - 1 gaps: 320 wide with cells of 100 and
    // spacing 10 gives 330 / 110 = 3. The small extra keeps rounding from losing a column that
    // just fits.
    float inner = width - grid.left - grid.right + grid.spacing.x + 0.01f;
    return std::max(1, static_cast<int>(std::floor(inner / (grid.cell.x + grid.spacing.x))));
}

} // namespace

Vec2 GridLayout::Wanted(float width) const {
    const auto* rect = object->Get<UiRect>();
    int perRow = ColumnsOf(*this, width >= 0 ? width : rect ? LaidSize(*rect).x : cell.x);
    int count = static_cast<int>(ChildrenOf(*object).size());
    // Rounds up: 7 children at 3 a row need 3 rows.
    int rows = (count + perRow - 1) / perRow;
    Vec2 cells(perRow, rows);
    // Without children there are 0 rows, and the maximum keeps the gaps from counting as -1.
    return cells * cell + glm::max(cells - 1.f, Vec2(0)) * spacing + Vec2(left + right, top + bottom);
}

void GridLayout::Arrange() {
    auto* rect = object->Get<UiRect>();
    if (!rect)
        return;
    if (fitSize)
        Fit(*this, false);
    const std::vector<Child> children = ChildrenOf(*object);
    const int count = static_cast<int>(children.size());
    int perRow = ColumnsOf(*this, LaidSize(*rect).x);
    Vec2 size = cell;
    if (shrink) {
        // One spacing more than the real space, as each cell below is counted together with a gap.
        const Vec2 inner = LaidSize(*rect) - Vec2(left + right, top + bottom) + spacing;
        const auto rows = [&] { return static_cast<float>((count + perRow - 1) / perRow); };
        // Adds columns, and so makes cells smaller, until the rows fit the height or all stand in
        // one row. Eight cells of 100 by 100 without spacing in 400 by 150 go from 4 columns to 6,
        // at about 67 each.
        while (perRow < count && rows() * (size.y + spacing.y) > inner.y + 0.01f) {
            ++perRow;
            // The height shrinks by the same factor as the width, so cells keep their shape.
            size = cell * (inner.x / static_cast<float>(perRow) - spacing.x) / cell.x;
        }
    }
    // The first layout does not count as a change, for `size_` is still zero then.
    if (const Vec2 before = std::exchange(size_, size); before != size && before != Vec2(0))
        laidAnew_ = Time().unscaledNow;
    int index = 0;
    for (const Child& child : children) {
        // With 3 a row, index 5 is column 2 in the second row; rows count downward as negative.
        Vec2 step = Vec2(index % perRow, -(index / perRow)) * (size + spacing);
        Put(*child.rect, Vec2(left, -top) + step, size);
        ++index;
    }
}

bool GridLayout::JustLaidAnew() const {
    return laidAnew_ > 0 && Time().unscaledNow - laidAnew_ < kMoment;
}

// Climbs first, up to the canvas or the topmost parent, and arranges on the way back, so each
// group finds its own size settled.
void ArrangeAbove(const Object& widget) {
    if (widget.Parent() && !widget.Get<Canvas>())
        ArrangeAbove(*widget.Parent());
    if (auto* group = widget.Get<LayoutGroup>())
        group->Arrange();
}

void ArrangeAll() {
    struct Entry {
        int depth;
        LayoutGroup* group;
    };
    std::vector<Entry> groups;
    for (LayoutGroup* group : FindAll<LayoutGroup>()) {
        if (!group->Enabled())
            continue;
        int depth = 0;
        bool seen = true;
        for (const Object* o = group->object; o && seen; o = o->Parent()) {
            const auto* panel = o->Get<Panel>();
            // One hidden panel anywhere above is enough to leave the group out.
            seen = !panel || panel->Visible();
            ++depth;
        }
        if (seen) // a closed window is arranged once it opens
            groups.push_back({depth, group});
    }
    // Fewer ancestors come first, so parents precede their children; groups of equal depth keep
    // the order they were found in.
    std::ranges::stable_sort(groups, {}, &Entry::depth);
    for (const Entry& entry : groups)
        entry.group->Arrange();
}

} // namespace rt
