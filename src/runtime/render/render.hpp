// What is seen. These components know their bounds and run their timings without a window too.
#pragma once

#include "runtime/animation/pose.hpp"
#include "runtime/render/mesh.hpp"
#include "runtime/scene/world.hpp"

namespace rt {

// content/materials/NAME.json, see material.hpp. "" is what all plain things are made of.
struct Material;
const Material* LoadAsset(Material*, const std::string& name);
bool AssetExists(Material*, const std::string& name);
// content/sprites, or an icon of the icon fonts: "icon:hand".
struct Sprite;
const Sprite* LoadAsset(Sprite*, const std::string& name);
bool AssetExists(Sprite*, const std::string& name);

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
    Bounds LocalBounds() const override;
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(MeshRenderer, (Renderer), mesh)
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

class Light : public Component {
public:
    Colour colour;
    float radius = 8, intensity = 1;
    float flicker = 0; // 0 to 1
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(Light, (Component), colour, radius, intensity, flicker)
};

// Sun or moon, sky and fog of a scene; day and night differ by these numbers.
struct Sky {
    Vec3 sunDirection{-0.5f, 0.8f, -0.45f}; // toward the sun or moon
    Colour sun, sky, ground, fog;           // sky and ground: the light that falls from above and from below
    float sunPower = 1, skyPower = 1;       // the colours of files end at 1
    float fogStart = 24, fogEnd = 75;       // metres
    float mist = 0;                         // 0 to 1, lies low over the ground
    float shadowPower = 1;                  // 0 to 1, how dark the sun's shadows are
    float exposure = 1, saturation = 1.1f;
    Colour shade{0.5f, 0.5f, 0.5f}; // grading: tints what is dark; grey leaves it
    DESCRIBE(Sky, (), sunDirection, sun, sky, ground, fog, sunPower, skyPower, fogStart, fogEnd, mist,
             shadowPower, exposure, saturation, shade)
};
class Environment : public Component {
public:
    std::vector<Sky>
        stages; // spread over the day: stage i is in full at fraction `times[i]`; none: the usual day
    std::vector<float> times;
    float day = 0.5f; // fraction of the day: 0 is midnight
    Sky Now() const;  // mixed between the neighbouring stages
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(Environment, (Component), stages, times, day)
};

// content/effects/NAME.json: emission, life, speed, size, colours.
struct ParticleEffect;
const ParticleEffect* LoadAsset(ParticleEffect*, const std::string& name);
bool AssetExists(ParticleEffect*, const std::string& name);

class Particles : public Component {
public:
    Asset<ParticleEffect> effect;
    bool playOnStart = true;
    void Play(); // with those below
    void Stop(); // living particles fade out
    void Emit(int count);
    bool Playing() const;
    void SetEmission(bool on);
    Particles();
    ~Particles() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(Particles, (Component), effect, playOnStart, Play, Stop, Emit, SetEmission)

private:
    friend class Graphics;
    struct Cloud;
    void Begin();
    std::unique_ptr<Cloud> cloud_;
};

class SpriteRenderer : public Renderer { // flat picture in the world, on the object's x and y
public:
    Asset<Sprite> sprite;
    Vec2 size{1};
    bool facesCamera = false;
    Bounds LocalBounds() const override;
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(SpriteRenderer, (Renderer), sprite, size, facesCamera)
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

class Camera : public Component {
public:
    float fieldOfView = 41; // degrees, vertical
    float flatHeight = 0;   // above 0: no perspective, so many metres from the lower to the upper edge
    float near = 0.5f, far = 90;
    unsigned layers = ~0u;
    int depth = 0;               // higher ones are drawn later
    Vec2 areaMin{0}, areaMax{1}; // the part of the screen that it fills

    static Camera* Main(); // the first active one whose object is tagged "MainCamera"
    // Pixels from the lower left corner; z is the distance ahead, negative behind the camera.
    Vec3 WorldToScreen(Vec3 world) const;
    struct Ray {
        Vec3 from, direction;
    };
    Ray ScreenRay(Vec2 pixel) const;
    Ray ViewportRay(Vec2 zeroToOne) const;
    Mat4 View() const;
    Mat4 Projection() const;
    Vec4 PixelArea() const; // left, bottom, width, height
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(Camera, (Component), fieldOfView, flatHeight, near, far, layers, depth, areaMin, areaMax)
};

namespace Screen {
int Width(); // pixels; 1280 x 720 without a window
int Height();
void SetSize(int width, int height); // by the window, or a test
Vec4 SafeInsets();                   // left, top, right, bottom of a notch, in pixels
void SetSafeInsets(Vec4 pixels);
void NeverSleep(bool on);
void SetFrameCap(int framesPerSecond);
int FrameCap();
int Quality();
void SetQuality(int level); // 0 low, 1 medium, 2 high
} // namespace Screen

} // namespace rt
