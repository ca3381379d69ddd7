/*
 * Takes away what covers an unseen room. Uncover has each HiddenRoom play its clip and then
 * destroy its object, and deactivates other covers at once; Covers tells whether a place lies
 * under one.
 */
#include "locations/doors/hidden_room.hpp"

#include "effects/map_canvas_controller.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/interface/graphic.hpp"

#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(HiddenRoom)

void HiddenRoom::OnCreate() {
    auto* mark = object->Get<MapMarker>();
    if (!mark)
        return;
    const Vec3 metres = object->transform.LocalScale();
    mark->markerSize = metres.x * MapCanvasController::speed;
    mark->markerSizeY = metres.z * MapCanvasController::speed;
}

void HiddenRoom::OpenRoom() {
    auto* fading = object->Get<ClipPlayer>();
    if (fading)
        fading->Play();
    // Without a ClipPlayer the delay is 0, so nothing delays the removal.
    CallLater([this] { Destroy(object); }, fading ? fading->Length("") : 0);
}

void HiddenRoom::Uncover(const std::vector<Ref<Object>>& covers) {
    for (const auto& cover : covers)
        if (auto* room = cover ? cover->Get<HiddenRoom>() : nullptr)
            room->OpenRoom();
        else if (cover)
            cover->SetActive(false);
}

bool HiddenRoom::Covers(const Ref<Object>& cover, Vec3 place) {
    // An empty cover gives 1 on each axis, outside the half of 0.5, and so covers nothing.
    const Vec3 below = cover ? cover->transform.ToLocal(place) : Vec3(1); // it is one room large
    return std::abs(below.x) < 0.5f && std::abs(below.z) < 0.5f;
}

} // namespace game
