/*
 * Tries the fighter's parts in small worlds built by hand: hits and levels, chains of blows, touch
 * zones and shortcuts. A second group, on a real hero from the templates, tries the bag, saved
 * characters, task logs, skills and an enemy that shoots. Time moves only through world.Frame,
 * mostly in steps of 0.02 seconds, so a component added or changed often needs a frame before its
 * effect can be read. Stored values are wiped after each test on the hero, because characters are
 * saved by name.
 */
#include "core/player_prefs_extend.hpp"
#include "rpglayer/character/character_attack.hpp"
#include "rpglayer/character/character_status.hpp"
#include "rpglayer/character/character_system.hpp"
#include "rpglayer/control/touch_screen_val.hpp"
#include "rpglayer/enemies/ai_character_controller.hpp"
#include "rpglayer/items/character_inventory.hpp"
#include "rpglayer/quests/player_quest_manager.hpp"
#include "rpglayer/screens/shotcut_renderer.hpp"
#include "rpglayer/skills/character_skill.hpp"
#include "rpglayer/slots/player_manager_db.hpp"
#include "rpglayer/slots/player_save.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/input/input.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/value_store.hpp"

#include <gtest/gtest.h>

using namespace game::rpg;
using rt::Vec2;
using rt::Vec3;

namespace {

// Each row is one hit on a new fighter. Damage 10 less defence 3 deals 7 and leaves 8 of 15 HP;
// damage 2 would come to -1 and is raised to 1.
TEST(RpgFighter, TakesHits) {
    rt::World world;
    const struct {
        int hp, sp, damage;
        bool block;
        int dealt, hpLeft, spLeft;
        const char* what;
    } cases[] = {
        {15, 10, 10, false, 7, 8, 10, "less his defence of 3"},
        {15, 10, 2, false, 1, 14, 10, "never less than 1"},
        {0, 10, 10, false, 7, -7, 10, "at 0 he can still be hit"},
        {-1, 10, 10, false, 0, -1, 10, "below it no more"},
        {15, 5, 10, true, 0, 15, 0, "a block costs mana"},
        {15, 4, 10, true, 7, 8, 4, "and fails without it"},
    };
    for (const auto& c : cases) {
        auto& status = rt::Create("Fighter").Add<CharacterStatus>();
        world.Frame(0.02f);
        status.offlineMode = true;
        status.HP = c.hp;
        // Mana enough to raise the block; the row's own amount is set just before the hit. The
        // block is released again at once, yet it still takes that hit: with 5 SP it deals 0 and
        // uses them up, with 4 it fails and 7 get through.
        status.SP = 10;
        status.Blocking(c.block);
        status.Blocking(false);
        status.SP = c.sp;
        EXPECT_EQ(status.ApplayDamage(c.damage, Vec3(0), nullptr), c.dealt) << c.what;
        EXPECT_EQ(status.HP, c.hpLeft) << c.what;
        EXPECT_EQ(status.SP, c.spLeft) << c.what;
        EXPECT_FALSE(status.isBlocking);
    }
}

// One award of 60 ends at level 3 with 6 left over, so 54 were used up on the way. Raising one
// level per award would stop too early.
TEST(RpgFighter, GainsSeveralLevelsAtOnce) {
    rt::World world;
    rt::Object& object = rt::Create("Fighter");
    object.Add<CharacterSystem>();
    auto& status = object.Add<LivingStatus>();
    world.Frame(0.02f);
    EXPECT_EQ(status.HPmax, 20);
    EXPECT_EQ(status.SPmax, 16);
    EXPECT_EQ(status.Damage, 7);
    EXPECT_FLOAT_EQ(status.AttackSpeed, 0.04f);
    status.ApplayEXP(60);
    world.Frame(0.02f);
    EXPECT_EQ(status.LEVEL, 3);
    EXPECT_EQ(status.EXP, 6);
}

// The second press counts only inside a window of time: after 0.1 seconds it comes too early,
// after 0.3 it makes the second blow, after 0.6 the chain is broken and starts at 1 again.
TEST(RpgFighter, ChainsBlowsWhenPressedInTime) {
    rt::World world;
    rt::Object& object = rt::Create("Fighter");
    auto& fighter = object.Add<CharacterSystem>();
    const struct {
        float pause;
        int counted;
    } cases[] = {{0.1f, 1}, {0.3f, 2}, {0.6f, 1}};
    for (const auto& c : cases) {
        // Two seconds of rest, so that the chain of the row before has run out.
        for (int i = 0; i < 100; ++i)
            world.Frame(0.02f);
        fighter.Attack();
        // The 0.001 keeps rounding from adding a frame: 0.02 added five times may fall just short
        // of 0.1, and a sixth frame would run.
        for (float t = 0; t < c.pause - 0.001f; t += 0.02f)
            world.Frame(0.02f);
        fighter.Attack();
        EXPECT_EQ(fighter.attackStack, c.counted) << c.pause;
    }
}

TEST(RpgFighter, StrikesWithAPlainClipPlayerToo) {
    rt::World world;
    rt::Object& object = rt::Create("Fighter");
    object.Add<rt::ClipPlayer>().clips = {"idle", "attack_swing"};
    object.Add<CharacterStatus>();
    auto& attack = object.Add<CharacterAttack>();
    auto& fighter = object.Add<CharacterSystem>();
    fighter.PoseIdle = "idle";
    fighter.SpeedAttack = 1;
    fighter.AttackAnimations = {{{}, "attack_swing", 0.4f}};
    fighter.ComboAttackLists = {"0"};
    const auto play = [&](float seconds) {
        for (float t = 0; t < seconds; t += 0.02f) {
            world.Frame(0.02f);
            fighter.AnimationMove(0); // who leads him says each frame that he stands
        }
    };
    play(0.1f);
    fighter.Attack();
    play(0.3f);
    EXPECT_TRUE(fighter.attacking);
    EXPECT_FALSE(attack.Activated);
    play(0.2f);
    EXPECT_TRUE(attack.Activated);
    play(0.6f);
    EXPECT_FALSE(fighter.attacking || attack.Activated);
    EXPECT_EQ(object.Get<rt::ClipPlayer>()->Current(), "idle");
}

// The direction runs from where the finger came down to where it is now, with y growing downwards:
// from 500 to 440 gives (0, -1). It must last while the finger rests, not just in the frame in
// which it moved.
TEST(RpgTouch, ReadsDragsAndPresses) {
    rt::World world;
    // Input is shared by the whole program, so it is cleared before and after, or a touch left
    // over from one test would reach the next.
    rt::Input::Reset();
    using rt::Input::Phase;
    TouchScreenVal zone({0, 0, 640, 720});
    const auto feed = [&](Phase phase, Vec2 place) {
        rt::Input::FeedTouch(0, phase, place);
        world.Frame(0.02f);
    };
    const struct {
        Vec2 to, direction;
    } cases[] = {{{160, 500}, {1, 0}}, {{100, 440}, {0, -1}}, {{100, 560}, {0, 1}}, {{100, 500}, {0, 0}}};
    for (const auto& c : cases) {
        feed(Phase::Began, {100, 500});
        EXPECT_EQ(zone.OnTouchDirection(), Vec2(0));
        EXPECT_TRUE(zone.OnTouchPress());
        feed(Phase::Moved, c.to);
        EXPECT_EQ(zone.OnTouchDirection(), c.direction);
        world.Frame(0.02f);
        EXPECT_EQ(zone.OnTouchDirection(), c.direction) << "held still it goes on";
        EXPECT_EQ(zone.OnTouchPosition(), c.to);
        feed(Phase::Ended, c.to);
    }
    feed(Phase::Began, {900, 500});
    EXPECT_FALSE(zone.OnTouchPress()) << "not in its area";
    rt::Input::Reset();
}

// A swordsman with his bag, the item and skill tables and a task log, made anew for each test. bag
// points into the hero and is good only as long as the world is.
class RpgBag : public testing::Test {
protected:
    rt::World world;
    CharacterInventory* bag = nullptr;

