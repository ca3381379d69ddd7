/*
 * Settles the player's name before the first scene is chosen. OnStart either opens the name
 * window, from which SetPlayerName carries on, or stores a name itself; both paths end in
 * StartChoice, so the routine of SelectServer starts with a name in place.
 */
#include "start/windows_manager.hpp"

#include "core/player_name.hpp"
#include "runtime/input/input.hpp"
#include "runtime/math/random.hpp"
#include "runtime/text/log.hpp"
#include "start/select_server.hpp"
#include "start/social_manager.hpp"

#include <boost/algorithm/string/trim.hpp>

namespace game {
using namespace rt;

REGISTER_COMPONENT(WindowsManager)

namespace {

std::string DefaultName() {
    return "Zozezuri" + std::to_string(Random::Int(0, 999999));
}

} // namespace

void WindowsManager::OnStart() {
    scene = ActiveSceneName();
    Log::Info("{}", scene);
    const std::string name = kPlayerName.Get();
    if (name.empty() && SocialManager::Instance) // who is known is greeted, and asked for his name
        return NamePopUpRun();
    // Reached with an empty name only when there is no profile to greet; then a prefix with a
    // random number serves, such as Zozezuri4711.
    kPlayerName.Set(name.empty() ? DefaultName() : name);
    StartChoice();
}

void WindowsManager::StartChoice() {
    WindowActivate("server_pick_server_popup");
    // SelectServer has to sit on this same object, else the window shows and nothing starts.
    if (auto* server = object->Get<SelectServer>())
        StartRoutine(server->SetStartParams());
}

void WindowsManager::OnUpdate() {
    if (Input::KeyDown("Escape") && scene != "MainMenu") {
        Log::Info("Quit game.");
        World::Current().Quit();
    }
}

void WindowsManager::WindowActivate(const std::string& nameWindow) {
    // The same pass shows one window and hides the others, so a name that none of them has hides
    // them all.
    for (const auto& window : windows)
        if (window)
            window->SetActive(window->Name() == nameWindow);
}

void WindowsManager::SetPlayerName() {
    Object* field = FindObjectAt("Canvas/name_popup/Body/NameInputField/Text");
    const Text* text = field ? field->Get<Text>() : nullptr;
    if (!text)
        return;
    // A name of nothing but spaces counts as empty and gets the default.
    const std::string name = boost::trim_copy(text->text);
    kPlayerName.Set(name.empty() ? DefaultName() : name);
    StartChoice();
}

void WindowsManager::NamePopUpRun() {
    WindowActivate("name_popup");
    Object *avatar = FindObject("Avatar"), *welcome = FindObjectAt("Popups/name_popup/Welcome");
    Image* photo = avatar ? avatar->Get<Image>() : nullptr;
    Text* text = welcome ? welcome->Get<Text>() : nullptr;
    if (SocialManager::Instance && photo && text)
        SocialManager::Instance->ShowPhoto(*photo, *text);
}

} // namespace game
