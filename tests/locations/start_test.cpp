// What a location does when it begins: where the hero stands, and what is strewn over it.
#include "characters/ground.hpp"
#include "core/device.hpp"
#include "core/game_manager.hpp"
#include "core/location_name.hpp"
#include "core/resources_prefabs.hpp"
#include "enemies/location_controller.hpp"
#include "hero/follow_target.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/location_settings.hpp"
#include "runtime/math/random.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/scene/content.hpp"

using namespace game;

namespace {

// The place stays inactive while a test adds its rules and objects; Begin then wakes it and plays
// one frame. Rules added after that come too late for its start.
struct LocationStart : testing::Test {
    Device device;
    rt::World world;
    rt::Object* place = nullptr; // inactive until Begin
    LocationController* controller = nullptr;

    void SetUp() override {
        // A fixed seed makes each run strew the same way, so that a failure can be repeated.
        rt::Random::Seed(5);
        rt::Create("GameManager").Add<GameManager>();
        GameManager::Instance->difficulty = DifficultyType::Easy;
        MakeGround(40);

        // Kept aside as templates of a run are.
        rt::Object& shelf = rt::Create("Prefabs");
        shelf.SetActive(false);
        auto& prefabs = shelf.Add<ResourcesPrefabs>();
        ResourcesPrefabs::Instance = prefabs;
        rt::Object& box = rt::Create("TestBox", &shelf);
        box.Add<BoxTrigger>()._uniqueName = "BoxDyn";
        prefabs.Enemies.push_back(box);

        place = &rt::Create("Place");
        place->SetActive(false);
        controller = &place->Add<LocationController>();
    }
    // Each call adds an entry of its own for the difficulty, holding a single rule. The path is
    // the name of the template on the shelf, and the type is the name of the object under which
    // the copies are hung.
    SpawnSettings& Rule(int least, int most, float radius, DifficultyType at = DifficultyType::Easy) {
        auto& rules = controller->spawnSettingsDifficultyArray.emplace_back();
        rules.difficulty = at;
        auto& rule = rules.spawnSettingsArray.emplace_back();
        rule.path = "TestBox";
        rule.Type = "Enemy";
        rule.enemyCountMin = least, rule.enemyCountMax = most, rule.radius = radius;
        return rule;
    }
    std::vector<BoxTrigger*> Begin() {
        place->SetActive(true);
        world.Frame(0.02f);
        return rt::FindAll<BoxTrigger>();
    }
};

} // namespace

TEST_F(LocationStart, RulesOfTheDifficultyStrewNamedBoxesOverTheGround) {
    rt::Create("Saver").Add<LocationSaverLoader>();
    Rule(2, 4, 8);
    // This rule belongs to another difficulty. Were it followed too, there would be at least five
    // boxes, more than the four allowed below.
    Rule(5, 5, 8, DifficultyType::Hard);
    const auto boxes = Begin();
    ASSERT_GE(boxes.size(), 2u);
    ASSERT_LE(boxes.size(), 4u);
    for (std::size_t i = 0; i < boxes.size(); ++i) {
        // Copies of one template would share its name, so a number starting at 1 is added:
        // BoxDyn1, BoxDyn2 and so on, in the order in which they are found.
        EXPECT_EQ(boxes[i]->uniqueName(), "BoxDyn" + std::to_string(i + 1));
        EXPECT_TRUE(boxes[i]->isGenDynamic);
        EXPECT_EQ(boxes[i]->object->Parent(), rt::FindObject("Enemy"));
    }
}

TEST_F(LocationStart, APlaceThatComesBackAsItWasLeftGetsNothingNew) {
    auto& saver = rt::Create("Saver").Add<LocationSaverLoader>();
    // Set before Begin, as if the store had already filled the place. Otherwise the rule would
    // strew exactly three boxes.
    saver.Loaded = true;
    Rule(3, 3, 8);
    EXPECT_TRUE(Begin().empty());
}

TEST_F(LocationStart, ThingsKeepTheirDistance) {
    // The distances lie on both sides of the limits: an enemy blocks the point at 1.7 but not at
    // 1.8, a decoration at 2 but not at 3.1. A tree does not block it even at 0.5.
    struct {
        const char* tag;
        float away;
        bool free;
    } cases[] = {{"Decorations", 2, false},
                 {"Decorations", 3.1f, true},
                 {"Enemy", 1.7f, false},
                 {"Enemy", 1.8f, true},
                 {"Tree", 0.5f, true}};
    // There are no rules, so nothing strewn can stand in the way of the points checked.
    Begin();
    rt::Object& other = rt::Create("Other");
    for (const auto& [tag, away, free] : cases) {
        other.SetTag(tag);
        other.transform.SetPosition({away, 0, 0});
        EXPECT_EQ(controller->CheckEmptySpawnPoint({0, 0, 0}), free) << tag << " " << away;
    }
    other.SetTag("NotForSpawn");
    other.transform.SetPosition({5, 0, 0});
    // This tag works through a collider, even one that is only a trigger. The frame that follows
    // lets it take its place before the point one unit away is asked for.
    other.Add<rt::SphereCollider>().trigger = true;
    world.Frame(0.02f);
    EXPECT_FALSE(controller->CheckEmptySpawnPoint({4, 0, 0}));
}

TEST_F(LocationStart, TheHeroStandsWhereTheRuleOfTheDifficultySays) {
    rt::Object& spawn = rt::Create("Spawn");
    rt::Object& point = rt::Create("Point");
    point.transform.SetPosition({6, 0.4f, 3});
    rt::Create("Location").Add<LocationSettings>(); // none to place yet
    rt::Object& hero = rt::Create("Hero");
    hero.SetTag("Player");
    hero.Add<PlayerMainCharacterController>();
    LocationSettings::Instance->PlayerSpawnPosition = spawn;
    // An entry without rules but with a point of its own. The point must win over the common spawn
    // position set just above.
    controller->spawnSettingsDifficultyArray.push_back({DifficultyType::Easy, {}, point});
    Begin();
    EXPECT_NEAR(hero.transform.Position().x, 6, 0.1f);
    // The point hangs 0.4 above the ground, so the hero passes only if he was put down on it.
    EXPECT_NEAR(hero.transform.Position().y, 0, 0.2f);
}

TEST_F(LocationStart, TheNewestSettingsAreTheOnesThatCount) {
    rt::Create("Old").Add<LocationSettings>();
    auto& next = rt::Create("New").Add<LocationSettings>();
    // The frame gives the older settings a chance to act, and they must not take the instance
    // back.
    world.Frame(0.02f);
    EXPECT_EQ(LocationSettings::Instance, &next);
}

TEST_F(LocationStart, TheCameraAwaitsTheVehicleWhereItStops) {
    // Loading a scene would otherwise remove the manager, and with it the vehicle chosen on the
    // next line.
    KeepAcrossScenes(*GameManager::Instance->object);
    GameManager::Instance->travelTransport = Transport::Moto;
    UseSceneFiles(world);
    rt::LoadScene("TentTown");
    world.Frame(0.02f);
    ASSERT_TRUE(PlayerMainCharacterController::IsArriving);
    const FollowTarget& camera = *FollowTarget::Instance;
    const rt::Vec3 end =
        LocationSettings::Instance->Arrival(Transport::Moto)->ArriveEndPosition->transform.Position();
    // Without its offset, the camera's position is the point it follows. After one frame, with the
    // hero still arriving, that is already the place where the vehicle will stop.
    EXPECT_LT(glm::distance(camera.object->transform.Position() - camera.offset, end), 0.1f);
}
