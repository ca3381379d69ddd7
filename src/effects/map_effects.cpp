// What lies over the picture of the world's map.
#include "runtime/render/image_effect.hpp"
#include "runtime/render/render.hpp"

namespace game {
using namespace rt;

// Draws the camera's picture through a shader of content/shaders; without one it stays as it is.
class EffectBase : public Component, public ImageEffect {
public:
    std::string Shader;
    DESCRIBE(EffectBase, (Component), Shader)

protected:
    void DrawThrough(ImageWork& work, std::initializer_list<ImageWork::Uniform> uniforms) const {
        const bool known = !Shader.empty();
        work.Draw(known ? Shader : "copy", work.Source(), work.Target(),
                  known ? uniforms : std::initializer_list<ImageWork::Uniform>{});
    }
    static Vec4 Value(const Colour& c) { return {c.r, c.g, c.b, c.a}; }
};

// Shadows of clouds that drift over the land.
class CloudPE : public EffectBase {
public:
    Asset<Sprite> cloudTex; // none: the shader makes its own
    float cloudTilingX = 4, cloudTilingY = 2;
    float cloudScrollXSpeed = 1.5f, cloudScrollYSpeed = 1.5f, rollSpeed = 3;

    void OnRenderImage(ImageWork& work) override {
        DrawThrough(work, {{"time", static_cast<float>(Time().now)},
                           {"_CloudTex", cloudTex.Get()},
                           {"_CloudTilingX", cloudTilingX},
                           {"_CloudTilingY", cloudTilingY},
                           {"_CloudScrollXSpeed", cloudScrollXSpeed},
                           {"_CloudScrollYSpeed", cloudScrollYSpeed},
                           {"_RollSpeed", rollSpeed}});
    }
    DESCRIBE(CloudPE, (EffectBase), cloudTex, cloudTilingX, cloudTilingY, cloudScrollXSpeed,
             cloudScrollYSpeed, rollSpeed)
};
REGISTER_COMPONENT(CloudPE)

// Burns the edges of the picture like those of an old map.
class MapEdgesPE : public EffectBase {
public:
    Colour _Luminance{1, 0.549f, 0.0392f, 1}, edgeColor{1, 0.549f, 0.0392f, 1};
    float threshold = 0.7f; // from the middle to a corner, where it begins

    void OnRenderImage(ImageWork& work) override {
        DrawThrough(
            work,
            {{"_Luminance", Value(_Luminance)}, {"_EdgeColor", Value(edgeColor)}, {"_Threshold", threshold}});
    }
    DESCRIBE(MapEdgesPE, (EffectBase), _Luminance, edgeColor, threshold)
};
REGISTER_COMPONENT(MapEdgesPE)

} // namespace game
