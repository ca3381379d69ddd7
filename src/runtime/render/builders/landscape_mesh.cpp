/*
 * Turns the recipe of a country into one coloured mesh: ground and water, then paths and roads,
 * then trees with stones and bushes, then ready-made meshes. Painter keeps a single Landscape and
 * asks it for heights and distances at each step, so everything stands on the same land. All steps
 * write to the same builder and leave their colour and jitter in it, so each sets what it needs.
 * Those that move the builder's place start from outer_, the place it had when Painter was made.
 */
#include "runtime/render/builders/builders.hpp"
#include "runtime/render/builders/landscape.hpp"

#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>
#include <cmath>

namespace rt {
namespace {

constexpr float kDeep = -6; // what lies lower is not seen through the water
// Ways over water keep at least this height, with the water at 0.
constexpr float kBridge = 10;

// A round wood whose edge the noise makes ragged: halfway out it is 0.5 thick, give or take about
// 0.35.
struct Wood {
    Vec2 at;
    float radius;
    Trees trees;
    // 1 in the middle, below 0 outside.
    float Thick(Vec2 p) const { return 1 - glm::distance(p, at) / radius + 0.35f * LandNoise(p, 90); }
};

class Painter {
public:
    // The land comes before the woods because their places go through its stretch. The recipe is
    // kept by reference and must outlive the painter.
    Painter(MeshBuilder& to, const Recipe& recipe) : to_(to), recipe_(recipe), land_(recipe) {
        for (const auto& row : recipe.Rows("woods")) {
            if (row.size() != 4)
                throw RecipeError("\"woods\" takes rows of x, y, radius and the number of a kind of trees");
            // The number follows the order of Trees, and one out of range takes the nearest kind:
            // 7 becomes Burnt.
            woods_.push_back({land_.Ground({row[0], row[1]}), row[2], Trees(std::clamp(int(row[3]), 0, 4))});
        }
    }
    void Ground();
    void Ways();
    void Forests();
    void Models();

private:
    Vec3 Colour(std::string_view name) const { return PaletteColour(name); }
    Vec3 GroundColour(Vec3 middle, float steep) const;
    void Face(const Vec3& a, const Vec3& b, const Vec3& c);
    void Ribbon(const Landscape::Way& way, float wider, float lift, Vec3 colour);
    void Dashes(const Landscape::Way& way);
    void Rails(const Landscape::Way& way);
    const Wood* WoodAt(Vec2 at, float& thick) const;
    // Fully a bridge up to 45 from the water, plain ground from 95 on. At 70, halfway, ground of
    // height 4 is mixed with 10 to give 7, so ramps rise gently.
    Vec3 OnWay(Vec2 at, float lift) const { // flat over water and its banks
        const float height = land_.Height(at), bridge = 1 - glm::smoothstep(45.f, 95.f, land_.ToWater(at));
        return {at.x, glm::mix(height, std::max(height, kBridge), bridge) + lift, at.y};
    }
    void Litter(Vec2 at);

