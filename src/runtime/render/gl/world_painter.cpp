/*
 * Turns the scene's things into instanced draws, grouped by mesh and material. BeginFrame works
 * out the characters' bones for the frame; for each view Gather fills the batches with the
 * instances it sees, and DrawBatches uploads them all at once, draws them and empties the batches
 * again. Mesh buffers, batches and their order outlast the frame, and a thing remembers the index
 * of its batch.
 */
#include "runtime/render/gl/world_painter.hpp"

#include "runtime/render/gl/world_shaders.hpp"
#include "runtime/render/screen.hpp"

#include <algorithm>
#include <numeric>
#include <tuple>

namespace rt::gl {
namespace {

// Opacity from which a thing counts as solid; slightly below 1, so that rounding does not make it
// transparent.
constexpr float kOpaque = 0.999f;
constexpr float kLand = 30; // metres; such things lie behind all others and are drawn last

} // namespace

Vec4 TintOf(const Renderer& renderer) {
    const Colour& own = renderer.tint;
    const Material* material = renderer.material.Get();
    const Colour base = material ? material->tint : Colour{};
    return {own.r * base.r, own.g * base.g, own.b * base.b, own.a * base.a};
}

// The last row of such a matrix is (0, 0, 0, 1) and is left out. A move by (5, 0, 2) ends up in
// the w of the three rows.
Instance InstanceOf(const Mat4& matrix, Vec4 tint) {
    const Mat4 rows = glm::transpose(matrix);
    return {{rows[0], rows[1], rows[2]}, tint};
}

namespace {

std::string With(const char* defines) {
    return std::string(kFrameText) + defines;
}

// Undoes InstanceOf by putting the constant row back.
Mat4 MatrixOf(const Instance& instance) {
    return glm::transpose(Mat4(instance.rows[0], instance.rows[1], instance.rows[2], Vec4(0, 0, 0, 1)));
}

} // namespace

WorldPainter::WorldPainter(Surfaces& surfaces)
    : surfaces_(surfaces), depth_("depth", With("#define DEPTH\n"), kWorldVertex, kDepthFragment),
      depthSkin_("depth of characters", With("#define DEPTH\n#define SKIN\n"), kWorldVertex, kDepthFragment),
      contact_("contact", With("#define CONTACT\n"), kWorldVertex, kContactFragment),
      water_("water", With("#define PLACE\n"), kWorldVertex, kWaterFragment) {
    glGenBuffers(1, &instances_);
    water_.Use();
    water_.Set("mirror", int(kPictureUnit));
}

WorldPainter::~WorldPainter() {
    glDeleteBuffers(1, &instances_);
}

// Uploads a mesh once, known by its address. The buffer lies behind a unique_ptr, so pointers in
// batches and bodies hold when the map grows.
MeshBuffer& WorldPainter::Upload(const MeshData& mesh) {
    auto& buffer = buffers_[&mesh];
    if (!buffer)
        buffer = std::make_unique<MeshBuffer>(mesh);
    return *buffer;
}

int WorldPainter::BatchFor(const RenderList::Thing& thing) {
    for (std::size_t i = 0; i < batches_.size(); ++i)
        if (batches_[i].mesh == thing.mesh && batches_[i].material == thing.material)
            return static_cast<int>(i);
    const float size = glm::length(thing.mesh->max - thing.mesh->min);
    batches_.push_back({thing.mesh, thing.material, &Upload(*thing.mesh), size, {}});
    // Only the order is sorted: the batches must keep their places, since things and the clear
    // list hold indices into them.
    order_.resize(batches_.size());
    std::iota(order_.begin(), order_.end(), 0);
    std::ranges::sort(order_, {}, [this](int i) {
        const Batch& batch = batches_[std::size_t(i)];
        // Land comes last whatever its material: a mesh 50 metres across follows one of 20. Before
        // that, equal materials stand together, small meshes first.
        return std::tuple(batch.size > kLand, batch.material, batch.size);
    });
    return static_cast<int>(batches_.size()) - 1;
}

void WorldPainter::BeginFrame(const RenderList& list) {
    bodies_.clear();
    for (const SkinnedRenderer* renderer : list.characters) {
        const MeshData* mesh = renderer->mesh.Get();
        if (!mesh || !mesh->skinned)
            continue;
        const Mat4& place = renderer->object->transform.Matrix();
        Body& body = bodies_.emplace_back(
            Body{renderer, &Upload(*mesh), renderer->SkinMatrices(), Vec3(0), 0, place[3].y});
        // From here the bones lead straight to the world, so `place` must not be applied again.
        for (Mat4& bone : body.bones)
            bone = place * bone;
        const Bounds bounds = renderer->LocalBounds();
        body.centre = Vec3(place * Vec4(bounds.Centre(), 1));
        // Half the diagonal times the length of the y axis, which stands for the scale in all
        // directions: a size of (2, 3, 6) at scale 2 gives 3.5 * 2 = 7.
        body.radius = glm::length(bounds.Size()) * 0.5f * glm::length(Vec3(place[1]));
    }
}

void WorldPainter::Gather(RenderList& list, const Mat4& view, bool keepClear,
                          const std::function<bool(const RenderList::Thing&)>& wanted) {
    const Frustum frustum(view);
    const bool adorned = Screen::Quality() == Screen::kBest;
    for (RenderList::Thing& thing : list.things) {
        if (!thing.mesh || (thing.renderer->adorns && !adorned) ||
            !frustum.Sees(thing.centre, thing.radius) || !wanted(thing))
            continue;
        // The search through all batches is done once for a thing; later views and frames use the
        // stored index.
        if (thing.batch < 0)
            thing.batch = BatchFor(thing);
        const Instance instance = InstanceOf(thing.matrix, TintOf(*thing.renderer));
        // The tint includes the material's, so either can make a thing transparent. With
        // `keepClear` false such things are batched like solid ones.
        if (instance.tint.w >= kOpaque || !keepClear)
            batches_[std::size_t(thing.batch)].instances.push_back(instance);
        else
            clear_.push_back({thing.centre, thing.batch, -1, instance});
    }
}

void WorldPainter::DrawBatches(const Mat4& view, const std::function<void(const Batch&)>& prepare) {
    upload_.clear();
    for (const int i : order_)
        upload_.insert(upload_.end(), batches_[std::size_t(i)].instances.begin(),
                       batches_[std::size_t(i)].instances.end());
    glBindBuffer(GL_ARRAY_BUFFER, instances_);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(upload_.size() * sizeof(Instance)), upload_.data(),
                 GL_STREAM_DRAW);
    // In bytes, and right only because this loop follows `order_` just as the upload did: after a
    // batch of three instances the next starts at 3 * sizeof(Instance).
    std::size_t offset = 0;
    for (const int i : order_) {
        Batch& batch = batches_[std::size_t(i)];
        if (batch.instances.empty())
            continue;
        prepare(batch);
        // DrawSeen takes a single matrix from mesh to clip space, so it serves only a batch with
        // one instance.
        if (batch.buffer->Large() && batch.instances.size() == 1)
            batch.buffer->DrawSeen(offset, view * MatrixOf(batch.instances[0]));
        else
            batch.buffer->DrawInstances(offset, static_cast<int>(batch.instances.size()));
        offset += batch.instances.size() * sizeof(Instance);
        // Otherwise the next Gather would add to these and they would be drawn again in another
        // view.
        batch.instances.clear();
        ++drawCalls;
    }
}

} // namespace rt::gl
