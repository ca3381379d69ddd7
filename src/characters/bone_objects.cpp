/*
 * Carries a pose between a skinned mesh and a tree of objects, one for a bone. Find comes first
 * and matches objects to bones by name; TakePlaces then sets the objects where the pose has them,
 * and Move reads them back into the pose.
 */
#include "characters/bone_objects.hpp"

#include "runtime/animation/pose.hpp"
#include "runtime/render/render.hpp"

#include <glm/gtc/matrix_transform.hpp>

namespace game {
using namespace rt;

void BoneObjects::Find(Object& root) {
    // The first match wins, parents before children.
    if (const int bone = BoneByName(root.Name()); bone >= 0 && !objects_[static_cast<std::size_t>(bone)])
        objects_[static_cast<std::size_t>(bone)] = root;
    for (Object* child : root.Children())
        Find(*child);
}

void BoneObjects::TakePlaces(const SkinnedRenderer& from) const {
    const MeshData* mesh = from.mesh.Get();
    if (!mesh)
        return;
    const auto moved = SkinMatrices(from.pose, *mesh->joints);
    const Transform& body = from.object->transform;
    for (std::size_t i = 0; i < BoneCount; ++i)
        if (Object* bone = objects_[i].Get()) {
            bone->transform.SetRotation(body.Rotation() * glm::quat_cast(glm::mat3(moved[i])));
            // The joint's rest place, moved by the pose and then by the body.
            bone->transform.SetPosition(body.ToWorld(Vec3(moved[i] * Vec4((*mesh->joints)[i], 1))));
        }
}

void BoneObjects::Move(SkinnedRenderer& skin) const {
    const MeshData* mesh = skin.mesh.Get();
    std::size_t first = 0;
    while (first < BoneCount && !objects_[first])
        ++first;
    if (!mesh || first == BoneCount)
        return;
    const Transform& body = skin.object->transform;
    const Quat back = glm::inverse(body.Rotation());
    std::array<Quat, BoneCount> turn;
    for (std::size_t i = 0; i < BoneCount; ++i) {
        // Reads the parent's entry in turn, so parents must precede their children in bone order.
        const Quat above = i == Hips ? Quat(1, 0, 0, 0) : turn[static_cast<std::size_t>(Skeleton::parent[i])];
        // Takes the body's and the parent's turn out of the world rotation, leaving the bone's
        // own. A later bone without an object keeps its rotation in the pose.
        if (const Object* bone = objects_[i].Get())
            skin.pose.rotation[i] = glm::inverse(above) * back * bone->transform.Rotation();
        else if (i < first)
            skin.pose.rotation[i] = Quat(1, 0, 0, 0); // the way there is straight
        turn[i] = above * skin.pose.rotation[i];
    }
    // As the bones before the first found one are straight, its shift is also that of the hips: at
    // rest height 1.0 and found at 0.4, the hips sink by 0.6.
    skin.pose.hips = body.ToLocal(objects_[first]->transform.Position()) - (*mesh->joints)[first];
}

} // namespace game
