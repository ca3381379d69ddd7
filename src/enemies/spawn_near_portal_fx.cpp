/*
 * Moves the hero's places of start, entry and revival to the portal while the one-time flag is
 * set, then at the start plays the portal's effect and turns him towards lookAt.
 */
#include "enemies/spawn_near_portal_fx.hpp"

#include "core/visited_place.hpp"
#include "locations/location_settings.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(SpawnNearPortalFX)

void SpawnNearPortalFX::PortalFxOn() {
    const auto* location = object->Get<LocationSettings>();
    if (!spawnPoint || !location || !kTurnPortalFxOn.Get())
        return;
    for (const auto& point :
         {location->PlayerSpawnPosition, location->BunkerEnterPosition, location->ReanimatePosition})
        if (point)
            point->transform.SetPosition(spawnPoint->transform.Position());
}

void SpawnNearPortalFX::OnStart() {
    if (!kTurnPortalFxOn.Get())
        return;
    if (portalFX)
        portalFX->TeleporEffect();
    const auto players = FindTagged("Player");
    if (lookAt && !players.empty())
        players.front()->transform.LookAt(lookAt->transform.Position());
    // Cleared last, since PortalFxOn and the check above both need it still set.
    kTurnPortalFxOn.Set(false);
}

} // namespace game
