#pragma once

#include "runtime/scene/object.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/threat/threat_of_attack.hpp"

namespace rt {
class Image;
class Panel;
class Text;
} // namespace rt

namespace game {

// Places that come and go on the map of the world: whenever the map opens, it shows those still there, and
// perhaps brings one that was told of the time before, or chooses the next.
class InstantiateLocations : public rt::Component {
public:
    static constexpr int order =
        -10; // a journey of before goes on only after this has looked whether one does
    static inline rt::Signal<> NothingNew; // the player's attention is free

    float MinX = -1400, MaxX = 1400, MinY = -900, MaxY = 900; // of the map, where they may come
    std::vector<rt::Vec3> closed; // x, y and radius of water and mountains: nothing comes there
    int TimeLocationPause = 40;   // minutes until the same kind comes again
    rt::Ref<rt::Panel> EventPopup;
    rt::Ref<rt::Text> LocationName, TimeLocationPopupText;
    rt::Ref<rt::Image> ImageLockInPopupSmall;

    rt::Ref<ThreatOfAttack> threat;      // comes before all other news
    rt::Ref<rt::Object> FakeRaidersLock; // a camp that nobody can enter, until the raiders have called

    void CameraGoToNewLock();                 // the announced place comes into the middle
    void InstantHideLocation(EventKind kind); // comes now, if it finds room and doesn't pause

    void OnStart() override;
    DESCRIBE(InstantiateLocations, (rt::Component), MinX, MaxX, MinY, MaxY, closed, TimeLocationPause,
             EventPopup, LocationName, TimeLocationPopupText, ImageLockInPopupSmall, threat, FakeRaidersLock,
             CameraGoToNewLock)

private:
    void Restore();
    void InstanceLock();
    static void Show(const EventPlace& place, rt::Object& mark);
    void Announce(EventKind kind, const rt::Object& mark);
    rt::Vec3 announced_{0};
};

} // namespace game
