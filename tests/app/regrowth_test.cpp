// What the hero takes from the ground at home comes back, but never where he has built.
#include "app/at_home.hpp"
#include "building/building_assistant.hpp"
#include "core/item_names.hpp"
#include "locations/pick_up_object.hpp"
#include "locations/resource_node.hpp"
#include "runtime/services/clock.hpp"

#include <map>

using namespace game;

namespace {

// How many of each kind can be gathered at home.
std::map<std::string, int> Growing() {
    std::map<std::string, int> kinds;
    // The tag alone isn't enough: a thing counts if it can be worked or picked up. Its kind is the
    // name up to the first bracket, so "Pine(Clone)" counts as "Pine", and a name without one is
    // taken whole.
    for (const rt::Object* thing : rt::FindTagged("Resource"))
        if (thing->Get<ResourceNode>() || thing->Get<PickUpObject>())
            ++kinds[thing->Name().substr(0, thing->Name().find('('))];
    return kinds;
}

std::vector<rt::Vec3> Pines() {
    std::vector<rt::Vec3> all;
    for (const rt::Object* thing : rt::FindTagged("Resource"))
        if (thing->Name().starts_with("Pine"))
            all.push_back(thing->transform.Position());
    return all;
}

bool StandsAt(rt::Vec3 place) {
    // Half a unit of leeway lets a tree count as the same one without matching its old position
    // exactly.
    return std::ranges::any_of(Pines(), [&](rt::Vec3 pine) { return glm::distance(pine, place) < 0.5f; });
}

} // namespace

TEST_F(AtHome, FelledTreesGrowBackInADayButNotBesideWhatIsBuilt) {
    Enter();
    ComeHome(); // the place is known now, and kept
    const rt::Vec3 corner = BuildingAssistant::Instance->gridCont->transform.Position();
    // Cells hold offsets from the grid's corner. The corner's height replaces the tree's, so only
    // the distance on the ground matters. The result is null for a place 2 units or more from
    // every cell.
    const auto beside = [&](rt::Vec3 place) -> const Cell* {
        for (const Cell& cell : Model().grid.cells)
            if (glm::distance(corner + rt::Vec3(cell.PosX, 0, cell.PosZ), {place.x, corner.y, place.z}) < 2)
                return &cell;
        return nullptr;
    };
    std::vector<rt::Vec3> onPlot, outside;
    for (const rt::Vec3 pine : Pines())
        (beside(pine) ? onPlot : outside).push_back(pine);
    ASSERT_FALSE(onPlot.empty());
    ASSERT_FALSE(outside.empty());
    const rt::Vec3 cleared = onPlot.front(), felled = outside.front();
    // The pointer can't be null, since this pine was put into onPlot for having a cell beside it.
    const Cell plot = *beside(cleared);
    // Exact comparison works here because both positions were read from these same objects during
    // this visit.
    for (rt::Object* thing : rt::FindTagged("Resource"))
        if (thing->transform.Position() == cleared || thing->transform.Position() == felled)
            rt::DestroyNow(thing);
    Build(ItemName::Building_Floor1, plot.mapJ, plot.mapI, Cell::Positions::Left);
    ComeHome();
    EXPECT_FALSE(StandsAt(felled)) << "not at once";
    // One hour more than a day. Both trees are due by now, so the floor is what keeps the cleared
    // one away.
    rt::TrustedClock::Advance(25 * 3600);
    ComeHome();
    EXPECT_TRUE(StandsAt(felled));
    EXPECT_FALSE(StandsAt(cleared));
    const std::size_t trees = Pines().size();
    ComeHome();
    EXPECT_EQ(Pines().size(), trees) << "nothing grows twice";
}

TEST_F(AtHome, EachKindOfThingToGatherComesBackNextDay) {
    Enter();
    ComeHome();
    const auto before = Growing();
    EXPECT_TRUE(before.contains("LooseStones") && before.contains("Pine"));
    // One thing of each kind goes and the rest stay, so a kind has to make up its own loss.
    for (const auto& [kind, count] : before)
        for (rt::Object* thing : rt::FindTagged("Resource"))
            if (thing->Name().substr(0, thing->Name().find('(')) == kind) {
                rt::DestroyNow(thing);
                break;
            }
    ComeHome();
    // Where the only one of a kind was taken, the lookup adds the missing key with 0, which is the
    // expected count - 1.
    for (const auto& [kind, count] : before)
        EXPECT_EQ(Growing()[kind], count - 1) << kind << ": not at once";
    rt::TrustedClock::Advance(25 * 3600);
    ComeHome();
    EXPECT_EQ(Growing(), before);
}
