// Whoever lives in a place can walk about there, and so be fought.
#include "app/all_places.hpp"
#include "app/in_place.hpp"
#include "core/difficulty_type.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "runtime/navigation/navigation.hpp"

using namespace game;
using namespace rt;

// Tries eight directions, 45 degrees apart, for walkable ground three metres away, and is content
// with the first that a complete path leads to. Being near walkable ground isn't enough: an enemy
// on top of a thing may have some below that he can't get down to.
static bool HasRoomAround(Vec3 at) {
    for (float turn = 0; turn < 360; turn += 45) {
        const auto aside = NearestWalkable(at + FromYaw(turn) * Vec3(0, 0, 3), 0.5f);
        if (aside && FindPath(at, *aside).status == PathStatus::Complete)
            return true;
    }
    return false;
}

TEST_F(InPlace, NobodyStandsUpOnOrInsideAThing) {
    device.TellStory(false);
    for (const std::string& place : AllPlaces()) {
        Load(place);
        SetOutFor(place);
        SetDifficulty(DifficultyType::Easy);
        Play(0.2f);
        // Each enemy must also be within 0.3 metres of its StartPosition, so one that was shifted
        // from there on loading fails even if it has room.
        for (const auto* enemy : FindAll<EnemyCharacterController>())
            EXPECT_TRUE(HasRoomAround(enemy->object->transform.Position()) &&
                        glm::distance(enemy->StartPosition, enemy->object->transform.Position()) < 0.3f)
                << place << ": " << enemy->object->Name() << " at "
                << testing::PrintToString(enemy->object->transform.Position().x) << " "
                << testing::PrintToString(enemy->object->transform.Position().z);
    }
}
