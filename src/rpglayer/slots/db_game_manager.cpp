/*
 * Keeps the state of the running game, finds it a camera and ends it. The object survives scene
 * changes from OnStart on, so SaveAndExit has to destroy it itself when it leaves, after the
 * player is saved and the next scene is asked for.
 */
#include "rpglayer/slots/db_game_manager.hpp"

#include "core/stored_value.hpp"
#include "rpglayer/character/character_system.hpp"
#include "rpglayer/control/orbit.hpp"
#include "rpglayer/slots/player_manager_db.hpp"
#include "rpglayer/slots/player_save.hpp"
#include "runtime/render/camera.hpp"

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(DBGameManager)

void DBGameManager::OnStart() {
    Skin = SkinOfScene();
    cap_.emplace(TargetFrameRate); // who leads himself counts frames
    KeepAcrossScenes(*object);
    IsPlaying = true;
}

void DBGameManager::OnUpdate() {
    offlineMode = true;
    if (cameraMain)
        return;
    // An orbit goes before the main camera, and a template is used only if the scene has neither.
    if (const auto* orbit = FindFirst<OrbitObject>())
        cameraMain = orbit->object;
    else if (const auto* camera = Camera::Main())
        cameraMain = camera->object;
    else if (const auto& made = GameView == GameStyle::TopDown ? GameCameraTopDown : GameCamera)
        cameraMain = Instantiate(*made, Vec3(0), FromYaw(0));
}

void DBGameManager::GameEvent(const std::string& message) {
    if (message != "endgame")
        return;
    IsPlaying = false;
    Page = 1;
}

static constexpr StoredValue<std::string> kLandingPage{"landingpage"};

void DBGameManager::SaveAndExit() {
    if (const auto* player = FindFirst<PlayerManagerDB>())
        if (auto* save = player->object->Get<PlayerSave>())
            save->Save();
    if (offlineMode) {
        const std::string landing = kLandingPage.Get();
        // No landing page stored means the characters' scene. The conditional makes a new string,
        // which this reference keeps alive.
        const std::string& next = landing.empty() ? kCharactersScene : landing;
        if (ActiveSceneName() != next)
            LoadScene(next);
        Destroy(object);
    }
    for (auto* character : FindAll<CharacterSystem>())
        character->DontDestroy = false; // nobody comes along
    IsPlaying = true;
}

} // namespace game::rpg
