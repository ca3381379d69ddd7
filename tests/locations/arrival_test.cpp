// Coming into a place and leaving it: nobody is ambushed, and nobody leaves by accident.
#include "core/device.hpp"
#include "core/game_scenes.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "enemies/fight.hpp"
#include "hero/player_audio_controller.hpp"
#include "locations/day_night_controller.hpp"
#include "runtime/math/random.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/storage/files.hpp"
#include "worldmap/location_exit.hpp"

#include <filesystem>

using namespace game;

namespace {

// Adds to Fight a fixed random seed, so that each run plays out alike, and a spawn point for the
// location.
struct ArrivalTest : Fight {
    void SetUp() override {
        Fight::SetUp();
        rt::Random::Seed(1);
        location->PlayerSpawnPosition = rt::Create("Spawn");
    }
};

TEST_F(ArrivalTest, HeHasTimeToLookRoundUnlessHeStrikesFirst) {
    // Enemies hold back for three seconds. The first look comes at 0.2 + 1 = 1.2 seconds, when
    // only those who were struck may hunt; the second at 3.7 seconds, when the calm ones must hunt
    // too.
    location->quietSeconds = 3;
    // There is one calm and one hurt enemy of each of two kinds, so both kinds are held to the
    // same rule.
    auto &calm = PutEnemy({5, 0, 0}, 180), &hurt = PutEnemy({-5, 0, 0}, 180),
         &calmMan = PutEnemy({0, 0, 9}, 180, "Enemy/Marauder"),
         &hurtMan = PutEnemy({0, 0, -9}, 180, "Enemy/Marauder");
    Play(0.2f);
    // The blow names the hero's object as its origin, and only this pair receives it.
    for (auto* one : {&hurt, &hurtMan})
        one->TakeDamage({1, DamageType::Hit, "Player", hero->object});
    Play(1);
    for (auto* one : {&calm, &calmMan})
        EXPECT_FALSE(Hunts(*one));
    for (auto* one : {&hurt, &hurtMan})
        EXPECT_TRUE(Hunts(*one));
    Play(2.5f);
    for (auto* one : {&calm, &calmMan})
        EXPECT_TRUE(Hunts(*one));
}

TEST_F(ArrivalTest, AnExitTakesWhoStaysInItNotWhoPasses) {
    rt::Object& object = rt::Create("Exit");
    object.transform.SetPosition({0, 0, 6});
    auto& volume = object.Add<rt::BoxCollider>();
    volume.trigger = true;
    volume.size = {2, 3, 2};
    auto& exit = object.Add<LocationExit>();
    exit.stay = 0.5f; // for who only stands there a second
    hero->object->SetTag("Player");
    auto& body = hero->object->Add<rt::CapsuleCollider>();
    body.trigger = true;
    // Leaving loads another scene, and this lets it come up empty.
    world.fillScene = [](rt::Scene&) {};
    MoveHero({0, 0, 6});
    // He stays 0.6 seconds, steps out, and comes back for 0.6 more. If the first stay were carried
    // over, 1.2 seconds would have passed and the exit would already have taken him; only an
    // unbroken stay of that length may do so.
    Play(0.6f);
    MoveHero({0, 0, 0});
    Play(0.4f);
    // The exit is destroyed along with its place. A Ref turns false then, where a plain pointer
    // would dangle.
    const rt::Ref<LocationExit> here = &exit; // gone with the place
    MoveHero({0, 0, 6});
    Play(0.6f);
    EXPECT_TRUE(here);
    Play(0.6f);
    EXPECT_FALSE(here);
}

// Each enemy must stand farther from the arrival point than its own SearchRange; exactly at the
// range is already a failure.
void ExpectUnnoticed(const LocationSettings& location) {
    const rt::Vec3 arrival = location.PlayerSpawnPosition->transform.Position();
    for (const EnemyMovementController* enemy : rt::FindAll<EnemyMovementController>())
        EXPECT_GT(glm::distance(arrival, enemy->object->transform.Position()), enemy->SearchRange)
            << enemy->object->Name();
}

// Casts three parallel rays along the arrival path, 0.7 above its ends: one in the middle and one
// 0.35 to each side, which clears a lane 0.7 wide. The end must also have walkable ground within
// 1.
void ExpectClearForAMotorcycle(const LocationSettings& location) {
    const TransportSettigns* way = location.Arrival(Transport::Moto);
    // An ASSERT in a helper leaves only the helper, so the calling test goes on to the next place.
    ASSERT_TRUE(way && location.CanArrive);
    const rt::Vec3 from = way->ArriveStartPosition->transform.Position() + 0.7f * rt::kUp,
                   to = way->ArriveEndPosition->transform.Position() + 0.7f * rt::kUp;
    // The cross product with up gives the level direction across the path. For a path along z it
    // is the x axis, so side becomes (0.35, 0, 0). The two ends must not lie straight above each
    // other, or there is no such direction.
    const rt::Vec3 side = 0.35f * glm::normalize(glm::cross(rt::kUp, to - from));
    for (const rt::Vec3 wheel : {-side, rt::Vec3(0), side}) {
        const auto hit = rt::CastRay(from + wheel, glm::normalize(to - from), glm::distance(from, to));
        EXPECT_FALSE(hit) << hit->collider->object->Name() << " at " << hit->point.x << " " << hit->point.z;
    }
    // The end was raised for the rays, so the same 0.7 is taken off again before asking about the
    // ground.
    EXPECT_TRUE(rt::NearestWalkable(to - 0.7f * rt::kUp, 1));
}

// What the hero's steps sound like here.
std::string Steps() {
    return rt::LoadTemplate("Characters/Hero")->Get<PlayerAudioController>()->GetSoundStep().name;
}

TEST(Arrival, InEveryPlaceNobodyNoticesHimAndAMotorcycleHasItsWay) {
    int places = 0, above = 0;
    for (const std::string& file : rt::Content::List("scenes")) {
        const std::string scene = std::filesystem::path(file).stem().string();
        if (!GameScenes::IsPlayScene(scene))
            continue;
        SCOPED_TRACE(scene);
        // Device and world are made anew for every scene, so nothing one place leaves behind can
        // reach the next.
        Device device;
        rt::World world;
        UseSceneFiles(world);
        rt::LoadScene(scene);
        world.Frame(0.02f);
        world.Frame(0.02f);
        const LocationSettings* location = LocationSettings::Instance.Get();
        // A scene without settings or a spawn point is passed over and not counted.
        if (!location || !location->PlayerSpawnPosition)
            continue;
        ++places;
        ExpectUnnoticed(*location);
        // Besides the one named scene, any scene file whose text mentions CellarAir must give
        // concrete steps; all others must name no special sound.
        const bool paved =
            scene == "Taun_City" || rt::Content::Read(file)->find("CellarAir") != std::string::npos;
        EXPECT_EQ(Steps(), paved ? "Concrete" : "");
        if (scene == "Level01" || !rt::FindFirst<DayNightController>())
            continue; // at home it stands there; below the ground there is none
        ++above;
        ExpectClearForAMotorcycle(*location);
    }
    // Without these lower bounds the test would pass even if no scene had been listed or all had
    // been skipped.
    EXPECT_GT(places, 10);
    EXPECT_GT(above, 10);
}

} // namespace
