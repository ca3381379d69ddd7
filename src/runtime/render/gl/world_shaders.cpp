/*
 * Holds the GLSL texts from which the world's programs are put together, with defines choosing the
 * variant. Opaque things take two steps: the world texts write colour, shine, normal, nearness to
 * the ground and kind into two pictures, then the light texts read these back with the depth, find
 * each pixel's place and call Lit. Transparent things call Lit straight from the world fragment,
 * which needs PLACE for it. The packing in KeptColour and KeptNormal is undone by hand in
 * kLightFragment, so they must change together. Both ways share the eye, sun and fog numbers of
 * the block in kFrameText.
 */
#include "runtime/render/gl/world_shaders.hpp"

namespace rt::gl {

// Share in graphics.cpp copies a C++ struct into this block as raw bytes, so order and types must
// match: two matrices and eight vectors, 2 * 64 + 8 * 16 = 256 bytes. The fourth numbers carry
// extras: uEye.w is the time in seconds, uSun.w how much sun a shadow takes, uFog.w the strength
// of low fog, uContact.w that of the contact shade. uRange holds where fog starts, 1 / its depth,
// a factor on brightness and the spread of shadow samples. With a start of 50 and 0.01, a point
// 100 m off gets 0.5, squared to 0.25.
const std::string_view kFrameText = R"(
layout(std140) uniform Frame {
    mat4 uView, uShadow;
    vec4 uEye, uSunDirection, uSun, uSky, uGround, uFog, uRange, uContact;
};
)";

// How a pixel's colour and normal are kept until light falls on them.
const std::string_view kKeptText = R"(
vec3 KeptColour(vec3 colour) { return sqrt(colour * .5); }
vec2 KeptNormal(vec3 normal) { // a sphere folded to a square
    vec2 n = normal.xz / (abs(normal.x) + abs(normal.y) + abs(normal.z));
    if (normal.y < 0.)
        n = (1. - abs(n.yx)) * vec2(n.x < 0. ? -1. : 1., n.y < 0. ? -1. : 1.);
    return n * .5 + .5;
}
)";

// `flat` values come from a triangle's last corner (see shared_corners.hpp), so they may use the normal; the
// others may not: a shared corner's normal belongs to one of its triangles only.
const std::string_view kWorldVertex = R"(
layout(location = 0) in vec3 aPlace;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec4 aColour;
#ifdef SKIN
layout(location = 3) in uvec4 aBone;
layout(location = 4) in vec4 aWeight;
uniform mat4 bones[16]; // to the world
uniform vec4 tint;
uniform float footing;  // height that the feet stand at
#else
layout(location = 5) in vec4 iRow0;
layout(location = 6) in vec4 iRow1;
layout(location = 7) in vec4 iRow2;
layout(location = 8) in vec4 iTint;
uniform vec2 sway;      // metres at the top, 1 / height
#endif
#if defined(DEPTH) || defined(CONTACT)
uniform mat4 view;
#else
uniform float glow;
flat out vec4 vColour; // and how much it shines
flat out vec4 vFace;   // normal and kind; without PLACE both are as they are kept
#endif
#ifndef DEPTH
out float vHeight; // over where the thing stands
#endif
#ifdef PLACE
out vec3 vPlace;
#endif

