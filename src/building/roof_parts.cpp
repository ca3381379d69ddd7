/*
 * Hides a roof while the player is under it and shows it again when he leaves. Rooms that share a
 * RoofCondition each keep a flag there, and the parts they have in common appear once all flags
 * say closed. Map markers follow the same rule.
 */
#include "building/roof_parts.hpp"

#include "runtime/interface/graphic.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(RoofShingleController)
REGISTER_COMPONENT(RoofCondition)
REGISTER_COMPONENT(RoofController)

void RoofShingleController::Show(const std::vector<Cell::Positions>& gutters) {
    // The order must match the values 0 to 3 of Cell::Positions, since the index is cast to it.
    const Ref<Object>* all[] = {&gutterLeft, &gutterRight, &gutterTop, &gutterBottom};
    for (std::size_t side = 0; side < 4; ++side)
        if (*all[side])
            (*all[side])
                ->SetActive(std::ranges::find(gutters, static_cast<Cell::Positions>(side)) != gutters.end());
}

void RoofController::OnStart() {
    if (roof)
        for (MapMarker* marker : roof->GetAllInChildren<MapMarker>(true))
            _arrayRoofMarkers.push_back(marker);
}

void RoofController::ShowMarkers(bool shown) {
    for (const Ref<MapMarker>& marker : _arrayRoofMarkers)
        if (marker)
            shown ? marker->show() : marker->hide();
}

// The roof must be set; both triggers check that first.
void RoofController::ShowRoof(bool shown) {
    roof->SetActive(shown);
    if (!_roofCondition) {
        ShowMarkers(shown);
        return;
    }
    if (!shown)
        ShowMarkers(false);
    if (roomNumber < 0)
        return;
    auto& flags = _roofCondition->flags;
    // Grows but never shrinks, and new rooms count as closed: room 2 on an empty list makes three
    // flags, of which the next line sets the last.
    flags.resize(std::max(flags.size(), static_cast<std::size_t>(roomNumber) + 1), true);
    flags[static_cast<std::size_t>(roomNumber)] = shown;
    const bool allClosed = std::ranges::all_of(flags, [](bool closed) { return closed; });
    for (const Ref<Object>& one : _roofCondition->roomCollection)
        if (one)
            one->SetActive(allClosed);
    if (allClosed)
        ShowMarkers(true);
}

void RoofController::OnTriggerEnter(Collider& other) {
    if (roof && other.object->Tag() == "Player")
        ShowRoof(false);
}
void RoofController::OnTriggerExit(Collider& other) {
    if (roof && other.object->Tag() == "Player")
        ShowRoof(true);
}

} // namespace game
