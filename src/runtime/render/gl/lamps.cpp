/*
 * Finds which lamps reach each part of a picture and hands them to shaders. PartsByLamps tests the
 * lamps against a narrow frustum for each square and joins neighbours with equal lamps. A part's
 * lamps then choose the shader's text through LampDefines and fill its uniforms through SetLamps;
 * both round the count with Places, so the array sizes agree.
 */
#include "runtime/render/gl/lamps.hpp"

#include "runtime/render/frustum.hpp"
#include "runtime/render/gl/program.hpp"

#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>
#include <array>
#include <cmath>

namespace rt::gl {
namespace {

constexpr int kPart = 128; // pixels

// Must stay sorted, for the binary search in Places.
constexpr std::array<std::size_t, 4> kPlaces{0, 1, 3, 6};

// Rounds up to a number that shaders are made for: 2 gives 3 and 4 gives 6. More than 6 gives 6;
// without the `min` the search would run off the end.
std::size_t Places(std::size_t count) {
    return *std::ranges::lower_bound(kPlaces, std::min(count, kPlaces.back()));
}

float Reach(const Lamp& lamp) {
    return 1 / std::sqrt(lamp.place.w);
}

bool Sees(const Frustum& frustum, const Beam& beam) {
    const float steep = glm::length(Vec3(beam.ahead)), edge = -beam.ahead.w / steep, reach = Reach(beam.lamp);
    return frustum.SeesCone(Vec3(beam.lamp.place), Vec3(beam.ahead) / steep, reach,
                            reach * std::sqrt(1 - edge * edge) / edge);
}

} // namespace

std::string LampDefines(const Lamps& lamps) {
    return fmt::format("#define LAMPS {}\n{}", Places(lamps.round.size()),
                       lamps.beam ? "#define BEAM\n" : "");
}

std::vector<Lamps> EachKindOfLamps() {
    std::vector<Lamps> all;
    for (const bool beam : {false, true})
        for (const std::size_t places : kPlaces) {
            // Blank lamps will do, as only their number and the presence of a beam change the
            // text.
            all.push_back({std::vector<Lamp>(places), {}});
            if (beam)
                all.back().beam.emplace();
        }
    return all;
}

void SetLamps(Program& program, Lamps lamps) {
    // Lamps past the sixth are cut off here.
    lamps.round.resize(Places(lamps.round.size())); // the rest gives no light
    // Lamps are passed as a plain run of Vec4, so the members' order and size are part of what the
    // shader reads.
    static_assert(sizeof(Lamp) == 2 * sizeof(Vec4) && sizeof(Beam) == 3 * sizeof(Vec4));
    if (!lamps.round.empty())
        program.Set("lamps", std::span<const Vec4>(&lamps.round[0].place, lamps.round.size() * 2));
    if (lamps.beam)
        program.Set("beam", std::span<const Vec4>(&lamps.beam->lamp.place, 3));
}

std::vector<LitPart> PartsByLamps(const Lamps& lamps, const Mat4& view, Vec4 area) {
    const int left = int(area.x), bottom = int(area.y), width = int(area.z), height = int(area.w);
    std::vector<LitPart> parts;
    for (int y = 0; y < height; y += kPart) {
        for (int x = 0; x < width; x += kPart) {
            const Vec2 corner(left + x, bottom + y);
            // The last part of a row or column may be smaller: a width of 300 gives 128, 128 and
            // 44.
            const Vec2 size(std::min(kPart, width - x), std::min(kPart, height - y));
            const Vec2 whole(width, height), middle = (Vec2(x, y) + size * 0.5f) / whole * 2.0f - 1.0f;
            // Moves the part's middle to 0 and stretches the part over all of clip space. For the
            // right half of a row 256 wide, `middle` is 0.5 and the stretch 2, so 0 to 1 becomes
            // -1 to 1.
            const Frustum seen(glm::scale(Mat4(1), Vec3(whole / size, 1)) *
                               glm::translate(Mat4(1), Vec3(-middle, 0)) * view);
            Lamps near;
            std::ranges::copy_if(lamps.round, std::back_inserter(near.round),
                                 [&](const Lamp& lamp) { return seen.Sees(Vec3(lamp.place), Reach(lamp)); });
            if (lamps.beam && Sees(seen, *lamps.beam))
                near.beam = lamps.beam;
            // Only within a row: at x = 0 the last part belongs to the row below.
            if (x > 0 && parts.back().lamps == near)
                parts.back().area.max.x += size.x;
            else
                parts.push_back({{corner, corner + size}, std::move(near)});
        }
    }
    return parts;
}

} // namespace rt::gl
