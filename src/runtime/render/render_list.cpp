/*
 * Keeps the lists of what is shown, which components enter when enabled and leave when disabled.
 * Mesh renderers get a record with cached numbers and remember its index; the other kinds are kept
 * as bare pointers. Refresh compares each record with its renderer and works out anew only what
 * differs. This code raises settledChanged when settled things come, go or change, and leaves
 * clearing it to the reader.
 */
#include "runtime/render/render_list.hpp"

#include <algorithm>

namespace rt {
namespace {

// A thing that moved last in frame 100 settles in frame 161.
constexpr std::uint64_t kSettleFrames = 60;

template<class T> void Join(std::vector<T*>& list, T* one) {
    list.push_back(one);
}
template<class T> void Leave(std::vector<T*>& list, T* one) {
    std::erase(list, one);
}

void Place(RenderList::Thing& thing) {
    const Transform& transform = thing.renderer->object->transform;
    thing.version = transform.Version();
    thing.matrix = transform.Matrix();
    const Bounds bounds = thing.renderer->LocalBounds();
    // The lengths of the matrix columns are the scale along each axis. The sphere reaches to the
    // corners of the scaled box, so it holds the box however it is turned.
    const Vec3 scale(glm::length(Vec3(thing.matrix[0])), glm::length(Vec3(thing.matrix[1])),
                     glm::length(Vec3(thing.matrix[2])));
    thing.centre = Vec3(thing.matrix * Vec4(bounds.Centre(), 1));
    thing.radius = glm::length(bounds.Size() * 0.5f * scale);
}

} // namespace

void RenderList::Add(MeshRenderer& renderer) {
    renderer.place_ = static_cast<int>(things.size());
    // The rest of the record keeps its defaults until the next Refresh; version 0 marks it as not
    // yet placed.
    things.emplace_back().renderer = &renderer;
    settledChanged = true;
}

void RenderList::Remove(MeshRenderer& renderer) {
    if (renderer.place_ < 0)
        return;
    Thing& gap = things[static_cast<std::size_t>(renderer.place_)];
    // Has to be read before the last record overwrites this one.
    settledChanged |= gap.settled;
    // The last record fills the gap, so only its index changes. When the removed one is itself the
    // last, these lines write to its own place_, which is why that becomes -1 only at the end.
    gap = things.back();
    gap.renderer->place_ = renderer.place_;
    things.pop_back();
    renderer.place_ = -1;
}

void RenderList::Refresh(std::uint64_t frame) {
    for (Thing& thing : things) {
        const MeshData* mesh = thing.renderer->mesh.Get();
        const Material* material = thing.renderer->material.Get();
        const bool changed = mesh != thing.mesh || material != thing.material;
        if (changed) {
            thing.mesh = mesh;
            thing.material = material;
            thing.batch = -1;
            settledChanged |= thing.settled;
        }
        if (changed || thing.version != thing.renderer->object->transform.Version()) {
            // A thing that gets another mesh or material is placed again but stays as settled as
            // it was, even if it moved too.
            if (thing.version && !changed) { // a new thing counts as settled: most stay where they are put
                settledChanged |= thing.settled;
                thing.settled = false;
                // Each further move starts the wait again.
                thing.movedAt = frame;
            }
            Place(thing);
        } else if (!thing.settled && frame - thing.movedAt > kSettleFrames) {
            thing.settled = settledChanged = true;
        }
    }
}

void MeshRenderer::OnEnable() {
    RenderList::Current().Add(*this);
}
void MeshRenderer::OnDisable() {
    RenderList::Current().Remove(*this);
}
void SkinnedRenderer::OnEnable() {
    Join(RenderList::Current().characters, this);
}
void SkinnedRenderer::OnDisable() {
    Leave(RenderList::Current().characters, this);
}
void SpriteRenderer::OnEnable() {
    Join(RenderList::Current().sprites, this);
}
void SpriteRenderer::OnDisable() {
    Leave(RenderList::Current().sprites, this);
}
void LineRenderer::OnEnable() {
    Join(RenderList::Current().lines, this);
}
void LineRenderer::OnDisable() {
    Leave(RenderList::Current().lines, this);
}
void Particles::OnEnable() {
    Join(RenderList::Current().particles, this);
}
void Particles::OnDisable() {
    Leave(RenderList::Current().particles, this);
}
void WaterSurface::OnEnable() {
    Join(RenderList::Current().waters, this);
}
void WaterSurface::OnDisable() {
    Leave(RenderList::Current().waters, this);
}
void Light::OnEnable() {
    Join(RenderList::Current().lights, this);
}
void Light::OnDisable() {
    Leave(RenderList::Current().lights, this);
}
void Camera::OnEnable() {
    Join(RenderList::Current().cameras, this);
}
void Camera::OnDisable() {
    Leave(RenderList::Current().cameras, this);
}
void Environment::OnEnable() {
    Join(RenderList::Current().environments, this);
}
void Environment::OnDisable() {
    Leave(RenderList::Current().environments, this);
}

} // namespace rt
