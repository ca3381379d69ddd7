// Meshes, pictures and lines in the world. These components know their bounds without a window too.
#pragma once

#include "runtime/animation/pose.hpp"
#include "runtime/render/assets.hpp"
#include "runtime/render/mesh.hpp"
#include "runtime/scene/world.hpp"

#include <optional>

namespace rt {

struct Bounds {
    Vec3 min, max;
    Vec3 Size() const { return max - min; }
    Vec3 Centre() const { return (min + max) * 0.5f; }
};

class Renderer : public Component {
public:
    Asset<Material> material;
    Colour tint;
    bool shadows = true;
    virtual Bounds LocalBounds() const = 0;
    Bounds WorldBounds() const;
    DESCRIBE(Renderer, (Component), material, tint, shadows)

private:
    friend class RenderList;
    int place_ = -1; // in the list of what is shown
};

class MeshRenderer : public Renderer {
public:
    Asset<MeshData> mesh;
    bool adorns = false; // and does nothing else: drawn at the highest picture quality alone
    Bounds LocalBounds() const override;
    std::optional<float> Meets(Vec3 from, Vec3 direction) const; // how far along a ray it is drawn
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(MeshRenderer, (Renderer), mesh, adorns)
};

// A mesh on the shared skeleton; an Animator on this object or above writes the pose.
class SkinnedRenderer : public Renderer {
public:
    Asset<MeshData> mesh;
    Pose pose;
    Ref<SkinnedRenderer> bones; // moves with another's pose: worn clothes
    BoneSet hidden;             // limbs that it has lost
    Bounds LocalBounds() const override;
    std::array<Mat4, BoneCount> SkinMatrices() const; // from rest to the object's space
    Mat4 BoneMatrix(Bone bone) const;                 // in the world: hang a tool here
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(SkinnedRenderer, (Renderer), mesh, bones)
};

// Follows a bone of the nearest skinned renderer above.
class BoneAttachment : public Component {
public:
    std::string bone = "HandR";
    Vec3 offset{0}, turn{0};
    void OnLateUpdate() override;
    DESCRIBE(BoneAttachment, (Component), bone, offset, turn)
};

class SpriteRenderer : public Renderer { // flat picture in the world, on the object's x and y
public:
    Asset<Sprite> sprite;
    Vec2 size{1};
    bool facesCamera = false;
    bool overAll = false; // also over what stands before it
    Bounds LocalBounds() const override;
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(SpriteRenderer, (Renderer), sprite, size, facesCamera, overAll)
};

class LineRenderer : public Renderer {
public:
    std::vector<Vec3> points; // in the world
    float width = 0.1f;
    Bounds LocalBounds() const override;
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(LineRenderer, (Renderer), points, width)
};

} // namespace rt
