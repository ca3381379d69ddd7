#include "runtime/render/gl/image_work.hpp"

#include "runtime/render/gl/finish_shaders.hpp"
#include "runtime/render/render.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/log.hpp"

namespace rt::gl {

void ImageEffects::Run(const Camera& camera, gl::Target& world) {
    used_ = 0;
    for (Component* component : camera.object->Components()) {
        auto* effect = dynamic_cast<ImageEffect*>(component);
        if (!effect || !component->ActiveAndEnabled())
            continue;
        if (other_.Width() != world.Width() || other_.Height() != world.Height())
            other_ = gl::Target(world.Width(), world.Height(), Format::Colour, true);
        glDisable(GL_DEPTH_TEST);
        glDisable(GL_CULL_FACE);
        glDisable(GL_BLEND);
        source_.target = &world;
        result_.target = &other_;
        try {
            effect->OnRenderImage(*this);
            std::swap(world, other_);
        } catch (...) {
            Log::Exception(camera.object->Name() + ": image effect");
        }
    }
}

Picture& ImageEffects::Temporary(int width, int height) {
    if (used_ == extras_.size())
        extras_.push_back(std::make_unique<Extra>());
    Extra& extra = *extras_[used_++];
    if (extra.target.Width() != width || extra.target.Height() != height)
        extra.target = gl::Target(width, height, Format::Colour, true);
    extra.picture.target = &extra.target;
    return extra.picture;
}

Program& ImageEffects::Find(const std::string& shader) {
    auto& program = programs_[shader];
    if (!program) {
        const std::string path = "shaders/" + shader + ".frag";
        const auto text = Content::Read(path);
        if (!text)
            Log::Error("{} is missing", path);
        program = std::make_unique<Program>(shader, "", kScreenVertex, text.value_or(""));
    }
    program->Use();
    return *program;
}

bool ImageEffects::Declares(const std::string& shader, const std::string& uniform) {
    return Find(shader).Has(uniform);
}

void ImageEffects::Draw(const std::string& shader, const Picture& from, Picture& to,
                        std::initializer_list<Uniform> uniforms) {
    Program& program = Find(shader);
    to.target->Begin();
    int unit = 1;
    const auto bind = [&](const char* name, const Texture& texture) {
        program.Set(name, unit);
        texture.Bind(unit++);
    };
    for (const Uniform& uniform : uniforms)
        std::visit(
            [&]<class T>(const T& value) {
                if constexpr (std::is_same_v<T, const Picture*>)
                    bind(uniform.name, value ? value->target->Picture() : textures_.White());
                else if constexpr (std::is_same_v<T, const Sprite*>)
                    bind(uniform.name, value ? textures_.Get(*value) : textures_.White());
                else if constexpr (std::is_same_v<T, std::vector<float>>)
                    program.Set(uniform.name, std::span<const float>(value));
                else if constexpr (std::is_same_v<T, std::vector<Vec4>>)
                    program.Set(uniform.name, std::span<const Vec4>(value));
                else
                    program.Set(uniform.name, value);
            },
            uniform.value);
    from.target->Picture().Bind(0); // last: a texture that is only loaded now takes this place
    DrawScreen();
}

} // namespace rt::gl
