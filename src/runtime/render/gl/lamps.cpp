#include "runtime/render/gl/lamps.hpp"

#include "runtime/render/frustum.hpp"
#include "runtime/render/gl/program.hpp"

#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>
#include <cmath>

namespace rt::gl {
namespace {

constexpr int kPart = 128; // pixels

} // namespace

int LampPlaces(std::size_t count) {
    return count > 3 ? 6 : count > 1 ? 3 : static_cast<int>(count);
}

void SetLamps(Program& program, Lamps lamps) {
    lamps.resize(static_cast<std::size_t>(LampPlaces(lamps.size()))); // the rest gives no light
    static_assert(sizeof(Lamp) == 2 * sizeof(Vec4));
    if (!lamps.empty())
        program.Set("lamps", std::span<const Vec4>(&lamps[0].place, lamps.size() * 2));
}

std::vector<LitPart> PartsByLamps(const Lamps& lamps, const Mat4& view, Vec4 area) {
    const int left = int(area.x), bottom = int(area.y), width = int(area.z), height = int(area.w);
    std::vector<LitPart> parts;
    for (int y = 0; y < height; y += kPart) {
        for (int x = 0; x < width; x += kPart) {
            const Vec2 size(std::min(kPart, width - x), std::min(kPart, height - y));
            const Vec2 whole(width, height), middle = (Vec2(x, y) + size * 0.5f) / whole * 2.0f - 1.0f;
            const Frustum seen(glm::scale(Mat4(1), Vec3(whole / size, 1)) *
                               glm::translate(Mat4(1), Vec3(-middle, 0)) * view);
            Lamps near;
            std::ranges::copy_if(lamps, std::back_inserter(near), [&](const Lamp& lamp) {
                return seen.Sees(Vec3(lamp.place), 1 / std::sqrt(lamp.place.w));
            });
            if (x > 0 && parts.back().lamps == near)
                parts.back().width += int(size.x);
            else
                parts.push_back({left + x, bottom + y, int(size.x), int(size.y), std::move(near)});
        }
    }
    return parts;
}

} // namespace rt::gl
