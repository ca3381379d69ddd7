#include "rpglayer/character/character_status.hpp"
#include "rpglayer/character/character_system.hpp"
#include "rpglayer/control/keyed_way.hpp"
#include "rpglayer/control/mouse_lock.hpp"
#include "rpglayer/control/orbit.hpp"
#include "rpglayer/control/touch_screen_val.hpp"
#include "rpglayer/screens/on_screen.hpp"
#include "rpglayer/skills/character_skill.hpp"
#include "rpglayer/slots/player_manager_db.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/camera.hpp"

namespace game::rpg {
using namespace rt;

// Two sticks: a drag on the left half of the screen walks, a touch on the right one strikes, and on its upper
// part casts too. A mere tap strikes anywhere: a mouse knows no halves. Keys work beside them.
class PlayerCharacterController : public Component {
public:
    Ref<CharacterSystem> character;
    bool lookingForPlayerManager = true; // a mere PlayerInstance won't do
    TouchScreenVal touchScreenMover, touchScreenPress;

    void FindMainCharacter() {
        const Object* player = character ? nullptr : FindPlayer(lookingForPlayerManager);
        if (player)
            character = player->Get<CharacterSystem>();
    }

    void OnStart() override { character = object->Get<CharacterSystem>(); }
    void OnUpdate() override {
        FindMainCharacter();
        if (!character)
            return;
        // Whoever doesn't move stands still: so both ways first, then one step.
        const Vec3 way = mobileController() + standaloneController();
        character->Moving(way == Vec3(0) ? way : glm::normalize(way), 1);
    }
    DESCRIBE(PlayerCharacterController, (Component), lookingForPlayerManager)

private:
    void Strike() {
        character->FaceTarget();
        character->Attack();
    }
    void Cast() {
        character->FaceTarget();
        if (auto* skills = character->object->Get<CharacterSkillBase>())
            skills->DeployWithAttacking();
        else
            character->Attack();
    }

    Vec3 mobileController() {
        const float halfWidth = Width() / 2, halfHeight = Height() / 2;
        touchScreenMover.AreaTouch = {0, 0, halfWidth, Height()};
        touchScreenPress.AreaTouch = {halfWidth, 0, halfWidth, halfHeight};
        if (touchScreenPress.OnTouchPress() || touchScreenMover.OnTap())
            Strike();
        touchScreenPress.AreaTouch = {halfWidth, halfHeight, halfWidth, halfHeight};
        if (touchScreenPress.OnTouchPress())
            Cast();
        const Vec2 drag = touchScreenMover.OnTouchDirection();
        return {drag.x, 0, drag.y};
    }

    Vec3 standaloneController() {
        if (Input::Button("Fire3"))
            if (auto* camera = FindFirst<OrbitObject>())
                camera->HoldAim();
        if (Input::Button("Fire2"))
            Cast();
        if (Input::KeyHeld("Left Shift"))
            if (auto* status = character->object->Get<CharacterStatus>())
                status->Block();
        if (Input::KeyHeld("Space"))
            character->Jump();
        const Vec3 way = KeyedWay();
        MouseLock::SetMouseLocked(way != Vec3(0) && !Input::KeyDown("Tab"));
        return way;
    }
};
REGISTER_COMPONENT(PlayerCharacterController)

} // namespace game::rpg
