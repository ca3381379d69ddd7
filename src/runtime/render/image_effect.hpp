// Full-screen effects: a component on a camera's object that also is an ImageEffect works on that camera's
// picture.
//
//   void Fog::OnRenderImage(ImageWork& work) {
//       work.Draw("fog", work.Source(), work.Target(), {{"density", 0.4f}, {"clouds", clouds.Get()}});
//   }
//
// content/shaders/NAME.frag: `in vec2 uv; out vec4 seen; uniform sampler2D from;` and what it declares
// itself.
#pragma once

#include "runtime/render/sprite.hpp"
#include "runtime/scene/routine.hpp"

#include <initializer_list>
#include <variant>

namespace rt {

class Picture; // something that was drawn; valid in this call only

class ImageWork {
public:
    using Value = std::variant<float, Vec2, Vec3, Vec4, Mat4, std::vector<float>, std::vector<Vec4>,
                               const Picture*, const Sprite*>;
    struct Uniform {
        const char* name;
        Value value;
    };

    virtual ~ImageWork() = default;
    virtual const Picture& Source() const = 0; // what the camera saw, or the effect before this one left
    virtual Picture& Target() = 0;             // where the effect must leave its result
    virtual Picture& Temporary(int width,
                               int height) = 0; // kept for the next frame, with what was drawn in it
    // Uniforms that the shader doesn't declare are passed over.
    virtual void Draw(const std::string& shader, const Picture& from, Picture& to,
                      std::initializer_list<Uniform> uniforms = {}) = 0;
    virtual bool Declares(const std::string& shader, const std::string& uniform) = 0;
};

class ImageEffect {
public:
    virtual ~ImageEffect() = default;
    virtual void OnRenderImage(ImageWork& work) = 0;
};

// Something soft over the finished picture, like clouds: `seen.a` tells how much it hides, `seen.rgb` is its
// own light, already weakened by that. The target is small and shared by all covers of a camera, which makes
// them cheap; it holds those before this one.
class ImageCover {
public:
    virtual ~ImageCover() = default;
    virtual void OnCoverImage(ImageWork& work) = 0;
};

} // namespace rt
