in vec2 uv;
out vec4 seen;
uniform sampler2D from, over;
void main() {
    vec4 land = texture(from, uv), cloud = texture(over, uv);
    seen = vec4(land.rgb * (1. - cloud.a) + cloud.rgb, land.a * (1. - cloud.a));
}
