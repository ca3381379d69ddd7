/*
 * Builds and hands out the shader program for a material, one for each pair of shader name and
 * SurfaceUse. Make puts together the defines and the fragment text; Use makes the program at first
 * need, then sets what differs between materials, lamps and pictures. Lamps given to SetLamps
 * reach a program at its next Use, if it is a clear one.
 */
#include "runtime/render/gl/surfaces.hpp"

#include "runtime/render/gl/world_shaders.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace rt::gl {

std::unique_ptr<Program> Surfaces::Make(const std::string& shader, SurfaceUse use) {
    std::string defines = std::string(kFrameText) + std::string(kKeptText), fragment(kWorldFragment);
    if (use.skinned)
        defines += "#define SKIN\n";
    if (use.clear) {
        defines += "#define CLEAR\n#define PLACE\n" + LampDefines(lamps_);
        fragment.insert(0, kLightText);
    }
    if (shader == "plain") {
        defines += "#define PLAIN\n";
    } else if (!shader.empty()) {
        const std::string path = "shaders/" + shader + ".surface";
        if (const auto text = Content::Read(path)) {
            defines += use.clear ? "#define SURFACE\n" : "#define SURFACE\n#define PLACE\n";
            // Compiler messages then count lines from the start of the surface file.
            fragment += "\n#line 1\n" + *text;
        } else {
            // The program is still made, without SURFACE, and kept, so this is logged once for
            // each use.
            Log::Error("{} is missing", path);
        }
    }
    auto program =
        std::make_unique<Program>(shader.empty() ? "world" : shader, defines, kWorldVertex, fragment);
    // Sampler units stay with the program, so setting them once is enough.
    program->Use();
    program->Set("shadowPicture", int(kShadowUnit));
    program->Set("contactPicture", int(kContactUnit));
    program->Set("picture", int(kPictureUnit));
    return program;
}

void Surfaces::SetLamps(const Lamps& lamps) {
    // Starting from the same kind each time keeps the lamp defines of programs already made valid,
    // since the key in `programs_` does not tell lamps apart. `lamps.round` must not be longer
    // than that kind's.
    lamps_ = EachKindOfLamps().back();
    std::ranges::copy(lamps.round, lamps_.round.begin());
    if (lamps.beam)
        lamps_.beam = lamps.beam;
}

Program& Surfaces::Use(const Material* material, SurfaceUse use) {
    static const Material plain;
    const Material& m = material ? *material : plain;
    auto& program = programs_[{m.shader, use}];
    if (!program)
        program = Make(m.shader, use);
    program->Use();
    program->Set("glow", m.glow);
    if (use.clear)
        gl::SetLamps(*program, lamps_);
    for (const MaterialParameter& parameter : m.parameters)
        program->SetNumbers(parameter.name, parameter.value);
    if (const Sprite* picture = m.texture.Get())
        textures_.Get(*picture).Bind(kPictureUnit);
    return *program;
}

} // namespace rt::gl
