#include "runtime/render/gl/world_shaders.hpp"

namespace rt::gl {

const std::string_view kFrameText = R"(
layout(std140) uniform Frame {
    mat4 uView, uShadow;
    vec4 uEye, uSunDirection, uSun, uSky, uGround, uFog, uRange, uContact;
    vec4 uLamp[6], uLampColour[6];
};
)";

// `flat` values come from a triangle's last corner (see shared_corners.hpp), so they may use the normal; the
// others may not: a shared corner's normal belongs to one of its triangles only. Light that is the same all
// over a face is worked out here, once a corner instead of once a pixel.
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
#endif
#ifdef CONTACT
out float vHeight;
#endif
#if !defined(DEPTH) && !defined(CONTACT)
out vec3 vPlace;
out vec3 vShadow;
out vec2 vFogHeight;
flat out vec4 vColour;
flat out vec3 vNormal;
flat out vec4 vAmbient; // w: how far the face looks at the sun
flat out vec3 vShadowShift;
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
#ifdef CONTACT
    vHeight = place.y - standsAt;
#endif
#else
#ifndef SKIN
    if (sway.x > 0.) {
        float up = max(aPlace.y * sway.y, 0.), wave = uEye.w * 1.7 + place.x * .35 + place.z * .3;
        place.xz += sway.x * up * up * vec2(sin(wave) + .35 * sin(wave * 2.7 + aPlace.x * 3.), .6 * cos(wave * .8));
    }
#endif
    gl_Position = uView * vec4(place, 1.);
    vPlace = place;
    vShadow = vec3(uShadow * vec4(place, 1.));
    vec3 toEye = uEye.xyz - place;
    float far = length(toEye);
    float fog = clamp((far - uRange.x) * uRange.y, 0., 1.);
    float low = clamp(1.2 - place.y * .3, 0., 1.);
    vFogHeight.x = 1. - (1. - fog * fog) * (1. - uFog.w * low * clamp((far - 9.) * .03, 0., 1.));
    vFogHeight.y = place.y - standsAt;
#ifdef SKIN
    vec3 normal = normalize(mat3(m) * aNormal);
    float rim = .55;
    vec4 paint = tint;
#else
    // The cofactors turn normals rightly when the three axes are stretched unevenly.
    vec3 normal = normalize(vec3(dot(cross(iRow1.xyz, iRow2.xyz), aNormal), dot(cross(iRow2.xyz, iRow0.xyz), aNormal),
                                 dot(cross(iRow0.xyz, iRow1.xyz), aNormal)));
    float rim = .06;
    vec4 paint = iTint;
#endif
    float edge = 1. - max(dot(normal, toEye) / far, 0.);
    vNormal = normal;
    vColour = vec4(aColour.rgb * aColour.rgb * paint.rgb, aColour.a);
    vAmbient.rgb = mix(uGround.rgb, uSky.rgb, normal.y * .5 + .5) + uSky.rgb * (rim * edge * edge * edge);
    vAmbient.a = max(dot(normal, uSunDirection.xyz), 0.);
#ifdef SKIN
    float proud = .016;
#else
    float proud = .016 + sway.x * 1.5; // or what the wind moves would shade itself
#endif
    vShadowShift = mat3(uShadow) * normal * proud;
#endif
})";

// Writes the picture as it is seen, ready for the screen; alpha tells how much a pixel shines (see
// finish_shaders.cpp).
const std::string_view kWorldFragment = R"(
in vec3 vPlace;
in vec3 vShadow;
in vec2 vFogHeight;
flat in vec4 vColour;
flat in vec3 vNormal;
flat in vec4 vAmbient;
flat in vec3 vShadowShift;
out vec4 picture_;
uniform sampler2DShadow shadowPicture;
uniform sampler2D contactPicture;
uniform float glow;
#ifdef CLEAR
uniform float opacity;
#endif
#ifdef SURFACE
void Surface(inout vec3 colour, inout float glow, vec3 place, vec3 normal, float time);
#endif

float SunSeen() {
    vec3 s = vShadow + vShadowShift;
    vec2 side = abs(s.xy - .5);
    if (vAmbient.a <= 0. || max(side.x, side.y) >= .5)
        return 1.;
    float t = uRange.w;
    float seen = texture(shadowPicture, vec3(s.xy + vec2(0., -.9) * t, s.z)) +
                 texture(shadowPicture, vec3(s.xy + vec2(.8, .45) * t, s.z)) +
                 texture(shadowPicture, vec3(s.xy + vec2(-.8, .45) * t, s.z));
    return 1. - uSun.w * (1. - seen * .3333);
}

void main() {
    vec3 colour = vColour.rgb;
    float shine = min(vColour.a + glow, 1.);
#ifdef SURFACE
    Surface(colour, shine, vPlace, vNormal, uEye.w);
#endif
#ifdef PLAIN
    vec3 c = colour;
#else
    float near = clamp(1.2 - vFogHeight.y * 2.4, 0., 1.) * max(vNormal.y, 0.); // on the ground and floors
    float open = 1. - uContact.w * near * texture(contactPicture, (vPlace.xz - uContact.xy) * uContact.z).r;
    vec3 light = vAmbient.rgb * open + uSun.rgb * (vAmbient.a * SunSeen() * (.5 + .5 * open));
    for (int i = 0; i < LAMPS; i++) { // a fixed number: much faster than one that the compiler doesn't know
        vec3 d = uLamp[i].xyz - vPlace;
        float q = dot(d, d), a = max(1. - q * uLamp[i].w, 0.);
        light += uLampColour[i].rgb * (a * a * open * (.2 + .8 * max(dot(vNormal, d) * inversesqrt(q), 0.)));
    }
    vec3 c = mix(colour * light, colour * 2.6, shine);
#endif
    c = mix(c, uFog.rgb, vFogHeight.x * (1. - shine * .6)) * uRange.z;
    float bright = max(c.r, max(c.g, c.b));
    c = c * (2.51 * c + .03) / (c * (2.43 * c + .59) + .14);
#ifdef CLEAR
    picture_ = vec4(sqrt(clamp(c, 0., 1.)), opacity);
#else
    picture_ = vec4(sqrt(clamp(c, 0., 1.)), clamp(bright * .42 - .42, 0., .8) + shine * .2);
#endif
})";

const std::string_view kDepthFragment = "void main() {}";

const std::string_view kContactFragment = "in float vHeight; out vec4 amount;"
                                          "void main() { amount = vec4(exp2(-max(vHeight, 0.) * .35)); }";

} // namespace rt::gl
