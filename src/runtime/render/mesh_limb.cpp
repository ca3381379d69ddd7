// Bodies and limbs of creatures: a skin round a line, bent by the bones below it.
#include "runtime/render/mesh_builder.hpp"

#include <glm/gtc/constants.hpp>

#include <algorithm>
#include <cmath>

namespace rt {
namespace {

// How far along the line the point nearest to `point` lies.
float Along(std::span<const Ring> line, Vec3 point) {
    // With fewer than two rings there is no segment to measure, and the answer stays 0.
    float nearest = 1e9f, found = 0, walked = 0;
    for (std::size_t i = 0; i + 1 < line.size(); ++i) {
        const Vec3 from = line[i].centre, way = line[i + 1].centre - from;
        const float length = glm::length(way);
        // The foot of the perpendicular, held between both ends of the segment. From (0, 0, 0) to
        // (0, 2, 0) the point (1, 0.5, 0) gives part 0.25, so 0.5 is walked. The lower bound keeps
        // two rings on the same centre from dividing by zero.
        const float part =
            glm::clamp(glm::dot(point - from, way) / std::max(length * length, 1e-8f), 0.f, 1.f);
        const float distance = glm::distance(point, from + way * part);
        if (distance < nearest) {
            nearest = distance;
            found = walked + length * part;
        }
        walked += length;
    }
    return found;
}

} // namespace

// Lays a loop of `sides` points round each ring, joins neighbouring loops and closes both ends. It
// needs `joints` set, two rings or more and a bone in the chain, whose bones follow the order of
// the rings, since heldAt stops at the first joint that lies further on.
void MeshBuilder::Limb(std::span<const Ring> rings, std::span<const Bone> chain, int sides, float square) {
    std::vector<float> joint; // where each bone of the chain begins
    for (const Bone bone : chain)
        joint.push_back(Along(rings, (*joints)[bone]));
    const auto heldAt = [&](float walked) -> Hold {
        std::size_t i = 0;
        while (i + 1 < chain.size() && walked >= joint[i + 1])
            ++i;
        const auto id = [&](std::size_t k) { return static_cast<std::uint8_t>(chain[k]); };
        // Skin near a joint follows both of its bones.
        constexpr float kBend = 0.09f;
        // The third value grows from 0 at 0.09 before the joint to 0.5 on it; 0.045 before gives
        // 0.25. Past the joint the two bones swap places and it falls from 0.5 again, so the skin
        // has no jump there.
        if (i + 1 < chain.size() && joint[i + 1] - walked < kBend)
            return {id(i), id(i + 1), 0.5f * (1 - (joint[i + 1] - walked) / kBend)};
        if (i > 0 && walked - joint[i] < kBend)
            return {id(i), id(i - 1), 0.5f * (1 - (walked - joint[i]) / kBend)};
        return {id(i), id(i), 0};
    };

    const auto n = static_cast<std::size_t>(sides);
    std::vector<Vec3> points;
    std::vector<Hold> holds;
    float walked = 0;
    for (std::size_t k = 0; k < rings.size(); ++k) {
        const Ring& ring = rings[k];
        // The direction comes from both neighbours, so a loop at a bend stands halfway between the
        // two segments.
        const Vec3 before = rings[k > 0 ? k - 1 : 0].centre,
                   after = rings[std::min(k + 1, rings.size() - 1)].centre;
        const Vec3 way = glm::normalize(after - before);
        // A cross product with a nearly parallel vector has no usable direction, so a line along x
        // takes another helper.
        const bool sideways = std::abs(way.x) > 0.9f;
        const Vec3 up = glm::normalize(glm::cross(way, sideways ? kForward : kRight));
        const Vec3 across = glm::cross(up, way);
        if (k > 0)
            walked += glm::distance(rings[k - 1].centre, ring.centre);
        holds.push_back(heldAt(walked));
        for (std::size_t i = 0; i < n; ++i) {
            const float angle =
                glm::two_pi<float>() * (static_cast<float>(i) + 0.5f) / static_cast<float>(sides);
            // A power below 1 pushes the points out towards a box: 0.707 becomes 0.745 at 0.85.
            // The sign is put back afterwards, as pow cannot take a broken power of a negative
            // number.
            const auto squared = [&](float unit) {
                return std::copysign(std::pow(std::abs(unit), square), unit);
            };
            points.push_back(ring.centre + across * (squared(std::cos(angle)) * ring.x) +
                             up * (squared(std::sin(angle)) * ring.z));
        }
    }
    const auto face = [&](Vec3 inside, const Vec3(&p)[3], const Hold(&by)[3], float brightness) {
        // Swaps two corners, with their holds, when the face looks towards `inside`, so callers
        // need not care about the order.
        const bool inward = glm::dot(glm::cross(p[1] - p[0], p[2] - p[0]), p[0] - inside) < 0;
        if (inward)
            Triangle({p[0], p[2], p[1]}, {by[0], by[2], by[1]}, brightness);
        else
            Triangle(p, by, brightness);
    };
    for (std::size_t k = 0; k + 1 < rings.size(); ++k) {
        const Vec3 inside = (rings[k].centre + rings[k + 1].centre) * 0.5f;
        for (std::size_t i = 0; i < n; ++i) {
            const std::size_t next = (i + 1) % n, low = k * n, high = low + n;
            const float brightness = Jitter();
            face(inside, {points[low + i], points[high + i], points[high + next]},
                 {holds[k], holds[k + 1], holds[k + 1]}, brightness);
            face(inside, {points[low + i], points[high + next], points[low + next]},
                 {holds[k], holds[k + 1], holds[k]}, brightness);
        }
    }
    // The centre of the neighbouring ring serves as the inside, which turns each cap away from the
    // body.
    for (const std::size_t end : {std::size_t{0}, rings.size() - 1}) {
        const Vec3 inside = rings[end == 0 ? 1 : end - 1].centre;
        const float brightness = Jitter();
        for (std::size_t i = 0; i < n; ++i)
            face(inside, {rings[end].centre, points[end * n + i], points[end * n + (i + 1) % n]},
                 {holds[end], holds[end], holds[end]}, brightness);
    }
}

} // namespace rt