void main() {
#ifdef SKIN
    mat4 m = bones[aBone.x] * aWeight.x + bones[aBone.y] * aWeight.y;
    vec3 place = vec3(m * vec4(aPlace, 1.));
    float standsAt = footing;
#else
    vec4 p = vec4(aPlace, 1.);
    vec3 place = vec3(dot(iRow0, p), dot(iRow1, p), dot(iRow2, p));
    float standsAt = iRow1.w;
#endif
#if defined(DEPTH) || defined(CONTACT)
    gl_Position = view * vec4(place, 1.);
#else
#ifdef SKIN
    vec3 normal = normalize(mat3(m) * aNormal), paint = tint.rgb;
    float kind = 1.;
#else
    if (sway.x > 0.) {
        float up = max(aPlace.y * sway.y, 0.), wave = uEye.w * 1.7 + place.x * .35 + place.z * .3;
        place.xz += sway.x * up * up * vec2(sin(wave) + .35 * sin(wave * 2.7 + aPlace.x * 3.), .6 * cos(wave * .8));
    }
    // The cofactors turn normals rightly when the three axes are stretched unevenly.
    vec3 normal = normalize(vec3(dot(cross(iRow1.xyz, iRow2.xyz), aNormal), dot(cross(iRow2.xyz, iRow0.xyz), aNormal),
                                 dot(cross(iRow0.xyz, iRow1.xyz), aNormal))), paint = iTint.rgb;
    float kind = .2 + min(sway.x * 3., .6);
#endif
    gl_Position = uView * vec4(place, 1.);
#ifdef PLAIN
    kind = 0.;
#endif
    vColour = vec4(aColour.rgb * aColour.rgb * paint, min(aColour.a + glow, 1.));
#ifdef PLACE
    vFace = vec4(normal, kind);
#else
    vColour.rgb = KeptColour(vColour.rgb);
    vFace = vec4(KeptNormal(normal), 0., kind);
#endif
#endif
#ifndef DEPTH
    vHeight = place.y - standsAt;
#endif
#ifdef PLACE
    vPlace = place;
#endif
})";

// The light on a point, ready for the screen; alpha tells how much it shines (see finish_shaders.cpp). Kind:
// 0 is plain colour, 1 a body, and what lies between grows with how far the wind moves it.
const std::string_view kLightText = R"(
uniform sampler2DShadow shadowPicture;
uniform sampler2D contactPicture;
#if LAMPS > 0
uniform vec4 lamps[2 * LAMPS]; // see lamps.hpp
#endif
#ifdef BEAM
uniform vec4 beam[3];
#endif

// `way` leads there; its w is 1 / its length.
float LampSeen(vec4 lamp, vec3 place, vec3 normal, out vec4 way) {
    vec3 d = lamp.xyz - place;
    float q = dot(d, d), a = max(1. - q * lamp.w, 0.);
    way = vec4(d, inversesqrt(q));
    return a * a * (.2 + .8 * max(dot(normal, d) * way.w, 0.));
}

float SunSeen(vec3 place) {
    vec3 s = vec3(uShadow * vec4(place, 1.));
    vec2 side = abs(s.xy - .5);
    if (max(side.x, side.y) >= .5)
        return 1.;
#ifdef HARD
    float seen = texture(shadowPicture, s);
#else
    float t = uRange.w;
    float seen = (texture(shadowPicture, vec3(s.xy + vec2(0., -.9) * t, s.z)) +
                  texture(shadowPicture, vec3(s.xy + vec2(.8, .45) * t, s.z)) +
                  texture(shadowPicture, vec3(s.xy + vec2(-.8, .45) * t, s.z))) * .3333;
#endif
    return 1. - uSun.w * (1. - seen);
}

