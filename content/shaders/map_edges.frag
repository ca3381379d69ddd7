in vec2 uv;
out vec4 seen;
uniform vec4 _Luminance, _EdgeColor;
uniform float _Threshold;
void main() {
    float burnt = smoothstep(_Threshold, 1.15, length(uv - .5) * 1.4142) * .6;
    seen = vec4(_Luminance.rgb * _EdgeColor.rgb * .3 * burnt, burnt);
}
