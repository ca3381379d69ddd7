/*
 * Gives an object of the world its icon on the small map. OnStart creates the icon in the layer of
 * its category and registers with MapCanvasController, which then calls CustomUpdate for markers
 * that move or turn. hide and the quest colour may be set before the icon exists: both are
 * remembered, and OnStart applies them.
 */
#include "effects/map_marker.hpp"

#include "effects/map_canvas_controller.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/text/log.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(MapMarker)

namespace {

// The angle against the parent, not in the world.
float Yaw(const Object& object) {
    return object.transform.LocalEuler().y;
}

} // namespace

void MapMarker::OnStart() {
    if (markerSprite.name.empty())
        Log::Error(" Please, specify the marker sprite. Name = {}", object->Name());
    MapCanvasController* map = MapCanvasController::Instance();
    Object* layer = map ? map->LayerOf(markerCategory) : nullptr;
    // Without a map or a layer for this category only the component goes; its object stays.
    if (!layer) {
        Destroy(this);
        return;
    }
    Object& icon = Create("Marker", layer);
    icon.transform.SetLocal(Vec3(0), Quat(1, 0, 0, 0), Vec3(1));
    if (markerSizeY == 0)
        markerSizeY = markerSize;
    icon.Add<UiRect>().size = {markerSize, markerSizeY};
    markerImage = icon.Add<Image>();
    markerImage->sprite = markerSprite;
    markerImage->touchable = false;
    // Places the icon through markerImage and its UiRect, so both must exist by now.
    map->SetMarker(*this);
    // Has to follow SetMarker, whose setOpacity(1) paints the icon white.
    markerImage->colour = markerColour;
    ShowIcon();
    // At the start, loot is neither turned to match its object nor painted for a quest.
    if (markerCategory == CategoryOfMarkers::loot) {
        if (map->IsBunker())
            SetTurn(icon, -map->rotateArrowOffset(), false);
        return;
    }
    if (!upright)
        TurnAtStart();
    if (needRepaintMarker)
        SetGreenColorMarkerToQuest();
}

void MapMarker::TurnAtStart() {
    const MapCanvasController& map = *MapCanvasController::Instance();
    // Outside bunkers a parent's yaw counts, if there is one; in a bunker, the object's own. With
    // the default offsets a yaw of 90 gives -45 - 90 = -135 outside and 45 - 90 - 270 = -315 in a
    // bunker.
    const Object* turned = object->Parent() && !map.IsBunker() ? object->Parent() : object;
    float degrees = map.rotateArrowOffset() - Yaw(*turned) - (map.IsBunker() ? map.bunkerIconTurn : 0);
    // Replaces the result above and takes the yaw in the world, so turned parents are included.
    if (isSetRotationOnceAtStart)
        degrees = map.rotateArrowOffset() - ToEuler(object->transform.Rotation()).y - 180;
    SetTurn(*markerImage->object, degrees);
}

void MapMarker::CustomUpdate() {
    MapCanvasController* map = MapCanvasController::Instance();
    if (!map || !markerImage)
        return;
    // InView keeps the icon at the map's edge when the place lies outside; PutInPlace lets it
    // slide out of sight.
    if (UpgratePosition && staysInView)
        setLocalPos(Vec3(map->InView(getPosition(), markerSize), 0));
    else if (UpgratePosition)
        map->PutInPlace(*this);
    if (UpgrateRotation)
        SetTurn(*markerImage->object, map->rotateArrowOffset() - Yaw(*object) - 180);
}

void MapMarker::OnDestroy() {
    // On leaving a place the map may be destroyed first.
    if (MapCanvasController* map = MapCanvasController::Instance())
        map->RemoveMarker(*this);
    // The icon hangs under the map's layer, not under this object, so it would otherwise remain.
    if (markerImage)
        Destroy(markerImage->object);
}

void MapMarker::show() {
    hidden_ = false;
    ShowIcon();
}
void MapMarker::hide() {
    hidden_ = true;
    ShowIcon();
}
void MapMarker::ShowIcon() {
    if (!markerImage)
        return;
    // show cannot reveal the icon of a disabled marker; it only lifts the wish to hide it.
    const bool shown = !hidden_ && ActiveAndEnabled();
    if (shown && !UpgratePosition) // somebody may have carried it on: a body lies where he fell
        MapCanvasController::Instance()->PutInPlace(*this);
    markerImage->object->SetActive(shown);
}
bool MapMarker::isVisible() const {
    return markerImage && markerImage->object->ActiveSelf();
}

// The flag makes OnStart paint the icon if it does not exist yet.
void MapMarker::SetGreenColorMarkerToQuest() {
    needRepaintMarker = true;
    if (markerImage)
        markerImage->colour = Colour(62 / 255.f, 227 / 255.f, 10 / 255.f, 1);
}
void MapMarker::ResetColorMarkerToQuest() {
    needRepaintMarker = false;
    if (markerImage)
        markerImage->colour = markerColour;
}

Vec3 MapMarker::getPosition() const {
    return object->transform.Position();
}
void MapMarker::setLocalPos(Vec3 pos) {
    if (markerImage)
        markerImage->object->Get<UiRect>()->position = Vec2(pos);
}
void MapMarker::setOpacity(float opacity) {
    // Replaces the whole colour, so a tint or the quest green has to be set again afterwards.
    if (markerImage)
        markerImage->colour = Colour(1, 1, 1, opacity);
}

} // namespace game
