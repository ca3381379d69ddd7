#pragma once

#include "core/transport.hpp"
#include "runtime/scene/object.hpp"

namespace game {

class BaseCharacterController;
class IInteractable;

// How the hero arrives with one vehicle.
struct TransportSettigns {
    Transport TransportType = Transport::None;
    rt::Ref<rt::Object> ArriveStartPosition, ArriveEndPosition;
    float ArriveDriveTime = 2, ArriveWalkTime = 8; // seconds
    DESCRIBE(TransportSettigns, (), TransportType, ArriveStartPosition, ArriveEndPosition, ArriveDriveTime,
             ArriveWalkTime)
};

// What a location tells the hero and the enemies; one a scene.
class LocationSettings : public rt::Component {
public:
    static constexpr int order = -800; // the ground is there; all others find the hero in his place
    static inline rt::Ref<LocationSettings> Instance;
    static inline rt::Signal<> Entered, Left; // a place, by the player; the world map is one too

    bool CanArrive = false; // by vehicle
    rt::Ref<rt::Object> PlayerSpawnPosition, PlayerSpawnLookAt;
    rt::Ref<rt::Object> BunkerEnterPosition; // where he comes out of a bunker
    rt::Ref<rt::Object> ReanimatePosition;   // where he is revived
    int EnemyArmorChange = 0;
    float quietSeconds = 6; // after he has come: time to look round before anybody notices him
    std::vector<TransportSettigns> TransportTypes;

    // Both fill themselves when their members start.
    std::vector<rt::Ref<BaseCharacterController>> EnemyBaseControllers; // all characters but the hero
    std::vector<rt::Ref<IInteractable>> Interactables;

    const TransportSettigns* Arrival(Transport transport) const; // none: on foot
    bool Quiet() const { return PlayerSpawnPosition && sinceArrival_ < quietSeconds; }
    void ArriveAnew() { sinceArrival_ = 0; } // on another floor

    void OnCreate() override; // brings the hero in
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;
    DESCRIBE(LocationSettings, (rt::Component), CanArrive, PlayerSpawnPosition, PlayerSpawnLookAt,
             BunkerEnterPosition, ReanimatePosition, EnemyArmorChange, quietSeconds, TransportTypes)

private:
    float sinceArrival_ = 0;
};

} // namespace game
