// The window or the display, and how well it is drawn on.
#pragma once

#include "runtime/math/math.hpp"

namespace rt {

namespace Screen {
int Width(); // pixels; 1280 x 720 without a window
int Height();
void SetSize(int width, int height); // by the window, or a test
void NeverSleep(bool on);
void SetFrameCap(int framesPerSecond);
int FrameCap();
inline constexpr int kBest = 2;
int Quality();
void SetQuality(int level); // 0 low, 1 medium, 2 high
} // namespace Screen

} // namespace rt
