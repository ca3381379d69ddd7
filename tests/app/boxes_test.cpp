// No box, ore or thing to gather lies in a tent, tree or cliff: the hero gets there, and a tap on a box from
// some side opens it.
#include "app/all_places.hpp"
#include "app/in_place.hpp"
#include "characters/base_character_controller.hpp"
#include "characters/base_movement_controller.hpp"
#include "core/difficulty_type.hpp"
#include "core/item_names.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/the_hero.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/box_contents.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "items/inventory_manager.hpp"
#include "locations/container_object.hpp"
#include "locations/location_record.hpp"
#include "locations/mining_object.hpp"
#include "locations/pick_up_object.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"

#include <algorithm>

using namespace game;

namespace {

// Walks the hero through the shipped places to check that what lies there can be reached, tapped,
// searched and emptied. IsTapped() tries a box from one side; the tests either sweep places and
// difficulties with it and with path queries, or follow one box through HeroWork, BoxTrigger and
// BoxWindow. Tests about saved state visit a place, change it, leave and visit again, so the order
// of Visit(), Quit() and Kill() matters.
struct Boxes : InPlace {
    bool IsTapped(const ContainerObject& box, rt::Vec3 side) {
        const rt::Vec3 place = box.object->transform.Position();
        // A side without walkable ground within 1.5 of it counts as not tapped, and the caller
        // goes on to the next side.
        const auto before = rt::NearestWalkable(place + side, 1.5f);
        if (!before)
            return false;
        auto& work = *TheHero::object->Get<HeroWork>();
        work.StopAll();
        TheHero::object->Get<rt::NavAgent>()->Warp(*before);
        Play(1.5f); // the picture follows him
        // Stopped a second time because work may have begun while the time played; the target read
        // below must come from this tap alone.
        work.StopAll();
        Tap(rt::Vec2(rt::Camera::Main()->WorldToScreen(place + rt::kUp * 0.4f)));
        // Shows that the tap chose this box and not something in front of it; he does not have to
        // walk there or open it.
        return work.interactionTarget.Get() == box.object;
    }
};

} // namespace

TEST_F(Boxes, AndOresCanBeReached) {
    device.TellStory(false);
    using enum DifficultyType;
    for (const auto& [place, difficulty] :
         {std::pair{"Level02", Easy}, std::pair{"Level02", Medium}, std::pair{"Level02", Hard},
          std::pair{"Level03", Easy}, std::pair{"Level03", Medium}, std::pair{"Level03", Hard},
          std::pair{"HumanitarianAid", None}, std::pair{"PlaneCrash", None}}) {
        Load(place);
        SetOutFor(place);
        SetDifficulty(difficulty);
        Play(0.5f);
        // Switched off after the half second of play, so that those present by then neither
        // disturb him nor catch the taps.
        for (const auto* one : rt::FindAll<EnemyCharacterController>())
            one->object->SetActive(false);
        constexpr rt::Vec3 sides[]{{3, 0, 0}, {-3, 0, 0}, {0, 0, 3}, {0, 0, -3}};
        // Ores come before boxes because IsTapped() warps the hero: here every path still starts
        // from where he arrived.
        for (const auto* ore : rt::FindAll<IronMineObject>()) {
            const rt::Vec3 at = ore->object->transform.Position();
            const auto before = rt::NearestWalkable(at, 1.8f);
            // A path that ends short of the ore is not enough, so the status must be Complete;
            // without walkable ground within 1.8 no path is asked for.
            EXPECT_TRUE(before && rt::FindPath(TheHero::object->transform.Position(), *before).status ==
                                      rt::PathStatus::Complete)
                << place << " " << rt::EnumName(difficulty) << ": " << ore->object->Name() << " at " << at.x
                << ", " << at.z;
        }
        for (auto* box : rt::FindAll<ContainerObject>()) {
            // Get() yields one IInteractable of the object; if that is another component, a tap
            // would not go to the container yet.
            if (box->object->Get<IInteractable>() != box)
                continue; // it is broken open first
            const rt::Vec3 at = box->object->transform.Position();
            // One good side is enough, and any_of stops there, so a box against a wall passes if
            // it opens from the front.
            EXPECT_TRUE(std::ranges::any_of(sides, [&](rt::Vec3 side) { return IsTapped(*box, side); }))
                << place << " " << rt::EnumName(difficulty) << ": " << box->object->Name() << " at " << at.x
                << ", " << at.z;
        }
    }
}

TEST_F(Boxes, AndSolidThingsStandOnNothingThatHeGathers) {
    device.TellStory(false);
    using enum DifficultyType;
    for (const char* place : {"Level01", "Level02", "Level03", "HumanitarianAid", "PlaneCrash"})
        for (const DifficultyType difficulty : {Easy, Medium, Hard}) {
            Load(place);
            SetOutFor(place);
            SetDifficulty(difficulty);
            Play(0.1f);
            for (const auto* thing : rt::FindAll<PickUpObject>())
                for (const auto* solid : rt::FindAll<rt::Collider>()) {
                    // Raised by 0.2 so that the ground under the thing does not count as enclosing
                    // it.
                    const rt::Vec3 at = thing->object->transform.Position() + rt::kUp * 0.2f;
                    // Triggers are not solid, and a collider on the thing itself or below it in
                    // the hierarchy would always enclose it.
                    if (!solid->trigger && solid->object->GetInParents<PickUpObject>() != thing) {
                        // ClosestPoint() is expected to give back the very same point when it lies
                        // inside the collider, so equality means the thing is stuck in something
                        // solid.
                        EXPECT_NE(solid->ClosestPoint(at), at)
                            << place << " " << rt::EnumName(difficulty) << ": " << thing->object->Name()
                            << " at " << at.x << ", " << at.z << " in " << solid->object->Name();
                    }
                }
        }
}

