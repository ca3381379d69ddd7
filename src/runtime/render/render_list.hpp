// What is shown now. Components stand here between OnEnable and OnDisable, with or without a window.
#pragma once

#include "runtime/render/camera.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/render/mesh.hpp"
#include "runtime/render/particles.hpp"
#include "runtime/render/render.hpp"
#include "runtime/render/water_surface.hpp"

namespace rt {

class RenderList : public System {
public:
    static RenderList& Current() { return World::Current().Use<RenderList>(); }

    // A thing that mostly stands still: its numbers are kept and made anew only when it moves.
    struct Thing {
        MeshRenderer* renderer = nullptr;
        unsigned version = 0; // of its transform, when last looked at
        const MeshData* mesh = nullptr;
        const Material* material = nullptr;
        Mat4 matrix{1};
        Vec3 centre{0};
        float radius = 0;
        int batch = -1;
        bool settled = true; // has not moved for a while
        std::uint64_t movedAt = 0;
    };
    std::vector<Thing> things;
    bool settledChanged = true; // since the renderer last cleared it

    std::vector<SkinnedRenderer*> characters;
    std::vector<SpriteRenderer*> sprites;
    std::vector<LineRenderer*> lines;
    std::vector<Particles*> particles;
    std::vector<WaterSurface*> waters;
    std::vector<Light*> lights;
    std::vector<Camera*> cameras;
    std::vector<Environment*> environments;

    void Add(MeshRenderer& renderer);
    void Remove(MeshRenderer& renderer);
    // Looks for things that moved or changed; called once a drawn frame.
    void Refresh(std::uint64_t frame);
};

} // namespace rt
