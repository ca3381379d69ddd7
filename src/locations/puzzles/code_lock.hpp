#pragma once

#include "runtime/scene/object.hpp"

namespace rt {
class Button;
class InputField;
} // namespace rt

namespace game {

// Twelve keys, a line that shows what was typed, and what the right code switches.
class CodeLock : public rt::Component {
public:
    bool unlock = false; // the right code was entered
    rt::Ref<rt::InputField> _InputField;
    std::string password = "804317";
    std::vector<rt::Ref<rt::Object>> objectsOn, objectsOff;
    std::string error = "ERROR", success = "PASSWORD ACCEPTED", defaultText = "Enter the code:";
    rt::Colour errorColor{1, 0, 0, 1}, successColor{0, 1, 0, 1}, defaultColor{0, 0, 0, 1};
    std::vector<rt::Ref<rt::Button>> allButtons; // 1 to 9, 0, _, #, back, accept

    void ResetPass();
    void SetButton();
    void AddKeyPass(const std::string& key); // nothing once the line is as long as the code
    void ClearText();
    void EnterPass();

    void OnStart() override;
    DESCRIBE(CodeLock, (rt::Component), _InputField, password, objectsOn, objectsOff, error, success,
             defaultText, errorColor, successColor, defaultColor, allButtons, ResetPass, EnterPass)

private:
    void Say(const std::string& status, const rt::Colour& colour);
};

} // namespace game
