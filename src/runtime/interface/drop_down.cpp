/*
 * Shows the chosen option and, on a click, builds the list of options as new objects under the
 * nearest canvas. The root of that tree is a transparent button over everything, which closes the
 * list; on it lies a window with one button per option. Picking a row closes the list and calls
 * Set, which updates the label and then reports the change. list_ refers to the root, so a second
 * click or a disabled field can take the whole list away.
 */
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/place.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/interface/widgets.hpp"

#include <algorithm>

namespace rt {

REGISTER_COMPONENT(DropDown)

namespace {

Object& Widget(const char* name, Object& parent, Vec2 anchorMin, Vec2 anchorMax) {
    Object& object = Create(name, &parent);
    auto& rect = object.Add<UiRect>();
    rect.anchorMin = anchorMin;
    rect.anchorMax = anchorMax;
    rect.size = Vec2(0);
    return object;
}

Object& CanvasAbove(Object& object) {
    Canvas* canvas = object.GetInParents<Canvas>();
    return canvas ? *canvas->object : object;
}

constexpr float kMostRows = 6;

} // namespace

void DropDown::OnStart() {
    Show();
}

void DropDown::Show() {
    if (label)
        label->SetText(selected >= 0 && selected < static_cast<int>(options.size())
                           ? options[static_cast<std::size_t>(selected)]
                           : "");
}

// Clamps instead of refusing: with three options, 7 selects the last one, index 2. Choosing what
// is already selected reports nothing, and listeners run only after the field and its label hold
// the new choice.
void DropDown::Set(int index) {
    index = options.empty() ? 0 : std::clamp(index, 0, static_cast<int>(options.size()) - 1);
    if (index == selected)
        return;
    selected = index;
    Show();
    changed(selected);
}

void DropDown::OnClick(const PointerEvent&) {
    if (list_)
        Destroy(list_.Get());
    else if (Usable() && !options.empty())
        Open();
}

void DropDown::OnDisable() {
    // The list hangs below the canvas and not below this object, so it would not go along by
    // itself.
    if (list_)
        Destroy(list_.Get());
    Control::OnDisable();
}

// The list looks like the field it belongs to, and lies over the whole canvas: a tap beside it closes it.
void DropDown::Open() {
    Object& canvas = CanvasAbove(*object);
    Object& cover = Widget("DropDownList", canvas, {0, 0}, {1, 1});
    list_ = Ref<Object>(cover);
    cover.Add<Image>().colour = {0, 0, 0, 0};
    // Holds its own copy of the reference, so a listener closes the list it was made for, whatever
    // list_ refers to by then.
    auto close = [cover = list_] { Destroy(cover.Get()); };
    auto& beside = cover.Add<Button>();
    beside.onClick.listeners.Add(*this, close);
    if (auto* window = object->GetInParents<Panel>()) // stays active when it goes
        window->hiddenEvent.Add(beside, close);

    Place root = PlaceOf(canvas), field = PlaceOf(*object);
    // On-screen sizes are divided by the scale to get the units that UiRect counts in.
    Vec2 size = field.area.Size() / field.scale;
    // Ten options in a field 30 high give a window of 180, not 300; the remaining rows are reached
    // by scrolling.
    float height = size.y * std::min(static_cast<float>(options.size()), kMostRows);
    Area area = field.OnScreen();
    float below = (area.min.y - root.area.min.y) / root.scale;
    Object& window = Widget("Window", cover, {0, 0}, {0, 0});
    auto& windowRect = *window.Get<UiRect>();
    // The window hangs from the lower edge of the field if the room below suffices, else it stands
    // on the upper edge. With a height of 180 and only 150 below, the pivot is 0 and the list
    // grows upwards.
    windowRect.pivot = {0, below >= height ? 1.f : 0.f};
    windowRect.size = {size.x, height};
    windowRect.position =
        (Vec2(area.min.x, below >= height ? area.min.y : area.max.y) - root.area.min) / root.scale;
    auto& back = window.Add<Image>();
    if (const auto* look = object->Get<Image>()) {
        back.colour = look->colour;
        back.corner = look->corner;
        back.rim = look->rim;
        back.rimWidth = look->rimWidth;
    }
    // The field itself may be translucent, but the list lies over other widgets, which must not
    // shine through its rows.
    back.colour.a = 1;

    Object& rows = Widget("Rows", window, {0, 1}, {1, 1});
    rows.Get<UiRect>()->pivot = {0.5f, 1};
    rows.Add<RowLayout>().fitSize = true;
    window.Add<ScrollView>().content = Ref<UiRect>(rows.Get<UiRect>());
    for (int i = 0; i < static_cast<int>(options.size()); ++i) {
        Object& row = Widget("Option", rows, {0, 1}, {1, 1});
        row.Get<UiRect>()->size = {0, size.y};
        auto& light = row.Add<Image>();
        light.colour = {1, 1, 1, i == selected ? 0.12f : 0.f};
        light.corner = back.corner;
        Object& caption = Widget("Text", row, {0, 0}, {1, 1});
        caption.Get<UiRect>()->size = {-24, 0};
        auto& text = caption.Add<Text>();
        text.text = options[static_cast<std::size_t>(i)];
        text.fontSize = label ? label->fontSize : text.fontSize;
        text.smallest = text.fontSize / 2;
        text.wrap = false;
        // This listener outlives Open, so it takes i and close by value; a reference to either
        // would dangle.
        row.Add<Button>().onClick.listeners.Add(*this, [this, i, close] {
            close();
            Set(i);
        });
    }
}

} // namespace rt
