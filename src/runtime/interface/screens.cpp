/*
 * Lets components put up buttons, labels, groups and scroll views by plain calls from frame to
 * frame. A call places its box in the innermost open region; controls note their frame as one that
 * takes fingers, and whatever is visible is queued as a closure, which Paint runs later by depth.
 * What lies on top is known only when all have called, so a press is judged by the boxes of the
 * frame before. NewFrame must come before a frame's calls: it hands those boxes on, empties the
 * queue and brings the fingers up to date.
 */
#include "runtime/interface/screens.hpp"

#include "runtime/input/input.hpp"
#include "runtime/interface/gui.hpp"
#include "runtime/interface/letters.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/sprite.hpp"
#include "runtime/scene/lifecycle.hpp"

#include <algorithm>
#include <cmath>

namespace rt::Gui {
namespace {

struct Region { // of a group or scroll view
    ImVec2 origin;
    Frame clip;
};

struct Order {
    int depth = 0;
    int call = 0; // within the frame
    // At equal depth the later call wins, as it is painted later: depth 0, call 7 lies above depth
    // 0, call 3, but below depth -1, call 1.
    bool Above(const Order& other) const {
        return depth != other.depth ? depth < other.depth : call > other.call;
    }
};

struct Drawing {
    Order order;
    Frame clip;
    std::function<void(Brush&)> draw;
};

struct Hot { // takes fingers
    Order order;
    Frame frame; // already cut
};

struct Finger {
    int id;
    ImVec2 start, now, moved;
    // A finger that has gone stays for one more frame with `held` false, so that boxes can still
    // see the click. `used` means that a click or a drag has claimed it.
    bool held = true, lifted = false, used = false;
};

struct State {
    std::vector<Drawing> drawings;
    std::vector<Hot> hot, lastHot;
    std::vector<Finger> fingers;
    std::vector<Region> areas;
    const Component* caller = nullptr;
    std::uint64_t frame = 0;
    Order order;
    Style style;
    std::string field; // the open text field, by place
};

State& Now() {
    static State state;
    return state;
}

ImVec2 Down(Vec2 pixel) {
    // Touches count y from the bottom, these screens from the top: on a screen 600 high, 550
    // becomes 50.
    return {pixel.x, static_cast<float>(Screen::Height()) - pixel.y};
}

bool Inside(const Frame& frame, ImVec2 p) {
    return p.x >= frame.min.x && p.y >= frame.min.y && p.x < frame.max.x && p.y < frame.max.y;
}

Frame Cut(const Frame& a, const Frame& b) {
    // Frames that don't meet give a max at or below the min, which Inside never matches and Paint
    // skips.
    return {{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)},
            {std::min(a.max.x, b.max.x), std::min(a.max.y, b.max.y)}};
}

Frame WholeScreen() {
    return {{0, 0}, {static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())}};
}

// Every component starts with a clean slate, whatever the one before left open.
State& Begin() {
    State& state = Now();
    const Component* caller = Lifecycle::State().calling;
    if (state.caller != caller || state.frame != Time().frame) {
        state.caller = caller;
        state.frame = Time().frame;
        // The whole screen is the lowest region. EndGroup never removes it, so `areas.back()` is
        // valid after any Begin.
        state.areas.assign(1, {{0, 0}, WholeScreen()});
        state.order.depth = 0;
        state.style = {};
    }
    // Runs on across components, so at equal depth a later component lies above an earlier one.
    ++state.order.call;
    return state;
}

Frame Placed(const State& state, Box box) {
    ImVec2 origin = state.areas.back().origin;
    return {{origin.x + box.x, origin.y + box.y},
            {origin.x + box.x + box.width, origin.y + box.y + box.height}};
}

void Draw(State& state, std::function<void(Brush&)> draw) {
    // Order and clip are taken now, since later calls change both before Paint runs the closure.
    state.drawings.push_back({state.order, state.areas.back().clip, std::move(draw)});
}

const Hot* TopmostOf(const std::vector<Hot>& hot, ImVec2 p) {
    const Hot* top = nullptr;
    for (const Hot& h : hot)
        if (Inside(h.frame, p) && (!top || h.order.Above(top->order)))
            top = &h;
    return top;
}

// A box that was on top in the last frame, at the same place.
bool Reached(const State& state, const Frame& frame, ImVec2 p) {
    // Boxes have no identity of their own, so the cut frame stands for it. A box that is new, or
    // has moved since the last frame, isn't reached until it has stayed in place for a frame.
    const Hot* top = TopmostOf(state.lastHot, p);
    return top && top->frame.min.x == frame.min.x && top->frame.min.y == frame.min.y &&
           top->frame.max.x == frame.max.x && top->frame.max.y == frame.max.y;
}

struct Touched {
    bool held = false, clicked = false;
};
Touched Touch(State& state, const Frame& frame) {
    // Only the visible part counts. The finger must have gone down in it, with this box on top
    // there, and still be in it: sliding off before lifting clicks nothing.
    Frame seen = Cut(frame, state.areas.back().clip);
    state.hot.push_back({state.order, seen});
    Touched touched;
    for (Finger& finger : state.fingers) {
        if (finger.used || !Inside(seen, finger.start) || !Inside(seen, finger.now) ||
            !Reached(state, seen, finger.start))
            continue;
        touched.held |= finger.held;
        if (finger.lifted) {
            finger.used = true; // nobody else sees this click
            touched.clicked = true;
        }
    }
    return touched;
}

