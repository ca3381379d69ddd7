// From the system's events to the game's input, screen size and pauses.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

union SDL_Event;
struct SDL_Window;

namespace app {

class WindowEvents {
public:
    bool Handle(const SDL_Event& event, SDL_Window* window); // false: the player closes the window
    void Resize(SDL_Window* window);
    void NoticeSleep(); // once a frame: no event tells that a closed laptop is open again
    bool Paused() const { return paused_; }

private:
    void Pause(bool paused);
    int FingerNumber(std::int64_t finger, bool lifted);
    std::vector<std::int64_t> fingers_; // on the glass, by their number; kNoFinger: free
    bool paused_ = false;
    std::optional<double> ahead_; // seconds by which the clock's time exceeds the frames'
    float pixelRatio_ = 1;        // pixels a point of the window
};

} // namespace app
