// What fingers work on a screen. Changing a value in code raises its event like a finger does, but only when
// it differs.
#pragma once

#include "runtime/interface/pointer.hpp"
#include "runtime/scene/binding.hpp"

namespace rt {

class Graphic;
class Image;
class Text;
class UiRect;

// Base of all that fingers work: pressed, disabled and selected looks of its graphics.
class Control : public Component, public PointerHandler {
public:
    bool interactable = true;
    void SetInteractable(bool on) { interactable = on; }
    bool Usable() const;                           // interactable, and so are the groups above
    float PressLook() const { return pressLook_; } // 0 to 1, moves softly
    virtual void MoveLook(float dt);               // once a drawn frame, real time
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;
    void OnDisable() override;
    DESCRIBE(Control, (Component), interactable, SetInteractable)

protected:
    virtual bool Yields() const { return true; } // shrinks and darkens under a finger
    bool pressed_ = false;

private:
    float pressLook_ = 0;
};

class Button : public Control {
public:
    Action onClick;
    std::string sound = "click";
    void Click(); // as a finger would; nothing while it is not usable
    void OnClick(const PointerEvent&) override;
    DESCRIBE(Button, (Control), onClick, sound, Click)
};

class Toggle;
// At most one toggle on. Switching one on first switches the others off, which tell it before the new one
// does.
class ToggleGroup : public Component {
public:
    bool mayHaveNone = false; // only keeps a finger from switching the last one off
    Toggle* Selected() const;
    DESCRIBE(ToggleGroup, (Component), mayHaveNone)
};
class Toggle : public Control {
public:
    bool on = false;
    Ref<ToggleGroup> group;
    Ref<Graphic> mark; // shown while on
    Signal<bool> changed;
    Action onChange;
    void Set(bool value);
    void SetSilently(bool value);
    void OnStart() override;
    void OnClick(const PointerEvent&) override;
    DESCRIBE(Toggle, (Control), on, group, mark, onChange, Set)
};

class Slider : public Control {
public:
    float min = 0, max = 1, value = 0;
    bool whole = false;
    Ref<Image> bar; // filled to the value
    Ref<UiRect> handle;
    Signal<float> changed;
    void Set(float value); // kept within its range
    void OnStart() override;
    void OnPointerDown(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    bool Drags() const override { return true; }
    bool DragsAtOnce() const override { return true; }
    DESCRIBE(Slider, (Control), min, max, value, whole, bar, handle, Set)

protected:
    bool Yields() const override { return false; }

private:
    void Follow(Vec2 pixel);
    void Show();
};

// Its object is the window, cut at the edges; content moves below it.
class ScrollView : public Control {
public:
    Ref<UiRect> content;
    bool horizontal = false, vertical = true;
    Ref<UiRect> bar; // shows the place, shrinks with the content
    Vec2 velocity{0};
    Signal<Vec2> moved;
    Vec2 Place() const; // 0 to 1; y is 1 at the top
    void SetPlace(Vec2 place);
    void StopMoving() { velocity = {0, 0}; }
    void OnBeginDrag(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnEndDrag(const PointerEvent&) override;
    void OnLateUpdate() override;
    bool Drags() const override { return true; }
    DESCRIBE(ScrollView, (Control), content, horizontal, vertical, bar)

protected:
    bool Yields() const override { return false; }

private:
    struct Range;
    Range Measure() const;
    void MoveTo(const Range& range, Vec2 offset);
    bool dragged_ = false;
    Vec2 lastOffset_{0};
};

class InputField : public Control {
public:
    Ref<Text> text;
    Ref<Text> placeholder;
    int limit = 0; // characters, 0: any
    bool digitsOnly = false;
    Signal<const std::string&> changed, finished;
    const std::string& Value() const { return value_; }
    void Set(const std::string& value);
    void Focus(bool on);
    void OnStart() override;
    void OnUpdate() override;
    void OnClick(const PointerEvent&) override;
    void OnDisable() override;
    DESCRIBE(InputField, (Control), text, placeholder, limit, digitsOnly, Set)

private:
    void Show();
    void Change(std::string value);
    std::string value_;
    bool focused_ = false;
};

class DropDown : public Control {
public:
    std::vector<std::string> options;
    int selected = 0;
    Ref<Text> label;
    Signal<int> changed;
    void Set(int index);
    void OnStart() override;
    void OnClick(const PointerEvent&) override; // opens its list below, or above when there is no room
    void OnDisable() override;
    DESCRIBE(DropDown, (Control), options, selected, label, Set)

private:
    void Open();
    void Show();
    Ref<Object> list_;
};

// The stick for walking: feeds the axes it names.
class Joystick : public Control {
public:
    std::string horizontal = "Horizontal", vertical = "Vertical";
    Ref<UiRect> knob;
    float reach = 56; // reference units
    bool comesToFinger = false;
    Signal<> pressedDown;
    void Release(); // as if the finger lifted
    void OnPointerDown(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;
    void OnDisable() override;
    bool Drags() const override { return true; }
    bool DragsAtOnce() const override { return true; }
    DESCRIBE(Joystick, (Control), horizontal, vertical, knob, reach, comesToFinger, Release)

protected:
    bool Yields() const override { return false; }

private:
    void Follow(Vec2 pixel);
    UiRect* Ring() const; // around the knob, when that is a widget of its own
    Vec2 ringAtRest_{0};
    int finger_ = -1;
};

} // namespace rt
