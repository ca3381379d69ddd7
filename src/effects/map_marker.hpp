#pragma once

#include "runtime/render/assets.hpp"
#include "runtime/scene/component.hpp"

namespace rt {
class Image;
}

namespace game {

// What the map calls each frame for the markers that move or turn.
class IUpdate {
public:
    virtual ~IUpdate() = default;
    virtual void CustomUpdate() = 0;
};

// Puts its object on the small map, if the place has one.
class MapMarker : public rt::Component, public IUpdate {
public:
    static constexpr int order = -10; // its icon is there when a box starts that wants it painted
    enum class CategoryOfMarkers {    // layers of the map, the first one lies lowest; doors lie over roofs
        floor,
        other,
        backgroundOfMachineTools,
        machineTools,
        loot,
        fence,
        wall,
        door,
        zombie,
        roof
    };
    BOOST_DESCRIBE_NESTED_ENUM(CategoryOfMarkers, floor, other, backgroundOfMachineTools, machineTools, loot,
                               fence, wall, door, zombie, roof)

    rt::Asset<rt::Sprite> markerSprite;
    rt::Colour markerColour;                               // until it is painted for a quest
    float markerSize = 6.5f, markerSizeY = 0;              // units of the map; 0: as high as it is wide
    bool UpgratePosition = false, UpgrateRotation = false; // follows its object's steps, its turns
    CategoryOfMarkers markerCategory = CategoryOfMarkers::other;
    bool staysInView = false; // with UpgratePosition: while it lies beyond the map's edge, it points there
    bool upright = false;     // a picture with a foot: never turned with its object
    bool needRepaintMarker = false;
    bool isSetRotationOnceAtStart = false;

    void show();
    void hide();
    bool isVisible() const;
    void SetGreenColorMarkerToQuest();
    void ResetColorMarkerToQuest();
    rt::Image* MarkerImage() const { return markerImage.Get(); }
    rt::Vec3 getPosition() const;
    void setLocalPos(rt::Vec3 pos); // in its layer
    void setOpacity(float opacity);

    void CustomUpdate() override;
    void OnStart() override;
    void OnEnable() override { ShowIcon(); }
    void OnDisable() override { ShowIcon(); }
    void OnDestroy() override;
    DESCRIBE(MapMarker, (rt::Component), markerSprite, markerColour, markerSize, markerSizeY, UpgratePosition,
             UpgrateRotation, markerCategory, staysInView, upright, needRepaintMarker,
             isSetRotationOnceAtStart, show, hide)

private:
    void TurnAtStart();
    void ShowIcon();
    rt::Ref<rt::Image> markerImage;
    bool hidden_ = false;
};

} // namespace game
