#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// Marks a window that the back key may close, on the object of its Panel.
class MenuExit : public rt::Component {
public:
    int index = 0; // the highest open ones close first

    static bool AnyOpen();
    static bool CloseTopmost(); // false: none is open
    static void CloseAll();
    DESCRIBE(MenuExit, (rt::Component), index)

private:
    void Close();
};

} // namespace game
