#include "locations/location_settings.hpp"

#include "enemies/spawn_near_portal_fx.hpp"
#include "hero/player_main_character_controller.hpp"
#include "runtime/scene/content.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(LocationSettings)

const TransportSettigns* LocationSettings::Arrival(Transport transport) const {
    const auto found = std::ranges::find(TransportTypes, transport, &TransportSettigns::TransportType);
    return transport == Transport::None || found == TransportTypes.end() ? nullptr : &*found;
}

void LocationSettings::OnCreate() {
    if (Instance)
        Destroy(Instance.Get());
    Instance = this;
    if (auto* portal = object->Get<SpawnNearPortalFX>())
        portal->PortalFxOn();
    if (!PlayerSpawnPosition) {
        PlayerMainCharacterController::IsArriving = false;
        return;
    }
    if (!PlayerMainCharacterController::Instance) // a location opened by itself
        if (const Object* hero = LoadTemplate("Characters/Hero"))
            Instantiate(*hero).SetName("Hero");
    PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance.Get();
    if (!hero)
        return;
    hero->CheckArrival();
    if (!PlayerMainCharacterController::IsArriving && !(hero->isExitingBunker && BunkerEnterPosition))
        hero->PlaceAt(PlayerSpawnPosition->transform.Position(), PlayerSpawnLookAt.Get());
}

void LocationSettings::OnStart() {
    // The ground is known only now. A rule of the place may have moved him meanwhile.
    PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance.Get();
    if (hero && PlayerSpawnPosition && !PlayerMainCharacterController::IsArriving)
        hero->PlaceAt(hero->object->transform.Position(), nullptr);
}

void LocationSettings::OnDestroy() {
    if (Instance == this) // not when the next one has taken over
        Instance = nullptr;
}

} // namespace game
