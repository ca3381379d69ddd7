/*
 * Fells what was cut down, once its last blow has landed. UsedUp gives the loot, starts the fall,
 * takes the object off the map and its marker, and removes the standing part after a delay.
 */
#include "locations/pine_tree_object.hpp"

#include "characters/resource_controller.hpp"
#include "effects/map_marker.hpp"
#include "locations/blow_effects.hpp"
#include "locations/tree_felling.hpp"
#include "runtime/interface/graphic.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(CuttingObject)
REGISTER_COMPONENT(PineTreeObject)

void CuttingObject::UsedUp() {
    AddLoot();
    PlayHere(SoundDestruct, object->transform);
    if (auto* shaking = object->Get<ClipPlayer>())
        shaking->SetEnabled(false); // the fall moves it now
    // The falling part is ObjectDestroy, not this object; without a TreeFelling it just stands
    // until it is removed.
    if (auto* felling = ObjectDestroy ? ObjectDestroy->Get<TreeFelling>() : nullptr)
        felling->flagFall = true;
    object->SetTag("Untagged");
    if (ResourceController* marker = GetResourceController())
        marker->SetOff();
    LeaveMap();
    canInteract = false;
    // Only the standing part goes; this object remains, untagged and no longer usable. With
    // TimeObjectDestroy at 0 there is no delay in which to see the fall.
    if (ObjectDestroy)
        Destroy(ObjectDestroy.Get(), TimeObjectDestroy);
}

void CuttingObject::LeaveMap() {
    if (auto* marker = object->Get<MapMarker>())
        marker->hide();
}

void PineTreeObject::UsedUp() {
    PlayHere(SoundHit, object->transform); // the blow and the fall
    CuttingObject::UsedUp();
}

} // namespace game
