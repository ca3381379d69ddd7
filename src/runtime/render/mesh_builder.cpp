/*
 * Collects triangles in `mesh_` as the shape methods are called, with the brush fields as they
 * stand at that moment. The shapes break down into triangles, which are moved by `place`, shaded
 * and stored by `Vertex_`; `Append` stores its vertices directly. No vertex is shared, so three in
 * a row are one triangle, and `DarkenFoot` counts on that. `Finish` comes last, as it gives the
 * mesh away.
 */
#include "runtime/render/mesh_builder.hpp"

#include <glm/gtc/constants.hpp>
#include <glm/gtx/norm.hpp>

#include <algorithm>
#include <cmath>

namespace rt {

// Both ends can occur. Each call advances the one generator, so an additional call anywhere
// changes the random choices of everything built after it.
float MeshBuilder::Random(float from, float to) {
    const auto unit =
        static_cast<float>(random_() - random_.min()) / static_cast<float>(random_.max() - random_.min());
    return from + (to - from) * unit;
}

void MeshBuilder::Vertex_(Vec3 position, Vec3 normal, Vec3 paint, const Hold& by) {
    const auto byte = [](float unit) {
        return static_cast<std::uint8_t>(std::clamp(unit, 0.f, 1.f) * 255 + 0.5f);
    };
    const std::uint8_t share = byte(by.share);
    mesh_.indices.push_back(static_cast<std::uint32_t>(mesh_.vertices.size()));
    mesh_.vertices.push_back({position,
                              normal,
                              {byte(paint.x), byte(paint.y), byte(paint.z), byte(glow)},
                              {by.first, by.second, 0, 0},
                              {static_cast<std::uint8_t>(255 - share), share, 0, 0}});
}

// Works out the normal after `place` has been applied, so it fits stretched shapes too. A
// mirroring `place` turns the cross product inwards; then the normal is flipped and two corners
// change places, each keeping its own hold.
void MeshBuilder::Triangle(const Vec3 (&corners)[3], const Hold (&by)[3], float brightness) {
    Vec3 p[3];
    for (int i = 0; i < 3; ++i)
        p[i] = Vec3(place * Vec4(corners[i], 1));
    Vec3 normal = glm::cross(p[1] - p[0], p[2] - p[0]);
    const float length = glm::length(normal);
    // Triangles without area have no direction to normalise and are dropped, so collapsed shapes
    // such as a ring of radius 0 do no harm.
    if (length < 1e-8f)
        return;
    normal /= length;
    const bool mirrored = glm::determinant(glm::mat3(place)) < 0;
    if (mirrored)
        normal = -normal;
    // Uses the true normal, before `skyward` bends it: with a lift of 0.2 a face looking up gets
    // 1.2 and one looking down 0.8.
    const Vec3 paint = colour * brightness * (1 + lift * normal.y);
    // The tiny x matters when a face looks straight down and `skyward` is 0.5: the two would
    // cancel out to zero, which can't be normalised.
    normal = glm::normalize(glm::mix(normal, Vec3(0.001f, 1, 0), skyward));
    for (int i : {0, mirrored ? 2 : 1, mirrored ? 1 : 2})
        Vertex_(p[i], normal, paint, by[i]);
}

void MeshBuilder::Triangle(Vec3 a, Vec3 b, Vec3 c) {
    Triangle({a, b, c}, {hold, hold, hold}, Jitter());
}

void MeshBuilder::Quad(const Vec3 (&corners)[4], const Hold (&by)[4]) {
    // One brightness for both halves, or the diagonal would show.
    const float brightness = Jitter();
    Triangle({corners[0], corners[1], corners[2]}, {by[0], by[1], by[2]}, brightness);
    Triangle({corners[0], corners[2], corners[3]}, {by[0], by[2], by[3]}, brightness);
}

void MeshBuilder::Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d) {
    Quad({a, b, c, d}, {hold, hold, hold, hold});
}

void MeshBuilder::Cloth(Vec3 a, Vec3 b, Vec3 c, Vec3 d) {
    Quad(a, b, c, d);
    Quad(d, c, b, a);
}

void MeshBuilder::OutwardQuad(Vec3 inside, Vec3 a, Vec3 b, Vec3 c, Vec3 d) {
    // Adds the cross products of both halves, so it works even if one has no area, and compares
    // them with the way from `inside` to the middle. Swapping b and d reverses the direction of
    // the corners.
    if (glm::dot(glm::cross(b - a, c - a) + glm::cross(c - a, d - a), a + b + c + d - 4.f * inside) < 0)
        std::swap(b, d);
    Quad(a, b, c, d);
}

