#pragma once

#include "runtime/scene/object.hpp"

namespace rt {
class Panel;
class Text;
} // namespace rt

namespace game {

// What the raiders say, over the radio and in their camp, and the player's answer.
class RaiderDialog : public rt::Component {
public:
    static inline rt::Ref<RaiderDialog> Instance;
    rt::Ref<rt::Panel> window;
    rt::Ref<rt::Text> title, description;
    rt::Ref<rt::Object> okButton, agreeButton;

    void Call();    // over the radio: whether he would work for them
    void Tell();    // at the camp: that there is work
    void Propose(); // at the camp, when the work is done: a house worth a visit

    static void ShowTasks(); // at the camp: where things can be handed over

    void Ok();
    void Agree();

    void OnCreate() override;
    DESCRIBE(RaiderDialog, (rt::Component), window, title, description, okButton, agreeButton, Ok, Agree)

private:
    void Show(const char* who, const char* what, bool proposal);
};

} // namespace game
