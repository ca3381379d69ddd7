/*
 * Turns one part of a recipe into calls on a MeshBuilder. BuildPart sets the look and works out
 * the place of each repeat and mirror image, then BuildShape picks the shape by its name and reads
 * its values, with a helper for those that need rows of numbers. The builder carries the shared
 * state: colour, glow, jitter, lift, place and hold must be set before a shape is added. Values
 * that do not fit throw RecipeError.
 */
#include "runtime/render/mesh_parts.hpp"

#include <fmt/format.h>
#include <glm/gtc/matrix_transform.hpp>

#include <sstream>

namespace rt {
namespace {

// Each row becomes a ring at a height: [1, 0.2] lies at (0, 1, 0) with radius 0.2 both ways. The
// rings copy `to.hold`, so the bone has to be chosen before.
void Loft(MeshBuilder& to, const Recipe& part) {
    const float square = part.Number("square", 1);
    std::vector<Ring> rings;
    for (const auto& row : part.Rows("rings")) {
        if (row.size() != 2 && row.size() != 3 && row.size() != 5)
            throw RecipeError("a ring has 2, 3 or 5 numbers");
        const bool moved = row.size() == 5;
        rings.push_back({{moved ? row[3] : 0, row[0], moved ? row[4] : 0},
                         row[1],
                         row.size() > 2 ? row[2] : row[1],
                         to.hold,
                         square});
    }
    if (rings.size() < 2)
        throw RecipeError("\"rings\" needs two rings or more");
    // Whole lets 0 to 64 through, and 0, 1 and 2 are raised to 3, the fewest sides that enclose
    // anything.
    to.Loft(rings, {.sides = std::max(3, part.Whole("sides", 8, 64)),
                    .turn = 0.5f,
                    .wobble = part.Number("wobble", 0),
                    .capped = !part.Flag("open")});
}

void Cloth(MeshBuilder& to, const Recipe& part) {
    const auto points = part.Rows("points");
    if (points.size() != 4)
        throw RecipeError("\"points\" needs four points");
    Vec3 p[4];
    for (int i = 0; i < 4; ++i) {
        const auto& row = points[static_cast<std::size_t>(i)];
        if (row.size() != 3)
            throw RecipeError("a point has 3 numbers");
        p[i] = {row[0], row[1], row[2]};
    }
    to.Cloth(p[0], p[1], p[2], p[3]);
}

// An outline cut from a plate that stands facing z.
void Plate(MeshBuilder& to, const Recipe& part) {
    // The points may run either way round, as MeshBuilder::Plate reverses an outline of negative
    // area.
    std::vector<Vec2> outline;
    for (const auto& row : part.Rows("points")) {
        if (row.size() != 2)
            throw RecipeError("a point of a plate has 2 numbers");
        outline.emplace_back(row[0], row[1]);
    }
    if (outline.size() < 3)
        throw RecipeError("\"points\" needs three points or more");
    to.Plate(outline, part.Number("width", 0.05f), part.Number("taper", 1));
}

// For a mirrored part the last letter changes sides, so "ArmL" looks up "ArmR"; a name with
// another ending stays as it is. The error shows the name as the recipe has it.
Bone BoneNamed(std::string_view name, bool otherSide) {
    std::string wanted(name);
    if (otherSide && (wanted.back() == 'L' || wanted.back() == 'R'))
        wanted.back() = wanted.back() == 'L' ? 'R' : 'L';
    const int bone = BoneByName(wanted);
    if (bone < 0)
        throw RecipeError(fmt::format("no bone \"{}\"", name));
    return static_cast<Bone>(bone);
}

void Limb(MeshBuilder& to, const Recipe& part, bool otherSide) {
    std::vector<Ring> rings;
    for (const auto& row : part.Rows("rings")) {
        if (row.size() != 4 && row.size() != 5)
            throw RecipeError("a ring of a limb has 4 or 5 numbers");
        // With four numbers back() is the radius again, which gives a round ring; with five it is
        // the height.
        rings.push_back({{row[0], row[1], row[2]}, row[3], row.back()});
    }
    std::vector<Bone> chain;
    // Names are split at blanks, and their order is the order of the chain.
    std::istringstream names(part.Text("bones", "Hips"));
    for (std::string name; names >> name;)
        chain.push_back(BoneNamed(name, otherSide));
    // Checked here because MeshBuilder::Limb reads the second ring and the first bone without
    // asking.
    if (rings.size() < 2 || chain.empty())
        throw RecipeError("a limb needs two rings or more, and bones");
    to.Limb(rings, chain, std::max(3, part.Whole("sides", 7, 64)), part.Number("square", 0.85f));
}

void BuildShape(MeshBuilder& to, const Recipe& part, bool otherSide) {
    // A part that only names a mesh needs no "shape"; one that names neither is a box.
    const std::string shape = part.Text("shape", part.Has("mesh") ? "mesh" : "box");
    // `middle` lies half the height up, so that round shapes stand on their point too: a height of
    // 2 puts it at (0, 1, 0).
    const Vec3 size = part.Vector("size", Vec3(1)), half = size * 0.5f, middle(0, half.y, 0);
    // Cleared for each shape, or a part without a bone would keep that of the part before. A named
    // bone fills both places of the hold.
    to.hold = {};
    if (part.Has("bone"))
        to.hold.first = to.hold.second =
            static_cast<std::uint8_t>(BoneNamed(part.Text("bone", ""), otherSide));
    if (shape == "box") {
        to.Box({}, size, part.Number("taper", 1), part.Number("bevel", 0));
    } else if (shape == "cylinder") {
        const float taper = part.Number("taper", 1);
        to.Loft({{{}, half.x, half.z, to.hold}, {{0, size.y, 0}, half.x * taper, half.z * taper, to.hold}},
                {.sides = std::max(3, part.Whole("sides", 8, 64)),
                 .turn = 0.5f,
                 .wobble = part.Number("wobble", 0)});
    } else if (shape == "loft") {
        Loft(to, part);
    } else if (shape == "beam") {
        const float radius = part.Number("width", 0.1f) * 0.5f;
        const Vec3 end = part.Vector("to", kUp);
        // `to` is measured from the part's own point, so a length near zero leaves the bar without
        // a direction.
        if (glm::length(end) < 1e-4f)
            throw RecipeError("\"to\" lies on \"at\"");
        // The width is halved to a radius, and taper sets the far end: width 0.1 with taper 0.5
        // runs from 0.05 to 0.025.
        to.Beam({}, end, radius, radius * part.Number("taper", 1), std::max(3, part.Whole("sides", 6, 64)));
    } else if (shape == "hoop") {
        to.Hoop(middle, half.y, part.Number("width", 0.05f), std::max(3, part.Whole("sides", 14, 64)));
    } else if (shape == "blob") {
        to.Blob(middle, half, part.Number("rough", 0.2f), part.Whole("detail", 1, 2));
    } else if (shape == "stone") {
        to.Stone(middle, half, part.Whole("detail", 1, 2));
    } else if (shape == "boards") {
        to.Boards({}, size, std::max(1, part.Whole("count", 4, 200)), part.Number("gap", 0.015f));
    } else if (shape == "cloth") {
        Cloth(to, part);
    } else if (shape == "limb") {
        Limb(to, part, otherSide);
    } else if (shape == "plate") {
        Plate(to, part);
    } else if (shape == "mesh") {
        const std::string name = part.Text("mesh", "");
        const MeshData* other = LoadMesh(name, part.Texts("colours"));
        if (!other)
            throw RecipeError(fmt::format("no mesh \"{}\"", name));
        to.Append(*other);
    } else {
        throw RecipeError(fmt::format("unknown shape \"{}\"", shape));
    }
}

// Matrices apply from right to left: the turn comes first, about the origin, then the move.
Mat4 Placed(Vec3 at, Vec3 turn) {
    return glm::translate(Mat4(1), at) * glm::mat4_cast(FromEuler(turn));
}

} // namespace

// Adds `repeat` copies, each followed by its mirror image if one is asked for. The place found on
// entry is the frame for all of them and is put back at the end, so the next part starts from the
// same frame.
void BuildPart(MeshBuilder& to, const Recipe& part) {
    const Mat4 outer = to.place;
    // Each of these is set for every part, with a default, so nothing carries over from the part
    // before.
    to.colour = part.Colour("colour", "wood") * part.Number("shade", 1);
    to.glow = part.Number("glow", 0);
    to.jitter = part.Number("jitter", 0.04f);
    to.lift = part.Number("lift", 0);
    // The shape is scaled first, then turned, then moved to `at`, so scale does not change where
    // it stands. A stretch of [1, 2, 1] with scale 0.5 gives [0.5, 1, 0.5].
    const Mat4 own = glm::scale(Placed(part.Vector("at", {}), part.Vector("turn", {})),
                                part.Vector("stretch", Vec3(1)) * part.Number("scale", 1));
    const Vec3 step = part.Vector("step", {}), swing = part.Vector("swing", {}),
               around = part.Vector("around", {});
    const int count = part.Whole("repeat", 1, 200);
    const std::string mirror = part.Text("mirror", "");
    if (!mirror.empty() && mirror != "x" && mirror != "z")
        throw RecipeError("\"mirror\" must be \"x\" or \"z\"");
    // Without a mirror this value goes unused.
    const Vec3 flip = mirror == "x" ? Vec3(-1, 1, 1) : Vec3(1, 1, -1);
    for (int i = 0; i < count; ++i) {
        const auto times = static_cast<float>(i);
        // Moves the point `around` to the origin, turns there, then moves back with the steps
        // added. Copy 0 stays where `own` puts it. With `around` [1, 0, 0] and a swing of half a
        // turn about y, copy 1 of a part at the origin lands on [2, 0, 0].
        const Mat4 repeated =
            Placed(around + step * times, swing * times) * glm::translate(Mat4(1), -around) * own;
        to.place = outer * repeated;
        BuildShape(to, part, false);
        if (!mirror.empty()) {
            // The flip comes after the placing, so the position is mirrored as well: a part at x
            // 0.3 gets its image at -0.3.
            to.place = outer * glm::scale(Mat4(1), flip) * repeated;
            // Only a mirror in x changes left and right bones; one in z keeps them.
            BuildShape(to, part, mirror == "x");
        }
    }
    to.place = outer;
}

} // namespace rt
