// Clouds over the map of the world, clear around the places that the player knows.
#pragma once

#include "runtime/render/image_effect.hpp"
#include "runtime/scene/object.hpp"

namespace game {

namespace FogEvents {                                           // on the Messenger; nobody needs to listen
inline constexpr const char* UPDATE_FOG_MAP = "UPDATE_FOG_MAP"; // spots came, went or changed
} // namespace FogEvents

// A clear circle; its object is tagged "FogSpot". Distances are in the world's units, a quarter of those of
// the map.
class Spot : public rt::Component {
public:
    float circleRadius = 50;
    std::vector<rt::Ref<rt::Object>> objectsToshow; // what the clear circle reveals

    void ChangeState(float radius, rt::Vec3 position);
    void OnStart() override;
    DESCRIBE(Spot, (rt::Component), circleRadius, objectsToshow)
};

class FogOfWarPE2D : public rt::Component, public rt::ImageCover {
public:
    static constexpr std::size_t mostCircles = 32; // as in the shader
    static constexpr int order = 60;               // the places of the map stand where they belong

    rt::Ref<rt::Object> locationParentsWrapper; // what scrolls below the camera
    rt::Colour fogTint{0.5f, 0.5f, 0.5f, 1};
    float foggyRingSize = 10;
    float fogWaveSpeed = 1, fogWaveIntensity = 10, fogWavePower = 0.5f;
    rt::Colour edgeColor{1, 0.549f, 0.0392f, 1};
    float threshold = 0.1f, edgeOpacity = 0.7f;
    rt::Asset<rt::Sprite> cloudTex;
    float cloudAlpha = 1, cloudTilingX = 4, cloudTilingY = 2;
    float cloudScrollXSpeed = 1.5f, cloudScrollYSpeed = 1.5f, rollSpeed = 3;

    struct Point {
        rt::Vec3 pos; // from the wrapper
        float radius;
    };
    const std::vector<Point>& Points() const { return points_; } // without those that lie within larger ones
    const std::vector<Point>& Shown() const { return shown_; }   // what the shader draws

    rt::Vec3 Scrolled() const; // where the wrapper is now

    static void UpdateFogMapAction();
    bool IsPointOnScreen(rt::Vec3 offset, float radius) const;

    void OnEnable() override;
    void OnDisable() override;
    void OnStart() override { UpdateFogMap(); }
    void OnLateUpdate() override;
    void OnCoverImage(rt::ImageWork& work) override;
    DESCRIBE(FogOfWarPE2D, (rt::Component), locationParentsWrapper, fogTint, foggyRingSize, fogWaveSpeed,
             fogWaveIntensity, fogWavePower, edgeColor, threshold, edgeOpacity, cloudTex, cloudAlpha,
             cloudTilingX, cloudTilingY, cloudScrollXSpeed, cloudScrollYSpeed, rollSpeed)

private:
    void UpdateSpots();
    void RecalculateVisibleSpots();
    void UpdateFogMap();

    std::vector<Point> points_, shown_;
    rt::Vec3 scrolled_{0}; // when those in view were found
    rt::Vec2 seen_{0};     // the same
    bool toldTooMany_ = false;
};

} // namespace game
