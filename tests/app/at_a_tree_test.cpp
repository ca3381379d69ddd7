// What a press beside a tree, and a tap under its crown, mean.
#include "app/in_place.hpp"
#include "characters/damage_info.hpp"
#include "core/item_names.hpp"
#include "core/the_hero.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "items/inventory_manager.hpp"
#include "locations/pine_tree_object.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/screen.hpp"

using namespace game;

namespace {

struct AtATree : InPlace {
    void SetUp() override {
        // A fixed size, so that a place in the world falls on the same pixel on every machine.
        rt::Screen::SetSize(1280, 720);
        device.TellStory(false);
        Start("Level02");
        // Nobody may attack him while the strokes are counted or the bodies laid out.
        for (auto* one : rt::FindAll<EnemyCharacterController>())
            one->object->SetActive(false);
        InventoryManager::AddItem(NewItem(ItemName::Weapons_StoneAxe, 1));
    }
    static void Stand(rt::Vec3 place) {
        // Work, steps and state are ended before the warp, or he would go on with his last errand
        // from the new place.
        TheHero::object->Get<HeroWork>()->StopAll();
        auto& legs = *TheHero::object->Get<PlayerMovementController>();
        legs.Stop();
        legs.ChangeState(CharacterState::Idle);
        ASSERT_TRUE(TheHero::object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(place, 1)));
    }
};

} // namespace

TEST_F(AtATree, AShortPressInTheMiddleOfABlowIsOneStroke) {
    // A Ref turns empty when its object is destroyed, so the check further down can tell whether
    // the tree still stands.
    const rt::Ref<PineTreeObject> tree = rt::FindAll<PineTreeObject>().front();
    const int blows = tree->HitCount;
    Stand(tree->object->transform.Position() + rt::Vec3(1, 0, 0));
    Play(1);
    auto& hero = *PlayerMainCharacterController::Instance;
    hero.Attack(true, true);
    // The press comes 0.15 seconds into the blow and lasts 0.03. The ten seconds afterwards leave
    // time for a stroke that was wrongly kept waiting to land and be counted.
    Play(0.15f);
    hero.Interact();
    Play(0.03f);
    hero.StopInteract();
    hero.StopAttack();
    Play(10);
    ASSERT_TRUE(tree);
    EXPECT_EQ(tree->HitCount, blows - 1);
}

TEST_F(AtATree, ATapOnABodyUnderItsCrownMeansTheBody) {
    int bodies = 0, trees = 0;
    for (const auto* tree : rt::FindAll<PineTreeObject>()) {
        const rt::Vec3 at = tree->object->transform.Position();
        // The body lies 2.2 from the trunk and he stands 3.5 away on another side. Trees without
        // walkable ground at both spots are passed over. A tap that meant neither body nor tree
        // isn't counted, so up to twelve clear answers are gathered.
        const auto under = rt::NearestWalkable(at + rt::Vec3(0, 0, 2.2f), 0.5f);
        if (bodies + trees == 12 || !under || !rt::NearestWalkable(at + rt::Vec3(3.5f, 0, 0), 0.7f))
            continue;
        rt::Object& dead = Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), *under, rt::FromYaw(0));
        Play(0.1f);
        dead.Get<EnemyCharacterController>()->TakeDamage({100000, DamageType::Hit, "Player"});
        Stand(at + rt::Vec3(3.5f, 0, 0));
        Play(4); // it comes to rest, and the picture follows him
        Tap(rt::Vec2(rt::Camera::Main()->WorldToScreen(
            dead.GetInChildren<BoxTrigger>()->object->transform.Position())));
        const rt::Object* meant = TheHero::object->Get<HeroWork>()->interactionTarget.Get();
        bodies += meant && meant->Get<BoxTrigger>();
        trees += meant && meant->Get<PineTreeObject>();
        // Removed at once, so the next tree is tried without this body.
        rt::DestroyNow(&dead);
    }
    // A majority is enough, as a crown may cover a body entirely.
    EXPECT_GT(bodies, trees);
}
