/*
 * Draws the world in passes: shadow depths, contact heights, the opaque picture, water, then what
 * can be seen through. The first three let Gather pick things by a test and draw them with
 * DrawBatches; bodies go one by one with their own bones. DrawPicture starts clear_ afresh and
 * puts see-through bodies there, and DrawTransparent draws that list later, so it belongs to the
 * latest picture. Its entries are indexes into bodies_ and batches_, which must not change in
 * between.
 */
#include "runtime/render/gl/world_painter.hpp"

#include <algorithm>

namespace rt::gl {
namespace {

constexpr float kFlat = 0.3f; // metres; lower things shade nothing around them

bool OnLayer(const Component& component, unsigned layers) {
    // The shift binds tighter than &: with layers 5, layer 2 gives 5 >> 2 = 1 and passes, layer 1
    // gives 2 and fails.
    return layers >> component.object->layer & 1;
}

void SetSway(Program& program, const Material* material, const MeshData& mesh) {
    // The lower bound keeps 1 / height finite for a flat mesh. The vertex shader squares the share
    // of the height: 2 m up a mesh of 4 m, 2 * 0.25 = 0.5, so a quarter of the full sway.
    const float height = std::max(mesh.max.y, 0.01f);
    program.Set("sway", material ? Vec2(material->sway, 1 / height) : Vec2(0));
}

} // namespace

void WorldPainter::DrawBody(Program& program, const Body& body) {
    program.Set("bones", std::span<const Mat4>(body.bones));
    program.Set("footing", body.footing);
    body.buffer->Draw();
    ++drawCalls;
}

void WorldPainter::DrawShadows(RenderList& list, const Mat4& view, ShadowOf what) {
    const bool settled = what == ShadowOf::Settled;
    depth_.Use();
    depth_.Set("view", view);
    Gather(list, view, false,
           [settled](const auto& thing) { return thing.settled == settled && thing.renderer->shadows; });
    // The depth program uses no material, so there is nothing to set between batches.
    DrawBatches(view, [](const Batch&) {});
    if (settled)
        return;
    const Frustum frustum(view);
    depthSkin_.Use();
    depthSkin_.Set("view", view);
    for (const Body& body : bodies_)
        if (body.renderer->shadows && frustum.Sees(body.centre, body.radius))
            DrawBody(depthSkin_, body);
}

void WorldPainter::DrawContact(RenderList& list, const Mat4& view) {
    contact_.Use();
    contact_.Set("view", view);
    Gather(list, view, false, [](const auto& thing) {
        return thing.settled && thing.renderer->shadows && thing.mesh->max.y > kFlat;
    });
    DrawBatches(view, [](const Batch&) {});
}

bool WorldPainter::DrawPicture(RenderList& list, const Mat4& view, const Shown& shown) {
    const int before = drawCalls;
    clear_.clear();
    const Frustum frustum(view);
    for (std::size_t i = 0; i < bodies_.size(); ++i) {
        const Body& body = bodies_[i];
        if (!OnLayer(*body.renderer, shown.layers) || !frustum.Sees(body.centre, body.radius))
            continue;
        const Vec4 tint = TintOf(*body.renderer);
        if (tint.w < 0.999f) {
            // Blending needs what lies behind to be there already, so such a body waits; batch -1
            // marks the entry as a body.
            clear_.push_back({body.centre, -1, static_cast<int>(i), {{}, tint}});
            continue;
        }
        Program& program = surfaces_.Use(body.renderer->material.Get(), {.skinned = true});
        program.Set("tint", tint);
        DrawBody(program, body);
    }
    // The whole width counts: with least at 1.2, a thing of radius 0.5 is left out.
    Gather(list, view, !shown.whole, [&shown](const auto& thing) {
        return OnLayer(*thing.renderer, shown.layers) && thing.radius * 2 >= shown.least;
    });
    // Most things share a material: setting it again would cost more than drawing a small one.
    const Batch* last = nullptr;
    DrawBatches(view, [&](const Batch& batch) {
        if (!last || batch.material != last->material || batch.material)
            SetSway(surfaces_.Use(batch.material, {}), batch.material, *batch.mesh);
        last = &batch;
    });
    return drawCalls > before;
}

void WorldPainter::DrawWater(const std::vector<const WaterSurface*>& waters, const Texture& mirror,
                             Vec2 pixel) {
    water_.Use();
    water_.Set("pixel", pixel);
    mirror.Bind(kPictureUnit);
    for (const WaterSurface* water : waters)
        DrawOne(Upload(*water->mesh.Get()), InstanceOf(water->object->transform.Matrix(), Vec4(1)));
}

// A thing of no size brings up the program for clear ones: made when somebody first steps behind a tree, it
// would stop the picture.
void WorldPainter::PrepareClear(Vec3 eye) {
    // Has to run before clear_ is walked; body -1 sends the entry to DrawClearThings. Without a
    // plain batch the flag stays down and the next call tries again.
    const auto plain = std::ranges::find(batches_, nullptr, &Batch::material);
    if (clearPrepared_ || plain == batches_.end())
        return;
    clearPrepared_ = true;
    clear_.push_back({eye, int(plain - batches_.begin()), -1, {}});
}

void WorldPainter::DrawTransparent(Vec3 eye) {
    PrepareClear(eye);
    // Farthest first, so that nearer bodies blend over those behind.
    std::ranges::sort(clear_, std::greater(), [eye](const Clear& c) { return glm::distance(c.centre, eye); });
    for (const Clear& clear : clear_) {
        if (clear.body < 0)
            continue;
        const Body& body = bodies_[std::size_t(clear.body)];
        Program& program = surfaces_.Use(body.renderer->material.Get(), {.skinned = true, .clear = true});
        program.Set("tint", clear.instance.tint);
        program.Set("opacity", clear.instance.tint.w);
        DrawBody(program, body);
    }
    // Two rounds, so that where things overlap only the nearest surface is coloured: the first
    // writes depth alone, the second passes just where depth is equal. The caller has depth writes
    // off and LESS set, and gets both back that way.
    glDepthMask(GL_TRUE);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    DrawClearThings(); // finds the nearest layer
    glDepthMask(GL_FALSE);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glDepthFunc(GL_EQUAL);
    DrawClearThings();
    glDepthFunc(GL_LESS);
}

void WorldPainter::DrawClearThings() {
    for (const Clear& clear : clear_) {
        if (clear.body >= 0)
            continue;
        const Batch& batch = batches_[std::size_t(clear.batch)];
        Program& program = surfaces_.Use(batch.material, {.clear = true});
        SetSway(program, batch.material, *batch.mesh);
        program.Set("opacity", clear.instance.tint.w);
        DrawOne(*batch.buffer, clear.instance);
    }
}

void WorldPainter::DrawOne(const MeshBuffer& buffer, const Instance& instance) {
    glBindBuffer(GL_ARRAY_BUFFER, instances_);
    glBufferData(GL_ARRAY_BUFFER, sizeof instance, &instance, GL_STREAM_DRAW);
    buffer.DrawInstances(0, 1);
    ++drawCalls;
}

} // namespace rt::gl