void MeshBuilder::Box(Vec3 bottom, Vec3 size, float taper, float bevel) {
    const Vec3 half = size * 0.5f, centre = bottom + Vec3(0, half.y, 0);
    // Staying below the smallest half size leaves some of each face: a half of 0.1 allows at most
    // 0.09.
    bevel = std::min(bevel, 0.9f * std::min({half.x, half.y, half.z}));
    // Each corner is cut: it has one point on each of its three faces.
    const auto point = [&](int corner, int face) {
        Vec3 p;
        // Bit `axis` of `corner` chooses the side, and only the face's own axis reaches the full
        // size. With halves of 1 and a bevel of 0.1, point(5, 0) is (1, -0.9, 0.9) from the
        // centre, before the taper.
        for (int axis = 0; axis < 3; ++axis)
            p[axis] = (corner >> axis & 1 ? 1.f : -1.f) * (half[axis] - (axis == face ? 0 : bevel));
        const float narrow = glm::mix(1.f, taper, (p.y + half.y) / size.y);
        return centre + Vec3(p.x * narrow, p.y, p.z * narrow);
    };
    for (int axis = 0; axis < 3; ++axis) {
        // The bits of the two other axes; for axis 1 they are 4 and 1.
        const int u = 1 << (axis + 1) % 3, v = 1 << (axis + 2) % 3;
        for (int side : {0, 1 << axis})
            OutwardQuad(centre, point(side, axis), point(side | u, axis), point(side | u | v, axis),
                        point(side | v, axis));
        if (bevel > 0)
            for (int corner : {0, u, v, u | v}) // the edges along this axis
                OutwardQuad(centre, point(corner, (axis + 1) % 3), point(corner, (axis + 2) % 3),
                            point(corner | 1 << axis, (axis + 2) % 3),
                            point(corner | 1 << axis, (axis + 1) % 3));
    }
    if (bevel > 0)
        for (int corner = 0; corner < 8; ++corner) {
            Vec3 a = point(corner, 0), b = point(corner, 1), c = point(corner, 2);
            // The order x, y, z runs the other way round at every second corner, so the direction
            // is tested.
            if (glm::dot(glm::cross(b - a, c - a), a - centre) < 0)
                std::swap(b, c);
            Triangle(a, b, c);
        }
}

// Lays `sides` points around each ring, joins neighbouring rings with two triangles a side and
// closes the ends with fans. Rings must run from low to high, or the faces point inwards. A capped
// loft needs at least one ring.
void MeshBuilder::Loft(std::span<const Ring> rings, const LoftStyle& style) {
    const int n = style.sides;
    std::vector<Vec3> points;
    points.reserve(rings.size() * static_cast<std::size_t>(n));
    const auto squared = [](float unit, float power) {
        // A power below 1 pushes sine and cosine towards 1 and so forms corners: 0.707 becomes
        // 0.84 with 0.5. The sign is put back afterwards, since a negative base has no real result
        // here.
        return power == 1 ? unit : std::copysign(std::pow(std::abs(unit), power), unit);
    };
    for (const Ring& ring : rings)
        for (int i = 0; i < n; ++i) {
            const float angle =
                glm::two_pi<float>() * (static_cast<float>(i) + style.turn) / static_cast<float>(n);
            const float width = style.wobble > 0 ? 1 + Random(-style.wobble, style.wobble) : 1;
            const float rise = style.wobble > 0 ? Random(-style.wobble, style.wobble) * ring.x * 0.4f : 0;
            points.push_back(ring.centre + Vec3(squared(std::cos(angle), ring.square) * ring.x * width, rise,
                                                squared(std::sin(angle), ring.square) * ring.z * width));
        }
    const auto at = [&](std::size_t ring, int i) {
        // The remainder leads the last side back to the first point.
        return points[ring * static_cast<std::size_t>(n) + static_cast<std::size_t>(i % n)];
    };
    for (std::size_t k = 0; k + 1 < rings.size(); ++k)
        for (int i = 0; i < n; ++i) {
            const Hold &low = rings[k].hold, &high = rings[k + 1].hold;
            const float brightness = Jitter();
            Triangle({at(k, i), at(k + 1, i), at(k + 1, i + 1)}, {low, high, high}, brightness);
            Triangle({at(k, i), at(k + 1, i + 1), at(k, i + 1)}, {low, high, low}, brightness);
        }
    if (!style.capped)
        return;
    const std::size_t top = rings.size() - 1;
    const Hold &low = rings[0].hold, &high = rings[top].hold;
    const float brightness = Jitter();
    for (int i = 0; i < n; ++i) {
        Triangle({rings[top].centre, at(top, i + 1), at(top, i)}, {high, high, high}, brightness);
        Triangle({rings[0].centre, at(0, i), at(0, i + 1)}, {low, low, low}, brightness);
    }
}

// Builds an upright loft and lets `place` turn and move it, then restores the brush. The two ends
// must differ, because the direction is divided by the length.
void MeshBuilder::Beam(Vec3 from, Vec3 to, float radius, float endRadius, int sides, bool capped) {
    const Mat4 outer = place;
    const Vec3 along = to - from;
    const float length = glm::length(along);
    place = glm::translate(place, from) * glm::mat4_cast(glm::rotation(kUp, along / length));
    Loft({{{}, radius, radius, hold}, {{0, length, 0}, endRadius, endRadius, hold}},
         {.sides = sides, .capped = capped});
    place = outer;
}

