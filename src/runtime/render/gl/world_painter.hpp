// Draws the things and characters of the scene, for the picture as for shadows.
#pragma once

#include "runtime/render/frustum.hpp"
#include "runtime/render/gl/mesh_buffer.hpp"
#include "runtime/render/gl/surfaces.hpp"
#include "runtime/render/gl/texture.hpp"
#include "runtime/render/render_list.hpp"

#include <functional>
#include <unordered_map>

namespace rt::gl {

enum class ShadowOf { Settled, Moving }; // settled things are drawn once and kept

struct Shown { // of the things and bodies
    unsigned layers = ~0u;
    bool whole = false; // also what has thinned out before somebody
    float least = 0;    // metres; smaller things are left out
};

Vec4 TintOf(const Renderer& renderer); // with its material's
Instance InstanceOf(const Mat4& matrix, Vec4 tint);

class WorldPainter {
public:
    explicit WorldPainter(Surfaces& surfaces);
    ~WorldPainter();

    void BeginFrame(const RenderList& list); // works out the characters' bones

    void DrawShadows(RenderList& list, const Mat4& view, ShadowOf what);
    void DrawContact(RenderList& list, const Mat4& view);                     // settled things from above
    bool DrawPicture(RenderList& list, const Mat4& view, const Shown& shown); // false: nothing was seen
    // On the lit picture; `pixel` is the part of the mirror that one of its pixels shows.
    void DrawWater(const std::vector<const WaterSurface*>& waters, const Texture& mirror, Vec2 pixel);
    // What DrawPicture left: bodies from far to near, and before them a single layer of things. Several would
    // hide what should be seen through them. Afterwards the depths are those of that layer.
    void DrawTransparent(Vec3 eye);

    int drawCalls = 0;

private:
    struct Batch {
        const MeshData* mesh;
        const Material* material;
        MeshBuffer* buffer;
        float size;                      // small ones are drawn early: they hide the large
        std::vector<Instance> instances; // to be drawn now
    };
    struct Body {
        const SkinnedRenderer* renderer;
        MeshBuffer* buffer;
        std::array<Mat4, BoneCount> bones; // to the world
        Vec3 centre;
        float radius, footing;
    };
    struct Clear { // something transparent: an instance of a batch, or a body
        Vec3 centre;
        int batch, body;
        Instance instance;
    };

    MeshBuffer& Upload(const MeshData& mesh);
    int BatchFor(const RenderList::Thing& thing);
    // Sorts what the view sees into batches; transparent things go to the clear list, if kept apart.
    void Gather(RenderList& list, const Mat4& view, bool keepClear,
                const std::function<bool(const RenderList::Thing&)>& wanted);
    void DrawBatches(const Mat4& view, const std::function<void(const Batch&)>& prepare);
    void DrawBody(Program& program, const Body& body);
    void DrawOne(const MeshBuffer& buffer, const Instance& instance);
    void PrepareClear(Vec3 eye);
    void DrawClearThings();

    Surfaces& surfaces_;
    Program depth_, depthSkin_, contact_, water_;
    GLuint instances_ = 0;
    std::unordered_map<const MeshData*, std::unique_ptr<MeshBuffer>> buffers_;
    std::vector<Batch> batches_;
    std::vector<int> order_; // of batches
    std::vector<Instance> upload_;
    std::vector<Body> bodies_;
    std::vector<Clear> clear_;
    bool clearPrepared_ = false;
};

} // namespace rt::gl
