/*
 * Remembers the player who touched the door, offers him a button, and on Enter starts the fade and
 * raises Entered. The trigger sets entering; OnGui clears it once he is away.
 */
#include "rpglayer/world/teleporter.hpp"

#include "rpglayer/screens/captions.hpp"
#include "rpglayer/screens/on_screen.hpp"
#include "rpglayer/slots/player_manager_db.hpp"
#include "rpglayer/world/black_fade.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(Teleporter)

void Teleporter::OnTriggerEnter(Collider& other) {
    if (!other.object->Get<PlayerManagerDB>())
        return;
    entering = true;
    player = other.object;
}

void Teleporter::Enter() {
    if (!player || SceneNameToGo.empty() || !FindFirst<PlayerManagerDB>())
        return;
    if (auto* fade = FindFirst<BlackFade>())
        fade->Fade(1, 0);
    // Nothing here clears entering, so a caller that runs every frame raises this again each time.
    Entered(*player);
}

void Teleporter::OnGui() {
    skin.Apply();
    const Camera* camera = Camera::Main();
    if (!entering || !player || !camera)
        return;
    constexpr float left = 3; // metres
    const Vec3 place = object->transform.Position();
    // Leaving is measured here, before the ShowGUI check, so doors without a button forget him
    // too. At 3 metres he still counts, at 3.1 not.
    if (glm::distance(player->transform.Position(), place) > left)
        entering = false;
    if (!ShowGUI)
        return;
    const Vec2 at = OnScreen(*camera, place + kUp * 2.f);
    if (Gui::Button({at.x - 75, at.y, 150, 30}, Caption("Enter - ") + Caption(DoorName)))
        Enter();
}

} // namespace game::rpg
