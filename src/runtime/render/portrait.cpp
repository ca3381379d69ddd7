/*
 * Draws a mesh into a small square picture on the processor. A view matrix turns the mesh; Draw
 * fits it into an oversized canvas, fills its triangles against a depth buffer, darkens the
 * corners and averages the fine pixels down to bytes with alpha. Portrait chooses the view from
 * the mesh's proportions and adds the rim last, because the rim grows out of the finished alpha.
 * PortraitOfBody takes a fixed view and has no rim.
 */
#include "runtime/render/portrait.hpp"

#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

namespace rt {
namespace {

constexpr int kFine = 4;          // drawn so many times larger, for smooth edges
constexpr float kMargin = 0.045f; // of the side, for the rim
// The depth where nothing is drawn: below every z that occurs, so the first triangle there wins.
constexpr float kNothing = -std::numeric_limits<float>::max();

using Mat3 = glm::mat3;

Mat3 Turned(float degrees, Vec3 axis) {
    return Mat3(glm::rotate(Mat4(1), glm::radians(degrees), axis));
}

const Mat3 kMirror(-1, 0, 0, 0, 1, 0, 0, 0, 1); // the front of things is z, and x is then on the left

// Turns the mesh so that x is right, y up and z toward the eye.
Mat3 ViewOf(const MeshData& mesh) {
    const Vec3 size = mesh.max - mesh.min;
    std::array<int, 3> axes{0, 1, 2}; // from long to thin
    std::ranges::stable_sort(axes, std::greater(), [&](int axis) { return size[axis]; });
    // Compact things stay upright. With sides x 1, y 2 and z 3 the longest is 1.5 times the
    // second; x isn't under 0.45 * 2 = 0.9 and y isn't under 0.6, so the view turns by 32 degrees
    // and tilts by 24.
    if (size[axes[0]] < 2.3f * size[axes[1]]) {
        const bool fromSide = size.x < 0.45f * std::min(size.y, size.z), lies = size.y < 0.3f * size[axes[1]];
        return Turned(lies ? 42 : 24, {1, 0, 0}) * Turned(fromSide ? 70 : 32, {0, 1, 0}) * kMirror;
    }
    // Sends the longest axis to x, the second to y and the thinnest to z.
    Mat3 lying(0);
    lying[axes[0]].x = lying[axes[1]].y = lying[axes[2]].z = 1;
    // The determinant has to be negative, as that of kMirror is; an even exchange of axes gives 1,
    // so the thin axis is reversed.
    if (glm::determinant(lying) > 0) // keep left and right
        lying[axes[2]].z = -1;
    // Shortened, so that it isn't thin in a small square.
    lying[axes[0]].x *= std::clamp(1.9f * size[axes[1]] / size[axes[0]], 0.48f, 1.f);
    return Turned(42, {0, 0, 1}) * Turned(16, {1, 0, 0}) * Turned(-14, {0, 1, 0}) * lying;
}

struct Canvas {
    // Keep this order of members: depth takes its size from side, and colour from depth.
    int side;
    std::vector<float> depth;
    std::vector<Vec3> colour;
    explicit Canvas(int pixels)
        : side(pixels), depth(std::size_t(side) * std::size_t(side), kNothing), colour(depth.size()) {}
    // Clamps to the edge, because Open also asks for places outside the canvas.
    std::size_t At(int x, int y) const {
        return std::size_t(std::clamp(y, 0, side - 1)) * std::size_t(side) +
               std::size_t(std::clamp(x, 0, side - 1));
    }

