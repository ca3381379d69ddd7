/*
 * Holds the screen's size, frame cap and quality for the whole process, kept in range by their
 * setters, and tells SDL whether the display may sleep.
 */
#include "runtime/render/screen.hpp"

#include <SDL2/SDL.h>

#include <algorithm>

namespace rt::Screen {
namespace {

struct {
    int width = 1280, height = 720;
    int frameCap = 60;
    int quality = kBest;
} screen;

} // namespace

int Width() {
    return screen.width;
}
int Height() {
    return screen.height;
}
void SetSize(int width, int height) {
    screen.width = std::max(width, 1);
    screen.height = std::max(height, 1);
}

void NeverSleep(bool on) {
    // Does nothing until SDL's video is running, as in a run without a window.
    if (SDL_WasInit(SDL_INIT_VIDEO))
        on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void SetFrameCap(int framesPerSecond) {
    screen.frameCap = std::clamp(framesPerSecond, 10, 1000);
}
int FrameCap() {
    return screen.frameCap;
}

int Quality() {
    return screen.quality;
}
void SetQuality(int level) {
    screen.quality = std::clamp(level, 0, kBest);
}

} // namespace rt::Screen