    MeshBuilder& to_;
    const Recipe& recipe_;
    Landscape land_;
    std::vector<Wood> woods_;
    // Taken from to_, so it has to be declared after it: members are set in the order of their
    // declaration.
    const Mat4 outer_ = to_.place;
};

// Gives the wood that is thickest here, or null with a thickness of 0 outside all of them. Of
// equals the earlier one stays.
const Wood* Painter::WoodAt(Vec2 at, float& thick) const {
    const Wood* best = nullptr;
    thick = 0;
    for (const Wood& wood : woods_)
        if (const float here = wood.Thick(at); here > thick) {
            thick = here;
            best = &wood;
        }
    return best;
}

// Each layer is mixed over those before: grass, forest floor, worn sand, beach, stone, snow.
// Changing the order changes what wins, such as snow over rock on a summit.
Vec3 Painter::GroundColour(Vec3 middle, float steep) const {
    const Vec2 at(middle.x, middle.z);
    const float patch = LandNoise(at, 150) * 0.5f + 0.5f, fine = LandNoise(at, 48) * 0.5f + 0.5f;
    Vec3 colour = patch < 0.5f ? glm::mix(Colour("grass_lush"), Colour("grass"), patch * 2)
                               : glm::mix(Colour("grass"), Colour("grass_dry"), patch * 1.5f - 0.75f);
    float thick = 0;
    if (const Wood* wood = WoodAt(at, thick)) {
        const Vec3 floor = wood->trees == Trees::Burnt  ? Colour("ash") * 1.35f
                           : wood->trees == Trees::Dead ? glm::mix(Colour("bark_dead"), Colour("moss"), 0.45f)
                                                        : Colour("forest_floor");
        colour = glm::mix(colour, floor, glm::smoothstep(0.f, 0.35f, thick) * 0.85f);
    }
    // The 14 draws the bare sand of an open place well inside its edge, while a way is worn right
    // up to its side. The fine noise frays both borders.
    const float trodden = std::min(land_.ToOpen(at) + 14, land_.ToWay(at)) + fine * 12;
    colour = glm::mix(Colour("sand"), colour, glm::smoothstep(-2.f, 16.f, trodden));
    if (middle.y < 9)
        colour = glm::mix(colour, Colour("sand") * 1.12f, 1 - glm::smoothstep(3.f, 9.f, middle.y + fine * 3));
    const Vec3 stone = glm::mix(Colour("stone"), Colour("stone_warm"), fine);
    // Steepness is 0 on level ground. Height helps stone along: at 200 it adds 0.32, so a
    // steepness just over 0.1 already begins to show rock.
    colour = glm::mix(colour, stone, glm::smoothstep(0.42f, 0.7f, steep + middle.y * 0.0016f));
    // Steep faces shed their snow: a steepness of 0.5 counts like lying 45 lower.
    return glm::mix(colour, Colour("snow"), glm::smoothstep(185.f, 215.f, middle.y + fine * 50 - steep * 90));
}

// Corners must run so that the normal points up; the other way round, level ground would count as
// very steep and turn to stone.
void Painter::Face(const Vec3& a, const Vec3& b, const Vec3& c) {
    const Vec3 middle = (a + b + c) / 3.f, normal = glm::normalize(glm::cross(b - a, c - a));
    if (middle.y > kDeep) {
        to_.colour = GroundColour(middle, 1 - normal.y);
        to_.Triangle(a, b, c);
    }
    // One face may give both ground and water. The sheet is laid as soon as a corner is below 1,
    // so it runs on beneath the shore and leaves no gap at the waterline.
    if (std::min({a.y, b.y, c.y}) < 1) {
        const float deep = glm::smoothstep(0.f, 15.f, -middle.y);
        to_.colour = glm::mix(Colour("water") * 1.25f, Colour("water") * 0.72f, deep);
        to_.Triangle({a.x, 0, a.z}, {b.x, 0, b.z}, {c.x, 0, c.z});
    }
}

void Painter::Ground() {
    const float cell = std::max(recipe_.Number("cell", 14), 4.f);
    const Vec2 half = land_.Ground({recipe_.Number("width", 1000), recipe_.Number("height", 1000)}) * 0.5f;
    // A row has one point more than it has cells; the indices below rely on that.
    const int columns = int(2 * half.x / cell), rows = int(2 * half.y / cell), row = columns + 1;
    std::vector<Vec3> points;
    for (int z = 0; z <= rows; ++z)
        for (int x = 0; x <= columns; ++x) {
            // A shift of 0.3 at most leaves neighbours in a row at least 0.4 of a cell apart, so
            // the grid looks irregular but no points change places.
            const Vec2 at =
                Vec2(float(x) + to_.Random(-0.3f, 0.3f), float(z) + to_.Random(-0.3f, 0.3f)) * cell - half;
            points.emplace_back(at.x, land_.Height(at), at.y);
        }
    to_.jitter = 0.04f;
    for (int z = 0; z < rows; ++z)
        for (int x = 0; x < columns; ++x) {
            const Vec3 *a = &points[std::size_t(z * row + x)], *b = a + 1, *c = a + row, *d = c + 1;
            // The diagonal changes from cell to cell like the squares of a chessboard, so the
            // ground shows no grain in one direction.
            const bool turned = (x + z) % 2;
            Face(*a, *c, turned ? *d : *b);
            turned ? Face(*a, *d, *b) : Face(*b, *c, *d);
        }
}

void Painter::Ribbon(const Landscape::Way& way, float wider, float lift, Vec3 colour) {
    const auto& points = way.points;
    // The direction runs from the point before to the point after, or from the end itself at an
    // end. Both pieces that meet at a point thus share its corners, and bends have no gaps.
    const auto side = [&](std::size_t i) {
        const Vec2 along = glm::normalize(points[std::min(i + 1, points.size() - 1)] - points[i ? i - 1 : 0]);
        return Vec2(-along.y, along.x) * (way.width * 0.5f + wider);
    };
    to_.colour = colour;
    // It lies a little above the ground; its edges slope down, or their shadow would draw a line beside it.
    const auto across = [&](std::size_t i, float left, float right, float leftLift, float rightLift) {
        to_.Quad(OnWay(points[i] + side(i) * left, leftLift), OnWay(points[i] + side(i) * right, rightLift),
                 OnWay(points[i + 1] + side(i + 1) * right, rightLift),
                 OnWay(points[i + 1] + side(i + 1) * left, leftLift));
    };
    // Counted in half widths. For a width of 10 and a lift of 1.6 it is 1 + 5.2 / 5 = 2.04: the
    // edge drops 2.6, down to 1 below the ground, over 5.2 outward.
    const float edge = 1 + 2 * (lift + 1) / (way.width * 0.5f + wider);
    for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        across(i, -edge, -1, -1, lift);
        across(i, -1, 1, lift, lift);
        across(i, 1, edge, lift, -1);
    }
}

void Painter::Dashes(const Landscape::Way& way) {
    to_.colour = Colour("paint_white");
    for (std::size_t i = 0; i + 1 < way.points.size(); ++i) {
        // Paint covers the first half of each piece, so the spacing of the way's points sets the
        // rhythm: a piece of 24 gives 12 painted and 12 free.
        const Vec2 from = way.points[i], to = glm::mix(from, way.points[i + 1], 0.5f);
        const Vec2 along = glm::normalize(to - from), side = Vec2(-along.y, along.x) * 0.9f;
        // The lift of 3.2 clears the road's 2.4, or the paint would sink into it.
        to_.Quad(OnWay(from - side, 3.2f), OnWay(from + side, 3.2f), OnWay(to + side, 3.2f),
                 OnWay(to - side, 3.2f));
    }
}

// Rails where it runs over water.
void Painter::Rails(const Landscape::Way& way) {
    to_.colour = Colour("wood_dark");
    for (std::size_t i = 0; i + 1 < way.points.size(); ++i) {
        const Vec2 from = way.points[i], to = way.points[i + 1], along = glm::normalize(to - from);
        // Judged by the middle of the piece, so a rail begins and ends with whole pieces, up to 6
        // from the bank.
        if (land_.ToWater((from + to) * 0.5f) > 6)
            continue;
        for (const float side : {-0.5f, 0.5f}) {
            // Half of the width plus 3 puts each rail 1.5 outside the way's edge.
            const Vec2 out = Vec2(-along.y, along.x) * (way.width + 3) * side;
            to_.Beam(OnWay(from + out, 7), OnWay(to + out, 7), 1, 1, 4);
            // Posts stand at the start and the middle, as the next piece brings the one at the
            // end. From a bridge at 10 they reach down to -2, under the water's surface.
            for (const Vec2 post : {from + out, (from + to) * 0.5f + out})
                to_.Beam(OnWay(post, -12), OnWay(post, 7.5f), 1.1f, 1.1f, 4);
        }
    }
}

// The lifts decide what covers what at a crossing: path 1.6, road's border 1.8, road 2.4. The
// border is 3.5 wider on each side and so shows beside the road.
void Painter::Ways() {
    to_.jitter = 0.025f;
    for (const auto& path : land_.paths) {
        Ribbon(path, 0, 1.6f, Colour("sand"));
        Rails(path);
    }
    for (const auto& road : land_.roads) {
        Ribbon(road, 3.5f, 1.8f, Colour("sand_dark"));
        Ribbon(road, 0, 2.4f, glm::mix(Colour("stone_dark"), Colour("stone"), 0.35f));
        Dashes(road);
        Rails(road);
    }
}

// Stones and bushes.
void Painter::Litter(Vec2 at) {
    const float height = land_.Height(at), size = to_.Random(2.5f, 6);
    // Keeps beaches and water free of litter.
    if (height < 5)
        return;
    const Vec3 middle(at.x, height + size * 0.3f, at.y);
    // The tree planted before this has left its own place in the builder.
    to_.place = outer_;
    // Above 70 there are only stones; lower down they are about three in ten, the rest bushes.
    if (height > 70 || to_.Random(0, 1) < 0.3f) {
        to_.colour = glm::mix(Colour("stone"), Colour("stone_warm"), to_.Random(0, 1));
        to_.Stone(middle, Vec3(1.2f, 0.9f, 1) * size, 0);
    } else {
        to_.colour = glm::mix(Colour("leaf_dark"), Colour("leaf_light"), to_.Random(0, 0.7f));
        to_.Blob(middle, Vec3(1.1f, 0.8f, 1.1f) * size, 0.2f, 0);
    }
}

void Painter::Forests() {
    const Vec2 half = land_.Ground({recipe_.Number("width", 1000), recipe_.Number("height", 1000)}) * 0.5f;
    const float apart = std::max(recipe_.Number("trees", 21), 8.f);
    to_.jitter = 0.07f;
    to_.lift = 0.2f;
    for (float z = half.y; z > -half.y; z -= apart)
        for (float x = -half.x; x < half.x; x += apart) {
            // A shift of up to half the spacing hides the grid while the trees stay evenly spread.
            const Vec2 at = Vec2(x, z) + Vec2(to_.Random(-0.5f, 0.5f), to_.Random(-0.5f, 0.5f)) * apart;
            float thick = 0;
            const Wood* wood = WoodAt(at, thick);
            const float alone =
                0.05f + 0.1f * std::max(LandNoise(at, 120), 0.f); // single ones stand anywhere
            if (land_.ToWay(at) < 9 || land_.ToOpen(at) < 0)
                continue;
            // From a thickness of 0.25 on, every spot that gets this far passes; thinner edges
            // thin out gradually. Spots that fail may still get a stone or a bush.
            if (to_.Random(0, 1) > std::max(thick * 4, alone)) {
                if (to_.Random(0, 1) < 0.16f)
                    Litter(at);
                continue;
            }
            // Adds up the change in height over 8 along both axes; more than 11 in all is too
            // steep for a tree.
            const float height = land_.Height(at), steep = std::abs(land_.Height(at + Vec2(8, 0)) - height) +
                                                           std::abs(land_.Height(at + Vec2(0, 8)) - height);
            if (height < 7 || height > 135 || steep > 11)
                continue;
            // Above 60 only pines grow, except that dead and burnt woods stay as they are. The
            // comparison relies on Dead and Burnt coming last in Trees.
            const Trees kind = height > 60 && (!wood || wood->trees < Trees::Dead) ? Trees::Pine
                               : wood                                              ? wood->trees
                               : to_.Random(0, 1) < 0.5f                           ? Trees::Pine
                                                                                   : Trees::Leafy;
            // Sunk by 1 so that the foot of the trunk does not hang free on a slope.
            to_.place = glm::translate(outer_, {at.x, height - 1, at.y});
            BuildSmallTree(to_, kind, to_.Random(27, 41));
        }
    to_.place = outer_;
    to_.lift = 0;
}

void Painter::Models() {
    for (const Recipe& thing : recipe_.Parts("things")) {
        const Vec3 at = thing.Vector("at", {}); // on the map, and how far above the ground
        const std::string name = thing.Text("mesh", "");
        const MeshData* mesh = LoadMesh(name, thing.Texts("colours"));
        if (!mesh)
            throw RecipeError("no mesh \"" + name + "\"");
        const Vec2 ground = land_.Ground(Vec2(at));
        // Works from right to left: scale, turn, then move. Over water the thing stands on the
        // surface at 0, not on the bottom, and the third number of "at" raises it from there.
        to_.place = glm::translate(outer_, {ground.x, std::max(land_.Height(ground), 0.f) + at.z, ground.y}) *
                    glm::mat4_cast(FromYaw(thing.Number("yaw", 0))) *
                    glm::scale(Mat4(1), Vec3(thing.Number("scale", 4)));
        to_.Append(*mesh);
    }
    to_.place = outer_;
}

} // namespace

// Painter notes the builder's place when it is made, so the caller must have set to.place before
// this.
void BuildLandscape(MeshBuilder& to, const Recipe& recipe) {
    Painter painter(to, recipe);
    painter.Ground();
    painter.Ways();
    painter.Forests();
    painter.Models();
}

} // namespace rt
