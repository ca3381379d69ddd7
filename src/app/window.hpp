// The program's window, or a picture in memory where there is no display. Its graphics context is current
// while it lives; destroy the world first.
#pragma once

#include <memory>
#include <string>

namespace app {

class Window {
public:
    struct Options {
        std::string title = "Bunker";
        int width = 1280, height = 720;
        bool visible = true; // false: draws into memory only, needs no display
    };
    explicit Window(const Options& options); // throws std::runtime_error with a sentence for the player
    ~Window();

    bool HandleEvents(); // hands them to the world; false once the player closes the window
    void Show();         // the drawn frame; waits out the rest of its time
    float Seconds();     // since the last call, at most a tenth; none while it is minimised

private:
    struct State;
    std::unique_ptr<State> state_;
};

} // namespace app
