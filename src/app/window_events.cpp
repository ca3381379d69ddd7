/*
 * Turns SDL's events into touches, keys, axes and text for the game, and into size, focus and
 * pauses for its screen and world. Handle takes one event at a time; the mouse is fed as touch 0,
 * so it shares a path with the first finger. Resize has to run before mouse events count, as it
 * sets the ratio that turns window points into pixels. NoticeSleep runs beside the events and
 * compares two clocks, with its last result kept in ahead_.
 */
#include "app/window_events.hpp"

#include "core/saving.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/wheel.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/services/clock.hpp"

#include <SDL2/SDL.h>

#include <algorithm>

namespace app {
namespace {

using rt::Input::Phase;

constexpr std::int64_t kNoFinger = -1;

// By its place: each layout writes other letters there. Where Z and Y have changed places either is Z, which
// the rules name.
const char* NameOf(const SDL_Keysym& key) {
    // On a German keyboard the key at the scancode of Y types z and is told as Z; the one at the
    // scancode of Z stays Z too.
    const bool saysZ = key.scancode == SDL_SCANCODE_Y && key.sym == SDLK_z;
    return SDL_GetScancodeName(saysZ ? SDL_SCANCODE_Z : key.scancode);
}

} // namespace

// The mouse is told in points but the screen counts pixels: 2560 pixels over 1280 points make a
// ratio of 2. A width of 0 points is taken as 1, against dividing by zero.
void WindowEvents::Resize(SDL_Window* window) {
    int pixels = 0, height = 0, points = 1;
    SDL_GL_GetDrawableSize(window, &pixels, &height);
    SDL_GetWindowSize(window, &points, nullptr);
    pixelRatio_ = float(pixels) / float(std::max(points, 1));
    rt::Screen::SetSize(pixels, height);
}

// Numbers count from 0, the lowest free one first: the first finger is what the mouse is on a desktop.
int WindowEvents::FingerNumber(std::int64_t finger, bool lifted) {
    // Fingers 7 and 9 get 0 and 1. Once 7 is lifted its place is free, and the next finger gets 0
    // while 9 keeps 1; places are never erased singly, as that would renumber the fingers behind
    // them.
    auto found = std::ranges::find(fingers_, finger);
    if (found == fingers_.end())
        found = std::ranges::find(fingers_, kNoFinger);
    if (found == fingers_.end())
        found = fingers_.insert(found, finger);
    *found = lifted ? kNoFinger : finger;
    // A lifted finger still gets the number it had, so that its end reaches the right touch.
    return static_cast<int>(found - fingers_.begin());
}

// Does nothing when the state stays the same, so a window that is maximised without having been
// minimised doesn't wake the world a second time.
void WindowEvents::Pause(bool paused) {
    if (std::exchange(paused_, paused) == paused)
        return;
    if (paused) {
        rt::Input::LetGo(); // what is lifted from now on isn't told
        fingers_.clear();
    }
    rt::World::Current().Pause(paused);
    game::PlayerPrefsExtend::Save(); // a paused app may be ended without a word
}

// The first call only sets the mark, since it compares the value with itself. If the clock runs
// 600 seconds on while the frames' time gains 0.1, the gap grows by 599.9 and the world is told
// that it resumes. The mark moves on during a pause as well, so that time isn't counted
// afterwards.
void WindowEvents::NoticeSleep() {
    constexpr double much = 30; // seconds; a slow frame costs less
    const double ahead =
        double(rt::TrustedClock::UtcNow().ticks) / rt::kTicksASecond - rt::Time().unscaledNow;
    const double before = std::exchange(ahead_, ahead).value_or(ahead);
    if (!paused_ && ahead - before >= much)
        rt::World::Current().Pause(false);
}

bool WindowEvents::Handle(const SDL_Event& event, SDL_Window* window) {
    const auto mouse = [this](int x, int y) {
        // SDL counts y downwards and the game upwards: at ratio 1 and height 720, y 0 becomes 719
        // and y 719 becomes 0.
        return rt::Vec2(float(x) * pixelRatio_, float(rt::Screen::Height()) - 1 - float(y) * pixelRatio_);
    };
    const auto touch = [&](Phase phase) {
        const SDL_TouchFingerEvent& finger = event.tfinger;
        // Fingers come as fractions of the window, from 0 to 1, so they need the screen's size but
        // not the pixel ratio.
        const rt::Vec2 place(finger.x * float(rt::Screen::Width()),
                             (1 - finger.y) * float(rt::Screen::Height()));
        rt::Input::FeedTouch(FingerNumber(finger.fingerId, phase == Phase::Ended), phase, place);
    };
    switch (event.type) {
    case SDL_QUIT:
        return false;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT)
            rt::Input::FeedTouch(0, event.type == SDL_MOUSEBUTTONDOWN ? Phase::Began : Phase::Ended,
                                 mouse(event.button.x, event.button.y));
        else if (event.button.button == SDL_BUTTON_RIGHT)
            rt::Input::SetButton("Fire2", event.type == SDL_MOUSEBUTTONDOWN);
        break;
    case SDL_MOUSEMOTION:
        rt::Input::FeedTouch(0, Phase::Moved, mouse(event.motion.x, event.motion.y));
        break;
    case SDL_MOUSEWHEEL:
        rt::Input::SetAxis("Wheel", float(event.wheel.y));
        rt::TurnWheel(rt::Input::Pointer(), float(event.wheel.y));
        break;
    case SDL_FINGERDOWN:
        touch(Phase::Began);
        break;
    case SDL_FINGERMOTION:
        touch(Phase::Moved);
        break;
    case SDL_FINGERUP:
        touch(Phase::Ended);
        break;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        // A held key repeats its event; only the first press and the release are passed on.
        if (!event.key.repeat)
            rt::Input::FeedKey(NameOf(event.key.keysym), event.type == SDL_KEYDOWN);
        break;
    case SDL_TEXTINPUT:
        rt::Input::FeedText(event.text.text);
        break;
    case SDL_APP_DIDENTERBACKGROUND:
        Pause(true);
        break;
    case SDL_APP_WILLENTERFOREGROUND:
        Pause(false);
        break;
    case SDL_WINDOWEVENT:
        switch (event.window.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            Resize(window);
            break;
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            rt::World::Current().Focus(true);
            break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            rt::World::Current().Focus(false);
            break;
        case SDL_WINDOWEVENT_MINIMIZED:
            Pause(true);
            break;
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_MAXIMIZED: // as it was before
            Pause(false);
            break;
        default:
            break;
        }
        break;
    default:
        break;
    }
    return true;
}

} // namespace app