    void Triangle(const Vec3 (&p)[3], Vec3 paint) {
        const auto cross = [](Vec3 a, Vec3 b, float x, float y) {
            return (b.x - a.x) * (y - a.y) - (b.y - a.y) * (x - a.x);
        };
        // The area is signed and the weights below are divided by it, so inside points get
        // positive weights whichever way round the corners run.
        const float area = cross(p[0], p[1], p[2].x, p[2].y);
        if (std::abs(area) < 1e-6f)
            return;
        const auto [left, right] = std::minmax({p[0].x, p[1].x, p[2].x});
        const auto [low, high] = std::minmax({p[0].y, p[1].y, p[2].y});
        for (int y = std::max(int(low), 0); y <= std::min(int(high), side - 1); ++y)
            for (int x = std::max(int(left), 0); x <= std::min(int(right), side - 1); ++x) {
                const float px = float(x) + 0.5f, py = float(y) + 0.5f;
                const float a = cross(p[1], p[2], px, py) / area, b = cross(p[2], p[0], px, py) / area,
                            c = 1 - a - b;
                const float z = a * p[0].z + b * p[1].z + c * p[2].z;
                // A greater z is nearer to the eye; at equal depth the triangle drawn first stays.
                if (a < 0 || b < 0 || c < 0 || z <= depth[At(x, y)])
                    continue;
                depth[At(x, y)] = z;
                colour[At(x, y)] = paint;
            }
    }

