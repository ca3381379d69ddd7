#pragma once

#include "items/inventory_message.hpp"
#include "runtime/scene/component.hpp"

#include <deque>

namespace rt {
class Panel;
class Text;
} // namespace rt

namespace game {

// Short news for the player, one after another, above all windows.
class NoticeWindow : public rt::Component {
public:
    static inline rt::Ref<NoticeWindow> Instance;
    rt::Ref<rt::Panel> window;
    rt::Ref<rt::Text> text;
    float top = -62; // its place while no window is open, below what else is told there

    // Takes the place of what was told about the same thing, and of the same text about another one.
    void Add(const std::string& about, const std::string& message, float seconds);
    void TakeBack(const std::string& about); // it is true no longer

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(NoticeWindow, (rt::Component), window, text)

private:
    void TellOfDisk(bool refuses); // the player's game
    void ShowFirst();
    void FindRoom();
    struct News {
        std::string about, message; // a thing's name, or ""
        float seconds;
    };
    std::deque<News> waiting_; // the first one is on the screen
    double until_ = 0;
};

} // namespace game