// In an older game he died where a pond lies now.
TEST_F(Boxes, HisBodyLiesWhereHeCanWalk) {
    device.TellStory(false);
    Visit("Adventurer");
    InventoryManager::AddItem(NewItem(ItemName::Food_Berries, 2));
    PlayerMainCharacterController::Instance->Die();
    Kill();
    constexpr const char* key = "LocationSaveAdventurer";
    // Works on a copy of the saved place, after the game has ended and before the next visit loads
    // it; the moved body counts only once it is written back under the same key.
    auto left = *ReadLocation(PlayerPrefsExtend::GetString(key));
    std::ranges::find_if(left, &SaveObject::IsHisBody)->position = {-1.8f, 0, 8.4f};
    PlayerPrefsExtend::SetString(key, WriteLocation(left));
    Visit("Adventurer");
    const rt::Object* body = rt::FindObject("Hero_v2(Clone)");
    ASSERT_TRUE(body);
    const auto before = rt::NearestWalkable(body->transform.Position(), 1);
    ASSERT_TRUE(before);
    EXPECT_EQ(rt::FindPath(TheHero::object->transform.Position(), *before).status, rt::PathStatus::Complete);
    // The body may be shifted from the saved point to reach firm ground, but by less than 8, so
    // that he still finds it near where he died.
    EXPECT_LT(glm::distance(body->transform.Position(), {-1.8f, 0, 8.4f}), 8);
}

TEST_F(Boxes, OpenAtOnceOnALaterVisit) {
    device.TellStory(false);
    // The second pass depends on the first: Quit() ends a visit in which the box was opened, and
    // the next one must find firstCheck already false.
    for (const bool searched : {false, true}) {
        Visit("PlaneCrash");
        for (const auto* one : rt::FindAll<EnemyCharacterController>())
            one->object->SetActive(false);
        ContainerObject& box = *rt::FindAll<ContainerObject>().front();
        EXPECT_EQ(box.object->Get<BoxTrigger>()->firstCheck, !searched);
        TheHero::object->Get<HeroWork>()->Use(box);
        // Waits at most 900 steps of a thirtieth, 30 seconds of play, and stops as soon as the
        // window shows; the assertion after it tells a timeout from success.
        for (int i = 0; i < 900 && !BoxWindow::Instance->isVisible(); ++i)
            Play(1.0f / 30);
        ASSERT_TRUE(BoxWindow::Instance->isVisible());
        Play(0.2f);
        EXPECT_NE(TheHero::object->Get<BaseMovementController>()->State, CharacterState::Interacting)
            << "he has nothing to search any more";
        BoxWindow::Instance->window->Hide();
        Quit();
    }
}

TEST_F(Boxes, AreSearchedNoMoreByWhoIsSentToAnother) { // the first one opened far behind him
    device.TellStory(false);
    // The first letter of this name is Cyrillic, so the same word typed in Latin letters is a
    // different string.
    Visit("СarAccident");
    for (const auto* one : rt::FindAll<EnemyCharacterController>())
        one->object->SetActive(false);
    auto &bus = *rt::FindObject("BusWreck")->Get<ContainerObject>(),
         &suitcase = *rt::FindObject("Suitcase3")->Get<ContainerObject>();
    auto& work = *TheHero::object->Get<HeroWork>();
    work.Use(bus);
    for (int i = 0; i < 900 && !bus.Searching(); ++i)
        Play(1.0f / 30);
    ASSERT_TRUE(bus.Searching());
    // Sent off while the bus is still being searched; had the search ended first, firstCheck would
    // be spent and the last expectation would fail.
    work.Use(suitcase);
    for (int i = 0; i < 900 && !BoxWindow::Instance->isVisible(); ++i)
        Play(1.0f / 30);
    EXPECT_TRUE(suitcase.object->Get<BoxTrigger>()->InUse());
    // A search broken off does not count as done: the bus must still be searched from the start
    // next time.
    EXPECT_TRUE(bus.object->Get<BoxTrigger>()->firstCheck);
}

TEST_F(Boxes, StayEmptyOnceEmptied) {
    device.TellStory(false);
    // Called afresh on each visit, since the pointers of the first one do not outlive Quit().
    // Boxes within a character are left out along with those that are refilled.
    const auto inThePlace = [] {
        std::vector<BoxTrigger*> boxes = rt::FindAll<BoxTrigger>(true);
        std::erase_if(boxes, [](const BoxTrigger* box) {
            const rt::Object& thing = *box->object;
            return thing.GetInParents<BaseCharacterController>() || thing.Get<ChestRestock>() ||
                   thing.Get<BoxInitReplace>(); // filled at every visit
        });
        return boxes;
    };
    for (const std::string& place : AllPlaces()) {
        Visit(place, 0.2f);
        for (BoxTrigger* box : inThePlace())
            box->SetItems({});
        Quit();
        Visit(place, 0.2f);
        // Null slots count as empty, so a box may keep its slots as long as no item is in them.
        for (const BoxTrigger* box : inThePlace())
            EXPECT_TRUE(
                std::ranges::none_of(box->items(), [](const ItemPtr& item) { return item != nullptr; }))
                << place << ": " << box->object->Name();
    }
}
