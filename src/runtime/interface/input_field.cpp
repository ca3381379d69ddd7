/*
 * Takes typed text while it has the focus. Typing and Set both go through Change, which filters
 * the text, shows it and reports it; Focus switches the keyboard and reports the finished value on
 * leaving. The Text only mirrors value_, with a caret and guarded marks added, so after the start
 * nothing may be read back from it.
 */
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/letters.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/world.hpp"

#include <SDL2/SDL_keyboard.h>

#include <algorithm>
#include <cmath>

namespace rt {

REGISTER_COMPONENT(InputField)

// A number that he has tapped and not typed in yet: what he types takes its place.
static Ref<InputField> untouched;

void InputField::OnStart() {
    // A value set before the start wins over the text that the widget was laid out with.
    if (value_.empty() && text)
        value_ = text->text;
    Show();
}

// Text from a player carries no marks: a zero-width space after "<" keeps it from being read as one.
void InputField::Show() {
    if (placeholder)
        placeholder->SetEnabled(value_.empty() && !focused_);
    if (!text)
        return;
    std::string shown;
    for (char c : value_)
        shown += c == '<' ? std::string("<\u200b") : std::string(1, c);
    // The caret is visible for the first 0.6 of every second.
    bool caret = focused_ && std::fmod(Time().unscaledNow, 1.0) < 0.6;
    text->text = shown + (caret ? "|" : "");
}

void InputField::Change(std::string to) {
    std::string kept;
    int count = 0;
    for (std::string_view rest = to; !rest.empty();) {
        char32_t letter = NextLetter(rest);
        bool wanted = digitsOnly ? letter >= '0' && letter <= '9' : letter >= ' ' && letter != 0x7f;
        // The limit counts whole letters, not bytes, and skipped ones do not use it up: with
        // digits only and a limit of 3, "12a45" becomes "124".
        if (wanted && (limit <= 0 || count < limit)) {
            AppendLetter(kept, letter);
            ++count;
        }
    }
    // Compared after filtering, so typing a refused letter reports no change.
    if (kept == value_)
        return;
    value_ = std::move(kept);
    Show();
    const std::string now = value_; // a listener may change it again
    changed(now);
}

void InputField::Set(const std::string& to) {
    Change(to);
}

void InputField::Focus(bool on) {
    if (on == focused_ || (on && !Usable()))
        return;
    // This field is not marked as focused yet, so the loop passes over it. The others stop text
    // input before it is started again below.
    if (on) // one field at a time
        for (InputField* other : FindAll<InputField>())
            other->Focus(false);
    focused_ = on;
    if (on && digitsOnly)
        untouched = this;
    if (SDL_GetKeyboardFocus())
        on ? SDL_StartTextInput() : SDL_StopTextInput(); // phones show their keyboard
    Show();
    if (!on) {
        // A copy, since a listener may change the value while it reads it.
        const std::string now = value_;
        finished(now);
    }
}

void InputField::OnClick(const PointerEvent&) {
    Focus(true);
}

void InputField::OnDisable() {
    // Being unusable bars only gaining the focus, so a disabled field can still let go and report
    // its value.
    Focus(false);
    Control::OnDisable();
}

void InputField::OnUpdate() {
    if (!focused_)
        return;
    const std::string& typed = Input::TypedText();
    std::string next = value_ + typed;
    if (const bool back = Input::KeyDown("Backspace"); back || !typed.empty()) {
        // With 250 in a freshly tapped number field, typing 7 gives 7 and not 2507. The mark is
        // cleared below, so the next digit is appended as usual.
        if (untouched == this)
            next = typed;
        if (back)
            RemoveLastLetter(next);
        untouched = nullptr;
    }
    // Runs in each focused frame, and returns early when nothing was typed.
    Change(std::move(next));
    const auto& touches = Input::Touches();
    bool elsewhere = std::ranges::any_of(touches, [&](const Input::Touch& touch) {
        const auto* rect = object->Get<UiRect>();
        return touch.phase == Input::Phase::Began && rect && !rect->OnScreen().Contains(touch.position);
    });
    // Escape ends the input just as Return does: the typed value stays and is reported.
    if (elsewhere || Input::KeyDown("Return") || Input::KeyDown("Escape"))
        Focus(false);
    else
        Show();
}

} // namespace rt
