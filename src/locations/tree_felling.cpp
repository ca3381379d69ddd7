/*
 * Acts once each time flagFall changes, in either direction. It turns the pivot's parent to face
 * away from the player, hangs the tree on the pivot and enables the clip player found from there.
 */
#include "locations/tree_felling.hpp"

#include "inventory/box_trigger.hpp"
#include "runtime/render/render.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(TreeFelling)

// A body at its foot can still be searched: no stump may stand on it.
static bool SomethingLiesAt(Vec3 foot) {
    return std::ranges::any_of(FindAll<BoxTrigger>(), [foot](const BoxTrigger* box) {
        return glm::distance(box->object->transform.Position(), foot) < 1;
    });
}

void TreeFelling::OnUpdate() {
    if (flagFall == flagFallSav)
        return;
    // Saved before the checks: without a pivot nothing is tried again until the flag changes once
    // more.
    flagFallSav = flagFall;
    Object* pivot = dirPointTransform.Get();
    if (!pivot || !pivot->Parent())
        return;
    const auto players = FindTagged("Player");
    if (!players.empty()) {
        // Tree at (5, 0, 3), player at (2, 0, -1): dir becomes (0.6, 0, 0.8). With no distance on
        // the ground there is nothing to normalize, so dir stays as it was.
        const Vec3 way = object->transform.Position() - players.front()->transform.Position();
        if (way.x != 0 || way.z != 0)
            dir = glm::normalize(Vec3(way.x, 0, way.z));
    }
    const Object* stump = pivot->Parent()->FindPath("Stump");
    if (stump && SomethingLiesAt(pivot->transform.Position()))
        stump->Get<MeshRenderer>()->SetEnabled(false);
    if (dir != Vec3(0))
        pivot->Parent()->transform.SetForward(dir);
    object->SetParent(pivot);
    if (auto* fall = pivot->GetInParents<ClipPlayer>())
        fall->SetEnabled(true);
}

} // namespace game
