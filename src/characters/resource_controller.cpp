/*
 * Finds the marker sprite, unless one is set, and shows or hides it on demand.
 */
#include "characters/resource_controller.hpp"

namespace game {

REGISTER_COMPONENT(ResourceController)

void ResourceController::OnEnable() {
    if (spriteMarker)
        return;
    if (rt::Object* marker = object->FindBelow("Marker"))
        spriteMarker = marker->Get<rt::SpriteRenderer>();
}

void ResourceController::Marked(bool state) {
    if (spriteMarker && !off && spriteMarker->Enabled() != state)
        spriteMarker->SetEnabled(state);
}

void ResourceController::SetOff() {
    // Hidden first, since Marked does nothing once off is set.
    Marked(false);
    off = true;
}

} // namespace game
