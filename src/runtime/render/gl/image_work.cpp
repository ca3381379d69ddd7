/*
 * Draws a camera's image effects and covers by letting its components call back into this class.
 * Run goes through the components in their order: each effect reads `world` and draws into
 * `other_`, and the two are then swapped, so the next effect reads what the last one made. Covers
 * are gathered on the way and drawn after all effects, into a small picture that is blended over
 * the world. Shader programs are made at the first use of their name and kept.
 */
#include "runtime/render/gl/image_work.hpp"

#include "runtime/render/camera.hpp"
#include "runtime/render/gl/finish_shaders.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace rt::gl {

void ImageEffects::Run(const Camera& camera, gl::Target& world) {
    // Extras are handed out from the first again, so a picture from Temporary is an effect's own
    // only until the next Run.
    used_ = 0;
    std::vector<Component*> covers;
    for (Component* component : camera.object->Components()) {
        if (!component->ActiveAndEnabled())
            continue;
        // No `else` here: a component that is both a cover and an effect takes part twice.
        if (dynamic_cast<ImageCover*>(component))
            covers.push_back(component);
        auto* effect = dynamic_cast<ImageEffect*>(component);
        if (!effect)
            continue;
        // The two must be of one size, as the swap makes `other_` the world.
        if (other_.Width() != world.Width() || other_.Height() != world.Height())
            other_ = gl::Target(world.Width(), world.Height(), Format::Colour);
        // Set anew for each effect, whatever state the one before it left behind.
        glDisable(GL_DEPTH_TEST);
        glDisable(GL_CULL_FACE);
        glDisable(GL_BLEND);
        source_.target = &world;
        result_.target = &other_;
        try {
            effect->OnRenderImage(*this);
            // Inside the `try`, so an effect that throws is not swapped in: the world stays as it
            // was before it.
            std::swap(world, other_);
        } catch (...) {
            Log::Exception(camera.object->Name() + ": image effect");
        }
    }
    if (!covers.empty())
        Cover(covers, world);
}

void ImageEffects::Cover(const std::vector<Component*>& covers, const gl::Target& world) {
    // A world of 1920 by 1080 gets a cover of 480 by 270; the 1 keeps tiny pictures from a size of
    // zero.
    const int width = std::max(world.Width() / 4, 1), height = std::max(world.Height() / 4, 1);
    if (cover_.Width() != width || cover_.Height() != height)
        cover_ = gl::Target(width, height, Format::Colour);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    cover_.Begin();
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    glEnable(GL_BLEND);
    // Colours are expected to be multiplied by their alpha already. Starting from clear black, the
    // covers pile up in the same form.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    source_.target = &world;
    result_.target = &cover_;
    for (Component* component : covers) {
        try {
            dynamic_cast<ImageCover&>(*component).OnCoverImage(*this);
        } catch (...) {
            Log::Exception(component->object->Name() + ": image cover");
        }
    }
    // The world's alpha only shrinks: under a cover of alpha 0.25, 0.8 becomes 0.6.
    glBlendFuncSeparate(GL_ONE, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO,
                        GL_ONE_MINUS_SRC_ALPHA); // hidden light shines less
    Find("copy");
    world.Begin();
    cover_.Picture().Bind(0);
    DrawScreen();
    glDisable(GL_BLEND);
}

// The n-th call in a Run gets the n-th extra, so effects that ask for the same sizes in the same
// order each time make no new textures. Extras sit behind pointers, so that a growing list doesn't
// move pictures already handed out. What was drawn in them before is not cleared.
Picture& ImageEffects::Temporary(int width, int height) {
    if (used_ == extras_.size())
        extras_.push_back(std::make_unique<Extra>());
    Extra& extra = *extras_[used_++];
    if (extra.target.Width() != width || extra.target.Height() != height)
        extra.target = gl::Target(width, height, Format::Colour);
    extra.picture.target = &extra.target;
    return extra.picture;
}

Program& ImageEffects::Find(const std::string& shader) {
    auto& program = programs_[shader];
    if (!program) {
        const std::string path = "shaders/" + shader + ".frag";
        const auto text = Content::Read(path);
        // Told once for each name: a program is made from the empty text all the same and is found
        // by later calls.
        if (!text)
            Log::Error("{} is missing", path);
        program = std::make_unique<Program>(shader, "", kScreenVertex, text.value_or(""));
    }
    program->Use();
    return *program;
}

// Find also puts the program in use, so this changes the current one. A uniform that the shader
// names but doesn't use counts as not declared.
bool ImageEffects::Declares(const std::string& shader, const std::string& uniform) {
    return Find(shader).Has(uniform);
}

void ImageEffects::Draw(const std::string& shader, const Picture& from, Picture& to,
                        std::initializer_list<Uniform> uniforms) {
    Program& program = Find(shader);
    to.target->Begin();
    // Unit 0 is kept for `from`; two further pictures among the uniforms get units 1 and 2.
    int unit = 1;
    const auto bind = [&](const char* name, const Texture& texture) {
        program.Set(name, unit);
        texture.Bind(unit++);
    };
    // The kind of value picks the way it is set. A null picture or sprite becomes the white
    // texture, so the sampler still has something to read.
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
