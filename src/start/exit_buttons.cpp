/*
 * Leaves the game from two pop-ups through one shared quit step; the store page hangs on OnQuit,
 * not on the button, so a quit begun elsewhere opens it too.
 */
#include "start/exit_buttons.hpp"

#include "runtime/scene/world.hpp"
#include "runtime/services/web_page.hpp"
#include "runtime/text/log.hpp"
#include "start/config.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(ExitGameNoInternet)
REGISTER_COMPONENT(ExitGameIfNeedUpdate)

namespace {

void QuitGame() {
    Log::Info("Quit game.");
    World::Current().Quit();
}

} // namespace

void ExitGameNoInternet::Exit() {
    QuitGame();
}
void ExitGameIfNeedUpdate::Exit() {
    QuitGame();
}
void ExitGameIfNeedUpdate::OnQuit() {
    OpenWebPage(Config::StorePage());
}

} // namespace game
