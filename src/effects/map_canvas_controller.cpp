/*
 * Slides and turns the sheet of the small map so that the hero stays in its middle. Each late
 * update finds the hero, updates the registered markers, then sets the arrow and the sheet. Icons
 * and sheet are measured from one origin, startPlayerPosition, which is set once and then kept, so
 * that icons placed at different times fit together.
 */
#include "effects/map_canvas_controller.hpp"

#include "core/travel_state.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>
#include <array>
#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(MapCanvasController)

void SetTurn(Object& widget, float degrees, bool inWorld) {
    const Quat turn = FromEuler({0, 0, degrees});
    if (inWorld)
        widget.transform.SetRotation(turn);
    else
        widget.transform.SetLocalRotation(turn);
}

MapCanvasController* MapCanvasController::Instance() {
    static Ref<MapCanvasController> instance;
    // The reference empties when the map is destroyed, and the next call looks for another. While
    // there is none, each call searches again.
    if (!instance)
        instance = FindFirst<MapCanvasController>();
    return instance.Get();
}

void MapCanvasController::OnCreate() {
    FindPlayer();
}

void MapCanvasController::OnStart() {
    if (MapInner)
        SetTurn(*MapInner->object, rotateArrowOffset());
}

// He may come a moment after the HUD, and another one after him.
bool MapCanvasController::FindPlayer() {
    if (!playerTransform)
        if (const auto heroes = FindTagged("Player"); !heroes.empty())
            playerTransform = heroes.front();
    // A later hero does not move the origin, because icons already lie on the sheet relative to
    // it.
    if (playerTransform && !startPlayerPosition)
        startPlayerPosition = playerTransform->transform.Position();
    return static_cast<bool>(playerTransform);
}

void MapCanvasController::OnLateUpdate() {
    if (!FindPlayer())
        return;
    for (std::size_t i = 0; i < Markers.size(); ++i)
        if (MapMarker* marker = Markers[i].Get())
            marker->CustomUpdate();
    const Transform& hero = playerTransform->transform;
    // When the sheet turns, the arrow points straight up. Otherwise an offset of -45 and a yaw of
    // 90 turn it to -135.
    if (mapArrow)
        SetTurn(*mapArrow->object, rotateMap ? 0 : rotateArrowOffset() - hero.Yaw());
    if (!RectCanvas)
        return;
    if (rotateMap)
        SetTurn(*RectCanvas->object, hero.Yaw());
    // FindPlayer returned true, so the origin is set. The sheet moves against the hero: 10 metres
    // along x put it at -85, and an icon at 85 comes to the middle.
    RectCanvas->position = -ToMap(hero.Position() - *startPlayerPosition);
}

void MapCanvasController::SetMarker(MapMarker& marker) {
    // Only these need CustomUpdate in each frame; the others are just placed.
    if (marker.UpgratePosition || marker.UpgrateRotation)
        Markers.emplace_back(marker);
    PutInPlace(marker);
    marker.setOpacity(1);
}

void MapCanvasController::PutInPlace(MapMarker& marker) {
    FindPlayer();
    // A marker may come before the hero. The world's origin is then kept for good, also once he
    // arrives.
    if (!startPlayerPosition)
        startPlayerPosition = Vec3(0);
    marker.setLocalPos(Vec3(ToMap(marker.getPosition() - *startPlayerPosition), 0));
}

void MapCanvasController::RemoveMarker(const MapMarker& marker) {
    // Also drops entries whose marker is already gone; a marker that was never listed does no
    // harm.
    std::erase_if(Markers, [&](const Ref<MapMarker>& known) { return !known || known == &marker; });
}

Object* MapCanvasController::LayerOf(MapMarker::CategoryOfMarkers category) const {
    const auto index = static_cast<std::size_t>(category);
    return index < markerGroup.size() ? markerGroup[index].Get() : nullptr;
}

bool MapCanvasController::IsBunker() const {
    static constexpr std::array<std::string_view, 8> bunkers{
        "bunker_01_floor1", "CKS_floor1",       "bunker_03_floor1", "bunker_03_floor2",
        "bunker_03_floor3", "bunker_02_floor1", "bunker_starting",  "Graveyard"};
    // Until TravelState exists the answer is false but not kept, so a later call can still decide
    // it.
    if (!isBunker && TravelState::Instance)
        isBunker = std::ranges::find(bunkers, TravelState::Instance->CurrentLocation()) != bunkers.end();
    return isBunker.value_or(false);
}

float MapCanvasController::DistanceToPlayer(Vec3 position) const {
    const Vec3 way = position - startPlayerPosition.value_or(Vec3(0));
    return glm::length(Vec2(way.x, way.z));
}

Vec2 MapCanvasController::InView(Vec3 place, float size) const {
    const Vec3 hero = playerTransform ? playerTransform->transform.Position() : Vec3(0);
    // Half the map less half the icon, so the icon stays wholly inside: a map of 200 and an icon
    // of 20 leave 90 each way.
    const Vec2 way = ToMap(place - hero), free = (object->Get<UiRect>()->Size() - size) * 0.5f;
    const float beyond = std::max(std::abs(way.x) / free.x, std::abs(way.y) / free.y);
    // A way of (180, 45) with 90 free gives beyond = 2 and shrinks to (90, 22.5), keeping its
    // direction; nearer places stay as they are. The hero's own offset is added because the sheet
    // is shifted by its opposite.
    return ToMap(hero - startPlayerPosition.value_or(Vec3(0))) + way / std::max(beyond, 1.f);
}

} // namespace game
