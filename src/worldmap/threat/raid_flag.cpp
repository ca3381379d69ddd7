// On a scene with somebody's house: the first blow at its walls is not forgotten.
#include "building/anothers_wall_object.hpp"
#include "core/travel_state.hpp"
#include "worldmap/threat/raid_threat.hpp"

namespace game {

class RaidFlag : public rt::Component {
public:
    static void SetFlag() {
        RaidThreat::Provoke(TravelState::Instance ? TravelState::Instance->CurrentNeighbor : "");
    }
    void OnEnable() override { AnothersWallObject::OnHit.Add(*this, SetFlag); }
    void OnDisable() override { AnothersWallObject::OnHit.RemoveAll(*this); }
    DESCRIBE(RaidFlag, (rt::Component))
};
REGISTER_COMPONENT(RaidFlag)

} // namespace game
