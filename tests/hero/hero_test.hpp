// The hero on a floor, with a bag, worked by the orders that the HUD's buttons give.
#pragma once

#include "characters/ground.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "enemies/special_attack_controller.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "inventory/household.hpp"
#include "items/item_collection_base.hpp"
#include "locations/location_settings.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/input/input.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/scene/content.hpp"

namespace game {

using rt::Vec3;

// The household is a member, so its world exists before SetUp runs and every helper can create
// objects in it. The hero comes last, when ground, location and main camera are already there.
struct HeroTest : testing::Test {
    static constexpr float kFrame = 1.0f / 50;
    Household home;
    LocationSettings* location = nullptr;
    PlayerMainCharacterController* hero = nullptr;

    void SetUp() override {
        // Input is shared by all tests, and one may end with the stick still pushed, which would
        // walk the next hero off.
        rt::Input::Reset();
        LayOut();
        hero = Instantiate(*rt::LoadTemplate("Characters/Hero")).Get<PlayerMainCharacterController>();
        Play(0.1f);
    }
    void LayOut() {
        MakeGround(60);
        location = &rt::Create("Location").Add<LocationSettings>();
        rt::Object& camera = rt::Create("Camera");
        camera.SetTag("MainCamera");
        camera.Add<rt::Camera>();
        Play(0.1f);
    }
    void Play(float seconds) {
        // Half a frame is taken off because the summed steps are inexact. Play(0.1f) runs while t
        // is below 0.09, thus at 0, 0.02, 0.04, 0.06 and 0.08: five frames, where rounding could
        // otherwise add a sixth.
        for (float t = 0; t < seconds - kFrame / 2; t += kFrame)
            home.world->Frame(kFrame);
    }
    template<class T> T& Put(Vec3 place) {
        rt::Object& object = rt::Create("Thing");
        object.SetTag("Resource");
        object.transform.SetPosition(place);
        T& thing = object.Add<T>();
        // Two frames pass before the caller gets the thing, and they pass for the hero as well.
        Play(kFrame * 2);
        return thing;
    }
    EnemyCharacterController& Enemy(Vec3 place) { // who stays where he stands
        rt::Object& object = rt::Create("Enemy");
        // Kept inactive until tag, place, parts and zero speed are all set, so that no part goes
        // to work on a half-built enemy.
        object.SetActive(false);
        object.SetTag("Enemy");
        object.transform.SetPosition(place);
        object.Add<rt::NavAgent>();
        object.Add<rt::CapsuleCollider>(); // solid: a body is no wall before itself
        object.Add<EnemyMovementController>().MovingSpeed = 0;
        auto& enemy = object.Add<EnemyCharacterController>();
        object.SetActive(true);
        Play(0.1f);
        return enemy;
    }
    rt::Object& Fence(float x, float length) { // across the way east: shots pass over it
        rt::Object& fence = rt::Create("Fence");
        fence.transform.SetPosition({x, 0, 0});
        // It has a NavObstacle and no collider, so it is in the way of path finding alone. It is
        // 0.4 thick along x, and the length runs along z.
        fence.Add<rt::NavObstacle>().size = {0.4f, 2, length};
        return fence;
    }
    ItemPtr TakesPistol() {
        const ItemPtr pistol = Some(ItemName::Weapons_Glock);
        // Into the bag first, then used. The caller gets the same item back and can follow what
        // becomes of it.
        home.bag->AddItem(pistol);
        pistol->Use();
        return pistol;
    }
    // Needs the hero that SetUp makes, so it can't be called from LayOut.
    PlayerMovementController& Legs() { return *hero->object->Get<PlayerMovementController>(); }
    Vec3 Place() const { return hero->object->transform.Position(); }
};

} // namespace game
