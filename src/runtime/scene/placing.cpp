/*
 * Turns a group into a list of spots, each with template, name, position, yaw and scale; nothing
 * is created here. PlaceGroup picks the layout, and each layout calls MakeSpot for a copy's own
 * properties before it sets the position. All chance comes from dice seeded with the group's seed
 * and the copy's number, so the order of draws is part of the result: an added or moved draw
 * changes every later value of that copy.
 */
#include "runtime/scene/placing.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace rt {

namespace {

constexpr int kMostCopies = 10000;
constexpr float kTurn = 2 * 3.14159265f;

Vec3 Somewhere(const Group& group, Dice& dice) {
    if (group.area.size() == 4) {
        // Offsets count from the rectangle's least corner, which itself lies relative to `at`.
        const float x = dice.Between(0, group.area[2]), z = dice.Between(0, group.area[3]);
        return group.at + Vec3(group.area[0] + x, 0, group.area[1] + z);
    }
    const float near = group.within[0], far = group.within[1];
    // Drawing the squared distance spreads copies evenly over the surface instead of crowding the
    // centre. Within 0 to 10 the draw runs to 100, and 25 gives distance 5: a quarter of the
    // copies fall in the inner half, which has a quarter of the surface.
    const float distance = std::sqrt(dice.Between(near * near, far * far)), angle = dice.Between(0, kTurn);
    return group.at + distance * Vec3(std::sin(angle), 0, std::cos(angle));
}

// Height is ignored, and a distance of 0 never counts as closer.
bool Closer(Vec3 a, Vec3 b, float distance) {
    const float x = a.x - b.x, z = a.z - b.z;
    return x * x + z * z < distance * distance;
}

bool Free(const Group& group, const std::vector<Taken>& others, const std::vector<Spot>& own, Vec3 place) {
    return std::ranges::none_of(group.avoid,
                                [&](Vec3 c) {
                                    // The circle packs z into `y` and its radius into `z`; its
                                    // centre is not shifted by `at`.
                                    return Closer(place, {c.x, 0, c.y}, c.z);
                                }) &&
           std::ranges::none_of(own,
                                [&](const Spot& s) { return Closer(place, s.position, group.spacing); }) &&
           std::ranges::none_of(
               others, [&](const Taken& o) { return Closer(place, o.position, o.room + group.spacing / 2); });
}

// A single value is both front and back, so it comes out unchanged but still uses up a draw. An
// empty range draws nothing.
float Pick(const std::vector<float>& range, Dice& dice, float otherwise) {
    return range.empty() ? otherwise : dice.Between(range.front(), range.back());
}

// `templates` must not be empty, since the first draw indexes it.
Spot MakeSpot(const Group& group, const std::vector<std::string>& templates, int number) {
    Dice dice(group.seed, number);
    const std::string& source = templates[dice.Below(templates.size())];
    const std::string& given = group.name.empty() ? source : group.name;
    // Without a slash the search gives npos, and adding 1 wraps to 0, which keeps the whole name.
    // "props/tree" with number 3 becomes "tree_3".
    const std::string name = given.substr(given.find_last_of("/\\") + 1);
    const float scale = Pick(group.scale, dice, 1);
    // The fallback is evaluated before the call, so scattered copies draw it even when a yaw is
    // given.
    const float yaw = Pick(group.yaw, dice, group.scatter.empty() ? 0 : dice.Between(0, 360));
    return {source, number, Vec3(0), yaw, scale, group.numbered ? fmt::format("{}_{}", name, number) : name,
            dice};
}

int CountAlong(const Group& group, float length) {
    if (group.count > 0 || group.spacing <= 0)
        return group.count;
    // Length 10 with spacing 3 gives 3, so the real gaps stretch to 3.33. The limit applies before
    // the cast, as a huge quotient would not fit an int.
    return static_cast<int>(std::min<float>(std::round(length / group.spacing), kMostCopies));
}

std::vector<Spot> Scatter(const Group& group, const std::vector<Taken>& others, std::string& fault) {
    std::vector<Spot> spots;
    if (group.within.size() != 2 && group.area.size() != 4) {
        fault = "needs \"within\": [least, greatest distance] or \"area\": [x, z, width, depth]";
        return spots;
    }
    for (int number = 1; number <= group.count; ++number) {
        Spot spot = MakeSpot(group, group.scatter, number);
        // Each try draws on from the copy's own dice. A copy without room after 50 tries is
        // skipped and its number stays unused, so the spots can come back together with a fault.
        for (int tries = 0; tries < 50; ++tries) {
            spot.position = Somewhere(group, spot.dice);
            if (Free(group, others, spots, spot.position)) {
                spots.push_back(spot);
                break;
            }
        }
    }
    if (static_cast<int>(spots.size()) < group.count)
        fault = fmt::format("only {} of {} copies found room", spots.size(), group.count);
    return spots;
}

// The copies' right sides point along the line.
std::vector<Spot> Row(const Group& group) {
    const Vec3 way = group.to - group.from;
    // Steps are the gaps between copies: a count of 5 makes 4. With zero steps one copy stands at
    // `from`, and the divisor below is kept at 1.
    const int steps = group.count > 0 ? group.count - 1 : CountAlong(group, glm::length(way));
    std::vector<Spot> spots;
    for (int i = 0; i <= steps; ++i) {
        Spot spot = MakeSpot(group, group.row, i + 1);
        spot.position = group.from + way * (static_cast<float>(i) / static_cast<float>(std::max(steps, 1)));
        // A line along +x has heading 90, so its copies keep their own yaw.
        spot.yaw += glm::degrees(std::atan2(way.x, way.z)) - 90;
        spots.push_back(spot);
    }
    return spots;
}

// The copies face outward.
std::vector<Spot> Ring(const Group& group) {
    const int count = CountAlong(group, kTurn * group.radius);
    std::vector<Spot> spots;
    for (int i = 0; i < count; ++i) {
        Spot spot = MakeSpot(group, group.ring, i + 1);
        // Angle 0 points along +z and 90 degrees along +x, the same sense as yaw, so adding the
        // angle turns the copy outward. A count of 0 never reaches this division.
        const float angle = kTurn * static_cast<float>(i) / static_cast<float>(count);
        spot.position = group.at + group.radius * Vec3(std::sin(angle), 0, std::cos(angle));
        spot.yaw += glm::degrees(angle);
        spots.push_back(spot);
    }
    return spots;
}

} // namespace

