// On a scene with somebody's house: the first blow at its walls is not forgotten, and he is told so before.
#include "building/anothers_wall_object.hpp"
#include "core/news.hpp"
#include "core/travel_state.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/threat/raid_threat.hpp"

namespace game {

class RaidFlag : public rt::Component {
public:
    static void SetFlag() { RaidThreat::Provoke(Owner()); }
    void OnStart() override {
        if (RaidThreat::Looms(Owner()))
            News::Meanwhile(rt::Locale::TextOr("Danger/Owners", ""));
    }
    void OnEnable() override { AnothersWallObject::OnHit.Add(*this, SetFlag); }
    void OnDisable() override { AnothersWallObject::OnHit.RemoveAll(*this); }
    DESCRIBE(RaidFlag, (rt::Component))

private:
    static std::string Owner() { return TravelState::Instance ? TravelState::Instance->CurrentNeighbor : ""; }
};
REGISTER_COMPONENT(RaidFlag)

} // namespace game