void DrawText(State& state, Frame frame, std::string text, const Style& style) {
    // The closure owns its text and style, as the caller's may be gone by the time it runs.
    Draw(state, [frame, text = std::move(text), style](Brush& brush) {
        TextLook look;
        look.colour = style.text;
        look.align = style.align;
        look.shadow = 1;
        brush.Text(frame, LayOut(text, {style.fontSize, false, false, {}}, frame.Width()), look);
    });
}

void DrawBack(State& state, Frame frame, Colour colour) {
    Draw(state, [frame, colour](Brush& brush) {
        PanelLook look;
        look.upper = look.lower = colour;
        look.corner = 6;
        look.rim = {1, 1, 1, 0.25f * colour.a};
        look.rimWidth = 1;
        brush.Panel(frame, look);
    });
}

Frame Inner(Frame frame, float by) {
    return {{frame.min.x + by, frame.min.y + by}, {frame.max.x - by, frame.max.y - by}};
}

Colour Pushed(Colour colour, bool held) {
    return held ? Colour{colour.r * 0.7f, colour.g * 0.7f, colour.b * 0.7f, colour.a} : colour;
}

} // namespace

void NewFrame() {
    State& state = Now();
    state.drawings.clear();
    // The boxes of the finished frame become the ones that presses are judged by.
    state.lastHot = std::exchange(state.hot, {});
    state.order.call = 0;
    state.caller = nullptr;
    if (state.lastHot.empty() && state.fingers.empty() && Input::Touches().empty())
        return;
    // The order matters: fingers that ended in the last frame go first, then the rest count as
    // gone until a touch below confirms them. One that vanishes without an end is dropped a frame
    // later and clicks nothing, as `lifted` stays false.
    std::erase_if(state.fingers, [](const Finger& finger) { return !finger.held; });
    for (Finger& finger : state.fingers)
        finger.held = false;
    for (const Input::Touch& touch : Input::Touches()) {
        auto known = std::ranges::find(state.fingers, touch.id, &Finger::id);
        // An id that begins again is a new press: the old finger is replaced, so that its start
        // and `used` don't carry over.
        if (known == state.fingers.end() || touch.phase == Input::Phase::Began) {
            if (known != state.fingers.end())
                state.fingers.erase(known);
            state.fingers.push_back({touch.id, Down(touch.position), {}, {}});
            known = state.fingers.end() - 1;
        }
        known->now = Down(touch.position);
        known->moved = {touch.moved.x, -touch.moved.y};
        known->lifted = touch.phase == Input::Phase::Ended;
        // A cancelled touch is neither held nor lifted, so it never clicks.
        known->held = !known->lifted && touch.phase != Input::Phase::Cancelled;
    }
}

bool Covers(Vec2 pixel) {
    const State& state = Now();
    // During a frame `hot` holds only the boxes called so far; the last frame's answer for those
    // still to come.
    return TopmostOf(state.hot, Down(pixel)) || TopmostOf(state.lastHot, Down(pixel));
}

void Paint(Brush& brush) {
    auto drawings = Now().drawings;
    // Higher depths are painted first and so end up below. The sort must be stable to keep the
    // order of calls within a depth, which is what Order::Above goes by.
    std::ranges::stable_sort(
        drawings, [](const Drawing& a, const Drawing& b) { return a.order.depth > b.order.depth; });
    for (const Drawing& drawing : drawings) {
        if (drawing.clip.Width() <= 0 || drawing.clip.Height() <= 0)
            continue;
        brush.list.PushClipRect(drawing.clip.min, drawing.clip.max);
        drawing.draw(brush);
        brush.list.PopClipRect();
    }
}

bool Button(Box box, std::string_view text, const Style* style) {
    State& state = Begin();
    const Style look = style ? *style : state.style;
    Frame frame = Placed(state, box);
    Touched touched = Touch(state, frame);
    DrawBack(state, frame, Pushed(look.back, touched.held));
    DrawText(state, Inner(frame, 4), std::string(text), look);
    return touched.clicked;
}

bool Button(Box box, const Asset<Sprite>& picture) {
    State& state = Begin();
    Touched touched = Touch(state, Placed(state, box));
    // Picture starts a call of its own and places the box itself, so it gets the box and not the
    // frame.
    Picture(box, picture, Pushed({}, touched.held));
    return touched.clicked;
}

void Label(Box box, std::string_view text, const Style* style) {
    State& state = Begin();
    DrawText(state, Placed(state, box), std::string(text), style ? *style : state.style);
}

void Panel(Box box, std::string_view title, const Style* style) {
    State& state = Begin();
    Style look = style ? *style : state.style;
    Frame frame = Placed(state, box);
    // Keeps fingers from what lies under the panel, though it asks for no click itself. Controls
    // called after it lie above it and still get theirs.
    state.hot.push_back({state.order, Cut(frame, state.areas.back().clip)});
    DrawBack(state, frame, look.back);
    look.align = Align::Upper;
    if (!title.empty())
        DrawText(state, Inner(frame, 6), std::string(title), look);
}

