#define SDL_MAIN_HANDLED
#include "app/window.hpp"

#include "app/window_events.hpp"
#include "runtime/input/input.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/routine.hpp"

#include <SDL2/SDL.h>

#include <algorithm>
#include <cstdlib> // says whether the C library is glibc
#include <stdexcept>

#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace app {
namespace {

[[noreturn]] void Fail(const char* sentence) {
    const std::string reason = SDL_GetError();
    SDL_Quit();
    throw std::runtime_error(std::string(sentence) + " (" + reason + ")");
}

// Drivers that draw without a graphics card take and return megabytes each frame. Given back to the system
// every time, they cost more than the drawing of the things.
void KeepFreedMemory() {
#ifdef __GLIBC__
    mallopt(M_TRIM_THRESHOLD, 64 << 20);
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
#endif
}

} // namespace

struct Window::State {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    WindowEvents events;
    Uint64 asked = 0, shown = 0; // ticks of the performance counter
};

Window::Window(const Options& options) : state_(std::make_unique<State>()) {
    KeepFreedMemory();
    SDL_SetMainReady();
    if (!options.visible)
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"); // a finger is told once, as a finger
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_EVENTS) != 0)
        Fail("There is no display to open a window on. Start the game from a desktop, or make a picture with "
             "tools/shot.");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_RESIZABLE;
    int width = options.width, height = options.height;
    if (SDL_Rect room; options.visible && SDL_GetDisplayUsableBounds(0, &room) == 0) {
        constexpr int titleBar = 48; // and borders, at most; the system tells them only of an open window
        if (room.w < width || room.h < height + titleBar)
            flags |= SDL_WINDOW_MAXIMIZED; // or his buttons would lie beyond the edge, or under the task bar
        width = std::min(width, room.w);
        height = std::min(height, room.h);
    }
    state_->window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                      width, height, flags);
    if (!state_->window)
        Fail("The window can't be opened.");
    if (options.visible)
        SDL_SetWindowMinimumSize(state_->window, 640, 360);
    state_->context = SDL_GL_CreateContext(state_->window);
    if (!state_->context) {
        SDL_DestroyWindow(state_->window);
        Fail("This computer's graphics driver lacks OpenGL ES 3.0, which the game draws with.");
    }
    SDL_GL_SetSwapInterval(0); // Show() keeps the pace
    state_->events.Resize(state_->window);
    state_->asked = state_->shown = SDL_GetPerformanceCounter();
}

Window::~Window() {
    SDL_GL_DeleteContext(state_->context);
    SDL_DestroyWindow(state_->window);
    SDL_Quit();
}

bool Window::HandleEvents() {
    SDL_Event event;
    bool open = true;
    rt::Input::SetAxis("Wheel", 0); // turns for one frame
    while (SDL_PollEvent(&event))
        open &= state_->events.Handle(event, state_->window);
    state_->events.NoticeSleep();
    return open;
}

void Window::Show() {
    SDL_GL_SwapWindow(state_->window);
    const double frame = 1.0 / (state_->events.Paused() ? 10 : rt::Screen::FrameCap());
    const Uint64 frequency = SDL_GetPerformanceFrequency();
    const Uint64 due = state_->shown + static_cast<Uint64>(frame * double(frequency));
    Uint64 now = SDL_GetPerformanceCounter();
    if (now < due) {
        SDL_Delay(static_cast<Uint32>(double(due - now) * 1000 / double(frequency)));
        now = SDL_GetPerformanceCounter();
    }
    state_->shown = std::max(due, now - frequency / 200); // keeps the beat unless it fell far behind
}

float Window::Seconds() {
    const Uint64 now = SDL_GetPerformanceCounter();
    const double passed = double(now - state_->asked) / double(SDL_GetPerformanceFrequency());
    state_->asked = now;
    return state_->events.Paused() ? 0 : static_cast<float>(std::min(passed, 0.1));
}

} // namespace app