void MeshBuilder::Hoop(Vec3 centre, float radius, float thickness, int sides) {
    const auto at = [&](int i, float out, float across) {
        const float angle = glm::two_pi<float>() * static_cast<float>(i) / static_cast<float>(sides);
        return centre + Vec3(across, std::cos(angle) * (radius + out), std::sin(angle) * (radius + out));
    };
    const float t = thickness * 0.5f;
    const Vec2 corners[] = {{-t, -t}, {-t, t}, {t, t}, {t, -t}};
    for (int i = 0; i < sides; ++i)
        for (int k = 0; k < 4; ++k) {
            const Vec2 a = corners[k], b = corners[(k + 1) % 4];
            // The inner point is the middle of this piece of the tube, not of the hoop, so the
            // faces towards the hole look into the hole.
            OutwardQuad((at(i, 0, 0) + at(i + 1, 0, 0)) * 0.5f, at(i, a.x, a.y), at(i + 1, a.x, a.y),
                        at(i + 1, b.x, b.y), at(i, b.x, b.y));
        }
}

void MeshBuilder::Boards(Vec3 bottom, Vec3 size, int count, float gap) {
    const Vec3 paint = colour;
    const float step = size.x / static_cast<float>(count);
    for (int i = 0; i < count; ++i) {
        colour = paint * Random(0.84f, 1.1f);
        // Centres the row on `bottom`: four boards over a width of 2 have a step of 0.5 and begin
        // at -0.75.
        const float x = (static_cast<float>(i) + 0.5f) * step - size.x * 0.5f;
        Box(bottom + Vec3(x, 0, Random(-0.12f, 0.12f) * size.z),
            {step - gap, size.y + Random(-0.012f, 0.012f), size.z});
    }
    // Each board changed the brush, so the old colour is put back.
    colour = paint;
}

void MeshBuilder::Append(const MeshData& other) {
    // The inverse transpose keeps normals upright on their faces under uneven scaling, and its
    // determinant has the sign of that of `place`. A `place` that flattens to zero has no inverse.
    const glm::mat3 turn = glm::transpose(glm::inverse(glm::mat3(place)));
    const bool mirrored = glm::determinant(turn) < 0;
    for (std::size_t i = 0; i + 2 < other.indices.size(); i += 3)
        for (std::size_t k : {i, mirrored ? i + 2 : i + 1, mirrored ? i + 1 : i + 2}) {
            Vertex vertex = other.vertices[other.indices[k]];
            vertex.position = Vec3(place * Vec4(vertex.position, 1));
            vertex.normal = glm::normalize(turn * vertex.normal);
            const auto share = static_cast<std::uint8_t>(hold.share * 255);
            // The bones of the other mesh are overwritten: the whole of it follows the brush's
            // hold.
            vertex.bone[0] = hold.first;
            vertex.bone[1] = hold.second;
            vertex.weight[0] = static_cast<std::uint8_t>(255 - share);
            vertex.weight[1] = share;
            mesh_.indices.push_back(static_cast<std::uint32_t>(mesh_.vertices.size()));
            mesh_.vertices.push_back(vertex);
        }
}

void MeshBuilder::DarkenFoot(float amount, float height) {
    for (std::size_t i = 0; i + 2 < mesh_.vertices.size(); i += 3) {
        const float middle = (mesh_.vertices[i].position.y + mesh_.vertices[i + 1].position.y +
                              mesh_.vertices[i + 2].position.y) /
                             3;
        // With amount 0.25 and height 0.45, a triangle whose middle is at 0.09 keeps 0.8 of its
        // colour; from 0.45 upwards it keeps all. One factor for the triangle leaves it evenly
        // coloured, and alpha, the glow, isn't touched.
        const float keep = 1 - amount * std::clamp(1 - middle / height, 0.f, 1.f);
        for (std::size_t k = i; k < i + 3; ++k)
            for (int c = 0; c < 3; ++c)
                mesh_.vertices[k].colour[c] =
                    static_cast<std::uint8_t>(static_cast<float>(mesh_.vertices[k].colour[c]) * keep);
    }
}

MeshData MeshBuilder::Finish() {
    // Starts from a real vertex, as the default zeros would stretch the bounds to the origin. An
    // empty mesh keeps zeros.
    if (!mesh_.vertices.empty())
        mesh_.min = mesh_.max = mesh_.vertices[0].position;
    for (const Vertex& vertex : mesh_.vertices) {
        mesh_.min = glm::min(mesh_.min, vertex.position);
        mesh_.max = glm::max(mesh_.max, vertex.position);
    }
    return std::move(mesh_);
}

} // namespace rt
