// No tree grows through what stands in its place.
#include "all_places.hpp"
#include "in_place.hpp"

#include "core/difficulty_type.hpp"
#include "locations/pine_tree_object.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"

#include <fmt/format.h>

using namespace game;
using namespace rt;

namespace {

// Loads each scene at three difficulties and looks for solid bodies inside the trunks of its
// pines; a scene passes when the list of findings stays empty.
std::string InTheTrunk(const PineTreeObject& tree) {
    const rt::Vec3 foot = tree.object->transform.Position();
    // The ball reaches from 0.3 to 0.6 above the foot. Triggers, the tree itself, walkable ground
    // and whatever ends no higher than 0.35 do not count.
    for (const rt::Collider* solid : rt::OverlapSphere(foot + rt::Vec3(0, 0.45f, 0), 0.15f))
        if (!solid->trigger && solid->object != tree.object && !solid->object->Get<WalkableMesh>() &&
            solid->BoundsMax().y > foot.y + 0.35f)
            return fmt::format("{} in {} at {:.1f}, {:.1f}\n", tree.object->Name(), solid->object->Name(),
                               foot.x, foot.z);
    return "";
}

} // namespace

using Woods = InPlace;

TEST_F(Woods, NoTreeGrowsThroughSomethingElse) {
    for (const std::string& scene : AllPlaces())
        for (const DifficultyType difficulty :
             {DifficultyType::Easy, DifficultyType::Medium, DifficultyType::Hard}) {
            Load(scene);
            SetDifficulty(difficulty);
            world->Frame(0.02f);
            world->Frame(0.02f);
            std::string found;
            // The findings of a scene are joined, so that one failure names each tree concerned.
            for (const PineTreeObject* tree : rt::FindAll<PineTreeObject>())
                found += InTheTrunk(*tree);
            EXPECT_EQ(found, "") << scene << ' ' << static_cast<int>(difficulty);
        }
}