// The state wraps around at 64 bits. The top 24 bits of the scrambled value are kept, which a
// float holds exactly, so the largest result is 16777215/16777216 and Below cannot reach its
// count.
float Dice::Unit() {
    state_ += 0x9e3779b97f4a7c15;
    std::uint64_t mixed = state_;
    mixed = (mixed ^ mixed >> 30) * 0xbf58476d1ce4e5b9;
    mixed = (mixed ^ mixed >> 27) * 0x94d049bb133111eb;
    return static_cast<float>((mixed ^ mixed >> 31) >> 40) / 16777216;
}

// `fault` is written only when something is wrong. If several template lists are filled, scatter
// goes before row and row before ring.
std::vector<Spot> PlaceGroup(const Group& group, const std::vector<Taken>& others, std::string& fault) {
    if (group.count < 0 || group.count > kMostCopies) {
        fault = fmt::format("count is not from 0 to {}", kMostCopies);
        return {};
    }
    if (!group.scatter.empty())
        return Scatter(group, others, fault);
    std::vector<Spot> spots = !group.row.empty()    ? Row(group)
                              : !group.ring.empty() ? Ring(group)
                                                    : std::vector<Spot>();
    // Gaps are cut after placing, so the remaining copies keep their numbers and positions: gap 2
    // in a row of three leaves 1 and 3 where they were.
    std::erase_if(spots, [&](const Spot& spot) { return std::ranges::count(group.gaps, spot.number) > 0; });
    if (spots.empty())
        fault = "places nothing: it needs templates and a count or spacing";
    return spots;
}

} // namespace rt
