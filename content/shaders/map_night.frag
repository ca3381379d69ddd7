in vec2 uv;
out vec4 seen;
uniform vec2 seenPart; // units of the world that the screen shows
uniform float count;
uniform vec4 places[32], night, dusk, lamps;
void main() {
    vec2 place = (uv - .5) * seenPart;
    float near = 0.;
    for (int i = 0; i < 32; i++) {
        if (float(i) >= count)
            break;
        vec2 way = place - places[i].xy - vec2(0., 1.);
        near = max(near, exp(-dot(way, way) / 90.));
    }
    float dark = night.a * (1. - .75 * near);
    seen = vec4(night.rgb * dark + dusk.rgb * dusk.a + lamps.rgb * lamps.a * near * near * .35, 1. - (1. - dark) * (1. - dusk.a));
}
