/*
 * Holds colours, faces and depths of the camera's view and lights them in passes over the screen.
 * In a frame Begin opens the three pictures for drawing, Light reads them and writes into another
 * target, DrawOn joins that target's colour with the same depths, and End drops the depths. Resize
 * must come before all of these, since the constructor makes only empty framebuffers. Programs
 * differ by the kind of lamps and by soft or hard shadows, and are prepared one at a time.
 */
#include "runtime/render/gl/unlit.hpp"

#include "runtime/render/environment.hpp"
#include "runtime/render/gl/finish_shaders.hpp"
#include "runtime/render/gl/surfaces.hpp"
#include "runtime/render/gl/world_shaders.hpp"
#include "runtime/text/log.hpp"

namespace rt::gl {
namespace {

// Placed after the units of world shaders, so that the shadow and contact pictures stay bound
// while these are read.
enum Unit { kColours = kPictureUnit + 1, kFaces, kDepths };

} // namespace

Unlit::Unlit() {
    glGenFramebuffers(1, &lit_);
    glGenFramebuffers(1, &id_);
}

Unlit::~Unlit() {
    glDeleteFramebuffers(1, &id_);
    glDeleteFramebuffers(1, &lit_);
}

void Unlit::Resize(int width, int height, bool softShadows) {
    colours_ = Texture(width, height, Format::Colour);
    faces_ = Texture(width, height, Format::Colour);
    depths_ = Texture(width, height, Format::Depth);
    // The depth texture is new, so DrawOn must attach again even if the lit picture is the same.
    litPicture_ = 0;
    // Programs of the other softness stay in the map under their own text; switching back finds
    // them there.
    if (programs_.empty() || soft_ != softShadows)
        unprepared_ = EachKindOfLamps();
    soft_ = softShadows;
    glBindFramebuffer(GL_FRAMEBUFFER, id_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, colours_.Id(), 0);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT1, GL_TEXTURE_2D, faces_.Id(), 0);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depths_.Id(), 0);
    const GLenum both[] = {GL_COLOR_ATTACHMENT0, GL_COLOR_ATTACHMENT1};
    glDrawBuffers(2, both);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        Log::Error("the graphics driver refuses {} x {} pixels to be lit", width, height);
}

void Unlit::Begin() const {
    glBindFramebuffer(GL_FRAMEBUFFER, id_);
    glViewport(0, 0, colours_.Width(), colours_.Height());
    const GLenum all[] = {GL_COLOR_ATTACHMENT0, GL_COLOR_ATTACHMENT1, GL_DEPTH_ATTACHMENT};
    // From here the contents are undefined until cleared or drawn.
    glInvalidateFramebuffer(GL_FRAMEBUFFER, 3, all); // phones would read it back
}

// Acts on whichever framebuffer is bound, so it belongs after DrawOn and its drawing, before
// another is bound. The colours are kept.
void Unlit::End() const {
    const GLenum depth = GL_DEPTH_ATTACHMENT;
    glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, &depth); // phones would store it
}

Program& Unlit::ProgramFor(const Lamps& lamps) {
    // The text itself is the key: lamps that give equal defines share a program and differ only in
    // the values set later.
    const std::string defines = LampDefines(lamps) + (soft_ ? "" : "#define HARD\n");
    auto& program = programs_[defines];
    if (!program) {
        std::string fragment(kLightInputs);
        fragment.append(kLightText).append(kLightFragment);
        program =
            std::make_unique<Program>("light", std::string(kFrameText) + defines, kLightVertex, fragment);
        program->Use();
        program->Set("shadowPicture", int(kShadowUnit));
        program->Set("contactPicture", int(kContactUnit));
        program->Set("colours", int(kColours));
        program->Set("faces", int(kFaces));
        program->Set("depths", int(kDepths));
    }
    program->Use();
    return *program;
}

// One more each time, from the start on: made when night falls, they would stop the picture.
void Unlit::PrepareNext() {
    if (unprepared_.empty())
        return;
    ProgramFor(unprepared_.back());
    unprepared_.pop_back();
    DrawScreen({Area{{0, 0}, {1, 1}}}); // drivers finish a program at its first use
}

// The viewport is not set here, so the current one must fit `to`. `to` must not hold one of the
// three pictures read here.
void Unlit::Light(const Target& to, const Mat4& unproject, const std::vector<LitPart>& parts,
                  const Area& hidden) {
    glBindFramebuffer(GL_FRAMEBUFFER, to.Id());
    colours_.Bind(kColours);
    faces_.Bind(kFaces);
    depths_.Bind(kDepths);
    glDisable(GL_DEPTH_TEST);
    PrepareNext(); // what it draws is drawn over
    for (const LitPart& part : parts) {
        const auto seen = part.area.Without(hidden);
        // Nothing of the part is left outside `hidden`, so its program is neither made nor set.
        if (seen.empty())
            continue;
        Program& program = ProgramFor(part.lamps);
        program.Set("unproject", unproject);
        // Set for each part, because two parts may share one program with different lamps.
        SetLamps(program, part.lamps);
        DrawScreen(seen);
    }
    glEnable(GL_DEPTH_TEST);
}

void Unlit::DrawOn(const Target& lit) {
    glBindFramebuffer(GL_FRAMEBUFFER, lit_);
    // The framebuffer is bound by now, and its attachments still fit.
    if (litPicture_ == lit.Picture().Id())
        return;
    litPicture_ = lit.Picture().Id();
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, litPicture_, 0);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depths_.Id(), 0);
}

} // namespace rt::gl
