// The shared widgets as a player meets them: every screen size and language, by touch.
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/letters.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/locale.hpp"

#include <gtest/gtest.h>

using namespace rt;

namespace {

class HudTest : public testing::Test {
protected:
    HudTest() {
        Input::Reset();
        Screen::SetSize(1280, 720);
        hud_ = &Instantiate(*LoadTemplate("Interface/Hud"));
        Run(0.1f);
    }
    // Input, language and screen size outlive the world, so the next test would inherit them.
    ~HudTest() override {
        Input::Reset();
        Locale::SetLanguage("en");
        Screen::SetSize(1280, 720);
    }
    // Plays in steps of a fiftieth of a second. Any positive time gives at least one frame.
    void Run(float seconds) {
        for (float t = 0; t < seconds; t += 0.02f)
            world_.Frame(0.02f);
    }
    World world_;
    Object* hud_;
};

TEST_F(HudTest, NothingIsCutOffOnAnyScreen) {
    for (const char* language : {"en", "ru"})
        for (Vec2 size : {Vec2(960, 540), Vec2(1280, 720), Vec2(2340, 1080), Vec2(1024, 768)}) {
            Locale::SetLanguage(language);
            Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
            // One frame lets the widgets take up the new language and size before they are
            // measured.
            Run(0.02f);
            const float scale = hud_->Get<Canvas>()->Scale();
            for (const Text* text : hud_->GetAllInChildren<Text>()) {
                Vec2 room = text->object->Get<UiRect>()->Size();
                // Lays the text out in the room it really has, so a long translation that wraps
                // into too many lines shows up as too tall.
                Vec2 taken = text->LayoutIn(room)->size;
                EXPECT_LE(taken.x, room.x + 0.5f) << language << size.x << text->text;
                EXPECT_LE(taken.y, room.y + 5) << language << size.x << text->text;
            }
            for (const Control* control : hud_->GetAllInChildren<Control>()) {
                // What scrolls may rightly lie outside the screen, so it is left out of both
                // checks.
                if (control->object->GetInParents<ScrollView>() ||
                    !control->object->GetInChildren<Graphic>()->touchable) // only shows something
                    continue;
                Area area = control->object->Get<UiRect>()->OnScreen();
                const std::string& name = control->object->Name();
                // Pixels are divided by the canvas scale to compare in canvas units: at a scale of
                // 1.5, 66 pixels are just enough and 60 are only 40 units.
                EXPECT_GE(std::min(area.Size().x, area.Size().y) / scale, 44)
                    << name << " is too small for a finger";
                EXPECT_TRUE(area.min.x >= 0 && area.min.y >= 0 && area.max.x <= size.x &&
                            area.max.y <= size.y)
                    << name << " leaves a screen of " << size.x;
            }
        }
}

} // namespace
