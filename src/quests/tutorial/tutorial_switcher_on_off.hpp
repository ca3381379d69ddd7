#pragma once

#include "runtime/interface/panel.hpp"

namespace game {

class Tutorial4BunkerStarting;

// Asks once whether he wants to be taught. Who does not finds all doors willing.
class TutorialSwitcherOnOff : public rt::Component {
public:
    static constexpr int order = -960; // the place has not been read yet

    rt::Ref<rt::Panel> dialog; // its buttons call Accept and Deny
    rt::Ref<Tutorial4BunkerStarting> tutorial4BunkerStarting;

    void WindowDialogActive();
    void Accept() { AcceptStatus(true); }
    void Deny() { AcceptStatus(false); }

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(TutorialSwitcherOnOff, (rt::Component), dialog, tutorial4BunkerStarting, Accept, Deny)

private:
    void AcceptStatus(bool accepted);
    void Begin() const; // as he has answered
    void SwitchOff() const;
    bool asked_ = false; // or about to be, once nothing is in the way
};

} // namespace game
