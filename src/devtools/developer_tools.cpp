/*
 * Keeps one set of developer tools alive through all scenes and lets F10 switch its window. StayIn
 * waits for scene loads and makes the tools from their template where none exist yet. A key press
 * only asks UIAssistant to open or close the window; the window itself is switched by the two
 * listeners, which live from OnEnable to OnDisable.
 */
#include "devtools/developer_tools.hpp"

#include "core/ui_assistant.hpp"
#include "runtime/input/input.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/log.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(DeveloperTools)

void DeveloperTools::StayIn(World& world) {
    world.sceneLoaded.Add([](Scene&, LoadMode) {
        // The tools survive a change of scene, so without this test each load would add another
        // set.
        if (!FindFirst<DeveloperTools>(true))
            KeepAcrossScenes(Instantiate(*LoadTemplate("Developer/Tools")));
    });
}

void DeveloperTools::OnEnable() {
    Log::SetConsole(true); // the start of a player's game has silenced it
    Messenger<Ref<Object>, bool>::AddListener<&DeveloperTools::OpenWindow>(UIEvent::OPEN_WINDOW, *this);
    Messenger<Ref<Object>>::AddListener<&DeveloperTools::CloseWindow>(UIEvent::CLOSE_WINDOW, *this);
}
void DeveloperTools::OnDisable() {
    Messenger<Ref<Object>, bool>::RemoveListener<&DeveloperTools::OpenWindow>(UIEvent::OPEN_WINDOW, *this);
    Messenger<Ref<Object>>::RemoveListener<&DeveloperTools::CloseWindow>(UIEvent::CLOSE_WINDOW, *this);
}

void DeveloperTools::OpenWindow(Ref<Object> which, bool) {
    // The message carries whichever window is meant, so those of others are passed over.
    if (which == window)
        window->SetActive(true);
}
void DeveloperTools::CloseWindow(Ref<Object> which) {
    if (which == window)
        window->SetActive(false);
}

void DeveloperTools::OpenOrClose() {
    if (window->ActiveSelf())
        UIAssistant::CloseWnd(window);
    else
        UIAssistant::OpenWnd(window, false);
}

void DeveloperTools::OnUpdate() {
    if (Input::KeyDown("F10"))
        OpenOrClose();
}

} // namespace game
