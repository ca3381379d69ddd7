// What the hand offers it also does, wherever the hero stands.
#include "app/places.hpp"
#include "core/device.hpp"
#include "core/news.hpp"
#include "hero/player_main_character_controller.hpp"
#include "items/item_database.hpp"
#include "items/item_names.hpp"
#include "locations/i_interactable.hpp"
#include "locations/location_settings.hpp"
#include "runtime/input/input.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"

using namespace game;
using rt::Vec3;

namespace {

struct InPlaces : testing::Test {
    QuietDevice device;
    std::optional<rt::World> world;

    void Enter(const char* scene) {
        rt::Input::Reset();
        world.reset();
        world.emplace();
        UseSceneFiles(*world);
        app::StartIn(scene);
        for (int i = 0; i < 10; ++i)
            world->Frame(1.0f / 30);
    }
    static PlayerMainCharacterController& Hero() { return *PlayerMainCharacterController::Instance; }
    static bool StandAt(Vec3 place) {
        auto& movement = *Hero().object->Get<PlayerMovementController>();
        Hero().LockInteractionTarget = Hero().IsMovingToInteract = Hero().InteractionFlag = false;
        Hero().iteractedObject = nullptr;
        movement.Stop();
        movement.ChangeState(CharacterState::Idle);
        const auto ground = rt::NearestWalkable(place, 0.3f);
        if (!ground || !Hero().object->Get<rt::NavAgent>()->Warp(*ground))
            return false;
        Hero().FindClosestTargets();
        return static_cast<bool>(Hero().interactionTarget);
    }
};

} // namespace

TEST_F(InPlaces, TheHandIsNeverPressedForNothing) {
    for (const char* scene : {"Adventurer", "Level01"}) {
        SCOPED_TRACE(scene);
        Enter(scene);
        int tried = 0;
        for (const auto& thing : std::vector(LocationSettings::Instance->Interactables)) {
            if (!thing || thing->GetInteractionType() == InteractionType::PickUp)
                continue;
            const Vec3 place = ObjectOf(*thing).transform.Position();
            for (const float away : {0.3f, 0.8f, 2.2f})
                for (int turn = 0; turn < 360; turn += 60) {
                    if (!StandAt(place + rt::FromYaw(float(turn)) * Vec3(0, 0, away)))
                        continue;
                    ++tried;
                    const rt::Ref<rt::Object> target = Hero().interactionTarget;
                    Hero().Interact();
                    EXPECT_TRUE(Hero().IsMovingToInteract || Hero().iteractedObject)
                        << target->Name() << " from " << away << " m at " << turn << " degrees";
                }
        }
        EXPECT_GT(tried, 30);
    }
}

TEST_F(InPlaces, AtAWallTheHandTellsWhichToolItTakes) {
    Enter("Neighbor1");
    std::vector<std::string> told;
    LocationSettings::Instance->Interactables.clear();
    const Vec3 here = Hero().object->transform.Position();
    Instantiate(*rt::LoadTemplate("NeighborPrefabs/Wall"), here + Vec3(0, 0, 1), rt::FromYaw(0));
    world->Frame(1.0f / 30);
    Hero().FindClosestTargets();
    ASSERT_FALSE(Hero().interactionTarget);
    const int heard = News::Urgent.Add([&](const std::string& text) { told.push_back(text); });
    Hero().Interact();
    News::Urgent.Remove(heard);
    ASSERT_EQ(told.size(), 1u);
    EXPECT_NE(told[0].find(ItemManager::database()[ItemName::Weapons_StoneAxe].nameLocalize()),
              std::string::npos)
        << told[0];
}

TEST_F(InPlaces, WhatCanBeUsedForMoreComesFirst) {
    Enter("Level01");
    const rt::Object* bench = nullptr;
    for (const auto& thing : LocationSettings::Instance->Interactables)
        if (ObjectOf(*thing).Tag() == "Bench")
            bench = &ObjectOf(*thing);
    ASSERT_TRUE(bench);
    const Vec3 place = bench->transform.Position();
    for (int turn = 0; turn < 360; turn += 30) {
        const Vec3 beside = place + rt::FromYaw(float(turn)) * Vec3(0, 0, 1.2f);
        if (!StandAt(beside) || Hero().interactionTarget != bench)
            continue;
        Instantiate(*rt::LoadTemplate("Resource/Wheat"), Hero().object->transform.Position(), rt::FromYaw(0));
        world->Frame(1.0f / 30);
        Hero().FindClosestTargets();
        EXPECT_EQ(Hero().interactionTarget.Get(), bench);
        return;
    }
    FAIL() << "nobody can stand there";
}
