// The back key.
#include "hud/menu_exit.hpp"
#include "runtime/interface/panel.hpp"

#include <gtest/gtest.h>

using namespace rt;
using game::MenuExit;

TEST(BackKey, ClosesWhatLiesOnTop) {
    World world;
    const auto menu = [](int index, bool shown) -> Panel& {
        Object& object = Create("Menu");
        auto& panel = object.Add<Panel>();
        panel.shown = shown;
        object.Add<MenuExit>().index = index;
        return panel;
    };
    // The hidden menu has the highest index and would come first if the index alone counted. The
    // shown ones close in the order 2, then 1, and a third call finds nothing and returns false.
    Panel &window = menu(1, true), &question = menu(2, true), &hidden = menu(7, false);
    EXPECT_TRUE(MenuExit::CloseTopmost());
    EXPECT_TRUE(window.shown && !question.shown && !hidden.shown);
    EXPECT_TRUE(MenuExit::CloseTopmost());
    EXPECT_FALSE(window.shown);
    EXPECT_FALSE(MenuExit::CloseTopmost());
}