vec4 Lit(vec3 colour, float shine, vec3 place, vec3 normal, float ground, float kind) {
    vec3 toEye = uEye.xyz - place, c = colour;
    float far = length(toEye);
    if (kind > .1) {
        bool body = kind > .9;
        float edge = 1. - max(dot(normal, toEye) / far, 0.), facing = max(dot(normal, uSunDirection.xyz), 0.);
        float open = 1. - uContact.w * ground * max(normal.y, 0.) *
                     texture(contactPicture, (place.xz - uContact.xy) * uContact.z).r;
        vec3 light = (mix(uGround.rgb, uSky.rgb, normal.y * .5 + .5) +
                      uSky.rgb * ((body ? .55 : .06) * edge * edge * edge)) * open;
        if (facing > 0.) // what the wind moves would shade itself if it were not looked for farther out
            light += uSun.rgb * (facing * SunSeen(place + normal * (.016 + (body ? 0. : (kind - .2) * .5))) *
                                 (.5 + .5 * open));
        vec4 way;
#if LAMPS > 0
        for (int i = 0; i < 2 * LAMPS; i += 2)
            light += lamps[i + 1].rgb * (open * LampSeen(lamps[i], place, normal, way));
#endif
#ifdef BEAM
        float seen = LampSeen(beam[0], place, normal, way),
              inside = max(beam[2].w - dot(beam[2].xyz, way.xyz) * way.w, 0.);
        vec3 shone = beam[1].rgb * (open * seen * inside * inside);
        light += shone;
#endif
        c = mix(colour * light, colour * 2.6, shine);
#ifdef BEAM
        c += shone * .05; // dust and dew take on its colour, or grass would glow in green
#endif
    }
    float fog = clamp((far - uRange.x) * uRange.y, 0., 1.), low = clamp(1.2 - place.y * .3, 0., 1.);
    fog = 1. - (1. - fog * fog) * (1. - uFog.w * low * clamp((far - 9.) * .03, 0., 1.));
    c = mix(c, uFog.rgb, fog * (1. - shine * .6)) * uRange.z;
    float bright = max(c.r, max(c.g, c.b));
    c = c * (2.51 * c + .03) / (c * (2.43 * c + .59) + .14);
    return vec4(sqrt(clamp(c, 0., 1.)), clamp(bright * .42 - .42, 0., .8) + shine * .2);
}
)";

// Tells of each pixel what stands there, for unlit.cpp to light; transparent things are lit at once.
const std::string_view kWorldFragment = R"(
flat in vec4 vColour, vFace;
in float vHeight;
#ifdef PLACE
in vec3 vPlace;
#endif
#ifdef CLEAR
out vec4 picture_;
uniform float opacity;
#else
layout(location = 0) out vec4 colour_;
layout(location = 1) out vec4 face_;
#endif
#ifdef SURFACE
void Surface(inout vec3 colour, inout float glow, vec3 place, vec3 normal, float time);
#endif

void main() {
    float ground = clamp(1.2 - vHeight * 2.4, 0., 1.); // 1 on the ground and floors
#ifndef PLACE
    colour_ = vColour;
    face_ = vec4(vFace.xy, ground, vFace.w);
#else
    vec3 colour = vColour.rgb;
    float shine = vColour.a;
#ifdef SURFACE
    Surface(colour, shine, vPlace, vFace.xyz, uEye.w);
#endif
#ifdef CLEAR
    picture_ = vec4(Lit(colour, shine, vPlace, vFace.xyz, ground, vFace.w).rgb, opacity);
#else
    colour_ = vec4(KeptColour(colour), shine);
    face_ = vec4(KeptNormal(vFace.xyz), ground, vFace.w);
#endif
#endif
})";

// One triangle over the picture. A pixel's place, seen from the eye, is `nearest` + depth * `deeper`, divided
// by w. Without a graphics card the corners bring along what each pixel would look up in the frame's block:
// it takes a quarter less time. At most 15 such vectors are sure to fit.
const std::string_view kLightVertex = R"(
uniform mat4 unproject; // from the screen to the world, seen from the eye
out vec4 nearest;
flat out vec4 deeper;
#ifdef NO_CARD
flat out mat4 sShadow;
flat out vec4 sEye, sSunDirection, sSun, sSky, sGround, sFog, sRange, sContact;
#endif
void main() {
    gl_Position = vec4(vec2((gl_VertexID << 1) & 2, gl_VertexID & 2) * 2. - 1., 0., 1.);
    nearest = unproject * vec4(gl_Position.xy, -1., 1.);
    deeper = unproject[2] * 2.;
#ifdef NO_CARD
    sShadow = uShadow;
    sEye = uEye, sSunDirection = uSunDirection, sSun = uSun, sSky = uSky;
    sGround = uGround, sFog = uFog, sRange = uRange, sContact = uContact;
#endif
})";

