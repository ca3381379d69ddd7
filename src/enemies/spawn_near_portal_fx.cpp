#include "enemies/spawn_near_portal_fx.hpp"

#include "core/player_prefs_x.hpp"
#include "locations/location_settings.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(SpawnNearPortalFX)

void SpawnNearPortalFX::PortalFxOn() {
    const auto* location = object->Get<LocationSettings>();
    if (!spawnPoint || !location || !PlayerPrefsX::GetBool("Turn_Portal_FX_On"))
        return;
    for (const auto& point : {location->PlayerSpawnPosition, location->ReanimatePosition})
        if (point)
            point->transform.SetPosition(spawnPoint->transform.Position());
}

void SpawnNearPortalFX::OnStart() {
    if (!PlayerPrefsX::GetBool("Turn_Portal_FX_On"))
        return;
    if (portalFX)
        portalFX->TeleporEffect();
    const auto players = FindTagged("Player");
    if (lookAt && !players.empty())
        players.front()->transform.LookAt(lookAt->transform.Position());
    PlayerPrefsX::SetBool("Turn_Portal_FX_On", false);
}

} // namespace game
