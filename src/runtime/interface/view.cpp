/*
 * Flattens the enabled canvases into one list of items in painting order. Canvases are placed and
 * sorted first; then a walk goes down each object tree and gives every child a copy of its
 * parent's item, so that place, fading, clipping and usability add up on the way down and siblings
 * don't touch one another. A parent is listed before its children and so lies beneath them. The
 * Seen value decides whether pressed looks and just hidden panels count.
 */
#include "runtime/interface/view.hpp"

#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/screen.hpp"

#include <algorithm>

namespace rt {
namespace {

// What a component is to the walk, found out once a type.
enum Role : unsigned char {
    kNone = 0,
    kRect = 1,
    kGraphic = 2,
    kControl = 4,
    kGroup = 8,
    kPanel = 16,
    kHandler = 32,
    kClip = 64,
    // Set for each type once looked at: a type without any role is then still not zero and isn't
    // cast again.
    kAsked = 128
};

unsigned char RolesOf(Component& c) {
    static std::vector<unsigned char> known;
    auto index = static_cast<std::size_t>(c.Type().index);
    // New places are filled with zero, which means not asked yet.
    if (index >= known.size())
        known.resize(index + 1);
    if (!known[index]) {
        auto is = [&](auto* as, Role role) { return as ? role : kNone; };
        known[index] = static_cast<unsigned char>(
            kAsked | is(dynamic_cast<UiRect*>(&c), kRect) | is(dynamic_cast<Graphic*>(&c), kGraphic) |
            is(dynamic_cast<Control*>(&c), kControl) | is(dynamic_cast<CanvasGroup*>(&c), kGroup) |
            is(dynamic_cast<Panel*>(&c), kPanel) | is(dynamic_cast<PointerHandler*>(&c), kHandler) |
            is(dynamic_cast<ScrollView*>(&c), kClip) | is(dynamic_cast<Mask*>(&c), kClip));
    }
    return known[index];
}

struct Parts {
    const UiRect* rect = nullptr;
    const Graphic* graphic = nullptr;
    const Control* control = nullptr;
    const CanvasGroup* group = nullptr;
    const Panel* panel = nullptr;
    bool handles = false, clips = false;
};

// When several enabled components share a role, the last one in the object's order wins.
Parts PartsOf(const Object& object) {
    Parts parts;
    for (Component* c : object.Components()) {
        unsigned char roles = RolesOf(*c);
        // Taken before the look at Enabled: a disabled rect still says where its object lies.
        if (roles & kRect)
            parts.rect = static_cast<UiRect*>(c);
        if (roles == kAsked || !c->Enabled())
            continue;
        if (roles & kGraphic)
            parts.graphic = static_cast<Graphic*>(c);
        if (roles & kControl)
            parts.control = static_cast<Control*>(c);
        if (roles & kGroup)
            parts.group = static_cast<CanvasGroup*>(c);
        if (roles & kPanel)
            parts.panel = static_cast<Panel*>(c);
        parts.handles |= (roles & kHandler) != 0;
        parts.clips |= (roles & kClip) != 0;
    }
    return parts;
}

// Areas that don't meet come out with min beyond max: 0 to 100 and 150 to 200 give 150 to 100.
Area Overlap(const Area& a, const Area& b) {
    return {glm::max(a.min, b.min), glm::min(a.max, b.max)};
}

class Walk {
public:
    Walk(std::vector<ViewItem>& items, Seen seen) : items_(items), seen_(seen) {}

