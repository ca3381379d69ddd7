/*
 * Draws a whole frame: the world into a picture of its own size, then that to the screen, then the
 * interface on top. OnDraw first rebuilds what depends on screen size or quality and refreshes the
 * list, then draws shadows once for all cameras and lets each camera draw over the one before. The
 * interface arrives earlier through Draw, which keeps a pointer to it and the area its window
 * hides, so that the world can leave that area out. State holds the painters and the OpenGL
 * objects, and exists only after Start.
 */
#include "runtime/render/graphics.hpp"

#include "runtime/interface/interface.hpp"
#include "runtime/render/gl/contact_shade.hpp"
#include "runtime/render/gl/finish.hpp"
#include "runtime/render/gl/finish_shaders.hpp"
#include "runtime/render/gl/flat_painter.hpp"
#include "runtime/render/gl/frame_block.hpp"
#include "runtime/render/gl/image_work.hpp"
#include "runtime/render/gl/interface_painter.hpp"
#include "runtime/render/gl/sun_shadow.hpp"
#include "runtime/render/gl/unlit.hpp"
#include "runtime/render/gl/world_painter.hpp"
#include "runtime/render/interface_draw.hpp"
#include "runtime/render/lighting.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/render/water_surface.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <cmath>

namespace rt {
namespace {

struct Quality {
    float scale; // of the world's picture
    int shadow;  // pixels
    bool smooth; // edges, also of shadows
};
// Screen::Quality() indexes this unchecked, so it must be 0, 1 or 2. At 0 a screen 1920 wide gets
// a world picture of 1152.
constexpr Quality kQualities[] = {{0.6f, 1024, false}, {0.85f, 1536, true}, {1, 2048, true}};

constexpr int kMirror = 2;     // pixels of the world's picture for one of the mirror
constexpr float kSmall = 1.2f; // metres; such things can be left out of it

} // namespace

struct Graphics::State {
    // What depends on the size of the screen.
    struct Sized {
        int width, height, quality;
        // The world must be declared before the mirror, whose size is taken from it, as members
        // are made in this order. The + 1 rounds up: half of 1151 pixels needs 576.
        gl::Target world, mirror;
        Sized(int w, int h, int q)
            : width(w), height(h), quality(q), world(Scaled(w, q), Scaled(h, q), gl::Format::Colour),
              mirror(world.Width() / kMirror + 1, world.Height() / kMirror + 1, gl::Format::Colour) {}
        static int Scaled(int size, int q) { return std::max(int(float(size) * kQualities[q].scale), 1); }
        Vec2 PixelsOf(const gl::Target& target) const { // for one of the screen
            return Vec2(target.Width(), target.Height()) / Vec2(width, height);
        }
    };

    // Painters below are built from textures, letters and surfaces. Members are made in this order
    // and destroyed in reverse, so these three must stay above their users.
    gl::SpriteTextures textures;
    gl::Letters letters;
    gl::Surfaces surfaces{textures};
    gl::WorldPainter painter{surfaces};
    gl::FlatPainter flat{textures};
    gl::InterfacePainter interface { textures, letters };
    gl::ImageEffects effects{textures};
    gl::ContactShade contact;
    gl::Unlit unlit;
    gl::Finish finish;
    gl::Program sky{"sky", "", gl::kSkyVertex, gl::kSkyFragment};
    GLuint frameBuffer = 0;
    std::unique_ptr<Sized> sized;
    std::unique_ptr<gl::SunShadow> shadow;
    std::vector<Puff> glowing, covering;
    const ImDrawData* waiting = nullptr; // the interface, until the world is drawn
    Area hidden;                         // by an opaque window

    State() { glGenBuffers(1, &frameBuffer); }
    ~State() { glDeleteBuffers(1, &frameBuffer); }

