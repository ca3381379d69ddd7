in vec2 uv;
out vec4 seen;
uniform vec2 _CurPos;
uniform float time, _CloudTilingX, _CloudTilingY, _CloudScrollXSpeed, _CloudScrollYSpeed, _RollSpeed;

float spot(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }
float noise(vec2 p) {
    vec2 i = floor(p), f = fract(p);
    f = f * f * (3. - 2. * f);
    return mix(mix(spot(i), spot(i + vec2(1, 0)), f.x), mix(spot(i + vec2(0, 1)), spot(i + vec2(1, 1)), f.x), f.y);
}
void main() {
    vec2 p = (uv - _CurPos) * vec2(_CloudTilingX, _CloudTilingY) + time * .02 * vec2(_CloudScrollXSpeed, _CloudScrollYSpeed);
    float roll = time * .01 * _RollSpeed;
    float cloud = noise(p) * .6 + noise(p * 2.3 + roll) * .28 + noise(p * 5.1 - roll) * .12;
    float shadow = .3 * smoothstep(.5, .66, cloud);
    seen = vec4(vec3(.05, .09, .2) * shadow, shadow);
}
