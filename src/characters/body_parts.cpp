/*
 * Collects joints, bodies and colliders from an object's tree; any entry in rigidbodies keeps all
 * three lists as they are.
 */
#include "characters/body_parts.hpp"

namespace game {
using namespace rt;

void BodyParts::Fill(const Object& root) {
    if (!rigidbodies.empty())
        return;
    const auto all = [&]<class T>(std::vector<Ref<T>>& list) {
        for (T* part : root.GetAllInChildren<T>(true))
            list.emplace_back(part);
    };
    all(joints);
    all(rigidbodies);
    all(colliders);
}

} // namespace game
