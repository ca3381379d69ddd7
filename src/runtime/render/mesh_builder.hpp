// Makes a mesh triangle by triangle with a brush: colour, glow, bones, place. All low-poly things come from
// here.
#pragma once

#include "runtime/render/mesh.hpp"

#include <random>
#include <span>

namespace rt {

// The two bones that move a vertex, and the part that the second one takes.
struct Hold {
    std::uint8_t first = 0, second = 0;
    float share = 0;
};

// A level of a loft: an ellipse lying flat. `square` from 1 (round) towards 0 gives it corners.
struct Ring {
    Vec3 centre{0};
    float x = 0, z = 0;
    Hold hold{};
    float square = 1;
};

class MeshBuilder {
public:
    explicit MeshBuilder(unsigned seed = 1) : random_(seed + 1) {}

    // The brush
    Vec3 colour{1};
    float glow = 0;       // 1 shines by itself
    float jitter = 0.05f; // how far the brightness of neighbouring faces differs
    float lift = 0;       // how much brighter faces are that look up, and darker those that look down
    float skyward = 0;    // how far faces are lit as if they looked up: thin ones would have a black side
    Hold hold;
    Mat4 place{1};
    const Joints* joints = &Skeleton::position;

    // Corners run so that cross(b - a, c - a) points out of the body.
    void Triangle(Vec3 a, Vec3 b, Vec3 c);
    void Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d);
    void Quad(const Vec3 (&corners)[4], const Hold (&by)[4]);
    void Cloth(Vec3 a, Vec3 b, Vec3 c, Vec3 d); // seen from both sides
    void Box(Vec3 bottom, Vec3 size, float taper = 1,
             float bevel = 0); // stands on `bottom`; taper: size of the top
    struct LoftStyle {
        int sides = 8;
        float turn = 0;   // in sides: 0.5 puts a flat face forward
        float wobble = 0; // uneven radius, as a part of it
        bool capped = true;
    };
    void Loft(std::span<const Ring> rings, const LoftStyle& style); // rings from low to high
    void Loft(std::initializer_list<Ring> rings, const LoftStyle& style) { Loft(std::span(rings), style); }
    // A body or limb along a bent line, moved by a chain of bones. Ring centres lie on the line; x is its
    // width and z its height, or the depth of one that hangs.
    void Limb(std::span<const Ring> rings, std::span<const Bone> chain, int sides, float square);
    void Beam(Vec3 from, Vec3 to, float radius, float endRadius, int sides = 6, bool capped = true);
    void Hoop(Vec3 centre, float radius, float thickness, int sides = 14); // stands upright, its axis along x
    void Blob(Vec3 centre, Vec3 radius, float rough, int detail = 1);      // 20 faces, 80 with detail 1
    void Stone(Vec3 centre, Vec3 radius, int detail = 1);                  // a blob with broken-off sides
    void OutwardQuad(Vec3 inside, Vec3 a, Vec3 b, Vec3 c, Vec3 d);         // faces away from that point
    void Boards(Vec3 bottom, Vec3 size, int count, float gap = 0.015f);    // upright, side by side along x
    // An outline that stands facing z, its middle at z = 0; `taper` is the size of its front.
    void Plate(std::span<const Vec2> outline, float thickness, float taper = 1);
    void Append(const MeshData& other); // at `place`, with its own colours, held by the brush

    float Random(float from, float to);
    // Darkens what stands near the ground, as if little light came there.
    void DarkenFoot(float amount, float height);
    MeshData Finish();

private:
    void Vertex_(Vec3 position, Vec3 normal, Vec3 paint, const Hold& by);
    void Triangle(const Vec3 (&corners)[3], const Hold (&by)[3], float brightness);
    float Jitter() { return 1 + Random(-jitter, jitter); }

    MeshData mesh_;
    std::minstd_rand random_;
};

} // namespace rt
