in vec2 uv;
out vec4 seen;
uniform sampler2D from;
uniform vec4 _Luminance, _EdgeColor;
uniform float _Threshold;
void main() {
    vec4 land = texture(from, uv);
    float burnt = smoothstep(_Threshold, 1.15, length(uv - .5) * 1.4142);
    vec3 paper = dot(land.rgb, vec3(.3, .59, .11)) * mix(vec3(1.), _Luminance.rgb, .5);
    seen = vec4(mix(land.rgb, paper * mix(vec3(1.), _EdgeColor.rgb, burnt), burnt * .75), land.a);
}
