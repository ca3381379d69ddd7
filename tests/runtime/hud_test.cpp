// The shared widgets as a player meets them: every screen size and language, by touch.
#include "runtime/input/input.hpp"
#include "runtime/interface/letters.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/locale.hpp"

#include <gtest/gtest.h>

using namespace rt;
using Input::Phase;

namespace {

class HudTest : public testing::Test {
protected:
    HudTest() {
        Input::Reset();
        Screen::SetSize(1280, 720);
        hud_ = &Instantiate(*LoadTemplate("Interface/Hud"));
        Run(0.1f);
    }
    ~HudTest() override {
        Input::Reset();
        Locale::SetLanguage("en");
        Screen::SetSize(1280, 720);
    }
    void Run(float seconds) {
        for (float t = 0; t < seconds; t += 0.02f)
            world_.Frame(0.02f);
    }
    void Tap(const char* path) {
        Vec2 at = hud_->FindPath(path)->Get<UiRect>()->OnScreen().Centre();
        Input::FeedTouch(0, Phase::Began, at);
        Run(0.05f);
        Input::FeedTouch(0, Phase::Ended, at);
        Run(0.4f);
    }

    World world_;
    Object* hud_;
};

TEST_F(HudTest, NothingIsCutOffOnAnyScreen) {
    for (const char* language : {"en", "ru"})
        for (Vec2 size : {Vec2(960, 540), Vec2(1280, 720), Vec2(2340, 1080), Vec2(1024, 768)}) {
            Locale::SetLanguage(language);
            Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
            Run(0.02f);
            const float scale = hud_->Get<Canvas>()->Scale();
            for (const Text* text : hud_->GetAllInChildren<Text>()) {
                Vec2 room = text->object->Get<UiRect>()->Size();
                Vec2 taken = text->LayoutIn(room)->size;
                EXPECT_LE(taken.x, room.x + 0.5f) << language << size.x << text->text;
                EXPECT_LE(taken.y, room.y + 5) << language << size.x << text->text;
            }
            for (const Control* control : hud_->GetAllInChildren<Control>()) {
                if (control->object->GetInParents<ScrollView>())
                    continue;
                Area area = control->object->Get<UiRect>()->OnScreen();
                const std::string& name = control->object->Name();
                EXPECT_GE(std::min(area.Size().x, area.Size().y) / scale, 44)
                    << name << " is too small for a finger";
                EXPECT_TRUE(area.min.x >= 0 && area.min.y >= 0 && area.max.x <= size.x &&
                            area.max.y <= size.y)
                    << name << " leaves a screen of " << size.x;
            }
        }
}

TEST_F(HudTest, BagOpensScrollsAndCloses) {
    const auto& bag = *hud_->FindPath("Bag")->Get<Panel>();
    const auto& items = *hud_->FindPath("Bag/Frame/Items")->Get<ScrollView>();
    EXPECT_FALSE(bag.Visible());
    Tap("Actions/OpenBag");
    EXPECT_TRUE(bag.shown);
    Tap("Bag/Frame/Items/Grid/Slot_2");
    EXPECT_EQ(hud_->FindPath("Bag/Frame/Items/Grid")->Get<ToggleGroup>()->Selected()->object->Name(),
              "Slot_2");

    Vec2 at = items.object->Get<UiRect>()->OnScreen().Centre();
    Input::FeedTouch(0, Phase::Began, at);
    for (int i = 0; i < 10; ++i) {
        Run(0.02f);
        Input::FeedTouch(0, Phase::Moved, at += Vec2(0, 40));
    }
    Input::FeedTouch(0, Phase::Ended, at);
    Run(2);
    EXPECT_NEAR(items.Place().y, 0, 0.01f) << "thrown to its end";

    Tap("Actions/Attack");
    EXPECT_TRUE(bag.shown) << "what lies behind it is out of reach";
    Tap("Bag/Frame/Close");
    EXPECT_FALSE(bag.Visible());
}

} // namespace
