/*
 * Plays whole gestures on small interfaces built in code and checks what the widgets report.
 * Fingers enter through Input::FeedTouch, a World frame carries them to the topmost widget or to a
 * collider behind, and handlers append to the shared string heard, whose order is then compared.
 * Many cases turn on time: Run advances the world in small steps, and the pauses between taps
 * decide whether they count as single, double or too hasty.
 */
#include "runtime/input/input.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/screens.hpp"
#include "runtime/interface/view.hpp"
#include "runtime/interface/wheel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/text/locale.hpp"

#include <gtest/gtest.h>

using namespace rt;
using Input::Phase;

namespace {

std::string heard; // what handlers and listeners were told, in order

// Writes down each event as "Name.event ", so a single comparison checks who was told, what, and
// in which order.
class Ear : public Component, public PointerHandler {
public:
    bool drags = false;
    void Say(const char* what) { heard += object->Name() + "." + what + " "; }
    void OnPointerDown(const PointerEvent&) override { Say("down"); }
    void OnPointerUp(const PointerEvent&) override { Say("up"); }
    // Any count above one reads as double, a third quick tap included.
    void OnClick(const PointerEvent& e) override { Say(e.taps > 1 ? "double" : "click"); }
    void OnBeginDrag(const PointerEvent&) override { Say("begin"); }
    void OnEndDrag(const PointerEvent&) override { Say("end"); }
    void OnDrop(const PointerEvent&) override { Say("drop"); }
    // Off by default, so a finger that strays makes no drag unless a test asks for one.
    bool Drags() const override { return drags; }
    DESCRIBE(Ear, (Component), drags)
};
REGISTER_COMPONENT(Ear)

class LongEar : public Component, public PointerHandler {
public:
    void OnLongPress(const PointerEvent&) override { heard += "long "; }
    void OnClick(const PointerEvent&) override { heard += "click "; }
    DESCRIBE(LongEar, (Component))
};
REGISTER_COMPONENT(LongEar)

class InterfaceTest : public testing::Test {
protected:
    InterfaceTest() {
        heard.clear();
        Input::Reset();
        SetDragThreshold(25);
        // At this size a canvas unit is one pixel, so the tests can use the same numbers for
        // placing boxes and for fingers.
        Screen::SetSize(960, 540);
        canvas_ = &Create("Canvas");
        canvas_->Add<Canvas>();
        Run(0.02f);
    }
    ~InterfaceTest() override {
        Input::Reset();
        Screen::SetSize(1280, 720);
    }

    void Run(float seconds) {
        for (float t = 0; t < seconds; t += 0.02f)
            world_.Frame(0.02f);
    }
    // A picture around a point, counted from the lower left corner of the 960 x 540 screen.
    Object& Box(const char* name, Vec2 centre, Vec2 size, Object* parent = nullptr) {
        Object& object = Create(name, parent ? parent : canvas_);
        auto& rect = object.Add<UiRect>();
        // Both anchors in the lower left corner make the position count from there. With a parent
        // given, it is the parent's corner.
        rect.anchorMin = rect.anchorMax = Vec2(0);
        rect.position = centre;
        rect.size = size;
        // The picture is what a finger meets; a rect alone would show nothing to touch.
        object.Add<Image>();
        return object;
    }
    void Press(Vec2 at, int finger = 0) { Feed(finger, Phase::Began, at); }
    void Move(Vec2 to, int finger = 0) { Feed(finger, Phase::Moved, to); }
    void Lift(Vec2 at, int finger = 0) { Feed(finger, Phase::Ended, at); }
    // Exactly one frame follows each event, so the widgets see a press, a move and a lift one
    // after another.
    void Feed(int finger, Phase phase, Vec2 at) {
        Input::FeedTouch(finger, phase, at);
        Run(0.02f);
    }
    void Tap(Vec2 at) {
        Press(at);
        Lift(at);
    }
    // Goes in five equal moves. Over 200 units each is 40, so the first one already passes the
    // drag threshold of 25.
    void Drag(Vec2 from, Vec2 to) {
        Press(from);
        for (int i = 1; i <= 5; ++i)
            Move(from + (to - from) * (static_cast<float>(i) / 5));
        Lift(to);
    }

