/*
 * Holds the shaders for full-screen passes and the calls that start them. They all use one
 * triangle whose corners come from the vertex number, so no buffer is needed. The glow shader
 * weighs colour by alpha, the spread shader blurs and resizes, and the finish shader puts glow,
 * smoothing and grading together. The sky pair has its own vertex shader, as it needs a direction
 * for each pixel.
 */
#include "runtime/render/gl/finish_shaders.hpp"

#include <GLES3/gl3.h>

namespace rt::gl {

// Vertices 0, 1 and 2 get uv (0, 0), (2, 0) and (0, 2), so they lie at -1 and 3. The screen cuts
// the triangle down to uv 0 to 1, without a seam across the middle.
const std::string_view kScreenVertex = R"(
out vec2 uv;
void main() {
    uv = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2);
    gl_Position = vec4(uv * 2. - 1., 0., 1.);
})";

// Shining parts of the picture, a quarter its size. Alpha tells how much a pixel shines: white cloth in the
// sun does not.
const std::string_view kGlowFragment = R"(
precision COLOURP float;
in highp vec2 uv; out vec4 glow; uniform sampler2D from; uniform highp vec2 pixel;
void main() {
    vec3 sum = vec3(0.);
    for (int i = 0; i < 4; i++) {
        vec4 s = texture(from, uv + (vec2(i & 1, i >> 1) - .5) * 2. * pixel);
        sum += s.rgb * s.a;
    }
    glow = vec4(sum * .25, 1.);
})";

// Copies with a soft edge, growing or shrinking.
const std::string_view kSpreadFragment = R"(
precision COLOURP float;
in highp vec2 uv; out vec4 glow; uniform sampler2D from; uniform highp vec2 pixel; uniform float power;
void main() {
    vec4 sum = texture(from, uv) * 4.;
    sum += (texture(from, uv + pixel * vec2(1.5, 0.)) + texture(from, uv - pixel * vec2(1.5, 0.)) +
            texture(from, uv + pixel * vec2(0., 1.5)) + texture(from, uv - pixel * vec2(0., 1.5))) * 2.;
    sum += texture(from, uv + pixel) + texture(from, uv - pixel) + texture(from, uv + pixel * vec2(1., -1.)) +
           texture(from, uv + pixel * vec2(-1., 1.));
    glow = sum * (power / 16.);
})";

// Smoothing compares the four diagonal neighbours, blurs at right angles to the change in
// brightness, by one pixel at most, and only where the contrast reaches a tenth of the brightest
// and 0.03. Glow counts half where the picture is already at 1. The tint of `shade` fades out at
// black and from a brightness of 0.625 up, where 1 - l * 1.6 reaches 0. In the outermost corner
// the squared term is 0.25, so `corners` of 0.75 takes away about 19 percent.
const std::string_view kFinishFragment = R"(
precision COLOURP float;
in highp vec2 uv; out vec4 seen;
uniform sampler2D from, glow; uniform highp vec2 pixel; uniform float saturation, corners; uniform vec3 shade;
float Light(vec3 c) { return dot(c, vec3(.3, .59, .11)); }
void main() {
#ifndef SMOOTH
    vec3 c = texture(from, uv).rgb;
#else
    // Blurs along edges. Single pixels are read, which is cheaper than mixed ones.
    ivec2 last = textureSize(from, 0) - 1, at = ivec2(uv * vec2(last + 1));
    ivec2 lower = max(at - 1, 0), upper = min(at + 1, last);
    vec3 p = texelFetch(from, lower, 0).rgb, q = texelFetch(from, ivec2(upper.x, lower.y), 0).rgb,
         s = texelFetch(from, ivec2(lower.x, upper.y), 0).rgb, t = texelFetch(from, upper, 0).rgb;
    float a = Light(p), b = Light(q), d = Light(s), e = Light(t);
    highp vec2 along = vec2(d + e - a - b, a + d - b - e);
    float r = max((a + b + d + e) * .03, .008);
    along = clamp(along / (min(abs(along.x), abs(along.y)) + r), -6., 6.) * pixel / 6.;
    float low = min(min(a, b), min(d, e)), high = max(max(a, b), max(d, e));
    along *= step(max(.03, high * .1), high - low);
    vec3 c = .5 * (texture(from, uv - along).rgb + texture(from, uv + along).rgb);
    // What is thinner than a pixel leaves single dots: they are blended with what stands around them.
    float m = Light(c);
    c = mix(c, (p + q + s + t) * .25, smoothstep(.03, .12, max(low - m, m - high)) * .85);
#endif
    vec3 g = texture(glow, uv).rgb;
    c += g * (1. - c * .5);
    float l = Light(c), dark = max(1. - l * 1.6, 0.);
    c = mix(vec3(l), c, saturation) + (shade - .5) * (dark * l * 1.6);
    vec2 middle = uv - .5;
    float corner = dot(middle, middle);
    seen = vec4(c * (1. - corner * corner * corners), 1.);
})";

// Depth is 1, the far end. The ray is left unnormalized here, because it is interpolated between
// the corners; the fragment shader normalizes it.
const std::string_view kSkyVertex = R"(
out vec3 ray; uniform mat4 unproject; // from the screen to the world, seen from the eye
void main() {
    vec2 p = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2) * 2. - 1.;
    ray = vec3(unproject * vec4(p, -1., 1.));
    gl_Position = vec4(p, 1., 1.);
})";

const std::string_view kSkyFragment = R"(
in vec3 ray; out vec4 picture_;
uniform vec3 fog, sky, sun, towardSun; uniform float exposure;
float Dice(vec3 p) { return fract(sin(dot(p, vec3(12.99, 78.23, 37.72))) * 43758.55); }
void main() {
    vec3 d = normalize(ray);
    float day = smoothstep(.21, .5, sky.g);
    vec3 c = mix(fog, sky * mix(vec3(.35), vec3(.75, 1.1, 1.55), day), smoothstep(-.02, .45, d.y));
    float at = dot(d, towardSun);
    c += sun * (smoothstep(.9985, .9992, at) * 2. + .25 * pow(max(at, 0.), 24.));
    vec3 cell = floor(d * 90.);
    vec3 off = d * 90. - cell - .5;
    c += (1. - day) * step(.992, Dice(cell)) * smoothstep(.3, .05, length(off)) * smoothstep(.05, .3, d.y) * .8;
    c *= exposure;
    float bright = max(c.r, max(c.g, c.b));
    c = c * (2.51 * c + .03) / (c * (2.43 * c + .59) + .14);
    picture_ = vec4(sqrt(clamp(c, 0., 1.)), clamp(bright * .42 - .42, 0., .8));
})";

void DrawScreen() {
    // Array 0 keeps the attributes of an earlier draw out of this one.
    glBindVertexArray(0);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

void Scissor(const Area& part) {
    glScissor(int(part.min.x), int(part.min.y), int(part.Size().x), int(part.Size().y));
}

void DrawScreen(const std::vector<Area>& parts) {
    glEnable(GL_SCISSOR_TEST);
    // Each part draws the whole triangle and lets the scissor cut it, so uv still refers to the
    // full screen. An empty list draws nothing.
    for (const Area& part : parts) {
        Scissor(part);
        DrawScreen();
    }
    // Left on, the scissor would cut later draws and clears as well.
    glDisable(GL_SCISSOR_TEST);
}

} // namespace rt::gl