    // 1 in the open, less in corners and beside what stands before it.
    float Open(int x, int y) const {
        const float here = depth[At(x, y)];
        float hidden = 0;
        // Sixteen probes go once round the pixel, in turn at 5% and 2% of the side. Empty places
        // lie behind everything and hide nothing. With all probes fully hidden, 1 - 0.75 = 0.25 of
        // the light is left.
        for (int i = 0; i < 16; ++i) {
            const float reach = float(side) * (i % 2 ? 0.02f : 0.05f), angle = float(i) * 0.3927f;
            const float there = depth[At(x + int(std::cos(angle) * reach), y + int(std::sin(angle) * reach))];
            if (there > here)
                hidden += std::clamp((there - here) / reach, 0.f, 1.f);
        }
        return 1 - 0.75f * hidden / 16;
    }
};

// The colour of a face as light as in the game's day.
Vec3 Lit(const Vertex& vertex, Vec3 normal) {
    // Squaring makes the stored colour roughly linear for the sums of light; Draw takes the root
    // again at the end.
    const Vec3 own = Vec3(vertex.colour[0], vertex.colour[1], vertex.colour[2]) / 255.f, paint = own * own;
    const float key = std::max(glm::dot(normal, glm::normalize(Vec3(-0.45f, 0.75f, 0.55f))), 0.f);
    const Vec3 light = glm::mix(Vec3(0.62f, 0.6f, 0.66f), Vec3(1.25f, 1.3f, 1.42f), normal.y * 0.5f + 0.5f) +
                       Vec3(2.5f, 2.35f, 2.05f) * key;
    // The fourth colour byte leads from lit paint to a glow of three times the paint: at 255 the
    // light no longer counts.
    return glm::mix(paint * light, paint * 3.f, float(vertex.colour[3]) / 255.f);
}

void AddRim(Pixels& picture) {
    // Read from a copy, or the rim of one pixel would feed that of the next.
    const std::vector<std::uint8_t> before = picture.rgba;
    const int side = picture.width;
    const float breadth = float(side) * 0.018f;
    const int reach = int(std::ceil(breadth)) + 1;
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            float near = 0;
            for (int v = std::max(y - reach, 0); v <= std::min(y + reach, side - 1); ++v)
                for (int u = std::max(x - reach, 0); u <= std::min(x + reach, side - 1); ++u) {
                    const float far = std::hypot(float(u - x), float(v - y));
                    // For a side of 128 the breadth is 2.304: an opaque pixel 2 away counts 0.804,
                    // and one 3 away counts nothing.
                    near = std::max(near, float(before[std::size_t(v * side + u) * 4 + 3]) / 255 *
                                              std::clamp(breadth + 0.5f - far, 0.f, 1.f));
                }
            std::uint8_t* pixel = &picture.rgba[std::size_t(y * side + x) * 4];
            // The rim lies beneath the thing: it fills only what the pixel's own alpha leaves
            // open, so opaque pixels keep their colour.
            const float own = float(pixel[3]) / 255, rim = near * 0.6f * (1 - own), all = own + rim;
            const float rimColour[] = {205, 215, 235};
            for (int c = 0; c < 3; ++c)
                pixel[c] =
                    std::uint8_t(all > 0 ? (float(pixel[c]) * own + rimColour[c] * rim) / all : rimColour[c]);
            pixel[3] = std::uint8_t(all * 255 + 0.5f);
        }
}

Pixels Draw(const MeshData& mesh, int pixels, const Mat3& view) {
    // A view may shorten one axis, so normals need the inverse transpose to stay upright on their
    // faces.
    const Mat3 turnNormals = glm::transpose(glm::inverse(view));
    Vec3 low(1e9f), high(-1e9f);
    for (const Vertex& vertex : mesh.vertices) {
        low = glm::min(low, view * vertex.position);
        high = glm::max(high, view * vertex.position);
    }
    Canvas canvas(pixels * kFine);
    // The longer of width and height fills the square between the margins. The 1e-3 keeps the
    // divisor positive for a flat or empty mesh.
    const float scale =
        float(canvas.side) * (1 - 2 * kMargin) / std::max({high.x - low.x, high.y - low.y, 1e-3f});
    const Vec3 middle = (low + high) * 0.5f;
    for (std::size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        const Vertex& first = mesh.vertices[mesh.indices[i]];
        // The whole face takes the normal and colour of its first corner, and is skipped when that
        // normal points away from the eye.
        const Vec3 normal = glm::normalize(turnNormals * first.normal);
        if (normal.z <= 0)
            continue;
        Vec3 p[3];
        for (std::size_t k = 0; k < 3; ++k) {
            p[k] = (view * mesh.vertices[mesh.indices[i + k]].position - middle) * scale;
            // y is turned over because rows run from the top. z keeps the same scale, so Open can
            // compare depths with distances in pixels.
            p[k] = Vec3(float(canvas.side) * 0.5f + p[k].x, float(canvas.side) * 0.5f - p[k].y, p[k].z);
        }
        canvas.Triangle(p, Lit(first, normal));
    }

    Pixels picture{pixels, pixels, std::vector<std::uint8_t>(std::size_t(pixels * pixels) * 4)};
    for (int y = 0; y < pixels; ++y)
        for (int x = 0; x < pixels; ++x) {
            Vec3 sum(0);
            float covered = 0;
            for (int i = 0; i < kFine * kFine; ++i) {
                const int fineX = x * kFine + i % kFine, fineY = y * kFine + i / kFine;
                if (canvas.depth[canvas.At(fineX, fineY)] == kNothing)
                    continue;
                Vec3 c = canvas.colour[canvas.At(fineX, fineY)] * canvas.Open(fineX, fineY);
                // Presses bright light together; the curve ends near 2.51 / 2.43 = 1.03, hence the
                // clamp before the root.
                c = c * (2.51f * c + 0.03f) / (c * (2.43f * c + 0.59f) + 0.14f);
                sum += glm::sqrt(glm::clamp(c, 0.f, 1.f));
                ++covered;
            }
            std::uint8_t* pixel = &picture.rgba[std::size_t(y * pixels + x) * 4];
            // The colour is the mean of the covered fine pixels alone, so edges don't darken;
            // alpha tells how many there were. With 8 of 16 covered it is 128.
            for (int c = 0; c < 3 && covered > 0; ++c)
                pixel[c] = std::uint8_t(sum[c] / covered * 255 + 0.5f);
            pixel[3] = std::uint8_t(covered / (kFine * kFine) * 255 + 0.5f);
        }
    return picture;
}

} // namespace

Pixels Portrait(const MeshData& mesh, int pixels) {
    Pixels picture = Draw(mesh, pixels, ViewOf(mesh));
    AddRim(picture);
    return picture;
}

Pixels PortraitOfBody(const MeshData& mesh, int pixels) {
    return Draw(mesh, pixels, Turned(8, {1, 0, 0}) * Turned(18, {0, 1, 0}) * kMirror);
}

} // namespace rt