// The fragment's side of kLightVertex: names, types and `flat` must agree in both. With NO_CARD
// the defines make Lit and its helpers read the copies brought by the corners, though they are
// written with the block's names. So this has to come after kFrameText, or the block's own members
// would be renamed too. The matrix takes 4 vectors, the others 8, nearest and deeper 2: 14 of the
// 15 that are sure to fit, which leaves room for one more. uView is not among them, since Lit does
// not read it.
const std::string_view kLightInputs = R"(
in vec4 nearest;
flat in vec4 deeper;
#ifdef NO_CARD
flat in mat4 sShadow;
flat in vec4 sEye, sSunDirection, sSun, sSky, sGround, sFog, sRange, sContact;
#define uShadow sShadow
#define uEye sEye
#define uSunDirection sSunDirection
#define uSun sSun
#define uSky sSky
#define uGround sGround
#define uFog sFog
#define uRange sRange
#define uContact sContact
#endif
)";

// Undoes the packing, then lights the pixel. Depth d stands for 2d - 1 on the screen's z axis,
// hence nearest + d * deeper; dividing by w gives a place relative to the eye, so the eye is
// added. A colour of 0.5 was kept as sqrt(0.25) = 0.5 and comes back as 0.25 * 2. The normal's y
// is what x and z leave of 1, and below 0 it means the folded half: a kept (1, 1) gives n = (1,
// 1), y = -1 and under = 1, which takes x and z back to 0, straight down.
const std::string_view kLightFragment = R"(
out vec4 picture_;
uniform sampler2D colours, faces;
uniform highp sampler2D depths; // or shadows get steps

void main() {
    ivec2 at = ivec2(gl_FragCoord.xy);
    vec4 p = nearest + texelFetch(depths, at, 0).r * deeper, colour = texelFetch(colours, at, 0),
         face = texelFetch(faces, at, 0);
    vec2 n = face.xy * 2. - 1.;
    vec3 normal = vec3(n.x, 1. - abs(n.x) - abs(n.y), n.y);
    float under = max(-normal.y, 0.);
    normal.x += normal.x < 0. ? under : -under;
    normal.z += normal.z < 0. ? under : -under;
    picture_ = Lit(colour.rgb * colour.rgb * 2., colour.a, uEye.xyz + p.xyz / p.w, normalize(normal), face.z, face.w);
})";

// The land that water mirrors, moved about by waves (less than kWaves in water_surface.cpp), some of which
// glint. The flatter it is looked at, the more of it is seen.
const std::string_view kWaterFragment = R"(
in vec3 vPlace;
out vec4 picture_;
uniform sampler2D mirror;
uniform vec2 pixel;
void main() {
    vec2 p = vPlace.xz;
    float t = uEye.w, steep = normalize(uEye.xyz - vPlace).y;
    vec2 wave = sin(vec2(p.y * 11. + t * 1.6 + 1.3 * sin(p.x * 1.7 - t * .6), p.x * 2.3 - t * .8 + sin(p.y * 2. + t * .5)));
    picture_ = vec4(texture(mirror, gl_FragCoord.xy * pixel + wave * vec2(.002, .003)).rgb, .9 - .5 * steep);
    picture_ *= 1. + .22 * smoothstep(.75, .9, wave.x * wave.y);
})";

// The DEPTH variant of the vertex text hands on nothing but gl_Position, and depth is written
// without help from the fragment. The empty main is still needed, since OpenGL ES wants a fragment
// shader in each program.
const std::string_view kDepthFragment = "void main() {}";

// Gives 1 at the height the thing stands at and less above it, halving every 1 / 0.35 = 2.86 m:
// about 0.78 at 1 m and 0.62 at 2 m. The max holds points below that height at 1, where the power
// would otherwise go beyond it. Lit looks this up by x and z and darkens ground that faces up, so
// a low branch shades more than a high one.
const std::string_view kContactFragment = "in float vHeight; out vec4 amount;"
                                          "void main() { amount = vec4(exp2(-max(vHeight, 0.) * .35)); }";

} // namespace rt::gl
