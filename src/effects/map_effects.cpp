// What lies over the picture of the world's map.
#include "runtime/render/camera.hpp"
#include "runtime/render/image_effect.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/world.hpp"

namespace game {
using namespace rt;

// Lays a shader of content/shaders over the camera's picture; without one it stays as it is.
class EffectBase : public Component, public ImageCover {
public:
    std::string Shader;
    DESCRIBE(EffectBase, (Component), Shader)

protected:
    void DrawOver(ImageWork& work, std::initializer_list<ImageWork::Uniform> uniforms) const {
        if (!Shader.empty())
            work.Draw(Shader, work.Source(), work.Target(), uniforms);
    }
    static Vec4 Value(const Colour& c) { return {c.r, c.g, c.b, c.a}; }
};

// Shadows of clouds that drift over the land.
class CloudPE : public EffectBase {
public:
    Ref<Object> land;       // scrolls below the camera, and the shadows with it
    Asset<Sprite> cloudTex; // none: the shader makes its own
    float cloudTilingX = 4, cloudTilingY = 2;
    float cloudScrollXSpeed = 1.5f, cloudScrollYSpeed = 1.5f, rollSpeed = 3;

    void OnCoverImage(ImageWork& work) override {
        DrawOver(work, {{"time", static_cast<float>(Time().now)},
                        {"_CurPos", Scrolled()},
                        {"_CloudTex", cloudTex.Get()},
                        {"_CloudTilingX", cloudTilingX},
                        {"_CloudTilingY", cloudTilingY},
                        {"_CloudScrollXSpeed", cloudScrollXSpeed},
                        {"_CloudScrollYSpeed", cloudScrollYSpeed},
                        {"_RollSpeed", rollSpeed}});
    }
    DESCRIBE(CloudPE, (EffectBase), land, cloudTex, cloudTilingX, cloudTilingY, cloudScrollXSpeed,
             cloudScrollYSpeed, rollSpeed)

private:
    Vec2 Scrolled() const { // in breadths and heights of the screen
        const auto* camera = object->Get<Camera>();
        if (!land || !camera)
            return Vec2(0);
        const Vec3 place = camera->WorldToScreen(land->transform.Position());
        return Vec2(place) / Vec2(Screen::Width(), Screen::Height());
    }
};
REGISTER_COMPONENT(CloudPE)

// Burns the edges of the picture like those of an old map.
class MapEdgesPE : public EffectBase {
public:
    Colour _Luminance{1, 0.549f, 0.0392f, 1}, edgeColor{1, 0.549f, 0.0392f, 1};
    float threshold = 0.7f; // from the middle to a corner, where it begins

    void OnCoverImage(ImageWork& work) override {
        DrawOver(
            work,
            {{"_Luminance", Value(_Luminance)}, {"_EdgeColor", Value(edgeColor)}, {"_Threshold", threshold}});
    }
    DESCRIBE(MapEdgesPE, (EffectBase), _Luminance, edgeColor, threshold)
};
REGISTER_COMPONENT(MapEdgesPE)

} // namespace game
