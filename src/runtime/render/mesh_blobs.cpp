// Round bodies: foliage, stones, heads of mushrooms.
#include "runtime/render/mesh_builder.hpp"

#include <glm/gtc/noise.hpp>

#include <array>

namespace rt {
namespace {

// Points lie at distance 1 from the origin; each face holds three indices into them.
struct Sphere {
    std::vector<Vec3> points;
    std::vector<std::array<int, 3>> faces;
};

// An icosahedron, its faces split into four `detail` times.
Sphere MakeSphere(int detail) {
    const float g = 1.618034f;
    Sphere s{{{-1, g, 0},
              {1, g, 0},
              {-1, -g, 0},
              {1, -g, 0},
              {0, -1, g},
              {0, 1, g},
              {0, -1, -g},
              {0, 1, -g},
              {g, 0, -1},
              {g, 0, 1},
              {-g, 0, -1},
              {-g, 0, 1}},
             {{0, 11, 5},  {0, 5, 1},  {0, 1, 7},  {0, 7, 10}, {0, 10, 11}, {1, 5, 9}, {5, 11, 4},
              {11, 10, 2}, {10, 7, 6}, {7, 1, 8},  {3, 9, 4},  {3, 4, 2},   {3, 2, 6}, {3, 6, 8},
              {3, 8, 9},   {4, 9, 5},  {2, 4, 11}, {6, 2, 10}, {8, 6, 7},   {9, 8, 1}}};
    for (Vec3& p : s.points)
        p = glm::normalize(p);
    for (; detail > 0; --detail) {
        std::vector<std::array<int, 3>> finer;
        // Gives the index of the point halfway along an edge, pushed out to the sphere. Two faces
        // share each edge, so a point that is already there is reused: the first split goes from
        // 12 points to 42, not 72.
        const auto middle = [&](int a, int b) {
            const Vec3 p =
                glm::normalize(s.points[static_cast<std::size_t>(a)] + s.points[static_cast<std::size_t>(b)]);
            for (std::size_t i = 0; i < s.points.size(); ++i)
                if (glm::distance(s.points[i], p) < 1e-4f)
                    return static_cast<int>(i);
            s.points.push_back(p);
            return static_cast<int>(s.points.size()) - 1;
        };
        for (const auto [a, b, c] : s.faces) {
            const int ab = middle(a, b), bc = middle(b, c), ca = middle(c, a);
            // Three triangles at the corners and one in the middle, all running the same way round
            // as the old face, so they still point outwards.
            finer.insert(finer.end(), {{a, ab, ca}, {ab, b, bc}, {ca, bc, c}, {ab, bc, ca}});
        }
        // Replaced only after the loop, which is still reading the old faces.
        s.faces = std::move(finer);
    }
    return s;
}

// All three spheres are made at the first call and then shared, so callers must copy the points
// before moving them. Details outside 0 to 2 are clamped.
const Sphere& SphereOf(int detail) {
    static const std::array spheres{MakeSphere(0), MakeSphere(1), MakeSphere(2)};
    return spheres[static_cast<std::size_t>(glm::clamp(detail, 0, 2))];
}

void Emit(MeshBuilder& to, const Sphere& sphere, const std::vector<Vec3>& points) {
    for (const auto& face : sphere.faces)
        to.Triangle(points[static_cast<std::size_t>(face[0])], points[static_cast<std::size_t>(face[1])],
                    points[static_cast<std::size_t>(face[2])]);
}

} // namespace

void MeshBuilder::Blob(Vec3 centre, Vec3 radius, float rough, int detail) {
    const Sphere& sphere = SphereOf(detail);
    // A random place in the noise gives each blob its own bumps, while points close together on
    // one blob still move alike.
    const Vec3 where(Random(0, 99), Random(0, 99), Random(0, 99));
    std::vector<Vec3> points;
    for (const Vec3& p : sphere.points)
        points.push_back(centre + p * radius * (1 + rough * glm::simplex(where + p * 1.3f)));
    Emit(*this, sphere, points);
}

// Flattens a unit sphere with nine random planes and scales it afterwards, so the depths of the
// cuts are parts of the radius.
void MeshBuilder::Stone(Vec3 centre, Vec3 radius, int detail) {
    const Sphere& sphere = SphereOf(detail);
    std::vector<Vec3> points = sphere.points;
    for (int cut = 0; cut < 9; ++cut) {
        // The small z keeps the vector from being zero, which couldn't be normalised.
        const Vec3 side =
            glm::normalize(Vec3(Random(-1, 1), Random(-0.7f, 1), Random(-1, 1)) + Vec3(0, 0, 1e-3f));
        const float depth = Random(0.62f, 0.86f);
        for (Vec3& p : points)
            p -= side * glm::max(0.f, glm::dot(p, side) - depth);
    }
    for (Vec3& p : points)
        p = centre + p * radius;
    Emit(*this, sphere, points);
}

} // namespace rt