    void Visit(Object& object, const ViewItem& parent, bool root) {
        if (!object.ActiveSelf())
            return;
        Parts parts = PartsOf(object);
        // Such a panel skips Move below, which would fade and shift it and take its touch away
        // once it is no longer shown.
        const bool justGone = parts.panel && seen_ == Seen::AMomentAgo && parts.panel->JustHidden();
        if (parts.panel && !parts.panel->Visible() && !justGone)
            return;
        ViewItem item = parent;
        item.object = &object;
        item.graphic = parts.graphic;
        if (!root)
            item.place = PlaceBelow(parent.place, object, parts.rect);
        if (parts.panel && !justGone)
            Move(item, *parts.panel);
        // Groups multiply: 0.5 within 0.5 leaves 0.25. At 0 nothing below can be touched either.
        if (parts.group) {
            item.alpha *= parts.group->alpha;
            item.touchable = item.touchable && parts.group->blocksTouches && parts.group->alpha > 0;
            item.usable = item.usable && parts.group->interactable;
        }
        if (parts.control && seen_ == Seen::Drawn)
            Press(item, *parts.control);
        if (parts.graphic || (parts.handles && parts.rect)) {
            items_.push_back(item);
            // Only the listed copy loses its touch. The children go on from `item`, so a button on
            // an untouchable picture still works.
            items_.back().touchable = item.touchable && (!parts.graphic || parts.graphic->touchable);
        }
        // Comes after the listing, so a window cuts its children but not itself.
        if (parts.clips)
            item.clip = Overlap(item.clip, item.place.OnScreen());
        for (Object* child : object.Children())
            if (!child->Get<Canvas>()) // has its own turn
                Visit(*child, item, false);
    }

private:
    static void Move(ViewItem& item, const Panel& panel) {
        Panel::Look look = panel.Now();
        item.alpha *= look.alpha;
        item.touchable = item.touchable && panel.shown;
        Vec2 screen(Screen::Width(), Screen::Height());
        // The scaling stands on the right and works about the widget's own centre, the shift on
        // the left in shares of the screen: 0.5 away on a width of 1920 is 960.
        if (look.scale != 1)
            item.place.warp = item.place.warp * Warp::About(item.place.area.Centre(), Vec2(look.scale));
        if (look.away != Vec2(0))
            item.place.warp = Warp{{1, 0}, {0, 1}, look.away * screen} * item.place.warp;
    }
    // Fully pressed, the scale is 0.94 and the light 0.82. Children take both over, so a label
    // shrinks along with its button.
    static void Press(ViewItem& item, const Control& control) {
        float press = control.PressLook();
        if (press > 0) {
            item.place.warp =
                item.place.warp * Warp::About(item.place.area.Centre(), Vec2(1 - 0.06f * press));
            item.light *= 1 - 0.18f * press;
        }
        if (!control.interactable || !item.usable) {
            item.alpha *= 0.55f;
            item.light *= 0.7f;
        }
    }

    std::vector<ViewItem>& items_;
    Seen seen_;
};

} // namespace

std::vector<ViewItem> ViewOfInterface(Seen seen) {
    struct Layer {
        Canvas* canvas;
        Place place;
        float distance; // of those in the world: the far ones first
    };
    std::vector<Layer> layers;
    const Camera* camera = nullptr;
    for (Canvas* canvas : FindAll<Canvas>()) {
        if (!canvas->Enabled())
            continue;
        Layer layer{canvas, PlaceOf(*canvas), 0};
        if (layer.place.behind)
            continue;
        // The camera is looked up only once a canvas in the world needs it. Without one the
        // distance stays 0.
        if (canvas->inWorld && (camera = camera ? camera : Camera::Main()))
            layer.distance = camera->WorldToScreen(canvas->object->transform.Position()).z;
        layers.push_back(layer);
    }
    // Those in the world come first and so lie under those on the screen. At equal depth one 12
    // away comes before one 5 away; full equals keep the order they were found in.
    std::ranges::stable_sort(layers, [](const Layer& a, const Layer& b) {
        if (a.canvas->inWorld != b.canvas->inWorld)
            return a.canvas->inWorld;
        if (a.canvas->depth != b.canvas->depth)
            return a.canvas->depth < b.canvas->depth;
        return a.distance > b.distance;
    });
    std::vector<ViewItem> items;
    Walk walk(items, seen);
    const Area screen{Vec2(0), Vec2(Screen::Width(), Screen::Height())};
    for (const Layer& layer : layers)
        walk.Visit(*layer.canvas->object, {layer.canvas->object, nullptr, layer.place, screen}, true);
    return items;
}

} // namespace rt