    void SetUp() override {
        Instantiate(*rt::LoadTemplate("Rpg/Tables"));
        rt::Create("Log").Add<PlayerQuestManager>();
        rt::Object& hero = Instantiate(*rt::LoadTemplate("Rpg/Fighters/Swordsman"));
        hero.Add<PlayerManagerDB>();
        bag = hero.Get<CharacterInventory>();
        world.Frame(0.02f);
    }
    // Two tests make a character called Ann. If the first one's values stayed, NewCharacter would
    // refuse the name to the second.
    void TearDown() override { rt::ValueStore::DeleteAll(); }
};

// A new weapon is put on at once and the old one stays in the bag. Removing one of two takes it
// off even though one is left.
TEST_F(RpgBag, WearsWhatIsNewAndTakesOffWhatGoes) {
    EXPECT_EQ(bag->ItemsEquiped[0]->Index, 1);
    bag->AddItem(0, 2);
    EXPECT_EQ(bag->ItemsEquiped[0]->Index, 0);
    EXPECT_TRUE(bag->IsExist(1)) << "the old one stays in the bag";
    world.Frame(0.02f);
    // One model in the hand: the old one has to be gone when the new one is put there.
    EXPECT_EQ(bag->ItemEmbedSlot[0]->Children().size(), 1u);
    bag->RemoveItem(0, 1);
    EXPECT_EQ(bag->GetItemNum(0), 1);
    EXPECT_FALSE(bag->ItemsEquiped[0]->Active);
    bag->AddItem(4, 3);
    const auto potions = bag->ItemSlots.back();
    // Removing by slot does nothing if more is asked for than the slot holds, whereas removing by
    // item number, below, takes whatever is there.
    bag->RemoveItem(potions, 5);
    EXPECT_EQ(potions->Num, 3) << "more than there are";
    bag->RemoveItem(4, 5);
    EXPECT_FALSE(bag->IsExist(4));
}

// Removing a character must also clear what is stored under his name, or a new one called the same
// would inherit his tasks. Empty names are refused, and so are names with a bar, which separates
// entries in stored text.
TEST_F(RpgBag, TheNameOfARemovedCharacterIsFree) {
    auto& save = *bag->object->Get<PlayerSave>();
    EXPECT_FALSE(save.NewCharacter("") || save.NewCharacter("A|B"));
    ASSERT_TRUE(save.NewCharacter("Ann"));
    EXPECT_FALSE(save.NewCharacter("Ann"));
    // Of the two stored names just one is a task, so Load has to pass over the other and make a
    // single one.
    game::PlayerPrefsExtend::SetString("QUEST__Ann", "TestQuest1|EnemySpawner|");
    ASSERT_TRUE(save.Load());
    auto& log = *rt::FindFirst<PlayerQuestManager>();
    EXPECT_EQ(log.Quests.size(), 1u) << "only tasks are made from stored names";
    ASSERT_TRUE(save.RemoveCharacter());
    // Emptied by hand, so that a task found after the next Load could only have come from storage.
    log.Quests.clear();
    ASSERT_TRUE(save.NewCharacter("Ann"));
    ASSERT_TRUE(save.Load());
    EXPECT_TRUE(log.Quests.empty());
}

// He is saved with nothing on, and then puts on something new. Load must go back to the two things
// in his bag and to empty hands, and must not keep what he wears at that moment.
TEST_F(RpgBag, WearsNothingAfterALoadWhenNothingWasWorn) {
    auto& save = *bag->object->Get<PlayerSave>();
    bag->UnEquipAll();
    ASSERT_TRUE(save.NewCharacter("Ann"));
    EXPECT_EQ(game::PlayerPrefsExtend::GetString("ItemsEqIndex_Ann"), "%");
    bag->AddItem(7, 1);
    ASSERT_TRUE(save.Load());
    EXPECT_EQ(bag->ItemSlots.size(), 2u);
    EXPECT_FALSE(bag->IsExist(7) || bag->ItemsEquiped[0]->Active);
}

// This log tells tasks apart by object, not by kind: the same one given twice is taken once, while
// two of the same kind both stay. Completing the first must leave the second in place.
TEST_F(RpgBag, TheOlderLogHoldsTheVeryTasksItIsGiven) {
    auto& log = rt::Create("Older log").Add<RpgQuestManager>();
    world.Frame(0.02f);
    const auto task = [] {
        // The cast holds as long as the kind looked up by this name derives from QuestBase.
        return &static_cast<QuestBase&>(rt::Create("Task").Add(*QuestKind("TestQuest2")));
    };
    QuestBase &first = *task(), &second = *task();
    for (QuestBase* taken : {&first, &first, &second})
        log.AddQuest(*taken);
    EXPECT_EQ(log.Quests.size(), 2u);
    log.QuestCompleteCheck(first);
    EXPECT_EQ(log.Quests.size(), 2u) << "not done yet";
    // Six are put in and one is left, so completing the task has used up five.
    bag->AddItem(4, 6);
    world.Frame(0.02f);
    log.QuestCompleteCheck(first);
    EXPECT_EQ(bag->GetItemNum(4), 1);
    EXPECT_EQ(bag->Money, 350);
    EXPECT_EQ(log.Quests.size(), 1u);
}

TEST_F(RpgBag, EverySkillHurtsWhoStandsAhead) {
    auto& skills = *bag->object->Get<CharacterSkillManager>();
    for (const int skill : skills.SkillIndex) {
        const rt::Ref<rt::Object> enemy =
            Instantiate(*rt::LoadTemplate("Rpg/Fighters/Infected"), {0, 0, 3}, rt::FromYaw(180));
        // Refilled for each skill, so that none fails because the one before has used up the mana.
        bag->object->Get<CharacterStatus>()->SP = 16;
        world.Frame(0.02f);
        const int health = enemy->Get<CharacterStatus>()->HP;
        skills.DeploySkillIndex(skill);
        // 60 frames are 1.2 seconds, time for a skill that needs a while to reach him. The enemy
        // may be dead and gone by then, so the Ref is asked first and counts as hurt.
        for (int i = 0; i < 60; ++i)
            world.Frame(0.02f);
        EXPECT_TRUE(!enemy || enemy->Get<CharacterStatus>()->HP < health) << skill;
        rt::Destroy(enemy.Get());
        world.Frame(0.02f);
    }
}

// With the wand taken off, the blow must fall back to the reach of his hands: it hits at 1.2 and
// misses at 6.
TEST_F(RpgBag, AWizardWithoutHisWandStrikesWithHisHands) {
    constexpr int wand = 5;
    bag->AddItem(wand, 1);
    world.Frame(0.02f);
    // back() is the slot that AddItem has just filled, the wand's.
    bag->UnEquipItem(bag->ItemSlots.back());
    auto hurts = [&](float away) {
        const rt::Ref<rt::Object> enemy =
            Instantiate(*rt::LoadTemplate("Rpg/Fighters/Infected"), {0, 0, away}, rt::FromYaw(180));
        world.Frame(0.02f);
        const int health = enemy->Get<CharacterStatus>()->HP;
        auto& attack = *bag->object->Get<CharacterAttack>();
        // StartDamage has to come before DoAttack. No frame runs between them or before the check,
        // so the enemy is still at the distance that was asked for.
        attack.StartDamage();
        attack.DoAttack();
        const bool hurt = enemy->Get<CharacterStatus>()->HP < health;
        rt::Destroy(enemy.Get());
        world.Frame(0.02f);
        return hurt;
    };
    EXPECT_TRUE(hurts(1.2f));
    EXPECT_FALSE(hurts(6)) << "they don't reach as far as the wand";
}

// The target is within his reach but he doesn't strike, so he has no reason to keep running: the
// animation has to go from 1 back to 0. The long aiTime keeps his mood from changing in these few
// frames.
TEST_F(RpgBag, WhoShootsFromAfarStandsStillInReach) {
    rt::Object& enemy = Instantiate(*rt::LoadTemplate("Rpg/Fighters/Spitter"), {0, 0, 3}, rt::FromYaw(180));
    world.Frame(0.02f);
    auto& leader = *enemy.Get<AICharacterController>();
    leader.ObjectTarget = bag->object;
    leader.aiState = 1; // not in the mood to strike
    leader.aiTime = 1000;
    enemy.Get<rt::Animator>()->SetInt("State", 1); // he came running
    world.Frame(0.02f);
    world.Frame(0.02f);
    EXPECT_EQ(enemy.Get<rt::Animator>()->GetInt("State"), 0);
}

// Places are filled in order, so with the repeated entry refused, the two different ones take
// places 0 and 1 and place 2 stays free.
TEST(RpgShortcuts, ComeBackFromTheirText) {
    rt::World world;
    ShotcutRenderer bar, other;
    bar.Inz({0, 0}, nullptr);
    other.Inz({0, 0}, nullptr);
    bar.AddShotCut(2, 0, 1);
    bar.AddShotCut(2, 0, 1);
    bar.AddShotCut(1, 1, 0.1f);
    EXPECT_FALSE(bar.Shotcut[2].Active) << "each thing once";
    // Three parts are expected, and the last is missing here. Nothing may be made of half an
    // entry, and the good text loaded afterwards must still come out as it went in.
    other.LoadShotCut("True,|1,|0,");
    EXPECT_FALSE(other.Shotcut[0].Active) << "a part is missing";
    other.LoadShotCut(bar.SaveShotCut());
    EXPECT_EQ(other.SaveShotCut(), bar.SaveShotCut());
    EXPECT_FLOAT_EQ(other.Shotcut[1].cooldown, 0.1f);
}

} // namespace