    World world_;
    Object* canvas_;
};

TEST_F(InterfaceTest, PlacesScaleToEveryScreen) {
    UiRect& corner = *Box("Corner", {0, 0}, {100, 50}).Get<UiRect>();
    corner.anchorMin = corner.anchorMax = corner.pivot = {1, 1};
    corner.position = {-10, -10};
    struct Case {
        int width, height;
        Vec2 min, max;
    };
    // The scale comes out as the smaller of width / 960 and height / 540. For 2340 x 1080 that is
    // 2, not 2.44, so the right edge lies at 2340 - 2 * 10 = 2320. For 960 x 720 it is 1, which
    // leaves the top at 710.
    for (const Case& c :
         {Case{960, 540, {850, 480}, {950, 530}}, Case{1920, 1080, {1700, 960}, {1900, 1060}},
          Case{2340, 1080, {2120, 960}, {2320, 1060}}, Case{960, 720, {850, 660}, {950, 710}}}) {
        Screen::SetSize(c.width, c.height);
        EXPECT_EQ(corner.OnScreen().min, c.min) << c.width;
        EXPECT_EQ(corner.OnScreen().max, c.max) << c.width;
    }
    Screen::SetSize(960, 540);
    // Counted from the pivot, here the upper right corner at (950, 530).
    EXPECT_EQ(corner.ScreenToLocal({940, 520}), Vec2(-10, -10));
    corner.SetLocalPosition({0, 0});
    EXPECT_EQ(corner.OnScreen().max, Vec2(480, 270)) << "from the middle of the canvas";
}

TEST_F(InterfaceTest, GroupsPlaceTheirChildren) {
    Object& list = Box("List", {200, 300}, {200, 0});
    // With the pivot at the top edge the list hangs from y = 300 and grows downwards as rows are
    // added.
    list.Get<UiRect>()->pivot = {0.5f, 1};
    auto& rows = list.Add<RowLayout>();
    rows.spacing = 10;
    rows.fitSize = true;
    Object& first = Box("First", {0, 0}, {50, 30}, &list);
    Object& text = Create("Text", &list);
    text.Add<UiRect>().size = {50, 5};
    text.Add<Text>().text = "A text that is much too long for a single line of two hundred";
    Object& last = Box("Last", {0, 0}, {50, 30}, &list);
    // Asked for without running a frame, so the layout has to be worked out on demand. The height
    // of 5 set above gives way to what the text needs.
    float height = text.Get<UiRect>()->Size().y;
    EXPECT_GE(height, 36) << "takes the lines it needs";
    // Two boxes of 30 and two gaps of 10 make 80, and the text comes on top of that.
    EXPECT_FLOAT_EQ(list.Get<UiRect>()->Size().y, 80 + height);
    EXPECT_EQ(first.Get<UiRect>()->OnScreen().min, Vec2(100, 270));
    EXPECT_FLOAT_EQ(last.Get<UiRect>()->OnScreen().max.y, 300 - 50 - height);
    // An inactive child gives up its gap as well as its height: only the text and one gap remain
    // above the last box.
    first.SetActive(false);
    EXPECT_FLOAT_EQ(last.Get<UiRect>()->OnScreen().max.y, 300 - 10 - height)
        << "closes ranks in the same frame";

    Object& grid = Box("Grid", {500, 300}, {200, 0});
    auto& cells = grid.Add<GridLayout>();
    cells.cell = {60, 60};
    cells.spacing = {10, 10};
    cells.fitSize = true;
    for (int i = 0; i < 4; ++i)
        Box("Cell", {0, 0}, {1, 1}, &grid);
    // Three cells and two gaps fill the width of 200 exactly, so the fourth starts a second row:
    // 60 + 10 + 60 = 130.
    EXPECT_EQ(grid.Get<UiRect>()->Size(), Vec2(200, 130));
    // The grid grew around its middle at y = 300, so it reaches from 235 to 365 and the second row
    // begins at its lower edge.
    EXPECT_EQ(grid.Children()[3]->Get<UiRect>()->OnScreen().min, Vec2(400, 235));

    Object& full = Box("Full", {500, 100}, {200, 130});
    auto& smaller = full.Add<GridLayout>();
    smaller.cell = {60, 60};
    smaller.spacing = {10, 10};
    smaller.columns = 3;
    smaller.shrink = true;
    for (int i = 0; i < 6; ++i)
        Box("Cell", {0, 0}, {1, 1}, &full);
    // Six cells make two rows of three, which fill 200 x 130 exactly, so nothing shrinks yet.
    EXPECT_EQ(full.Children()[5]->Get<UiRect>()->Size(), Vec2(60));
    Object& seventh = Box("Cell", {0, 0}, {1, 1}, &full);
    // A third row of full cells would need a height of 200. Four columns leave (200 - 3 * 10) / 4
    // = 42.5 a cell, and two such rows take only 95 of the 130.
    EXPECT_EQ(seventh.Get<UiRect>()->Size(), Vec2(42.5f)) << "four in a row leave it room";
    EXPECT_GE(seventh.Get<UiRect>()->OnScreen().min.y, full.Get<UiRect>()->OnScreen().min.y);
}

TEST_F(InterfaceTest, TopmostHearsClicksUnlessItLetsThemThrough) {
    Box("Below", {100, 100}, {100, 100}).Add<Ear>();
    Object& above = Box("Above", {100, 100}, {50, 50});
    above.Add<Ear>();
    Tap({100, 100});
    // The upper box spans 75 to 125, so this point meets only the lower one.
    Tap({60, 100});
    EXPECT_EQ(heard, "Above.down Above.up Above.click Below.down Below.up Below.click ");
    heard.clear();
    above.Get<Image>()->touchable = false;
    // Long enough that the next tap starts a new count instead of making a pair with an earlier
    // one.
    Run(1);
    Tap({100, 100});
    Tap({100, 100});
    EXPECT_EQ(heard, "Below.down Below.up Below.click Below.down Below.up Below.double ");
    EXPECT_TRUE(PointerOverInterface({100, 100}));
    EXPECT_FALSE(PointerOverInterface({400, 400}));
}

TEST_F(InterfaceTest, TwoTapsWithinASlowFrameAreADoubleTap) {
    Box("Slot", {200, 200}, {100, 100}).Add<Ear>();
    // Fed all at once but shown one event a frame, so the second press appears 1.6 seconds of play
    // after the first. The length of the frames must not pull the taps apart.
    for (const Phase phase : {Phase::Began, Phase::Ended, Phase::Began, Phase::Ended})
        Input::FeedTouch(0, phase, {200, 200});
    for (int i = 0; i < 4; ++i)
        world_.Frame(0.8f);
    EXPECT_EQ(heard, "Slot.down Slot.up Slot.click Slot.down Slot.up Slot.double ");
    heard.clear();
    Run(0.7f);
    // With the next block this brackets the limit: a pause of 0.7 seconds still joins taps, one of
    // 0.8 doesn't.
    Tap({200, 200});
    EXPECT_EQ(heard, "Slot.down Slot.up Slot.double ") << "some hands are slow";
    heard.clear();
    Run(0.8f);
    Tap({200, 200});
    EXPECT_EQ(heard, "Slot.down Slot.up Slot.click ");
}

TEST_F(InterfaceTest, StrayedAndLongPressesAreNoClicks) {
    Box("A", {100, 100}, {100, 100}).Add<Ear>();
    Press({100, 100});
    Move({300, 300});
    Lift({300, 300});
    // The lift is told to the widget that was pressed, though the finger is elsewhere by then, and
    // no click follows.
    EXPECT_EQ(heard, "A.down A.up ");
    heard.clear();
    Press({100, 100});
    Run(0.7f);
    Lift({100, 100});
    EXPECT_EQ(heard, "A.down A.up A.click ") << "a slow press still counts where nobody waits for long ones";
    heard.clear();
    Box("B", {300, 100}, {100, 100}).Add<LongEar>();
    Press({300, 100});
    Run(0.7f);
    Lift({300, 100});
    // Once the long press has been told, the lift brings no click.
    EXPECT_EQ(heard, "long ");
}

TEST_F(InterfaceTest, DragEndsOverWhatLiesBelow) {
    Object& from = Box("From", {100, 100}, {50, 50});
    from.Add<Ear>().drags = true;
    Box("To", {300, 100}, {50, 50}).Add<Ear>();
    Drag({100, 100}, {300, 100});
    // The target hears the drop before the source hears the end, so a handler for the end already
    // finds the drop done. A drag brings no click.
    EXPECT_EQ(heard, "From.down From.begin From.up To.drop From.end ");
}

TEST_F(InterfaceTest, ScrollViewTakesTheFingerFromItsButtons) {
    Object& window = Box("Window", {200, 200}, {200, 200});
    auto& scroll = window.Add<ScrollView>();
    Object& content = Create("Content", &window);
    auto& rect = content.Add<UiRect>();
    // Anchored along the top edge of the window and as wide as it, while the grid sets the height:
    // six rows of 100 make 600, of which the window shows 200.
    rect.anchorMin = {0, 1};
    rect.anchorMax = {1, 1};
    rect.pivot = {0.5f, 1};
    rect.size = {0, 0};
    auto& grid = content.Add<GridLayout>();
    grid.columns = 1;
    grid.cell = {200, 100};
    grid.spacing = {0, 0};
    grid.fitSize = true;
    scroll.content = Ref<UiRect>(rect);
    int clicks = 0;
    // Each row adds its own number, so the sum tells which one was hit. The index is copied
    // because the loop's variable is gone when a click comes.
    for (int i = 0; i < 6; ++i)
        Box("Row", {0, 0}, {1, 1}, &content).Add<Button>().onClick.listeners.Add([&, i] { clicks += i + 1; });
    Run(0.1f);
    EXPECT_EQ(scroll.Place().y, 1);
    Tap({200, 250});
    EXPECT_EQ(clicks, 1);
    // The third row would lie at 0 to 100, but the window ends at y = 100. What is cut off must
    // not be touchable either.
    Tap({200, 50});
    EXPECT_EQ(clicks, 1) << "the third row is cut off";
    // Starts on a button, which must not click. 400 units are hidden, so if all 140 counted, the
    // place would go from 1 to 0.65.
    Drag({200, 150}, {200, 290});
    EXPECT_EQ(clicks, 1);
    EXPECT_LT(scroll.Place().y, 0.9f);
    scroll.SetPlace({0, 1});
    TurnWheel({200, 250}, -1);
    // The wheel moves the content gradually, so a second passes before the place is compared.
    Run(1);
    const float turned = scroll.Place().y;
    EXPECT_LT(turned, 0.95f);
    TurnWheel({500, 250}, -1);
    Run(0.5f);
    EXPECT_NEAR(scroll.Place().y, turned, 0.05f) << "the mouse is beside it";
    TurnWheel({200, 250}, 3);
    Run(1);
    EXPECT_NEAR(scroll.Place().y, 1, 0.01f);
    scroll.SetPlace({0, 0});
    // With the end in view the sixth row lies at 100 to 200, and its 6 brings the sum to 7.
    Tap({200, 150});
    EXPECT_EQ(clicks, 7) << "the last row has come up";
    Drag({200, 150}, {200, 290});
    Run(2);
    EXPECT_NEAR(scroll.Place().y, 0, 0.001f) << "springs back from beyond its end";
    scroll.SetPlace({0, 1});
    TurnWheel({200, 250}, -1);
    // Short enough that the content is still gliding when the finger comes down.
    Run(0.1f);
    Tap({200, 250});
    const float pressed = scroll.Place().y;
    Run(1);
    EXPECT_LT(pressed, 1);
    // Compared exactly, because after the press the place may not creep on at all.
    EXPECT_EQ(scroll.Place().y, pressed) << "a press holds it";
}

TEST_F(InterfaceTest, StickAndButtonsWorkAtOnce) {
    Object& stick = Box("Stick", {100, 100}, {150, 150});
    stick.Add<Joystick>().reach = 50;
    int shots = 0;
    Box("Fire", {800, 100}, {80, 80}).Add<Button>().onClick.listeners.Add([&] { ++shots; });
    Press({100, 100}, 1);
    // 20 of a reach of 50 gives 0.4, although 20 is below the drag threshold of 25 that other
    // widgets wait for.
    Move({120, 100}, 1);
    EXPECT_NEAR(Input::Axis("Horizontal"), 0.4f, 0.01f) << "no threshold to overcome";
    Press({800, 100}, 2);
    // Finger 1 moves while finger 2 holds the button, so neither may take over the other's widget.
    // At 300 units from the middle the axis stops at 1.
    Move({400, 100}, 1);
    Lift({800, 100}, 2);
    EXPECT_EQ(shots, 1);
    EXPECT_EQ(Input::Axis("Horizontal"), 1) << "follows beyond its edge";
    // Finger 1 is still down here. Without letting go of the axis, a hidden stick would leave the
    // player walking.
    stick.SetActive(false);
    EXPECT_EQ(Input::Axis("Horizontal"), 0);
}

TEST_F(InterfaceTest, WidgetsMayEndInTheirOwnHandlers) {
    for (int way = 0; way < 3; ++way) {
        Object& object = Box("Gone", {100, 100}, {50, 50});
        int clicks = 0;
        object.Add<Button>().onClick.listeners.Add([&, way] {
            ++clicks;
            // The three ways to go: at once, by Destroy, or merely switched off. In the first the
            // button is gone while its own click is still being handed out.
            way == 0 ? DestroyNow(&object) : way == 1 ? Destroy(&object) : object.SetActive(false);
        });
        // A second handler on the same object, so the finger has someone else to tell when the
        // object may be gone already.
        object.Add<Ear>();
        Tap({100, 100});
        Tap({100, 100});
        EXPECT_EQ(clicks, 1) << way;
    }
}

TEST_F(InterfaceTest, GroupSwitchesOthersOffFirst) {
    auto& group = canvas_->Add<ToggleGroup>();
    auto add = [&](const char* name, float x) -> Toggle& {
        Toggle& toggle = Box(name, {x, 100}, {50, 50}).Add<Toggle>();
        toggle.group = Ref<ToggleGroup>(group);
        toggle.changed.Add([name](bool on) { heard += std::string(name) + (on ? "+ " : "- "); });
        return toggle;
    };
    Toggle& a = add("a", 100);
    Toggle& b = add("b", 200);
    a.Set(true);
    // Setting what is already set tells nobody, so "a+" is heard once.
    a.Set(true);
    // The old choice is switched off before the new one is announced, so a listener doesn't hear
    // of two that are on.
    b.Set(true);
    EXPECT_EQ(heard, "a+ a- b+ ");
    EXPECT_EQ(group.Selected(), &b);
    Tap({200, 100});
    EXPECT_TRUE(b.on) << "a finger can't switch the last one off";
    b.Set(false);
    EXPECT_EQ(group.Selected(), nullptr) << "but code can";
}

TEST_F(InterfaceTest, SliderKeepsToItsRange) {
    Slider& slider = Box("Slider", {200, 100}, {200, 40}).Add<Slider>();
    slider.max = 10;
    slider.whole = true;
    std::vector<float> values;
    slider.changed.Add([&](float value) { values.push_back(value); });
    // Held to 10. The 12 that follows also ends at 10, which is no change and isn't told.
    slider.Set(99);
    slider.Set(12);
    Press({200, 100});
    // The slider spans 100 to 300, so 41 of 200 is 2.05 on a range of 10, rounded to 2. The press
    // in the middle gave the 5.
    Move({141, 100});
    Lift({141, 100});
    EXPECT_EQ(values, (std::vector<float>{10, 5, 2}));
}

TEST_F(InterfaceTest, ASliderWithTwoPlacesIsASwitch) {
    Slider& slider = Box("Slider", {200, 100}, {200, 40}).Add<Slider>();
    // The range is left as it is made, and whole numbers leave only 0 and 1 in it.
    slider.whole = true;
    for (const float expected : {1, 0, 1}) {
        // Both taps land at the right end, yet the value flips each round: with two places a tap
        // means the other one, not the one under the finger.
        Tap({290, 100});
        Tap({290, 100}); // a double tap means it once
        EXPECT_EQ(slider.value, expected);
        Run(0.5f);
    }
    Press({290, 100});
    // A drag goes by its place again: 20 of 200 is nearest to 0.
    Move({120, 100});
    Lift({120, 100});
    EXPECT_EQ(slider.value, 0);
}

TEST_F(InterfaceTest, HiddenPanelsStayActiveButOutOfReach) {
    Object& window = Box("Window", {200, 200}, {200, 200});
    auto& panel = window.Add<Panel>();
    window.Add<Ear>();
    panel.Hide();
    // Comes straight after Hide, while the panel is still fading, and must already go unheard.
    Tap({200, 200});
    Run(0.3f);
    Tap({200, 200});
    EXPECT_EQ(heard, "");
    // A hidden panel's object remains active, so it can still be found by name.
    EXPECT_EQ(FindObject("Window"), &window);
    EXPECT_TRUE(PointerOverInterface({200, 200})) << "that finger still came for the window";
    EXPECT_FALSE(PointerOverInterface({400, 400}));
    Run(0.2f);
    EXPECT_FALSE(PointerOverInterface({200, 200}));
    // Stops the game's clock, so a panel timed by it would stay invisible for ever.
    world_.time.scale = 0;
    panel.Show();
    Run(0.3f);
    EXPECT_EQ(panel.Now().alpha, 1) << "moves while the game stands still";
    Tap({200, 200});
    EXPECT_EQ(heard, "Window.down Window.up Window.click ");
}

// The second tap of two: it means the button that the first one has sent away or covered.
TEST_F(InterfaceTest, AQuickSecondTapMeetsNeitherWhatTakesTheButtonsPlaceNorTheWorldBehind) {
    // Covers both ways to lose the place: the first button is switched off, or it stays and lies
    // under the second.
    for (const bool stays : {false, true}) {
        heard.clear();
        Object& first = Box("First", {200, 200}, {60, 60});
        Object& next = Box("Next", {200, 200}, {60, 60});
        next.Add<Ear>();
        next.SetActive(false);
        first.Add<Button>().onClick.listeners.Add([&] {
            first.SetActive(stays);
            next.SetActive(true);
        });
        Tap({200, 200});
        Run(0.1f);
        // A tenth of a second later and a few units aside, as a real second tap would be.
        Tap({205, 200});
        EXPECT_EQ(heard, "") << stays;
        // Half a second in all since the first tap, after which the newcomer accepts fingers.
        Run(0.4f);
        Tap({200, 200});
        EXPECT_EQ(heard, "Next.down Next.up Next.click ") << stays;
        Run(0.5f);
    }

    Object& last = Box("Last", {600, 200}, {60, 60});
    last.Add<Button>().onClick.listeners.Add([&] { last.SetActive(false); });
    Tap({600, 200});
    Run(0.1f);
    // No widget is left there, but the spot still counts as interface for a moment, so that the
    // world behind doesn't take the tap.
    EXPECT_TRUE(PointerOverInterface({605, 200}));
    EXPECT_FALSE(PointerOverInterface({700, 200}));
    Run(0.4f);
    EXPECT_FALSE(PointerOverInterface({605, 200}));

    heard.clear();
    Tap({800, 200}); // on the land, which opens a window there
    // Appears under a finger that had tapped the empty land, so the next quick tap is still meant
    // for the land.
    Box("Remove", {800, 200}, {60, 60}).Add<Ear>();
    Run(0.1f);
    Tap({805, 200});
    EXPECT_EQ(heard, "");
    Run(0.4f);
    Tap({800, 200});
    EXPECT_EQ(heard, "Remove.down Remove.up Remove.click ");
}

TEST_F(InterfaceTest, APressedButtonShrinksFromNoFinger) {
    Object& object = Box("Wide", {480, 100}, {800, 100});
    auto& button = object.Add<Button>();
    int clicks = 0;
    button.onClick.listeners.Add([&] { ++clicks; });
    // The button reaches from 80 to 880, so the finger is 10 units from its edge. If the area
    // shrank with the look, by 5% say, it would end at 860 and the lift would miss.
    Press({870, 100});
    button.MoveLook(1);
    Lift({870, 100});
    EXPECT_EQ(clicks, 1);
}

TEST_F(InterfaceTest, WhereAWindowComesOrGoesByItselfAFingerMeansWhatItSaw) {
    Object& window = Box("Window", {200, 200}, {200, 200});
    auto& panel = window.Add<Panel>();
    window.Add<Ear>();
    Object& close = Box("Close", {0, 0}, {40, 40});
    close.SetParent(&window);
    // Set again after the change of parent, because it now counts within the window.
    close.Get<UiRect>()->position = {80, 80};
    // A stored call that names its method, unlike the listeners added in code elsewhere.
    close.Add<Button>().onClick.calls.push_back({panel, "Hide", ""});
    const Vec2 cross = close.Get<UiRect>()->OnScreen().Centre();
    CloseByItself(panel);
    // Near the end of the closing the window itself no longer holds fingers back, but its close
    // button still does. Half a second later that is over too.
    Run(1.8f);
    EXPECT_FALSE(PointerOverInterface({200, 200})) << "he goes on";
    EXPECT_TRUE(PointerOverInterface(cross)) << "he was about to close it";
    Run(0.5f);
    EXPECT_FALSE(PointerOverInterface(cross));
    OpenByItself(panel);
    EXPECT_FALSE(JustOpened(*canvas_));
    Run(0.3f);
    // Being just opened is asked of something inside the window and holds for the panel it belongs
    // to, not for the canvas around it. It has passed after half a second.
    EXPECT_TRUE(JustOpened(close));
    Run(0.2f);
    EXPECT_FALSE(JustOpened(close));
}

TEST_F(InterfaceTest, DisabledControlsIgnoreFingersButStopThem) {
    Box("Below", {100, 100}, {100, 100}).Add<Ear>();
    Object& object = Box("Button", {100, 100}, {50, 50});
    int clicks = 0;
    Button& button = object.Add<Button>();
    button.onClick.listeners.Add([&] { ++clicks; });
    auto& group = canvas_->Add<CanvasGroup>();
    // Switches off the controls below the canvas, the button included. The button's own flag is
    // tried next.
    group.interactable = false;
    Tap({100, 100});
    group.interactable = true;
    button.interactable = false;
    Tap({100, 100});
    EXPECT_EQ(clicks, 0);
    // A disabled button still stops the finger, or the box underneath would have heard both taps.
    EXPECT_EQ(heard, "");
    button.interactable = true;
    Tap({100, 100});
    EXPECT_EQ(clicks, 1);
}

TEST_F(InterfaceTest, TextsWrapFitAndReadMarks) {
    Object& object = Box("Box", {300, 300}, {120, 40});
    Object& child = Create("Text", &object);
    auto& text = child.Add<Text>();
    text.text = "Здоровье и сытость";
    float line = text.fontSize;
    // A line is as high as the font size, and within 120 units the text needs two.
    EXPECT_FLOAT_EQ(text.SizeWithin(120).y, 2 * line);
    EXPECT_FLOAT_EQ(text.SizeWithin(400).y, line);
    float plain = text.PreferredWidth();
    text.text = "<color=#22BBC2FF><b>Здоровье</b></color> и сытость";
    EXPECT_GT(text.PreferredWidth(), plain);
    // Marks take no room themselves and bold letters are only a little wider. Measured as text,
    // the marks would far exceed a fifth more.
    EXPECT_LT(text.PreferredWidth(), plain * 1.2f);
    text.text = "2 < 3 <no mark> </b>";
    EXPECT_GT(text.PreferredWidth(), 120) << "what is no mark stays text";
    text.text = "a\n<size=36>b</size>";
    // Each line is as high as its own letters, so the second one adds 36.
    EXPECT_FLOAT_EQ(text.SizeWithin(120).y, line + 36);
}

TEST_F(InterfaceTest, InputFieldTakesTypedLetters) {
    Object& object = Box("Field", {300, 300}, {200, 48});
    Object& label = Create("Text", &object);
    label.Add<UiRect>();
    auto& field = object.Add<InputField>();
    field.text = Ref<Text>(label.Add<Text>());
    // Counts letters, not bytes: of the six Cyrillic letters typed below five remain, which are
    // ten bytes in UTF-8.
    field.limit = 5;
    Input::FeedText("x");
    Run(0.1f);
    EXPECT_EQ(field.Value(), "") << "not open yet";
    Tap({300, 300});
    Input::FeedText("Привет");
    Run(0.05f);
    EXPECT_EQ(field.Value(), "Приве");
    // Takes away a whole letter, both its bytes.
    Input::FeedKey("Backspace", true);
    Run(0.05f);
    EXPECT_EQ(field.Value(), "Прив");
    std::string last;
    field.finished.Add([&](const std::string& value) { last = value; });
    // A tap elsewhere closes the field and tells the listeners its value.
    Tap({800, 100});
    EXPECT_EQ(last, "Прив");

    field.digitsOnly = true;
    field.Set("6");
    // Opening a field for digits marks the old number for replacement: "3" takes the place of "6",
    // and "0" is then added to it.
    Tap({300, 300});
    for (const char* digit : {"3", "0"}) {
        Input::FeedText(digit);
        Run(0.05f);
    }
    Tap({800, 100});
    EXPECT_EQ(last, "30") << "another number, not more of the last";
}

TEST_F(InterfaceTest, DropDownOffersItsOptions) {
    DropDown& drop = Box("Drop", {300, 400}, {200, 48}).Add<DropDown>();
    drop.options = {"English", "Русский", "Deutsch"};
    Tap({300, 400});
    // Half the box, one whole row and half a row below the middle, at y = 304, is the second
    // option.
    Tap({300, 400 - 24 - 48 - 24});
    EXPECT_EQ(drop.selected, 1);
    Run(0.1f);
    EXPECT_EQ(FindObject("DropDownList"), nullptr);
    Tap({300, 400});
    Tap({900, 50});
    Run(0.1f);
    EXPECT_EQ(drop.selected, 1);
    EXPECT_EQ(FindObject("DropDownList"), nullptr) << "a tap beside it closes it";
    // Added to the drop-down's own object, so hiding it stands for the closing of the window
    // around an open list.
    Panel& window = drop.object->Add<Panel>();
    Tap({300, 400});
    ASSERT_TRUE(FindObject("DropDownList"));
    window.Hide();
    Run(0.1f);
    EXPECT_EQ(FindObject("DropDownList"), nullptr) << "it goes with its window";
}

TEST_F(InterfaceTest, ThingsInTheWorldHearFingersBehindNoWidget) {
    Object& eye = Create("Eye");
    eye.SetTag("MainCamera");
    eye.Add<Camera>();
    // Looking at the origin from here, the camera has the crate in the middle of the screen, at
    // (480, 270).
    eye.transform.SetPosition({0, 0, -5});
    Object& zone = Create("Zone"); // around the crate, without a handler
    auto& volume = zone.Add<BoxCollider>();
    // The trigger surrounds the crate, so the finger meets it first and has to pass through.
    volume.trigger = true;
    volume.size = Vec3(3);
    Object& crate = Create("Crate");
    crate.Add<Ear>();
    Object& lid = Create("Lid", &crate);
    // The collider is on the child and the handler on its parent, so the event must climb up to be
    // heard.
    lid.Add<BoxCollider>();
    Run(0.1f);
    Tap({480, 270});
    EXPECT_EQ(heard, "Crate.down Crate.up Crate.click ");
    Tap({20, 20});
    // Only a picture without a handler, but it is enough to keep fingers from the world behind.
    Box("Button", {480, 270}, {100, 100});
    Tap({480, 270});
    EXPECT_EQ(heard, "Crate.down Crate.up Crate.click ");
}

class OldScreen : public Component {
public:
    int first = 0, second = 0;
    bool flipped = false;
    void OnGui() override {
        // The second button comes under the finger in the very pass that clicked the first.
        if (!flipped && Gui::Button({100, 100, 100, 50}, "One")) {
            ++first;
            flipped = true;
        }
        // No "else" on purpose: both buttons are asked in one pass, and the click spent on the
        // first must not count for the second.
        if (flipped && Gui::Button({100, 100, 100, 50}, "Two"))
            ++second;
    }
    DESCRIBE(OldScreen, (Component))
};
REGISTER_COMPONENT(OldScreen)

TEST_F(InterfaceTest, ImmediateButtonAnswersOnceAClick) {
    // Gui counts y from the top and widgets from the bottom, so the buttons' middle at 125 is 540
    // - 125 = 415 here, in the midst of this box.
    Box("Below", {150, 415}, {300, 200}).Add<Ear>();
    auto& screen = Create("Screen").Add<OldScreen>();
    Run(0.1f);
    Tap({150, 540 - 125});
    Run(0.1f);
    EXPECT_EQ(screen.first, 1);
    EXPECT_EQ(screen.second, 0);
    Tap({150, 540 - 125});
    EXPECT_EQ(screen.second, 1);
    EXPECT_EQ(heard, "") << "widgets below don't see these fingers";
}

} // namespace
