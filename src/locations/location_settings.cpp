/*
 * Sets up a place around the hero and keeps the time since he came. On creation it takes over as
 * Instance, gathers the other characters as they start, and brings the hero in. On start, with the
 * ground known, it sets him down once more and signals Entered; destruction signals Left. Updates
 * feed the count behind Quiet.
 */
#include "locations/location_settings.hpp"

#include "characters/base_character_controller.hpp"
#include "core/the_hero.hpp"
#include "locations/visitor.hpp"
#include "runtime/scene/content.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(LocationSettings)

const TransportSettigns* LocationSettings::Arrival(Transport transport) const {
    const auto found = std::ranges::find(TransportTypes, transport, &TransportSettigns::TransportType);
    // The pointer leads into TransportTypes, so it holds only while that list stays unchanged.
    return transport == Transport::None || found == TransportTypes.end() ? nullptr : &*found;
}

void LocationSettings::OnCreate() {
    if (Instance)
        Destroy(Instance.Get());
    Instance = this;
    TheHero::awaitedAt = PlayerSpawnPosition;
    BaseCharacterController::Started.Add(*this, [this](BaseCharacterController& character) {
        if (TheHero::object != character.object)
            EnemyBaseControllers.emplace_back(character);
    });
    if (!PlayerSpawnPosition) {
        Visitor::IsArriving = false;
        return;
    }
    if (!Visitor::Instance) // a location opened by itself
        if (const Object* hero = LoadTemplate("Characters/Hero"))
            Instantiate(*hero).SetName("Hero");
    // Read afresh, since the hero made just above may have set it; it stays empty if there was no
    // template.
    Visitor* hero = Visitor::Instance.Get();
    if (!hero)
        return;
    hero->CheckArrival();
    // Out of a bunker, he still gets the spawn point if the place has no BunkerEnterPosition.
    if (!Visitor::IsArriving && !(hero->ComesFromBunker() && BunkerEnterPosition))
        hero->PlaceAt(PlayerSpawnPosition->transform.Position(), PlayerSpawnLookAt.Get());
}

void LocationSettings::OnStart() {
    // The ground is known only now. A rule of the place may have moved him meanwhile.
    if (Visitor::Instance && PlayerSpawnPosition && !Visitor::IsArriving)
        Visitor::Instance->PlaceAt(TheHero::object->transform.Position(), nullptr);
    Entered();
}

void LocationSettings::OnUpdate() {
    // The ride in does not use up his quiet seconds.
    if (!Visitor::IsArriving)
        sinceArrival_ += Time().delta;
}

void LocationSettings::OnDestroy() {
    Left();
    if (Instance == this) // not when the next one has taken over
        Instance = nullptr;
}

} // namespace game
