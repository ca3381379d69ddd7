#pragma once

#include "runtime/render/gl/program.hpp"
#include "runtime/render/gl/sprite_textures.hpp"
#include "runtime/render/gl/texture.hpp"
#include "runtime/render/image_effect.hpp"
#include "runtime/scene/component.hpp"

#include <memory>

namespace rt {

class Camera;

class Picture {
public:
    const gl::Target* target = nullptr;
};

namespace gl {

// Runs the image effects of a camera; they take turns on two pictures of the screen's size.
class ImageEffects final : ImageWork {
public:
    explicit ImageEffects(SpriteTextures& textures) : textures_(textures) {}
    // Swaps `world` with its changed picture.
    void Run(const Camera& camera, gl::Target& world);

private:
    void Cover(const std::vector<Component*>& covers, const gl::Target& world);
    const Picture& Source() const override { return source_; }
    Picture& Target() override { return result_; }
    Picture& Temporary(int width, int height) override;
    void Draw(const std::string& shader, const Picture& from, Picture& to,
              std::initializer_list<Uniform> uniforms) override;
    bool Declares(const std::string& shader, const std::string& uniform) override;
    Program& Find(const std::string& shader);

    struct Extra {
        gl::Target target;
        Picture picture;
    };
    SpriteTextures& textures_;
    std::map<std::string, std::unique_ptr<Program>> programs_;
    gl::Target other_;
    gl::Target cover_; // a quarter of the size
    Picture source_, result_;
    std::vector<std::unique_ptr<Extra>> extras_; // in the order that effects ask for them
    std::size_t used_ = 0;
};

} // namespace gl
} // namespace rt