    void Share(const gl::FrameBlock& block);
    void DrawShadows(RenderList& list, const Sky& light, const Camera& camera);
    void DrawCamera(RenderList& list, const Camera& camera, const Sky& light, bool first);
    bool DrawLand(RenderList& list, const Sight& sight, const gl::Shown& shown, gl::FrameBlock block,
                  const gl::Lamps& lamps, const gl::Target& to);
    void DrawSky(const Sight& sight, const Sky& light);
    void DrawParticles(const RenderList& list, const Camera& camera, const Mat4& view);
    void DrawInterface(const ImDrawData& data);
};

void Graphics::State::Share(const gl::FrameBlock& block) {
    glBindBuffer(GL_UNIFORM_BUFFER, frameBuffer);
    glBufferData(GL_UNIFORM_BUFFER, sizeof block, &block, GL_STREAM_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, frameBuffer);
}

void Graphics::State::DrawShadows(RenderList& list, const Sky& light, const Camera& camera) {
    const Vec3 focus = FocusOf(camera);
    Share({}); // the depth shaders look at none of it, but it must be there
    // A flat camera goes without contact shade: DrawCamera then hands over Vec4(0), whose strength
    // of 0 turns it off in Lit.
    if (camera.flatHeight <= 0)
        contact.Draw(painter, list, focus, list.settledChanged);
    glEnable(GL_DEPTH_TEST);
    glEnable(GL_CULL_FACE);
    shadow->Draw(painter, list, focus, ShadowReach(camera), light.sunDirection, list.settledChanged);
    // Lowered only here, since both pictures above look at it.
    list.settledChanged = false;
}

void Graphics::State::DrawSky(const Sight& sight, const Sky& light) {
    sky.Use();
    sky.Set("unproject", glm::inverse(sight.clip));
    sky.Set("fog", Rgb(light.fog));
    sky.Set("sky", Rgb(light.sky));
    sky.Set("sun", Rgb(light.sun));
    sky.Set("towardSun", light.sunDirection);
    sky.Set("exposure", light.exposure);
    glDepthFunc(GL_LEQUAL);
    gl::DrawScreen();
    glDepthFunc(GL_LESS);
}

void Graphics::State::DrawParticles(const RenderList& list, const Camera& camera, const Mat4& view) {
    glowing.clear();
    covering.clear();
    for (const Particles* particles : list.particles)
        if (const ParticleEffect* effect = particles->effect.Get();
            effect && camera.layers >> particles->object->layer & 1)
            particles->cloud_->Draw(*effect, glowing, covering);
    flat.DrawPuffs(covering, camera, view, false);
    flat.DrawPuffs(glowing, camera, view, true);
}

// Things and bodies, lit; more can then be drawn among them. False: none was seen.
bool Graphics::State::DrawLand(RenderList& list, const Sight& sight, const gl::Shown& shown,
                               gl::FrameBlock block, const gl::Lamps& lamps, const gl::Target& to) {
    // The block is a copy, so the mirror's view and eye do not reach the main picture; eye.w keeps
    // the time.
    block.view = sight.View();
    block.eye = Vec4(sight.eye, block.eye.w);
    Share(block);
    unlit.Begin();
    glViewport(int(sight.area.x), int(sight.area.y), int(sight.area.z), int(sight.area.w));
    glEnable(GL_DEPTH_TEST);
    glEnable(GL_CULL_FACE);
    // Has to come before the clear, which obeys the depth mask.
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
    // Smooth edges mix a pixel with those beside it.
    const Vec2 scale = sized->PixelsOf(to);
    // Rounded inwards and drawn in by 2 pixels: a window from 101 to 500 at a scale of 0.6 gives
    // 60.6 to 300, then 63 to 298. An area of no size, 0 to 0, becomes 2 to -2 and fails the test
    // below.
    const Area unseen{glm::ceil(hidden.min * scale) + 2.0f, glm::floor(hidden.max * scale) - 2.0f};
    if (unseen.min.x < unseen.max.x && unseen.min.y < unseen.max.y) { // nothing is nearer than the window
        glEnable(GL_SCISSOR_TEST);
        gl::Scissor(unseen);
        // Depth 0 is the nearest there is, so nothing passes LESS in this rectangle. The 1 must be
        // set back for the next clear.
        glClearDepthf(0);
        glClear(GL_DEPTH_BUFFER_BIT);
        glClearDepthf(1);
        glDisable(GL_SCISSOR_TEST);
    }
    const bool things = painter.DrawPicture(list, block.view, shown);
    // The screen triangle of kLightVertex runs counter-clockwise, which is the back while GL_CW is
    // the front; culling would drop it.
    glDisable(GL_CULL_FACE);
    shadow->Picture().Bind(gl::kShadowUnit);
    contact.Picture().Bind(gl::kContactUnit);
    if (things)
        unlit.Light(to, glm::inverse(sight.clip), gl::PartsByLamps(lamps, block.view, sight.area), unseen);
    unlit.DrawOn(to);
    return things;
}

void Graphics::State::DrawCamera(RenderList& list, const Camera& camera, const Sky& light, bool first) {
    const gl::Lamps lamps = NearestLamps(list.lights, FocusOf(camera));
    surfaces.SetLamps(lamps);
    gl::FrameBlock block = FrameNumbers(light);
    block.shadow = shadow->Matrix();
    block.range.w = shadow->Pixel();
    block.contact = camera.flatHeight > 0 ? Vec4(0) : contact.Place();
    // A float near 3600 still tells steps of about 0.0002 s apart; after a day, at 86400, they
    // would be 0.008 s and waves would jerk.
    block.eye.w = float(std::fmod(Time().now, 3600.0));

    const Vec2 pixels = sized->PixelsOf(sized->world);
    const auto mirror = MirrorSeen(SightOf(camera, pixels / float(kMirror)), list.waters);
    if (mirror) {
        // A mirrored view turns the winding of triangles round, so the front is swapped while it
        // is drawn.
        glFrontFace(GL_CCW);
        DrawLand(list, mirror->sight,
                 {.layers = camera.layers, .whole = true, .least = mirror->changeLayers ? kSmall : 0}, block,
                 lamps, sized->mirror);
        glFrontFace(GL_CW);
        DrawSky(mirror->sight, light);
    }
    // Only the first camera wipes the colour; later ones draw over it, and DrawLand clears the
    // depth for each.
    if (first) {
        sized->world.Begin();
        glClear(GL_COLOR_BUFFER_BIT);
    }
    const Sight sight = SightOf(camera, pixels);
    const Mat4 view = sight.View();
    // DrawLand stands first because || may skip its right side: the other way round, an ordinary
    // camera would draw no land. Only a flat camera that saw no things goes without sky.
    if (DrawLand(list, sight, {.layers = camera.layers}, block, lamps, sized->world) ||
        camera.flatHeight <= 0) // a map's pictures of the land leave no gap
        DrawSky(sight, light);

    glEnable(GL_BLEND);
    glDepthMask(GL_FALSE);
    if (mirror) {
        glEnable(GL_CULL_FACE);
        // Alpha in the world's picture is shine, not opacity, so see-through surfaces only dim it:
        // a shine of 0.8 behind an opacity of 0.25 becomes 0.8 * 0.75 = 0.6.
        glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE_MINUS_SRC_ALPHA);
        painter.DrawWater(mirror->waters, sized->mirror.Picture(),
                          1.0f / (float(kMirror) * Vec2(sized->mirror.Width(), sized->mirror.Height())));
        glDisable(GL_CULL_FACE);
    }
    flat.DrawSprites(list, camera, view);
    DrawParticles(list, camera, view);
    // The clear programs call Lit themselves and look into the shadow picture, so it must be in
    // its unit by now.
    shadow->Picture().Bind(gl::kShadowUnit);
    glEnable(GL_CULL_FACE);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE_MINUS_SRC_ALPHA);
    painter.DrawTransparent(camera.object->transform.Position());
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    glDepthMask(GL_TRUE);
    unlit.End();
    effects.Run(camera, sized->world);
    glEnable(GL_DEPTH_TEST);
    glEnable(GL_CULL_FACE);
}

