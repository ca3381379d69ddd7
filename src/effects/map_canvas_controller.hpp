// The small map: icons on a sheet that slides under the hero's arrow as he walks.
#pragma once

#include "effects/map_marker.hpp"
#include "runtime/scene/object.hpp"

#include <optional>

namespace rt {
class UiRect;
}

namespace game {

class MapCanvasController : public rt::Component {
public:
    static constexpr int order = -20;    // turned before the markers start
    static constexpr float speed = 8.5f; // units of the map a metre

    rt::Ref<rt::Object> playerTransform; // the object tagged "Player" when not set
    rt::Ref<rt::UiRect> RectCanvas;      // the sheet
    rt::Ref<rt::UiRect> MapInner;        // turned as the camera looks
    rt::Ref<rt::UiRect> mapArrow;
    std::vector<rt::Ref<rt::Object>> markerGroup; // layers, by MapMarker::CategoryOfMarkers
    bool rotateMap = false;                       // turns the sheet, not the arrow
    // How much further left the camera looks than the map's upper edge, in degrees.
    float arrowOffset = -45, bunkerArrowOffset = 45;
    float bunkerIconTurn = 270; // to the right, for icons drawn for another side of the map

    static MapCanvasController* Instance(); // of the running place; none without a map

    void SetMarker(MapMarker& marker);
    void PutInPlace(MapMarker& marker);
    void RemoveMarker(const MapMarker& marker);
    rt::Object* LayerOf(MapMarker::CategoryOfMarkers category) const;
    bool IsBunker() const; // as the place was when first asked
    float rotateArrowOffset() const { return IsBunker() ? bunkerArrowOffset : arrowOffset; }
    float DistanceToPlayer(rt::Vec3 position) const; // from where he stood at first; level
    // In a layer: there, or where the way from the hero leaves the map, for an icon of that size.
    rt::Vec2 InView(rt::Vec3 place, float size) const;
    static rt::Vec2 ToMap(rt::Vec3 way) { return rt::Vec2(way.x, way.z) * speed; }

    void OnCreate() override;
    void OnStart() override;
    void OnLateUpdate() override;
    DESCRIBE(MapCanvasController, (rt::Component), playerTransform, RectCanvas, MapInner, mapArrow,
             markerGroup, rotateMap, arrowOffset, bunkerArrowOffset, bunkerIconTurn)

private:
    bool FindPlayer();
    std::vector<rt::Ref<MapMarker>> Markers;     // that move or turn
    std::optional<rt::Vec3> startPlayerPosition; // the middle of the sheet
    mutable std::optional<bool> isBunker;
};

// Turns a widget on the screen, to the left; `inWorld`: whatever it lies on is turned.
void SetTurn(rt::Object& widget, float degrees, bool inWorld = true);

} // namespace game
