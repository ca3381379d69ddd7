// The game's window, told of by the system's own events.
#include "app/window.hpp"
#include "runtime/input/input.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/world.hpp"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

namespace rt {
namespace {

// Runs a real SDL window and checks what its events do to Input, Screen and the length of a frame.
// Tell, PressMouse and Key put events into SDL's queue, where they wait until Frame lets the
// window handle them and passes its seconds on to the world. Input and Screen outlive the window,
// so the fixture puts them back.
class WindowTest : public testing::Test {
protected:
    void SetUp() override {
        Input::Reset();
        // Where no window can be made, the test is skipped before there is a world; TearDown then
        // resets empty pointers.
        try {
            window = std::make_unique<app::Window>(app::Window::Options{"Test", 320, 180, false});
        } catch (const std::exception& error) {
            GTEST_SKIP() << error.what();
        }
        world = std::make_unique<World>();
    }
    void TearDown() override {
        world.reset();
        window.reset();
        Input::Reset();
        Screen::SetSize(1280, 720);
    }
    float Frame() { // of the length that the game's loop gives it; seconds
        // Gives a running clock something to show, as the tests tell it from a halted one by
        // comparing with 0.
        SDL_Delay(5);
        window->HandleEvents();
        const float seconds = window->Seconds();
        world->Frame(seconds);
        return seconds;
    }
    static void Tell(SDL_WindowEventID what) {
        SDL_Event event{SDL_WINDOWEVENT};
        event.window.event = Uint8(what);
        SDL_PushEvent(&event);
    }
    static void PressMouse(Uint8 button) {
        SDL_Event event{SDL_MOUSEBUTTONDOWN};
        event.button.button = button;
        SDL_PushEvent(&event);
    }
    static void Key(Uint32 type, SDL_Scancode place, SDL_Keycode letter) {
        SDL_Event event{type};
        event.key.keysym.scancode = place;
        event.key.keysym.sym = letter;
        SDL_PushEvent(&event);
    }
    std::unique_ptr<app::Window> window;
    std::unique_ptr<World> world;
};

TEST_F(WindowTest, MinimisedTimeStandsStillAndNothingStaysHeld) {
    PressMouse(SDL_BUTTON_LEFT);
    PressMouse(SDL_BUTTON_RIGHT);
    EXPECT_GT(Frame(), 0);
    ASSERT_TRUE(Input::PointerHeld() && Input::Button("Fire2"));
    Tell(SDL_WINDOWEVENT_MINIMIZED); // no event tells of a button that is let go from now on
    EXPECT_EQ(Frame(), 0);
    EXPECT_FALSE(Input::PointerHeld() || Input::Button("Fire2"));
    EXPECT_EQ(Frame(), 0);
    Tell(SDL_WINDOWEVENT_MAXIMIZED); // he had it so before
    EXPECT_GT(Frame(), 0);
    EXPECT_FALSE(Input::PointerHeld() || Input::Button("Fire2"));
}

TEST_F(WindowTest, KeysAreKnownByTheirPlaceWhateverLetterStandsThere) {
    constexpr SDL_Keycode russian = 0x0444, french = SDLK_q;
    for (const SDL_Keycode letter : {SDL_Keycode(SDLK_a), russian, french}) {
        Key(SDL_KEYDOWN, SDL_SCANCODE_A, letter);
        Frame();
        EXPECT_EQ(Input::Axis("Horizontal"), -1) << letter;
        Key(SDL_KEYUP, SDL_SCANCODE_A, letter);
        Frame();
        EXPECT_EQ(Input::Axis("Horizontal"), 0) << letter;
    }
    // Place and letter disagree here, and the name Z has to follow the letter.
    Key(SDL_KEYDOWN, SDL_SCANCODE_Y, SDLK_z);
    Frame();
    EXPECT_TRUE(Input::KeyHeld("Z")) << "a German keyboard's, which the rules name";
}

TEST_F(WindowTest, FitsOnASmallScreen) {
    // SDL reads the driver's hint when its video starts, so the first window goes before the hint
    // is set.
    window.reset();
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen"); // whose screen is 1024 wide
    window = std::make_unique<app::Window>(app::Window::Options{"Test", 1920, 400, true});
    // Each side is limited by itself: 1920 becomes 1024, while 400 fits and stays.
    EXPECT_EQ(Screen::Width(), 1024);
    EXPECT_EQ(Screen::Height(), 400);
}

} // namespace
} // namespace rt
