/*
 * Works out where shown things are: bounds in their own space and in the world, where a ray meets
 * a mesh, and the matrices of bones. WorldBounds asks the kind at hand for its LocalBounds and
 * fits an upright box around the turned one. Clothes take the pose of the body that bones refers
 * to, and BoneAttachment goes through BoneMatrix, so what is worn or held follows the same pose.
 */
#include "runtime/render/environment.hpp"
#include "runtime/render/render.hpp"

#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtx/intersect.hpp>

#include <algorithm>

namespace rt {

REGISTER_COMPONENT(MeshRenderer)
REGISTER_COMPONENT(SkinnedRenderer)
REGISTER_COMPONENT(BoneAttachment)
REGISTER_COMPONENT(Light)
REGISTER_COMPONENT(SpriteRenderer)
REGISTER_COMPONENT(LineRenderer)

Bounds Renderer::WorldBounds() const {
    const Mat4& place = object->transform.Matrix();
    const Bounds local = LocalBounds();
    const Vec3 centre(place * Vec4(local.Centre(), 1)), half = local.Size() * 0.5f;
    // Each axis adds its greatest reach, whatever its sign. After a quarter turn about z, half
    // sizes of 2, 1, 0 become 1, 2, 0.
    const Vec3 reach = glm::abs(Vec3(place[0])) * half.x + glm::abs(Vec3(place[1])) * half.y +
                       glm::abs(Vec3(place[2])) * half.z;
    return {centre - reach, centre + reach};
}

Bounds MeshRenderer::LocalBounds() const {
    const MeshData* data = mesh.Get();
    return data ? Bounds{data->min, data->max} : Bounds{Vec3(0), Vec3(0)};
}

std::optional<float> MeshRenderer::Meets(Vec3 from, Vec3 direction) const {
    const MeshData* data = mesh.Get();
    const Mat4 toLocal = glm::inverse(object->transform.Matrix());
    // The direction isn't normalised after the change of space, so the result counts in lengths of
    // the direction given, also for a scaled object.
    const Vec3 eye(toLocal * Vec4(from, 1)), way(toLocal * Vec4(direction, 0));
    std::optional<float> nearest;
    for (std::size_t i = 0; data && i < data->indices.size(); i += 3) {
        const auto corner = [&](std::size_t k) { return data->vertices[data->indices[i + k]].position; };
        Vec2 within;
        float along = 0;
        if (glm::intersectRayTriangle(eye, way, corner(0), corner(1), corner(2), within, along) &&
            along > 0 && (!nearest || along < *nearest))
            nearest = along;
    }
    return nearest;
}

// An arm's length around the body at rest holds every pose of one that stands where it belongs.
Bounds SkinnedRenderer::LocalBounds() const {
    const MeshData* data = mesh.Get();
    if (!data)
        return {Vec3(0), Vec3(0)};
    constexpr float kThrown = 0.6f;
    // Clothes don't use their own pose, so the wearer's hips decide.
    const Vec3 shift = bones ? bones->pose.hips : pose.hips;
    if (glm::length(shift) < kThrown)
        return {data->min - 0.4f, data->max + 0.4f};
    // Far from its place the body may lie any way round, so the cube reaches a whole diagonal from
    // the hips: a mesh of 1 by 2 by 2 gets 3 each way.
    const Vec3 centre = (*data->joints)[Hips] + shift;
    const float reach = glm::length(data->max - data->min);
    return {centre - reach, centre + reach};
}

std::array<Mat4, BoneCount> SkinnedRenderer::SkinMatrices() const {
    const SkinnedRenderer* lead = bones.Get();
    const MeshData* data = mesh.Get();
    const Joints& rest = data ? *data->joints : Skeleton::position;
    auto moved = rt::SkinMatrices(lead ? lead->pose : pose, rest);
    // Clothes lose the limbs that their wearer has lost, besides their own.
    Hide(lead ? lead->hidden | hidden : hidden, rest, moved);
    return moved;
}

Mat4 SkinnedRenderer::BoneMatrix(Bone bone) const {
    const SkinnedRenderer* lead = bones.Get();
    const MeshData* data = mesh.Get();
    const Joints& rest = data ? *data->joints : Skeleton::position;
    const auto moved = rt::SkinMatrices(lead ? lead->pose : pose, rest);
    // The skin matrix moves points from rest, so the step to the joint's rest position comes first
    // and puts the origin at the bone. Hidden limbs aren't considered here.
    return object->transform.Matrix() * glm::translate(moved[bone], rest[bone]);
}

void BoneAttachment::OnLateUpdate() {
    const auto* body = object->GetInParents<SkinnedRenderer>();
    const int index = BoneByName(bone);
    if (!body || index < 0)
        return;
    const Mat4 held = body->BoneMatrix(static_cast<Bone>(index));
    // A quaternion holds no scale, so it is taken out of the columns first.
    const Quat hand = glm::quat_cast(glm::mat3(glm::normalize(Vec3(held[0])), glm::normalize(Vec3(held[1])),
                                               glm::normalize(Vec3(held[2]))));
    object->transform.SetPosition(Vec3(held * Vec4(offset, 1)));
    object->transform.SetRotation(hand * FromEuler(turn));
}

Bounds SpriteRenderer::LocalBounds() const {
    const Vec2 half = size * 0.5f;
    // It can turn any way, so the box reaches half the diagonal on each side: 2.5 for a size of 3
    // by 4.
    if (facesCamera)
        return {Vec3(-glm::length(half)), Vec3(glm::length(half))};
    return {Vec3(-half, 0), Vec3(half, 0)};
}

Bounds LineRenderer::LocalBounds() const {
    if (points.empty())
        return {Vec3(0), Vec3(0)};
    // Starts inside out, so the first point sets both corners.
    Bounds bounds{Vec3(1e9f), Vec3(-1e9f)};
    for (Vec3 point : points) {
        const Vec3 local = object->transform.ToLocal(point);
        bounds.min = glm::min(bounds.min, local);
        bounds.max = glm::max(bounds.max, local);
    }
    return bounds;
}

} // namespace rt
