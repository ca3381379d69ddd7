/*
 * Collects the solid world as triangles, then answers how high the floor is at a spot. Boxes and
 * round shapes are broken into triangles whose winding tells the outside, and Finish reads that
 * winding to mark those that can be stood on. It lists these floors by squares of one metre, so a
 * query tests just the triangles of one square. Triangles have to be added and trimmed before
 * Finish, because the lists hold their positions in the vector; until then the queries find
 * nothing. Solid shapes also get inner layers that face down and so fill them without counting as
 * floor.
 */
#include "runtime/navigation/ground.hpp"

#include <algorithm>
#include <cmath>
#include <limits>

namespace rt {

void Ground::Add(Vec3 a, Vec3 b, Vec3 c) {
    triangles_.push_back({{a, b, c}, false});
}

void Ground::AddBox(const Mat4& matrix, Vec3 centre, Vec3 size) {
    Vec3 p[8];
    // Bit 0 of a corner's number means the far side in x, bit 1 in y, bit 2 in z. Corner 5 is far
    // in x and z and near in y; the tables below rely on this.
    for (int i = 0; i < 8; ++i)
        p[i] =
            Vec3(matrix *
                 Vec4(centre + size * Vec3(i & 1 ? .5f : -.5f, i & 2 ? .5f : -.5f, i & 4 ? .5f : -.5f), 1));
    static constexpr int faces[6][4] = {{2, 6, 7, 3}, {0, 1, 5, 4}, {0, 4, 6, 2},
                                        {1, 3, 7, 5}, {0, 2, 3, 1}, {4, 5, 7, 6}};
    const bool mirrored = glm::determinant(glm::mat3(matrix)) < 0;
    for (auto& f : faces) {
        // Starting at the same corner but going round the other way undoes the flip of a mirroring
        // matrix.
        const int second = mirrored ? 3 : 1, fourth = mirrored ? 1 : 3;
        Add(p[f[0]], p[f[second]], p[f[2]]);
        Add(p[f[0]], p[f[2]], p[f[fourth]]);
    }
    // Layers across its most upright direction keep the inside from counting as a room.
    static constexpr int undersides[3][4] = {{0, 4, 6, 2}, {0, 1, 5, 4}, {0, 2, 3, 1}};
    // Corner 1 << axis is the neighbour of corner 0 along that axis, so the loop picks the edge
    // that climbs most, even when the box lies on its side.
    int up = 0;
    for (int axis : {1, 2})
        if (std::abs(p[1 << axis].y - p[0].y) > std::abs(p[1 << up].y - p[0].y))
            up = axis;
    // One layer for each full metre of climb: an edge rising 3.5 metres gets 3 layers, 0.875
    // metres apart. Below one metre there are none, and the cap keeps a huge box from flooding the
    // list.
    const int layers = std::min(int(std::abs(p[1 << up].y - p[0].y)), 100);
    for (int i = 1; i <= layers; ++i) {
        Vec3 q[4];
        for (int k = 0; k < 4; ++k) {
            // The underside's corners have the bit of the upright axis clear; setting it gives the
            // corner straight across, and the layer's corner lies between the two.
            const int low = undersides[up][k];
            q[k] = glm::mix(p[low], p[low | 1 << up], float(i) / float(layers + 1));
        }
        AddInner(q[0], q[1], q[2]);
        AddInner(q[0], q[2], q[3]);
    }
}

// Turns a triangle that faces up over, so that Finish will not take it for a floor.
void Ground::AddInner(Vec3 a, Vec3 b, Vec3 c) {
    const bool floor = glm::cross(b - a, c - a).y > 0;
    floor ? Add(a, c, b) : Add(a, b, c);
}

// Rings run from the top pole to the bottom one. Those above the middle are raised by halfHeight
// and those below lowered, which stretches the ball into a capsule.
void Ground::AddRound(Vec3 centre, float radius, float halfHeight) {
    constexpr int sides = 10, rings = 6;
    constexpr float pi = 3.14159265f;
    auto at = [&](int ring, int side) {
        const float up = pi * (0.5f - float(ring) / rings), around = 2 * pi * float(side) / sides;
        const float middle = ring * 2 < rings ? halfHeight : ring * 2 > rings ? -halfHeight : 0;
        return centre + Vec3(std::cos(up) * std::cos(around) * radius, std::sin(up) * radius + middle,
                             std::cos(up) * std::sin(around) * radius);
    };
    for (int ring = 0; ring < rings; ++ring)
        for (int side = 0; side < sides; ++side) {
            const Vec3 a = at(ring, side), b = at(ring, side + 1), c = at(ring + 1, side),
                       d = at(ring + 1, side + 1);
            // At either pole a whole ring shrinks to one point, so one of the two triangles would
            // have no area and is left out.
            if (ring > 0)
                Add(a, b, d);
            if (ring < rings - 1)
                Add(a, d, c);
            // A fan from the axis closes each ring into a disc, which fills the inside as the
            // layers of a box do.
            AddInner({centre.x, a.y, centre.z}, a, b);
        }
}

void Ground::KeepWithin(Vec3 min, Vec3 max) {
    // Compares bounding boxes, so a triangle across the border stays whole and can reach beyond
    // it.
    std::erase_if(triangles_, [&](const Triangle& t) {
        const auto& p = t.corners;
        return glm::any(glm::greaterThan(glm::min(glm::min(p[0], p[1]), p[2]), max)) ||
               glm::any(glm::lessThan(glm::max(glm::max(p[0], p[1]), p[2]), min));
    });
}

void Ground::Finish(float slope) {
    // Leaves a valid empty grid behind if there are no triangles: with no columns, every query
    // ends at its range check.
    first_.assign(1, 0);
    listed_.clear();
    columns_ = rows_ = 0;
    if (triangles_.empty())
        return;
    min_ = Vec3(std::numeric_limits<float>::max());
    max_ = -min_;
    const float flattest = std::cos(glm::radians(slope));
    for (Triangle& t : triangles_) {
        const Vec3 normal = glm::cross(t.corners[1] - t.corners[0], t.corners[2] - t.corners[0]);
        // Comparing with the length saves normalising. The test for above zero is needed as well,
        // since a triangle without area would pass the second one as 0 >= 0.
        t.floor = normal.y > 0 && normal.y >= flattest * glm::length(normal);
        for (const Vec3& p : t.corners) {
            min_ = glm::min(min_, p);
            max_ = glm::max(max_, p);
        }
    }
    constexpr int most = 2048;
    columns_ = std::clamp(int(max_.x - min_.x) + 1, 1, most);
    rows_ = std::clamp(int(max_.z - min_.z) + 1, 1, most);
    // Visits the squares under the triangle's bounding box, including some it does not touch;
    // EachFloor does the exact test.
    auto eachSquare = [&](const Triangle& t, auto&& visit) {
        const auto& p = t.corners;
        const Vec3 low = glm::min(glm::min(p[0], p[1]), p[2]) - min_,
                   high = glm::max(glm::max(p[0], p[1]), p[2]) - min_;
        for (int z = int(low.z); z <= std::min(int(high.z), rows_ - 1); ++z)
            for (int x = int(low.x); x <= std::min(int(high.x), columns_ - 1); ++x)
                visit(std::size_t(z) * std::size_t(columns_) + std::size_t(x));
    };
    // Counts go one place further along, so that summing them up gives the starts: 2, 0 and 3
    // floors in three squares become 0, 2, 2, 5.
    first_.assign(std::size_t(columns_) * std::size_t(rows_) + 1, 0);
    for (const Triangle& t : triangles_)
        if (t.floor)
            eachSquare(t, [&](std::size_t i) { ++first_[i + 1]; });
    for (std::size_t i = 1; i < first_.size(); ++i)
        first_[i] += first_[i - 1];
    listed_.resize(std::size_t(first_.back()));
    // The second pass must visit the same squares as the counting one, or the entries would run
    // into the next square's range.
    std::vector<int> next(first_.begin(), first_.end() - 1);
    for (std::size_t n = 0; n < triangles_.size(); ++n)
        if (triangles_[n].floor)
            eachSquare(triangles_[n], [&](std::size_t i) { listed_[std::size_t(next[i]++)] = int(n); });
}

template<class F> void Ground::EachFloor(float x, float z, F&& visit) const {
    const float column = std::floor(x - min_.x), row = std::floor(z - min_.z);
    // Written as a negated whole so that a NaN coordinate, which fails every comparison, is turned
    // away too.
    if (!(column >= 0 && row >= 0 && column < float(columns_) && row < float(rows_)))
        return;
    const std::size_t square = std::size_t(row) * std::size_t(columns_) + std::size_t(column);
    for (int i = first_[square]; i < first_[square + 1]; ++i) {
        const auto& p = triangles_[std::size_t(listed_[std::size_t(i)])].corners;
        // Weights of the corners at x, z; a little outside still counts, or seams would let a foot through.
        const float area = (p[1].z - p[2].z) * (p[0].x - p[2].x) + (p[2].x - p[1].x) * (p[0].z - p[2].z);
        const float a = ((p[1].z - p[2].z) * (x - p[2].x) + (p[2].x - p[1].x) * (z - p[2].z)) / area;
        const float b = ((p[2].z - p[0].z) * (x - p[2].x) + (p[0].x - p[2].x) * (z - p[2].z)) / area;
        if (a >= -1e-4f && b >= -1e-4f && a + b <= 1.0001f)
            visit(a * p[0].y + b * p[1].y + (1 - a - b) * p[2].y);
    }
}

// Gives nothing just when no floor was found, as the highest one has nothing above to bury it.
// With floors at 0, 1 and 5 and a headroom of 2, the one at 0 is buried, and a point at height 2
// gets 1. At equal distance the lower floor wins.
std::optional<float> Ground::HeightAt(Vec3 point, float headroom) const {
    float floors[16];
    int count = 0;
    EachFloor(point.x, point.z, [&](float y) {
        // Floors beyond the sixteenth are ignored.
        if (count < 16)
            floors[count++] = y;
    });
    std::sort(floors, floors + count);
    std::optional<float> nearest;
    for (int i = 0; i < count; ++i) {
        const bool covered = i + 1 < count && floors[i + 1] < floors[i] + headroom;
        if (!covered && (!nearest || std::abs(floors[i] - point.y) < std::abs(*nearest - point.y)))
            nearest = floors[i];
    }
    return nearest;
}

bool Ground::HasFloorBelow(Vec3 point, float atLeast) const {
    bool found = false;
    EachFloor(point.x, point.z, [&](float y) { found = found || y < point.y - atLeast; });
    return found;
}

} // namespace rt
