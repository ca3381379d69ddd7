// What the items that he finds are reported by: where he got them.
#include "enemies/fight.hpp"
#include "locations/container_object.hpp"

using namespace game;

TEST_F(Fight, ThingsAreReportedByTheBoxOrTheBodyTheyCameFrom) {
    std::string from;
    // The listener writes to a local variable, so it has to be removed before the test returns.
    const int heard = InteractionObject::Used.Add([&](const std::string& source) { from = source; });
    const auto search = [&](const rt::Object& box) {
        Play(0.1f);
        box.Get<ContainerObject>()->ApplyIteraction();
        return from;
    };
    const auto made = [](const char* box) -> const rt::Object& {
        return Instantiate(*rt::LoadTemplate(box), rt::Vec3(9, 0, 9), rt::FromYaw(0));
    };
    // Differing folders and looks, even one from EnemyLoot, must all give the one name "Box".
    for (const char* box : {"Loot/Crate", "Loot/ParkedCar", "NeighborPrefabs/Safe", "Graveyard/Tomb",
                            "Resource/EnemyLoot/Dropped"})
        EXPECT_EQ(search(made(box)), "Box") << box;
    EXPECT_EQ(search(made("Resource/EnemyLoot/Hero_v2")), "PlayerCorpse");
    // An enemy leaves a body only once it is dead, so one blow of 10'000 comes before Loot() is
    // searched.
    EnemyCharacterController& infected = PutEnemy({30, 0, 30});
    Play(0.1f);
    infected.TakeDamage({10'000, DamageType::Hit, "Player"});
    EXPECT_EQ(search(*infected.Loot()), "Bloodless") << "its kind, as no language changes it";
    InteractionObject::Used.Remove(heard);
}