void Graphics::State::DrawInterface(const ImDrawData& data) {
    painter.drawCalls += interface.Draw(data, Screen::Width(), Screen::Height());
}

Graphics::Graphics() {
    World::Current().Use<Interface>(); // draws before: then it is known what its windows hide
}
Graphics::~Graphics() = default;

void Graphics::Start() {
    state_ = std::make_unique<State>();
}

void Graphics::OnDraw() {
    if (!state_)
        return;
    State& state = *state_;
    const int width = Screen::Width(), height = Screen::Height(), quality = Screen::Quality();
    RenderList& list = RenderList::Current();
    // Asked before sized is replaced below, while it still holds the old quality. A new screen
    // size alone keeps the shadow picture.
    if (!state.sized || state.sized->quality != quality) {
        state.shadow = std::make_unique<gl::SunShadow>(kQualities[quality].shadow);
        list.settledChanged = true; // other plants throw shadows
    }
    if (!state.sized || state.sized->width != width || state.sized->height != height ||
        state.sized->quality != quality) {
        state.sized = std::make_unique<State::Sized>(width, height, quality);
        const gl::Target& world = state.sized->world;
        state.unlit.Resize(world.Width(), world.Height(), kQualities[quality].smooth);
        state.finish.Resize(width, height, kQualities[quality].smooth);
    }
    list.Refresh(World::Current().time.frame);
    state.painter.drawCalls = 0;
    glFrontFace(GL_CW); // as seen through a left-handed camera
    glClearColor(0, 0, 0, 0);

    // Sorted in a copy, so the list keeps its order. Cameras of equal depth stay as they were
    // listed, and the highest depth is drawn last, on top.
    auto cameras = list.cameras;
    std::ranges::stable_sort(cameras, {}, &Camera::depth);
    const Sky light = SkyNow(list.environments);
    if (!cameras.empty()) {
        const Camera* main = Camera::Main();
        state.painter.BeginFrame(list);
        if (light.shadowPower > 0)
            state.DrawShadows(list, light, main ? *main : *cameras[0]);
        bool first = true;
        for (const Camera* camera : cameras)
            state.DrawCamera(list, *camera, light, std::exchange(first, false));
        state.finish.Draw(state.sized->world.Picture(), light, Vec2(width, height),
                          cameras[0]->flatHeight <= 0, state.hidden);
    } else {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    // Both are good for one frame: if no interface comes before the next OnDraw, nothing is hidden
    // and no old pointer is used.
    state.hidden = {};
    if (const ImDrawData* data = std::exchange(state.waiting, nullptr))
        state.DrawInterface(*data);
}

void Graphics::Prepare(const Sprite& sprite) {
    if (state_)
        state_->textures.Get(sprite);
}

void Graphics::Forget(const Sprite& sprite) {
    if (state_)
        state_->textures.Forget(sprite);
}

bool Graphics::SavePicture(const std::string& file) {
    if (!state_)
        return false;
    Pixels pixels{Screen::Width(), Screen::Height(), {}};
    // Four bytes a pixel, so rows end on the 4-byte bound that glReadPixels keeps to by default: 3
    // pixels make 12 bytes, with no gap after them.
    const std::size_t row = std::size_t(pixels.width) * 4;
    std::vector<std::uint8_t> upsideDown(row * std::size_t(pixels.height));
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glReadPixels(0, 0, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.data());
    for (std::size_t i = 3; i < upsideDown.size(); i += 4)
        upsideDown[i] = 255;
    pixels.rgba.reserve(upsideDown.size());
    // OpenGL gives the bottom row first and picture files begin at the top, so rows are copied
    // from the last back to 0.
    for (int y = pixels.height - 1; y >= 0; --y)
        pixels.rgba.insert(pixels.rgba.end(), upsideDown.begin() + std::ptrdiff_t(row * std::size_t(y)),
                           upsideDown.begin() + std::ptrdiff_t(row * std::size_t(y + 1)));
    return Files::Write(file, file.ends_with(".jpg") ? EncodeJpeg(pixels, 88) : EncodePng(pixels));
}

int Graphics::DrawCalls() const {
    return state_ ? state_->painter.drawCalls : 0;
}

// Keeps only the address: the data must live until OnDraw takes it. A second call before that
// replaces the first.
void Graphics::Draw(const ImDrawData& interface, const Area& hidden) {
    if (!state_)
        return;
    state_->waiting = &interface;
    state_->hidden = hidden;
}

void DrawInterface(ImDrawData& data, const Area& hidden) {
    if (auto* graphics = World::Current().FindSystem<Graphics>())
        graphics->Draw(data, hidden);
}

ImTextureID TextureOf(const Sprite& sprite) {
    // ImGui gets the address of a sprite as the texture's name. Parts of a sheet all give the
    // sheet, so neighbours from one sheet can share a draw call; an icon gives null.
    const Sprite* whole = sprite.sheet ? sprite.sheet : &sprite;
    return sprite.icon ? nullptr : const_cast<Sprite*>(whole); // only ever read
}

ImTextureID NoTexture() {
    // Static, so its address lasts and differs from that of other sprites and from the null of an
    // icon.
    static Sprite none;
    return &none;
}

} // namespace rt
