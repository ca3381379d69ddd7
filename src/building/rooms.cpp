/*
 * Turns the standing walls of the base into closed outlines and tells which cells lie within them.
 * Walls are clustered by touching ends, then stripped of loose ends and bridges until nothing
 * changes, and only then walked round, since the walk needs walls that go on at both ends. These
 * steps hand on the same shared Cell objects, and the walk compares them by pointer.
 * ReorganizeRooms makes new ones, because it may change them.
 */
#include "building/rooms.hpp"

#include "items/crafting_blueprint.hpp"

#include <algorithm>
#include <array>
#include <unordered_map>

namespace game {

using Types = CraftingBlueprint::ConstructionTypes;
using Sides = Cell::Positions;

namespace {

// Bit n belongs to the position whose value is n, because the tests shift by the position. The
// rows of kContacts are chosen by the same value, so both must follow the order of the enum.
constexpr unsigned L = 1, R = 2, T = 4, B = 8; // bits of Left, Right, Top, Bottom

// A wall between two cells can be named from either, so both names are listed. At the high end of
// a Left wall, {1, 0, L | B} takes the next cell's Left, which goes straight on, and its Bottom,
// which is the own cell's Top by its other name.
struct Contact { // sides of a neighbouring cell that meet the wall's end
    int dj, di;
    unsigned sides;
};
using Contacts = std::array<Contact, 4>;
// By the wall's side: at its high end, where the coordinate along it is larger, and at its low end.
constexpr std::array<std::array<Contacts, 2>, 4> kContacts{{
    {{{{{0, 0, T}, {1, 0, L | B}, {0, -1, T}, {1, -1, R | B}}},
      {{{0, 0, B}, {-1, 0, L | T}, {0, -1, B}, {-1, -1, R | T}}}}},
    {{{{{0, 0, T}, {1, 0, R | B}, {0, 1, T}, {1, 1, L | B}}},
      {{{0, 0, B}, {-1, 0, R | T}, {0, 1, B}, {-1, 1, L | T}}}}},
    {{{{{0, 0, R}, {0, 1, L | T}, {1, 0, R}, {1, 1, L | B}}},
      {{{0, 0, L}, {0, -1, R | T}, {1, 0, L}, {1, -1, R | B}}}}},
    {{{{{0, 0, R}, {0, 1, L | B}, {-1, 0, R}, {-1, 1, L | T}}},
      {{{0, 0, L}, {0, -1, R | B}, {-1, 0, L}, {-1, -1, R | T}}}}},
}};

// Looks at one end only; whoever wants to know if two walls touch at all has to ask for both.
bool Touches(const Contacts& contacts, const Cell& wall, const Cell& other) {
    return std::ranges::any_of(contacts, [&](const Contact& contact) {
        return other.IsAt(wall.mapJ + contact.dj, wall.mapI + contact.di) &&
               (contact.sides >> static_cast<unsigned>(other.position) & 1);
    });
}

// A list of walls that answers quickly who stands at an end of another.
class WallIndex {
public:
    // A snapshot with its own pointers: walls erased from the list later are still found here, so
    // it has to be built anew after a change.
    explicit WallIndex(const Walls& walls) {
        for (const Wall& wall : walls)
            byCell_[KeyOf(wall->mapJ, wall->mapI)].push_back(wall);
    }
    // End 0 is the high one, 1 the low one. The wall itself is not among the results, under
    // neither of its two names, so an empty list means a loose end.
    Walls At(const Cell& wall, int end) const {
        Walls found;
        for (const Contact& contact :
             kContacts[static_cast<std::size_t>(wall.position)][static_cast<std::size_t>(end)])
            if (const auto cell = byCell_.find(KeyOf(wall.mapJ + contact.dj, wall.mapI + contact.di));
                cell != byCell_.end())
                for (const Wall& other : cell->second)
                    if (contact.sides >> static_cast<unsigned>(other->position) & 1)
                        found.push_back(other);
        return found;
    }

private:
    // Neighbours of the first column have column -1. Without the unsigned cast its sign would fill
    // the upper half as well, and column -1 of every row would get the same key.
    static std::int64_t KeyOf(int j, int i) {
        return (static_cast<std::int64_t>(j) << 32) | static_cast<std::uint32_t>(i);
    }
    std::unordered_map<std::int64_t, Walls> byCell_;
};

void AddCellToRoomBranchesDict(Rooms& branches, const Wall& wall) {
    const auto& ends = kContacts[static_cast<std::size_t>(wall->position)];
    std::vector<std::string> touching;
    // Keys are only collected here, because clusters must not be added or removed during ForEach.
    branches.ForEach([&](const std::string& key, const Walls& walls) {
        if (std::ranges::any_of(walls, [&](const Wall& other) {
                return Touches(ends[0], *wall, *other) || Touches(ends[1], *wall, *other);
            }))
            touching.push_back(key);
    });
    if (touching.empty()) {
        branches[wall->Key()] = {wall};
        return;
    }
    // The wall may join several clusters at once; all go into the first, which keeps its key. The
    // reference stays good through the loop, since Remove empties another slot and moves none.
    Walls& first = *branches.Find(touching[0]);
    first.push_back(wall);
    for (std::size_t i = 1; i < touching.size(); ++i) {
        const Walls& other = *branches.Find(touching[i]);
        first.insert(first.end(), other.begin(), other.end());
        branches.Remove(touching[i]);
    }
}

// Each round drops the walls that had a loose end when it began, which may loosen the next ones.
// An open chain of three loses both ends first, then the middle one, and ends as an empty list; a
// closed ring stays whole. The start value of `before` is one too large so that the first round
// runs.
Walls GetCompletedRoomCell(Walls walls) {
    for (std::size_t before = walls.size() + 1; walls.size() < before && !walls.empty();) {
        before = walls.size();
        const WallIndex index(walls);
        std::erase_if(walls, [&](const Wall& wall) {
            return index.At(*wall, 0).empty() || index.At(*wall, 1).empty();
        });
    }
    return walls;
}

// The wall counts itself, so 1 means no other. A closed outline crosses a row or column it enters
// at least twice, so a wall that is alone there can't be part of one and merely links things.
bool IsAloneInLine(const Wall& wall, const Walls& room) {
    const bool vertical = IsVertical(wall->position);
    return std::ranges::count_if(room, [&](const Wall& other) {
               return IsVertical(other->position) == vertical &&
                      (vertical ? other->mapJ == wall->mapJ : other->mapI == wall->mapI);
           }) == 1;
}

// The wall at which the outline starts: on the right. None for an empty list.
Wall GetCellInRowMaxI(const Walls& room) {
    // The outermost wall surely belongs to the outer outline, not to a wall inside. In the same
    // column Right beats Left, as it is the farther side of that cell.
    Wall start;
    for (const Wall& wall : room)
        if (IsVertical(wall->position) && (!start || wall->mapI > start->mapI ||
                                           (wall->mapI == start->mapI && start->position != Sides::Right &&
                                            wall->position == Sides::Right)))
            start = wall;
    return start;
}

// Where the outline goes on: right if it can, else straight, else left.
Wall Next(const Cell& wall, bool toHighEnd, const Walls& options) {
    const int j = wall.mapJ, i = wall.mapI;
    struct Wish {
        bool vertical;
        std::optional<int> line; // column of a horizontal wall, row of a vertical one
    };
    // Listed as right, straight, left for someone walking towards the high end. From a Left wall
    // in column 4 going up, right is a horizontal wall in column 4 and left is one in column 3.
    std::array<Wish, 3> wishes;
    switch (wall.position) {
    case Sides::Left:
        wishes = {{{false, i}, {true, {}}, {false, i - 1}}};
        break;
    case Sides::Right:
        wishes = {{{false, i + 1}, {true, {}}, {false, i}}};
        break;
    case Sides::Top:
        wishes = {{{true, j}, {false, toHighEnd ? i + 1 : i - 1}, {true, j + 1}}};
        break;
    case Sides::Bottom:
        wishes = {{{true, j - 1}, {false, toHighEnd ? i + 1 : i - 1}, {true, j}}};
        break;
    }
    // Walking the other way swaps right and left. Straight on needs no swap: for horizontal walls
    // the direction is already in the column, and for vertical ones no line is asked.
    if (!toHighEnd)
        std::swap(wishes[0], wishes[2]);
    for (const Wish& wish : wishes)
        for (const Wall& option : options)
            if (IsVertical(option->position) == wish.vertical &&
                (!wish.line || *wish.line == (wish.vertical ? option->mapJ : option->mapI)))
                return option;
    return nullptr;
}

// Starts upwards on the right side and keeps to the right at each fork, which leads it round the
// outside, counter-clockwise. Around a single cell it gives Right, Top, Left, Bottom.
Walls GetMainRoomBranch(const Walls& room, const Wall& start) {
    const WallIndex index(room);
    Walls outline{start};
    Wall previous;
    const auto holds = [](const Walls& walls, const Wall& wall) {
        return std::ranges::find(walls, wall) != walls.end();
    };
    while (outline.size() <= 2 * room.size()) { // each wall can be passed once on either side
        const Wall current = outline.back();
        const Walls high = index.At(*current, 0);
        // It leaves by the end at which the previous wall does not stand. For the start there is
        // no previous one, so it goes to the high end if anything is there.
        const bool toHighEnd = !high.empty() && !holds(high, previous);
        const Walls options = toHighEnd ? high : index.At(*current, 1);
        const Wall next = options.size() == 1 ? options[0] : Next(*current, toHighEnd, options);
        // The way is closed as soon as the start stands at the end reached, even if Next chose
        // another wall; the start is not added again.
        if (!next || holds(options, start))
            break;
        outline.push_back(next);
        previous = current;
    }
    return outline;
}

// The room's walls that stand across `rows` or columns: each line's sorted along it, lines as they first
// appear.
std::vector<Walls> Lines(const Walls& room, bool rows) {
    std::vector<Walls> lines;
    const auto lineOf = [rows](const Wall& wall) { return rows ? wall->mapJ : wall->mapI; };
    for (const Wall& wall : room) {
        if (IsVertical(wall->position) != rows)
            continue;
        const auto line =
            std::ranges::find_if(lines, [&](const Walls& one) { return lineOf(one[0]) == lineOf(wall); });
        if (line == lines.end())
            lines.push_back({wall});
        else
            line->push_back(wall);
    }
    // Left and Right of one cell compare equal here, and so do its Top and Bottom; they keep the
    // order they had in the room.
    for (Walls& line : lines)
        std::ranges::stable_sort(line, {},
                                 [rows](const Wall& wall) { return rows ? wall->mapI : wall->mapJ; });
    return lines;
}

} // namespace

std::vector<std::pair<Wall, Wall>> SpansOf(const Walls& room, bool rows) {
    std::vector<std::pair<Wall, Wall>> spans;
    // Sorted walls alternate between entering and leaving the room. Columns 1, 4, 6, 9 give the
    // spans 1 to 4 and 6 to 9, and the gap between 4 and 6 stays outside. With an odd count the
    // last wall is paired with itself.
    for (const Walls& line : Lines(room, rows))
        for (std::size_t i = 0; i < line.size(); i += 2)
            spans.emplace_back(line[i], line[std::min(i + 1, line.size() - 1)]);
    return spans;
}

Rooms GetRoomBranches(const BuildingModel& model) {
    Rooms branches;
    std::vector<std::string> known;
    for (const BuildingItem& item : model.GetAllBuildingItems()) {
        const CraftingBlueprint* blueprint = item.BuildingInventoryItem();
        if (!blueprint || blueprint->constructionType != Types::Construction || item.durability <= 0)
            continue;
        const Cell cell = item.CellItem(model.grid);
        if (std::string key = cell.Key(); std::ranges::find(known, key) == known.end()) {
            known.push_back(std::move(key)); // a damaged base may hold one twice
            AddCellToRoomBranchesDict(branches, std::make_shared<Cell>(cell));
        }
    }
    return branches;
}

Rooms CutOffExtraCell(const Rooms& rooms) {
    Rooms completed;
    rooms.ForEach([&](const std::string& key, const Walls& walls) {
        if (Walls rest = GetCompletedRoomCell(walls); !rest.empty())
            completed[key] = std::move(rest);
    });
    return completed;
}

// A cut can leave new loose ends and split a cluster, in whose parts other walls may then be
// alone, so all steps repeat. It comes to an end because each further round has at least one wall
// less.
Rooms SepareteConnectedRooms(Rooms rooms) {
    for (;;) {
        rooms = CutOffExtraCell(rooms);
        Walls rest;
        bool cut = false;
        rooms.ForEach([&](const std::string&, const Walls& room) {
            for (const Wall& wall : room)
                if (IsAloneInLine(wall, room))
                    cut = true;
                else
                    rest.push_back(wall);
        });
        if (!cut)
            return rooms;
        // Clustered afresh from the walls left over, since what held a cluster together may just
        // have been cut.
        rooms.Clear();
        for (const Wall& wall : rest)
            AddCellToRoomBranchesDict(rooms, wall);
    }
}

Rooms CutOffInternalRoomCell(const Rooms& rooms) {
    Rooms outlines;
    rooms.ForEach([&](const std::string&, const Walls& room) {
        if (const Wall start = GetCellInRowMaxI(room))
            outlines[start->Key()] = GetMainRoomBranch(room, start);
    });
    return outlines;
}

Rooms CalculateRooms(const BuildingModel& model) {
    return CutOffInternalRoomCell(SepareteConnectedRooms(GetRoomBranches(model)));
}

Rooms ReorganizeRooms(const Rooms& rooms) {
    Rooms reorganized;
    rooms.ForEach([&](const std::string& key, const Walls& room) {
        Walls& inside = reorganized[key];
        for (const bool rows : {true, false})
            for (const auto& [from, to] : SpansOf(room, rows)) {
                const Sides low = rows ? Sides::Left : Sides::Bottom, high = rows ? Sides::Right : Sides::Top;
                Cell a = *from, b = *to;
                // Two walls named from the same cell already enclose it and stay as they are.
                // Otherwise a low wall named as Right of column 1 becomes the Left of column 2,
                // the first one inside.
                if (rows ? a.mapI != b.mapI : a.mapJ != b.mapJ) {
                    if (a.position == high)
                        a = AcrossSide(a);
                    if (b.position == low)
                        b = AcrossSide(b);
                }
                inside.push_back(std::make_shared<Cell>(a));
                if (from != to)
                    inside.push_back(std::make_shared<Cell>(b));
            }
    });
    return reorganized;
}

// The cell must lie in a span of its row and in one of its column. The ends count as inside, so
// the walls should be sides of the inner cells, as ReorganizeRooms gives them; only the item's own
// cell is looked at.
bool IsBuildingItemInRoom(const BuildingItem& item, const Walls& room) {
    const auto within = [&](bool rows) {
        return std::ranges::any_of(SpansOf(room, rows), [&](const auto& span) {
            const auto& [from, to] = span;
            return rows ? from->mapJ == item.cellJ && from->mapI <= item.cellI && item.cellI <= to->mapI
                        : from->mapI == item.cellI && from->mapJ <= item.cellJ && item.cellJ <= to->mapJ;
        });
    };
    return within(true) && within(false);
}

} // namespace game
