// Scene files put their things on the land that the scene shows.
#include "runtime/render/render.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/scene/lifecycle.hpp"

namespace rt {

static const MeshRenderer* LandOf(const Scene& scene) {
    const auto asLand = [](const Object& object) {
        const auto* shown = object.Get<MeshRenderer>();
        return shown && shown->mesh.name.starts_with("ground") ? shown : nullptr;
    };
    for (const Object* root : scene.Roots()) {
        if (const auto* land = asLand(*root))
            return land;
        for (const Object* part : root->Children())
            if (const auto* land = asLand(*part))
                return land;
    }
    return nullptr;
}

[[maybe_unused]] static const bool landKnown = [] {
    groundHeight = [](float x, float z) {
        static Ref<const MeshRenderer> land; // of the scene that is being read
        const Scene& scene = Lifecycle::SceneForNew();
        if (&scene == &Lifecycle::State().templates) // woods, for all the places whose hills are alike
            return GroundHeight(x, z, "ground_wild");
        if (!land || &land->object->InScene() != &scene)
            land = LandOf(scene);
        return land ? GroundHeight(x, z, land->mesh.name) : 0;
    };
    return true;
}();

} // namespace rt
