#pragma once

#include "core/item_name.hpp"
#include "quests/tutorial/tutorial_pointer.hpp"

namespace rt {
class Panel;
class UiRect;
} // namespace rt

namespace game {

class ColliderTrigger;
class DoorObject;
enum class CharacterState;

enum class BunkerSteps { // as they are reported
    StartTutorial,
    MoveTutorial,
    TakeTutorial,
    FightTutorial,
    SnakeTutorial,
    HealingTutorial,
    DoorOpenTutorial,
    RepairTutorial,
    AccessCardTutorial,
    ExitBunkerTutorial
};
BOOST_DESCRIBE_ENUM(BunkerSteps, StartTutorial, MoveTutorial, TakeTutorial, FightTutorial, SnakeTutorial,
                    HealingTutorial, DoorOpenTutorial, RepairTutorial, AccessCardTutorial, ExitBunkerTutorial)

// The first steps in the start bunker. They have no fixed order: each answers to what the player does, points
// at what he needs next and opens the doors he has earned. All progress is stored, so they go on where he
// was.
class Tutorial4BunkerStarting : public rt::Component {
public:
    static constexpr int order = 100;                            // the place has come back as it was left
    static inline rt::Ref<Tutorial4BunkerStarting> Instance;     // while the steps run
    static inline rt::Signal<BunkerSteps> Passed;                // for reports
    static constexpr const char* autoDoor = "Door_El_Pult_Auto"; // opens by progress alone
    static constexpr int infected = 4;                           // in the whole bunker

    rt::Ref<TutorialPointer> pointer;
    rt::Ref<rt::UiRect> interactButton, bagButton, stick, sneakButton, attackButton; // of the HUD
    rt::Ref<rt::UiRect> taskLine; // a tap on it takes the knife in hand
    bool isEnemyNear = false;

    void ClickOnItem(ItemName item); // chosen in the bag
    void ClickOnUse();
    void TakeMedecine();
    void EnemyDied();
    void DistanceToEnemy(float dist, CharacterState mobState); // of the one he would attack
    void AttackButtonPressed();                                // on the HUD, like the others below
    void InteractButtonPressed();
    void SneakButtonPressed();
    void BagButtonPressed();
    void HideTutorialStart(); // an infected that can be surprised

    void ReachTarget(const ColliderTrigger& target);
    void OnEmpptyLootEvent(const ColliderTrigger& target);
    void AllArrowOff();
    static void I2Message(const std::string& term, const std::string& target);
    static void DoorInteractibleState(bool usable); // of the doors that open by progress
    static bool KnifeWaits();                       // in his bag, and his hands are empty
    static void TakeKnifeInHand();

    void OnEnable() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDisable() override;
    DESCRIBE(Tutorial4BunkerStarting, (rt::Component), pointer, interactButton, bagButton, stick, sneakButton,
             attackButton, taskLine)

private:
    void JoystickPressed();
    void UIWindowShow();
    void UIWindowHide();
    void CloseRow(ColliderTrigger& target, bool standsThere);
    void MedicineTaken();
    void FollowWindows();
    void PointAtItem(ItemName item);
    void FollowItem();
    void PointAt(const rt::Ref<rt::UiRect>& widget);
    void PointAtWaiting();
    void EnemyDeadCountTask(int count, bool report);
    static void OpenTheDoor(const std::string& uniqueName);
    void OffTheDoorFX(const DoorObject& door);

    bool isInterctionPressed_ = false, isAttackPressed_ = false; // since he last took the stick
    bool walking_ = false, takeMedecine_ = false;
    rt::Ref<ColliderTrigger> medicine_; // the chest with it
    rt::Ref<rt::Panel> open_;           // the window that he looks at
    std::optional<ItemName> shownItem_; // that the pointer follows through the bag
};

} // namespace game
