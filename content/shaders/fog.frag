// Clouds over the map, drawn small: `seen.a` tells how much they hide, `seen.rgb` is their light, already weakened by it.
in vec2 uv;
out vec4 seen;
uniform float time, pCount, _FRSize, _FWSpeed, _FWIntens, _FWPower, _Threshold, _EdgeOpacity, _CAlpha, _CRollSpeed;
uniform vec2 _Seen, _CTiling, _CSpeed; // _Seen: units of the world that the screen shows
uniform vec4 _CurPos, _FTint, _EdgeColor, pPos[32];
uniform float pRadius[32];
uniform sampler2D _CTex; // wisps laid over the clouds; white changes nothing

float dice(vec2 p) {
    vec3 q = fract(vec3(p.xyx) * .1031);
    q += dot(q, q.yzx + 33.33);
    return fract((q.x + q.y) * q.z);
}
float noise(vec2 p) {
    vec2 i = floor(p), f = fract(p);
    f = f * f * (3. - 2. * f);
    return mix(mix(dice(i), dice(i + vec2(1, 0)), f.x), mix(dice(i + vec2(0, 1)), dice(i + vec2(1, 1)), f.x), f.y);
}
float clouds(vec2 p, float roll) {
    return noise(p) * .5 + noise(p * 2.1 + roll) * .27 + noise(p * 4.3 - roll) * .15 + noise(p * 8.9 + roll) * .08;
}
void main() {
    vec2 place = (uv - .5) * _Seen - _CurPos.xy;
    vec2 p = place / 130. * _CTiling * vec2(.5, 1.) + 400. + time * .012 * _CSpeed;
    float roll = time * .01 * _CRollSpeed, cloud = clouds(p, roll);
    float shade = cloud - clouds(p + vec2(.1, -.16), roll); // lit from the upper left
    float away = 1e4;
    for (int i = 0; i < 32; i++) {
        if (float(i) >= pCount)
            break;
        away = min(away, distance(place, pPos[i].xy) - pRadius[i]);
    }
    away += (pow(clouds(place * .045 + 300. + time * .06 * _FWSpeed, 0.), _FWPower) - .72) * _FWIntens * 4.;
    float near = smoothstep(0., _FRSize * 2.4, away);
    float hidden = near * _CAlpha * mix(.7, .96, smoothstep(.32, .58, cloud));
    float edge = (1. - near) * smoothstep(-_FRSize, _FRSize, away) * step(_Threshold, near + .2) * _EdgeOpacity;
    float bright = smoothstep(-.12, .1, shade + (cloud - .5) * .25);
    float wisps = textureLod(_CTex, fract(p * .5 + vec2(roll, 0.)), 0.).r;
    vec3 light = _FTint.rgb * mix(vec3(.7, .78, .88), vec3(1), bright) * mix(vec3(.8, .86, .93), vec3(1), wisps);
    seen = vec4(light * hidden + _EdgeColor.rgb * edge * (1. - hidden), hidden + edge * (1. - hidden));
}
