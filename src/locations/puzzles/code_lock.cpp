/*
 * Runs a keypad: keys add signs to a line, and the accept key compares it with the password.
 * OnStart sizes the line by the password and wires the keys by their position in allButtons.
 * Messages appear as the placeholder of the emptied line. A right code switches the listed
 * objects, turns the keys off and sets unlock, which whoever opened the keypad can watch.
 */
#include "locations/puzzles/code_lock.hpp"

#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(CodeLock)

static std::string InHisLanguage(const std::string& text) {
    // Without a translation the text itself is shown, so "ERROR" stays "ERROR".
    return Locale::TextOr("CodeLock_Popup/" + text, text);
}

void CodeLock::OnStart() {
    unlock = false;
    _InputField->SetInteractable(false);
    // The password must be set before this point; a later change would leave the old limit.
    _InputField->limit = static_cast<int>(password.size());
    ResetPass();
    SetButton();
}

void CodeLock::SetButton() {
    for (std::size_t i = 0; i < allButtons.size(); ++i) {
        Button& key = *allButtons[i];
        // Order in allButtons decides what a key does: index 0 types "1", index 9 types "0", index
        // 13 accepts.
        const std::size_t position = i + 1;
        const std::string label = position == 10   ? "0"
                                  : position == 11 ? "_"
                                  : position == 12 ? "#"
                                  : position == 13 ? "Back"
                                  : position == 14 ? "Accept"
                                                   : std::to_string(position);
        if (auto* text = key.object->GetInChildren<Text>(true))
            text->SetText(InHisLanguage(label));
        // Lets SetButton run again without a key typing its sign twice.
        key.onClick.listeners.RemoveAll(*this);
        // The untranslated label is typed, so the code is the same in all languages.
        key.onClick.listeners.Add(*this, [this, label, position] {
            position == 13 ? ResetPass() : position == 14 ? EnterPass() : AddKeyPass(label);
        });
    }
}

void CodeLock::Say(const std::string& status, const Colour& colour) {
    // The line must be empty, or the typed signs would hide the placeholder.
    ClearText();
    if (Text* line = _InputField->placeholder.Get()) {
        line->SetText(InHisLanguage(status));
        line->colour = colour;
    }
}

void CodeLock::ResetPass() {
    Say(defaultText, defaultColor);
}

void CodeLock::AddKeyPass(const std::string& key) {
    if (_InputField->Value().size() < password.size())
        _InputField->Set(_InputField->Value() + key);
}

void CodeLock::ClearText() {
    _InputField->Set("");
}

void CodeLock::EnterPass() {
    // A wrong try also empties the line, so he starts the code from its first sign.
    if (_InputField->Value() != password)
        return Say(error, errorColor);
    for (const auto& thing : objectsOn)
        if (thing)
            thing->SetActive(true);
    for (const auto& thing : objectsOff)
        if (thing)
            thing->SetActive(false);
    for (const auto& key : allButtons)
        key->SetInteractable(false);
    unlock = true;
    Say(success, successColor);
}

} // namespace game
