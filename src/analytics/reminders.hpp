#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// Calls the player back, if he wants it: whenever he puts the game aside or ends it, a series of messages is
// set up for the days to come, until he is back. Beginners, those in their first play and those who know the
// game hear different ones.
class TestPush : public rt::Component {
public:
    void NotificationIsWork(); // in place of the series before

    void OnStart() override;
    void OnPause(bool paused) override;
    void OnQuit() override { NotificationIsWork(); }
    DESCRIBE(TestPush, (rt::Component))

private:
    bool isFirstPlay_ = false; // he had never begun before this start
};

} // namespace game
