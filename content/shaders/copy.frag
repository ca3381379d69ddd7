in vec2 uv;
out vec4 seen;
uniform sampler2D from;
void main() { seen = texture(from, uv); }
