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

    void Add(const std::string& message, float seconds); // "" is ignored, and what waits already

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(NoticeWindow, (rt::Component), window, text)

private:
    void TellOfDisk(bool refuses); // the player's game
    void ShowNext();
    struct News {
        std::string text;
        float seconds;
    };
    std::deque<News> waiting_; // the first one is on the screen
    double until_ = 0;
};

} // namespace game
