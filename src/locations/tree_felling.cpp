#include "locations/tree_felling.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(TreeFelling)

void TreeFelling::OnUpdate() {
    if (flagFall == flagFallSav)
        return;
    flagFallSav = flagFall;
    Object* pivot = dirPointTransform.Get();
    if (!pivot || !pivot->Parent())
        return;
    const auto players = FindTagged("Player");
    if (!players.empty()) {
        const Vec3 way = object->transform.Position() - players.front()->transform.Position();
        if (way.x != 0 || way.z != 0)
            dir = glm::normalize(Vec3(way.x, 0, way.z));
    }
    if (dir != Vec3(0))
        pivot->Parent()->transform.SetForward(dir);
    object->SetParent(pivot);
    if (auto* fall = pivot->GetInParents<ClipPlayer>())
        fall->SetEnabled(true);
}

} // namespace game
