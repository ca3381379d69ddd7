// The whole small story, up to a new start of the program.
#include "core/player_prefs_extend.hpp"
#include "rpglayer/character/character_system.hpp"
#include "rpglayer/rpg_story.hpp"
#include "rpglayer/screens/player_character_ui.hpp"
#include "rpglayer/slots/character_creator.hpp"
#include "rpglayer/slots/db_game_manager.hpp"

using namespace game::rpg;

namespace {

TEST_F(RpgStory, FromANewCharacterToTheLastSaveAndBack) {
    Begin("RpgCharacters");
    Create("Ann", 185);
    Create("Bob", 245);
    Create("Bob", 305); // taken
    EXPECT_EQ(game::PlayerPrefsExtend::GetString("GAME_CHARACTER"), "Ann|Bob|");
    Tap({640, 465}); // has read why
    Tap({150, 605});
    Tap({100, 255}); // Bob
    Tap({1140, 605});
    Play(1);
    ASSERT_EQ(rt::ActiveSceneName(), "RpgArena");
    EXPECT_EQ(Stats().Name, "Bob");
    EXPECT_TRUE(Bag().IsExist(0) && Bag().IsExist(6)) << "a berserker's things";
    EXPECT_EQ(Bag().ItemsEquiped[0]->Index, 0);

    const Vec3 start = Hero().transform.Position();
    Touch(rt::Input::Phase::Began, {300, 400});
    Play(0.05f);
    Touch(rt::Input::Phase::Moved, {300, 300});
    Play(0.5f);
    Touch(rt::Input::Phase::Ended, {300, 300});
    Play(0.1f);
    EXPECT_GT(Hero().transform.Position().z, start.z + 1) << "a drag up walks ahead";

    // A task, and the ten blows that it takes.
    Trade(2);
    Tap(kFirstQuest);
    Tap(kAgree);
    auto& quests = *rt::FindFirst<PlayerQuestManager>();
    ASSERT_EQ(quests.Quests.size(), 1u);
    for (rt::Object* enemy : rt::FindTagged("Enemy"))
        rt::Destroy(enemy);
    rt::FindObject("Horde")->SetActive(false);
    const int money = Bag().Money;
    for (int i = 0; i < 10; ++i) {
        ASSERT_TRUE(Hero().Get<rt::NavAgent>()->Warp({0, 0, 2}));
        Hero().transform.SetRotation(rt::FromYaw(0));
        const rt::Ref<rt::Object> enemy =
            Instantiate(*rt::LoadTemplate("Rpg/Fighters/Infected"), {0, 0, 3.4f}, rt::FromYaw(180));
        for (int blows = 0; enemy && blows < 20; ++blows)
            Hold(kStrike, 0.5f);
        ASSERT_FALSE(enemy) << i;
    }
    const auto marks = rt::FindTagged("Untagged");
    for (const rt::Ref<rt::Object>& mark : std::vector<rt::Ref<rt::Object>>(marks.begin(), marks.end()))
        if (mark && mark->Name() == "Gold(Clone)")
            Hero().Get<rt::NavAgent>()->Warp(mark->transform.Position()), Play(0.2f);
    EXPECT_GT(Bag().Money, money) << "what fell lies in his purse";
    EXPECT_GT(Stats().LEVEL, 1);

    Trade(2);
    Tap(kFirstQuest);
    const int before = Bag().Money;
    Tap(kAgree);
    EXPECT_EQ(Bag().Money, before + 100);
    EXPECT_TRUE(quests.Quests.empty());

    // A key for the chest, and a blade that is sold again.
    Trade(0);
    Tap(Row(1));
    Tap(Row(2));
    EXPECT_TRUE(Bag().IsExist(3) && Bag().IsExist(1));
    EXPECT_EQ(Bag().ItemsEquiped[0]->Index, 1) << "worn at once";
    Tap(kClose);
    Trade(1);
    const auto blade = static_cast<int>(Bag().FindSlotIndexFromItem(1));
    Tap(Row(blade));
    EXPECT_FALSE(Bag().IsExist(1));
    EXPECT_FALSE(Bag().ItemsEquiped[0]->Active) << "sold out of his hand";
    Tap(kClose);
    const rt::Ref<rt::Object> chest = rt::FindObject("Chest");
    StandBefore(*chest, 1.2f);
    Hold(kStrike, 1);
    Play(5);
    EXPECT_FALSE(chest);
    EXPECT_FALSE(Bag().IsExist(3)) << "the key is used up";

    // The first skill stands on the bar from the start, and is cast by its key.
    const int mana = Stats().SP;
    Key("1");
    Play(0.6f);
    EXPECT_LT(Stats().SP, mana);

    // A second task stays open.
    Trade(2);
    Tap({960 + 100, 20 + 97});
    Tap(kAgree);
    ASSERT_EQ(quests.Quests.size(), 1u);

    Tap(kPause);
    EXPECT_EQ(rt::Time().scale, 0);
    const int level = Stats().LEVEL, kept = Bag().Money;
    const std::size_t things = Bag().ItemSlots.size();
    Tap({640, 450});
    Play(0.5f);
    EXPECT_EQ(rt::ActiveSceneName(), "RpgCharacters");
    EXPECT_EQ(rt::Time().scale, 1);
    EXPECT_FALSE(rt::FindFirst<PlayerManagerDB>() || rt::FindFirst<DBGameManager>());

    world = nullptr;
    rt::ValueStore::Close();
    Begin("RpgCharacters");
    const auto& creator = *rt::FindFirst<CharacterCreator>();
    ASSERT_EQ(creator.characterList.size(), 2u);
    EXPECT_EQ(creator.CharacterStarter->Get<CharacterStatus>()->Name, "Bob") << "played last";
    EXPECT_EQ(creator.characterList[0].Level, 1);
    Tap({230, 150}); // Ann, by her name
    EXPECT_EQ(creator.CharacterStarter->Get<CharacterInventory>()->Money, 50) << "Ann is as she was";
    EXPECT_TRUE(creator.CharacterStarter->Get<CharacterInventory>()->IsExist(1));
    Tap({100, 255});
    Tap({1140, 605});
    Play(1);
    EXPECT_EQ(Stats().LEVEL, level);
    EXPECT_EQ(Bag().Money, kept);
    EXPECT_EQ(Bag().ItemSlots.size(), things);
    EXPECT_TRUE(Hero().Get<PlayerCharacterUI>()->shotcutRenderer.Shotcut[0].Active);
    EXPECT_EQ(rt::FindFirst<PlayerQuestManager>()->Quests.size(), 1u);
}

TEST_F(RpgStory, EnemiesChaseAndStrike) {
    Begin("RpgArena");
    rt::FindObject("Horde")->SetActive(false);
    rt::FindObject("Shelter")->SetActive(false);
    for (const char* kind : {"Infected", "Spitter", "Brute"}) {
        for (rt::Object* enemy : rt::FindTagged("Enemy"))
            rt::Destroy(enemy);
        ASSERT_TRUE(Hero().Get<rt::NavAgent>()->Warp({0, 0, 2}));
        Instantiate(*rt::LoadTemplate(std::string("Rpg/Fighters/") + kind), {0, 0, 7}, rt::FromYaw(180));
        Stats().HP = 1000;
        Stats().BaseHPmax = 1000;
        Stats().HPregen = 0;
        Play(25);
        EXPECT_LT(Stats().HP, 980) << kind;
    }
}

TEST_F(RpgStory, ControlsThatComeBackLeaveHimWhereHeIs) {
    Begin("RpgArena");
    rt::Object& controls = *rt::FindObject("Controls");
    const auto choose = [&](std::size_t chosen) {
        for (std::size_t i = 0; i < controls.Children().size(); ++i)
            controls.Children()[i]->SetActive(i == chosen);
        Play(0.5f);
    };
    choose(1);
    choose(0);
    const Vec3 place(-3, 0, -7);
    ASSERT_TRUE(Hero().Get<rt::NavAgent>()->Warp(place));
    choose(1);
    EXPECT_LT(glm::distance(Hero().transform.Position(), place), 0.5f);
}

TEST_F(RpgStory, BuriedCoinsComeUpOnceUnderHisFeet) {
    Begin("RpgArena");
    rt::FindObject("Horde")->SetActive(false);
    const int before = Bag().Money;
    const Vec3 place = rt::FindObject("Buried coins")->transform.Position();
    ASSERT_TRUE(Hero().Get<rt::NavAgent>()->Warp({place.x, 0, place.z}));
    Play(3);
    EXPECT_GT(Bag().Money, before);
    EXPECT_FALSE(rt::FindObject("Buried coins"));
}

TEST_F(RpgStory, EndsWhenTheHeroFalls) {
    Begin("RpgArena");
    Play(0.5f);
    EXPECT_EQ(Stats().Name, "Player") << "begun without a choice";
    Bag().Money = 77;
    Stats().HP = 0;
    Play(0.2f);
    EXPECT_FALSE(rt::FindFirst<PlayerManagerDB>());
    EXPECT_FALSE(rt::FindFirst<DBGameManager>()->IsPlaying);
    Tap({640, 450});
    Play(0.5f);
    ASSERT_EQ(rt::ActiveSceneName(), "RpgCharacters");
    Tap({1140, 605});
    Play(1);
    EXPECT_EQ(Bag().Money, 77);
    Play(0.1f);
    EXPECT_EQ(Stats().HP, Stats().HPmax) << "he comes back rested";

    Stats().HP = 0;
    Play(0.2f);
    Tap({640, 390}); // again, at once
    Play(0.5f);
    ASSERT_EQ(rt::ActiveSceneName(), "RpgArena");
    ASSERT_TRUE(rt::FindFirst<PlayerManagerDB>());
    EXPECT_EQ(Stats().Name, "Player");
    EXPECT_TRUE(rt::FindFirst<DBGameManager>()->IsPlaying);
    EXPECT_EQ(rt::FindAll<DBGameManager>().size(), 1u);
}

TEST_F(RpgStory, AKilledProgramCostsHalfAMinuteAtMost) {
    Begin("RpgArena");
    rt::FindObject("Horde")->SetActive(false);
    Play(0.5f);
    Bag().Money = 77;
    Play(31);
    world = nullptr;
    rt::ValueStore::Close();
    Begin("RpgArena");
    EXPECT_EQ(Bag().Money, 77);
}

TEST_F(RpgStory, EscapeClosesWhatIsOpenThenPausesAndNeverLosesTheGame) {
    Begin("RpgArena");
    Play(0.5f);
    auto& screen = *Hero().Get<PlayerCharacterUI>();
    Tap({170, 665});
    ASSERT_TRUE(screen.statueRenderer.Show);
    Key("Escape");
    EXPECT_FALSE(screen.statueRenderer.Show);
    EXPECT_EQ(rt::Time().scale, 1);
    Trade(0);
    Key("Escape");
    EXPECT_EQ(rt::Time().scale, 1) << "it only ended the talk";
    EXPECT_FALSE(screen.Talking);
    Key("Escape");
    EXPECT_EQ(rt::Time().scale, 0);
    Key("Escape");
    EXPECT_EQ(rt::Time().scale, 1);
    EXPECT_FALSE(world->Quitting());
}

TEST_F(RpgStory, StrikesWhoeverStandsBesideHim) {
    Begin("RpgArena");
    rt::FindObject("Horde")->SetActive(false);
    for (rt::Object* enemy : rt::FindTagged("Enemy"))
        rt::Destroy(enemy);
    for (const Vec2 place : {kStrike, Vec2(300, 300)}) { // a mere tap strikes on either half
        ASSERT_TRUE(Hero().Get<rt::NavAgent>()->Warp({0, 0, 2}));
        Hero().transform.SetRotation(rt::FromYaw(0));
        const rt::Ref<rt::Object> enemy =
            Instantiate(*rt::LoadTemplate("Rpg/Fighters/Infected"), {0, 0, 0.6f}, rt::FromYaw(0));
        for (int blows = 0; enemy && blows < 25; ++blows) {
            Tap(place);
            Play(0.5f);
        }
        EXPECT_FALSE(enemy) << place.x;
    }
}

TEST_F(RpgStory, SellsTheSpareBladeBeforeTheOneInHand) {
    Begin("RpgArena");
    Play(0.5f);
    Bag().AddItem(1, 1);
    const ItemSlotRef blades = Bag().ItemSlots[0];
    ASSERT_EQ(blades->Num, 2);
    const auto sell = [&] {
        const ItemCollector& machete = *Bag().itemManager->Find(1);
        ActionFor(Bag(), blades, machete, ItemRenderMode::Sell).act(Bag(), blades, machete);
    };
    sell();
    EXPECT_TRUE(Bag().CheckEquiped(blades));
    sell();
    EXPECT_FALSE(Bag().CheckEquiped(blades));
}

TEST_F(RpgStory, AWandOpensTheChestToo) {
    Begin("RpgArena");
    rt::FindObject("Horde")->SetActive(false);
    for (rt::Object* enemy : rt::FindTagged("Enemy"))
        rt::Destroy(enemy);
    Bag().AddItem(5, 1);
    Bag().AddItem(3, 1);
    const rt::Ref<rt::Object> chest = rt::FindObject("Chest");
    StandBefore(*chest, 1.2f);
    Hold(kStrike, 1);
    Play(6);
    EXPECT_FALSE(chest);
}

TEST_F(RpgStory, TheWoodClosesTheArena) {
    Begin("RpgArena");
    for (const Vec3 way : {Vec3(0, 0, 30), Vec3(30, 0, 0), Vec3(-20, 0, -20)}) {
        ASSERT_TRUE(Hero().Get<rt::NavAgent>()->Warp(glm::normalize(way) * 18.f));
        for (int i = 0; i < 300; ++i) {
            Hero().Get<CharacterSystem>()->MoveToPosition(way, 1, 1);
            Play(1 / 60.f);
        }
        EXPECT_LT(glm::length(Hero().transform.Position()), 24) << way.x;
    }
    const auto beyond = rt::NearestWalkable({27, 0, 27}, 5);
    ASSERT_TRUE(beyond);
    EXPECT_EQ(rt::FindPath(Hero().transform.Position(), *beyond).status, rt::PathStatus::Partial)
        << "no gap anywhere, however the ground rises";
}

} // namespace