void TextField(Box box, std::string& text) {
    State& state = Begin();
    Frame frame = Placed(state, box);
    // Recognises the field in the next frame by its component and its corner within the region, so
    // scrolling around it doesn't close it, but another box position does.
    const std::string name = fmt::format("{}/{}/{}", state.caller ? state.caller->Serial() : 0, box.x, box.y);
    Touched touched = Touch(state, frame);
    if (touched.clicked)
        state.field = name;
    // Asked after the click, so a field takes typed text in the very frame that opens it. As there
    // is one name, opening a field closes the one before.
    const bool open = state.field == name;
    if (open) {
        text += Input::TypedText();
        if (Input::KeyDown("Backspace"))
            RemoveLastLetter(text);
        if (Input::KeyDown("Return") || Input::KeyDown("Escape"))
            state.field.clear();
    }
    DrawBack(state, frame, {0.05f, 0.07f, 0.1f, 0.95f});
    Style look = state.style;
    look.align = Align::Left;
    DrawText(state, Inner(frame, 6), open ? text + "|" : text, look);
}

void Picture(Box box, const Asset<Sprite>& picture, Colour tint, bool blend, Fit fit) {
    State& state = Begin();
    Frame frame = Placed(state, box);
    const Sprite* sprite = picture.Get();
    // Without a sprite nothing is drawn, but a picture button has noted its frame by then and
    // still takes clicks.
    if (!sprite)
        return;
    Draw(state, [frame, sprite, tint, blend, fit](Brush& brush) {
        if (!blend)
            brush.list.AddRectFilled(frame.min, frame.max, IM_COL32_BLACK);
        if (fit == Fit::Stretch || sprite->icon || sprite->width <= 0 || sprite->height <= 0)
            return brush.Picture(frame, *sprite, tint, 1);
        float x = frame.Width() / static_cast<float>(sprite->width);
        float y = frame.Height() / static_cast<float>(sprite->height);
        // A sprite of 200 x 100 in a frame of 100 x 100 has scales 0.5 and 1: Whole draws it as
        // 100 x 50, Cover as 200 x 100, of which the clip below leaves the middle.
        float scale = fit == Fit::Whole ? std::min(x, y) : std::max(x, y);
        float width = static_cast<float>(sprite->width) * scale,
              height = static_cast<float>(sprite->height) * scale;
        ImVec2 min{(frame.min.x + frame.max.x - width) / 2, (frame.min.y + frame.max.y - height) / 2};
        brush.list.PushClipRect(frame.min, frame.max, true);
        brush.PicturePart({min, {min.x + width, min.y + height}}, *sprite, tint, {0, 0}, {1, 1});
        brush.list.PopClipRect();
    });
}

void BeginGroup(Box box) {
    State& state = Begin();
    Frame frame = Placed(state, box);
    // The origin is the box's own corner even where that is cut away; the clip can only get
    // narrower.
    state.areas.push_back({frame.min, Cut(frame, state.areas.back().clip)});
}

void EndGroup() {
    State& state = Begin();
    if (state.areas.size() > 1)
        state.areas.pop_back();
}

Vec2 BeginScroll(Box view, Vec2 position, Box content) {
    State& state = Begin();
    Frame frame = Placed(state, view), seen = Cut(frame, state.areas.back().clip);
    state.hot.push_back({state.order, seen});
    for (Finger& finger : state.fingers) {
        if (!Inside(seen, finger.start))
            continue;
        position -= Vec2(finger.moved.x, finger.moved.y);
        // Has to happen before the content's controls are called, as they skip used fingers.
        if (std::hypot(finger.now.x - finger.start.x, finger.now.y - finger.start.y) > DragThreshold())
            finger.used = true; // a drag clicks nothing
    }
    if (Inside(seen, Down(Input::Pointer())))
        position.y -= 60 * Input::Axis("Wheel");
    // Content 1000 high in a view of 300 scrolls from 0 to 700; content that fits stays at 0.
    Vec2 room(std::max(0.f, content.width - view.width), std::max(0.f, content.height - view.height));
    position = glm::clamp(position, Vec2(0), room);
    // Shifts the origin back by what has been scrolled: at position 50, a box at y 60 shows 10
    // below the view's top. The position isn't kept here, so the caller has to pass the returned
    // one in again next frame.
    state.areas.push_back(
        {{frame.min.x - position.x - content.x, frame.min.y - position.y - content.y}, seen});
    return position;
}

void EndScroll() {
    EndGroup();
}

void SetStyle(const Style* style) {
    // Holds until another component calls or a new frame starts, when Begin resets it.
    Begin().style = style ? *style : Style{};
}

void SetDepth(int depth) {
    Begin().order.depth = depth;
}

Vec2 LabelSize(std::string_view text, const Style* style) {
    return LayOut(text, {(style ? *style : Begin().style).fontSize, false, false, {}}, -1).size;
}

} // namespace rt::Gui
