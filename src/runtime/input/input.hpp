// Fingers, mouse and keys of this frame. On the desktop the left mouse button is touch 0. Tests press and
// drag too.
#pragma once

#include "runtime/math/math.hpp"

#include <string>
#include <string_view>
#include <vector>

namespace rt::Input {

enum class Phase { Began, Moved, Stationary, Ended, Cancelled };
struct Touch {
    int id;
    Phase phase;
    Vec2 position; // pixels from the lower left corner
    Vec2 moved;    // since the last frame
};

const std::vector<Touch>& Touches(); // stable order
Vec2 Pointer();
bool PointerDown(); // went down in this frame
bool PointerHeld();

// Keys by name: "Escape" (also the back key of phones), "Space", "Tab", "Left Shift", "Q", "1". Letters stand
// for places, as on an English keyboard.
bool KeyDown(std::string_view key);
bool KeyHeld(std::string_view key);
bool KeyUp(std::string_view key);

// "Horizontal", "Vertical": -1 to 1, from the on-screen joystick, else W A S D and the arrows.
float Axis(std::string_view name);
void SetAxis(std::string_view name, float value); // stays until set to 0
bool Button(std::string_view name);               // named buttons: "Fire2"
void SetButton(std::string_view name, bool held);

const std::string& TypedText(); // text entered in this frame, UTF-8

// What the window, or a test, feeds in; seen from the next frame on.
void FeedTouch(int id, Phase phase, Vec2 position);
void FeedKey(std::string_view key, bool down);
void FeedText(std::string_view text);
void LetGo();     // lifts all fingers, keys and buttons; no click comes of it
void NextFrame(); // the world calls it
void Reset();

} // namespace rt::Input
