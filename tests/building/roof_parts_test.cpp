// Roofs that stand in a place lift for who comes in.
#include "app/in_place.hpp"
#include "core/the_hero.hpp"
#include "runtime/navigation/navigation.hpp"

TEST_F(InPlace, UnderARoofHeSeesNeitherItNorTheSmokeAboveIt) {
    Start("RodaShelter", 0.3f);
    rt::Object& house = *rt::FindObject("Inside")->Parent();
    const auto above = [&] {
        return std::pair(house.FindPath("Roof")->Active(), house.FindPath("Smoke")->Active());
    };
    auto& walker = *game::TheHero::object->Get<rt::NavAgent>();
    // His starting place serves as the outside: roof and smoke must show before he leaves it and
    // again once he is back.
    const rt::Vec3 outside = walker.object->transform.Position();
    EXPECT_EQ(above(), std::pair(true, true));
    // The house's own position need not be walkable, so he is put on the walkable point nearest to
    // it.
    walker.Warp(*rt::NearestWalkable(house.transform.Position(), 1));
    Play(0.3f);
    EXPECT_EQ(above(), std::pair(false, false));
    walker.Warp(outside);
    Play(0.3f);
    EXPECT_EQ(above(), std::pair(true, true));
}
