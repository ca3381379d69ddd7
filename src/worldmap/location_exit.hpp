#pragma once

#include "core/difficulty_type.hpp"
#include "core/mia_quest_type.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class NavObstacle;
}

namespace game {

// Leads to another scene whoever enters a trigger volume on the same object, if he is the hero. It looks out
// of the place, along its z axis. A player who has built nothing at home yet is asked once to stay.
class LocationExit : public rt::Component {
public:
    std::string SceneNameTo;
    DifficultyType difficulty = DifficultyType::None; // of the next location; None: as it is
    bool ChangeNextSceneEnterPosition = false;        // he comes out of the bunker there
    bool throughPortal = false;                       // he comes out of a portal there, where one awaits him
    bool ContinueChimLab = false; // the next visit of the laboratory goes on at the same floor
    std::vector<rt::Ref<rt::NavObstacle>> walls;
    rt::Ref<rt::NavObstacle> navMeshObstacle;           // in the way while he is held back
    MiaQuestType miaQuestType = MiaQuestType::None;     // the step of the story that leaving completes
    static inline rt::Signal<const LocationExit&> Left; // all is saved, the next scene not yet chosen
    float stay = 0;         // seconds of steering out, or twice that of standing, until he leaves
    bool flagSaved = false; // has led away: once is enough

    void ExitFromLocation();
    void LeaveAnyway(); // the answer of whoever was asked to stay
    void OffNavmeshObstacleOnWalls();

    void OnStart() override;
    void OnTriggerEnter(rt::Collider& other) override;
    void OnTriggerStay(rt::Collider& other) override;
    void OnTriggerExit(rt::Collider& other) override;
    DESCRIBE(LocationExit, (rt::Component), SceneNameTo, difficulty, ChangeNextSceneEnterPosition,
             throughPortal, ContinueChimLab, walls, navMeshObstacle, miaQuestType, stay, ExitFromLocation,
             LeaveAnyway, OffNavmeshObstacleOnWalls)

private:
    void Block(bool blocked);
    void TellNextScene() const;
    float stood_ = 0;
    bool strayed_ = false; // the hero has come on an errand, or found one there
    float led_ = 0;        // seconds since then in which the player has led him
};

} // namespace game
