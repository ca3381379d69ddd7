// Tasks to kill: they can be done also where he has killed before.
#include "app/disk_copy.hpp"
#include "app/whole_story.hpp"
#include "characters/hunted.hpp"
#include "core/difficulty_type.hpp"
#include "core/game_manager.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/raider_status.hpp"
#include "core/transport.hpp"
#include "core/travel_state.hpp"
#include "core/visited_place.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "enemies/survivors/zozezuri_character_controller.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "items/inventory_manager.hpp"
#include "locations/bunker_glass_container_controller.hpp"
#include "locations/location_reloader.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/guide/nearby.hpp"
#include "quests/guide/next_goal.hpp"
#include "quests/place_on_map.hpp"
#include "quests/raiders/raider_dialog.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/windows/quest_list.hpp"
#include "quests/windows/quest_texts.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/location_exit.hpp"
#include "worldmap/off_screen_indicator.hpp"
#include "worldmap/place_card.hpp"

using namespace game;

namespace {

// Puts the story or the raiders' book at a chosen task, empties or fills a place, and checks what
// the game makes of it: whether the task closes, who lives there on the next visit, and where the
// star and the goal's text lead. The path is mostly the same: start a place, kill or clear its
// boxes, save the device, then start again, since the next visit works from what was stored.
// Star() and NextGoal::Now() are read after a short Play, as they follow the state of the game
// with a delay. Stored sets the story's step and is followed by Listen, because she speaks first.
struct Hunting : WholeStory {
    void Listen() { // until she has said all
        // At most 40 taps, so a talk that doesn't end fails the next check instead of hanging.
        for (int i = 0; i < 40 && Speaks(); ++i)
            Tap();
    }
    static void KillAll() {
        for (EnemyCharacterController* enemy : rt::FindAll<EnemyCharacterController>())
            Kill(*enemy);
        // The first loop reaches only those with an EnemyCharacterController. What else bears the
        // tag is killed through its base controller, except the glass containers. Each tagged
        // object must have such a controller, as it is used without a check.
        for (const rt::Object* left : rt::FindTagged("Enemy")) // plants and guns
            if (auto& one = *left->Get<BaseCharacterController>();
                !left->Get<BunkerGlassContainerController>()) {
                one.SetHealth(0);
                one.Die();
            }
    }
    // Makes the place empty rather than looking for an empty one: it kills all who are there and
    // saves, so the next Start finds nobody.
    void FindEmpty(const std::string& place, DifficultyType difficulty = DifficultyType::None) {
        Start(place, difficulty);
        KillAll();
        Play(0.1f);
        Device::Save();
    }
};

} // namespace

TEST_F(Hunting, APlaceWhereNobodyIsLeftIsCleared) {
    for (const auto& [step, place] :
         {std::pair{49, "bunker_01"}, std::pair{50, "bunker_01_floor1"}, std::pair{59, "Taun_City"}}) {
        SCOPED_TRACE(step);
        Stored(step, "", place);
        Listen();
        Play(3);
        EXPECT_FALSE(Speaks()) << "somebody is still there";
        // Hearing her out must not close the task by itself while enemies live.
        EXPECT_EQ(Index(), step);
        KillAll();
        Device::Save();
        // The step is stored again after the killing, so no kill happens while the task runs; only
        // the empty place can close it.
        Stored(step, "", place);
        Listen();
        Play(4);
        EXPECT_TRUE(Speaks());
        EXPECT_NE(ReadOn(), step);
    }
}

TEST_F(Hunting, TheMapWarnsOfNobodyWhoIsDead) {
    const auto danger = [](const char* place = "Suburbs") {
        for (const auto* card : rt::FindAll<LocationNameTransformUI>(true))
            if (card->place->object->Name() == place)
                return card->danger->text;
        // An unknown place gives an empty text, which matches neither of the warnings and so fails
        // the check.
        return std::string();
    };
    Start("Taun_City");
    // Saved with everybody alive, so the first warning is checked against a place that he has
    // visited but not cleared.
    Device::Save();
    Start("Locations");
    EXPECT_EQ(danger(), "Deadly: armed men");
    FindEmpty("Taun_City");
    Start("Locations");
    EXPECT_EQ(danger(), "Quiet");
    // Takes the place's stored state away, and the reloaders are told so directly; the card has to
    // change without the map being started again.
    PlayerPrefsExtend::DeleteKey("LocationSaveTaun_City");
    for (auto* place : rt::FindAll<LocationReloader>())
        place->Forgotten();
    EXPECT_EQ(danger(), "Deadly: armed men") << "others have come";
    // Places with two floors are emptied floor by floor, as each floor is a scene with a state of
    // its own.
    for (const char* place :
         {"bunker_03", "bunker_03_floor1", "CKS", "CKS_floor1", "GhostForest", "RodaShelter"})
        FindEmpty(place);
    Start("Locations");
    for (const char* place : {"Canyon bunker", "Radar stations Center", "Ghost Forest", "The Roda Shelter"})
        EXPECT_EQ(danger(place), "Quiet") << place;
    // 1860 seconds are 31 minutes, just past the half hour.
    rt::TrustedClock::Advance(1860); // Taun's armed men have been dead for half an hour
    for (const char* place : {"GhostForest", "RodaShelter"}) {
        Start(place);
        Play(4);
        Listen();
        // A minute and a half gives them time to turn up, should they be on their way.
        Play(90);
        EXPECT_TRUE(rt::FindAll<ZozezuriCharacterController>().empty()) << place;
    }
}

TEST_F(Hunting, WhoComesAfterHimFromAnotherFloorIsNoDanger) {
    Device::TellStory(false);
    Start("bunker_03_floor1");
    Play(1);
    const Hunted& hero = *Hunted::Instance;
    // Sorts them by whether they can walk to him. Those with a complete path are switched off; the
    // others are made to notice him, so that everyone left is after him but can't get there.
    for (auto* legs : rt::FindAll<EnemyMovementController>())
        if (rt::FindPath(legs->object->transform.Position(), hero.object->transform.Position()).status ==
            rt::PathStatus::Complete)
            legs->object->SetActive(false);
        else
            legs->HeroSpotted();
    Play(1);
    EXPECT_EQ(hero.HuntingEnemiesCount, 0);
    const rt::Vec3 above = hero.object->transform.Position();
    // On their floor the same hunters can reach him and now count, which shows that the 0 before
    // came from the missing path and not from their having lost him.
    hero.object->Get<rt::NavAgent>()->Warp(rt::FindObjectAt("Reactor/Arrival")->transform.Position());
    Play(1);
    EXPECT_GT(hero.HuntingEnemiesCount, 0);
    hero.object->Get<rt::NavAgent>()->Warp(above);
    Play(1);
    EXPECT_GT(hero.HuntingEnemiesCount, 0) << "a door that fell shut may open again";
    // After one second they still count, after seven no longer, so the wait before they are
    // dropped lies between the two.
    Play(6);
    EXPECT_EQ(hero.HuntingEnemiesCount, 0);
}

TEST_F(Hunting, WhoComesDownByThePortalCanLookRoundFirst) {
    Device::TellStory(false);
    Start("bunker_03_floor1");
    Play(7); // the quiet of his arrival is over
    const auto hunters = [] {
        return std::ranges::count_if(rt::FindAll<EnemyMovementController>(), [](const auto* legs) {
            // Only those in the far part, beyond x = 20, are counted.
            const bool there = legs->object->transform.Position().x > 20; // not who saw him go
            return there && legs->isHunting;
        });
    };
    Hunted::Instance->object->Get<rt::NavAgent>()->Warp(
        rt::FindObjectAt("Quarters/Down")->transform.Position());
    Play(5);
    // Five seconds after he comes down nobody may hunt him; within nine somebody must, or the
    // quiet would have no end.
    EXPECT_EQ(hunters(), 0);
    Play(4);
    EXPECT_GT(hunters(), 0) << "they stand near";
}

TEST_F(Hunting, SheMournsOnceTheButcherIsDead) {
    const char* bunker = "bunker_03_floor1";
    // Goes down with the story at step 61 and closes the task for this floor by hand, so that what
    // is left to wait for is the Butcher's death.
    const auto goDown = [&] {
        Stored(61, "", bunker);
        Listen();
        Play(1.2f);
        if (LivingEnemies() > 0) {
            EXPECT_TRUE(Star()->target && Star()->target->Tag() == "Enemy") << "first those of this floor";
        }
        Story().CloseQuest("", MiaQuestType::Kill_All_floor2);
        Play(4);
    };
    goDown();
    EXPECT_FALSE(Speaks());
    Start("Level01");
    Play(4);
    EXPECT_FALSE(Speaks()) << "he has gone home without a fight";
    EXPECT_FALSE(Story().HasNews());
    EXPECT_EQ(RunningQuests().front().text, "Kill the Butcher on floor 3 of the canyon bunker");
    EXPECT_EQ(NextGoal::Now().place.scene, bunker);
    ASSERT_TRUE(Star()->target);
    EXPECT_TRUE(Star()->target->Get<LocationExit>());
    // The same kind of enemy dies at home, where the Butcher is not. Without this a check by kind
    // alone would pass unseen.
    Instantiate(*rt::LoadTemplate("Enemy/Palach_new"), {4, 0, 4}, rt::FromYaw(0)); // noise calls such too
    KillAll();
    Play(4);
    EXPECT_FALSE(Speaks()) << "that was another";
    Start(bunker);
    Play(1.2f);
    // He stands on another floor than the Butcher, so the star has to show the way down first; at
    // the vault it shows the Butcher himself.
    EXPECT_EQ(Star()->target, rt::FindObjectAt("Quarters/Down")) << "from floor to floor";
    GoAndSee(*rt::FindObjectAt("Vault/Arrival"));
    Play(1.2f);
    EXPECT_EQ(Star()->target->Name(), "Palach_new(Clone)");
    KillAll();
    Device::Save();
    Start("Level01");
    AwaitHer();
    EXPECT_TRUE(Speaks());

    // Without its stored state the bunker is filled again, so a living Butcher is there and only
    // the noted death can make her speak.
    PlayerPrefsExtend::DeleteKey("LocationSavebunker_03_floor1"); // another has come there
    goDown();
    EXPECT_GT(LivingEnemies("Butcher"), 0);
    EXPECT_TRUE(Speaks()) << "his death was noted before she asked for it";

    KillAll();
    // Now the reverse: the note of his death is gone, and the empty place alone has to do.
    PlayerPrefsExtend::DeleteKey("StoryFallenButcher"); // as earlier versions left it
    Device::Save();
    goDown();
    EXPECT_TRUE(Speaks()) << "nobody is there any more";
    Listen();
    GoAndSee(*rt::FindObjectAt("Vault/Arrival"));
    Play(1.2f);
    // The star may have no target, so the body is looked up only if there is one, and the ASSERT
    // stops the test otherwise.
    const auto* body = Star()->target ? Star()->target->Get<BoxTrigger>() : nullptr;
    ASSERT_TRUE(body);
    EXPECT_TRUE(body->Holds(ItemName::Resources_BrainsOfZombies)) << "two of the five for the genome";
    // With all boxes empty there is nothing left to fetch here, so the star has to lead out.
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>())
        box->SetItems({});
    Play(1.2f);
    EXPECT_EQ(Star()->target, rt::FindObjectAt("Vault/Up")) << "the other portal has no power yet";
}

TEST_F(Hunting, WhenOnlyBrainsAreMissingTheStarLeadsToWhereGreatOnesLive) {
    // Gives the exit that the star points at, or null if it points at something else or at
    // nothing.
    const auto exit = [] { return Star()->target ? Star()->target->Get<LocationExit>() : nullptr; };
    const auto told = [&](const char* place) {
        return NextGoal::Now().text.find(std::string("Search: ") + place) != std::string::npos;
    };
    // Hands him all that the goal still lacks except the brains, so that they alone decide where
    // he is led.
    const auto giveTheRest = [] {
        for (const auto& [item, count] : NextGoal::Now().lacking)
            if (item != ItemName::Resources_BrainsOfZombies)
                Give(item, count);
        Device::Save();
    };
    Stored(62, "", "CKS_floor1");
    Listen();
    giveTheRest();
    // Starts the place again with those things in hand; what is still missing is now the brains.
    Stored(62, "", "CKS_floor1");
    Listen();
    KillAll();
    // Bodies hold brains too, so they are emptied after the killing, or the star would stay here.
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>())
        box->SetItems({});
    Play(1.2f);
    giveTheRest(); // what lay there for the laboratory's repair
    Play(1.2f);
    ASSERT_TRUE(exit()) << NextGoal::Now().text;
    EXPECT_TRUE(told("Deep ravine")) << NextGoal::Now().text;
    Start("CKS");
    GoAndSee(*rt::FindObject("Hatch"));
    Play(1.2f);
    ASSERT_TRUE(exit());
    // The hatch beside him leads back to the floor he has just emptied; the way has to go to the
    // map instead.
    EXPECT_EQ(exit()->SceneNameTo, "Locations") << "not down again";
    EXPECT_EQ(NextGoal::Now().place.scene, "Level03");

    Start("Level03", DifficultyType::Hard);
    Play(1.2f);
    ASSERT_TRUE(Star()->target);
    // Compares only the first nine letters, as the name of the copy goes on after them.
    EXPECT_EQ(Star()->target->Name().substr(0, 9), "Destroyer") << Star()->target->Name();
    KillAll();
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>())
        box->SetItems({});
    Play(1.2f);
    EXPECT_TRUE(exit());
    EXPECT_TRUE(told("Charred forest")) << NextGoal::Now().text;
    // Once Level03 is empty as well, the next place takes its turn.
    EXPECT_EQ(NextGoal::Now().place.scene, "Level02");
}

TEST_F(Hunting, SoItIsForTheRaiders) {
    constexpr int clearTheYard = 22;
    const auto status = [] { return RaiderQuests::Instance->book[clearTheYard].status; };
    Device::TellStory(false);
    Start("bunker_01");
    RaiderQuests::Instance->book.AgreeQuest(clearTheYard);
    RaiderQuests::Instance->book.AgreeQuest(clearTheYard + 1); // or the set would be done
    Play(3);
    EXPECT_EQ(status(), QuestStatus::Agree);
    // Gives the task back, so that the place is emptied while the task isn't running and no kill
    // can count for it.
    RaiderQuests::Instance->book.GiveBack(clearTheYard);
    FindEmpty("bunker_01");
    RaiderQuests::Instance->book.AgreeQuest(clearTheYard);
    Device::Save();
    Start("bunker_01");
    Play(2);
    // Taken in an empty place, the task has to close on arrival, or he could never finish it.
    EXPECT_EQ(status(), QuestStatus::Success);
}

TEST_F(Hunting, WhereSheSendsHimToKillSomeThereAreEnough) {
    FindEmpty("Level03", DifficultyType::Easy);
    Start("Level03", DifficultyType::Easy);
    // Without a task an emptied place stays empty; this is the ground against which the three
    // below are measured.
    EXPECT_EQ(LivingEnemies(), 0) << "nobody wants them";
    Stored(16);
    Listen();
    Device::Save();
    Start("Level03", DifficultyType::Easy);
    EXPECT_EQ(LivingEnemies("Bloodless"), 3);
    Kill(*rt::FindFirst<EnemyCharacterController>());
    Device::Save();
    Start("Level03", DifficultyType::Easy);
    // Three were wanted and one is dead, so 3 - 1 = 2. The place is not filled up to three at each
    // visit.
    EXPECT_EQ(LivingEnemies("Bloodless"), 2) << "no more than he still needs";
}

TEST_F(Hunting, WhileBrainsAreMissingSomebodyWhoCarriesThemLivesWhereSheSendsHim) {
    for (const char* place : {"Level03", "Level02"}) {
        SCOPED_TRACE(place);
        // Saves, enters the place again and counts those of the kind that carries brains.
        const auto comeBack = [&] {
            Device::Save();
            Start(place, DifficultyType::Hard);
            return LivingEnemies("Jock");
        };
        FindEmpty(place, DifficultyType::Hard);
        Stored(62);
        Listen();
        EXPECT_EQ(comeBack(), 1);
        KillAll();
        Give(ItemName::Resources_BrainsOfZombies, 5);
        EXPECT_EQ(comeBack(), 0) << "he has enough";
        // Takes the five away again and saves, or the next place would find him with enough and
        // bring nobody.
        InventoryManager::RemoveItem(ItemName::Resources_BrainsOfZombies, 5);
        Device::Save();
    }
}

TEST_F(Hunting, SoTheyAreWhereTheRaidersSendHim) {
    constexpr int killFlushes = 26;
    Device::TellStory(false);
    FindEmpty("Level02", DifficultyType::Hard);
    RaiderQuests::Instance->book.AgreeQuest(killFlushes);
    Device::Save();
    Start("Level02", DifficultyType::Hard);
    EXPECT_EQ(LivingEnemies("Flush"), 5);
    KillAll();
    TravelState::Instance->SaveTravelTransport(Transport::Moto, "Box");
    TravelState::Instance->ChangeFuel(Transport::Moto, 100);
    // Agreed again after the killing, then set to one done, so 5 - 1 = 4 have to be there.
    RaiderQuests::Instance->book.AgreeQuest(killFlushes);
    RaiderQuests::Instance->book.SetProgress(killFlushes, 1);
    Device::Save();
    Start("Level02", DifficultyType::Hard);
    // Makes sure that he is still riding in when they are counted: they must be in place before he
    // gets off.
    EXPECT_TRUE(PlayerMainCharacterController::IsArriving);
    EXPECT_EQ(LivingEnemies("Flush"), 4);
}

TEST_F(Hunting, WhileTheRaidersTasksRunTheStarLeadsToWhatTheyAskFor) {
    constexpr int clearTheCliffs = 21, bringOne = 27;
    const auto agree = [](int task) { RaiderQuests::Instance->book.AgreeQuest(task); };
    kRaiderStatus.Set(RaiderStatus::Working);
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    Stored(54);
    Listen();
    agree(clearTheCliffs);
    agree(bringOne);
    // Task and place are copied here, as they are still needed after later scenes have been
    // started.
    const Task bring = RaiderQuests::Instance->book[bringOne];
    const QuestLocation cliffs = RaiderQuests::Instance->book[clearTheCliffs].location;
    ASSERT_EQ(bring.type, QuestType::TakeItem);
    Device::Save();
    Start(cliffs.scene, cliffs.difficulty);
    Play(1.2f);
    ASSERT_TRUE(Star()->target);
    EXPECT_EQ(Star()->target->Tag(), "Enemy") << Star()->target->Name();
    EXPECT_EQ(NextGoal::Now().place.scene, cliffs.scene);
    KillAll();
    Play(2.2f);
    // With nobody left at the cliffs the star turns to the exit, on to the other task.
    EXPECT_TRUE(Star()->target && Star()->target->Get<LocationExit>()) << "nobody is left";
    Device::Save();

    Start("Level01");
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
    // The thing lies in a box at home and not in his bag, so the goal has to be to fetch it.
    woodpile.AddItem(bring.item.index);
    Play(1.2f);
    EXPECT_EQ(Star()->target, woodpile.object) << "it holds what they want";
    EXPECT_TRUE(BoxWindow::IsAskedFor(bring.item.index)) << "it is marked there";
    EXPECT_NE(NextGoal::Now().text.find("Fetch at home"), std::string::npos) << NextGoal::Now().text;
    // Now he carries one, so the star no longer cares for the woodpile.
    InventoryManager::AddItem(NewItem(bring.item.index, 1));
    Play(1.2f);
    EXPECT_TRUE(Star()->target && Star()->target->Get<LocationExit>()) << "now to their camp";
    EXPECT_EQ(NextGoal::Now().place.scene, kRaidersScene);
    Device::Save();
    Start(kRaidersScene);
    Play(1.2f);
    ASSERT_TRUE(Star()->target) << "he takes it";
    EXPECT_EQ(Star()->target->Name(), "Boss");
    RaiderDialog::Instance->Ok();
    Play(0.1f);
    EXPECT_TRUE(rt::FindFirst<QuestList>()->buttonComplete->Active())
        << "the list opens at what he has brought";
    // Two levels up from the prize's text lies the page that holds both the prize and the button
    // for the way.
    const rt::Object& page = *rt::FindFirst<QuestList>()->prizeText->object->Parent()->Parent();
    EXPECT_FALSE(page.FindPath("Prize/Text")
                     ->Get<rt::UiRect>()
                     ->OnScreen()
                     .Meets(page.FindPath("Way")->Get<rt::UiRect>()->OnScreen()))
        << "on the map the button to the way lay over what they promise";
}

TEST_F(Hunting, WhatTheRaidersWantBroughtHasAPlaceWhereItLies) {
    kRaiderStatus.Set(RaiderStatus::Working);
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    Stored(54);
    Listen();
    QuestBook& book = RaiderQuests::Instance->book;
    constexpr ItemName drive = ItemName::Resources_FlashDrive;
    // Agrees to each task that wants a drive, so the test doesn't rest on a task's number.
    for (const int i : book.Numbers())
        if (book[i].item.index == drive)
            book.AgreeQuest(i);
    const auto leadsTo = [](const char* place) {
        // The task's line, its place and the next goal must name the same place. The space before
        // the count is one that doesn't break.
        EXPECT_EQ(RunningQuests().back().text, fmt::format("Bring: Flash drive -\u00a00/3 ({})", place));
        EXPECT_EQ(PlaceName(RunningQuests().back().location), place) << "\"Show the way\"";
        EXPECT_EQ(PlaceName(NextGoal::Now().place), place);
    };
    Play(1.2f);
    leadsTo("Far forest");
    Device::Save();
    Start("Level02", DifficultyType::Medium);
    BoxTrigger* last = nullptr;
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>()) {
        box->SetItems({});
        // Keeps the last box with walkable ground within 2 of it; the star can only lead to one
        // that he can reach.
        if (rt::NearestWalkable(box->object->transform.Position(), 2))
            last = box;
    }
    ASSERT_TRUE(last);
    last->AddItem(drive);
    Play(1.2f);
    EXPECT_EQ(Star()->target, last->object);
    leadsTo("Far forest");
    // The last drive is gone, but boxes he hasn't searched may still hold one, so the star leads
    // to a box and not yet to the exit.
    last->SetItems({});
    Play(1.2f);
    EXPECT_TRUE(Star()->target && Star()->target->Get<BoxTrigger>())
        << "one may lie in what he hasn't searched";
    // Marks each box as searched; only then is there no reason to stay.
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>())
        box->firstCheck = false;
    Play(1.2f);
    EXPECT_TRUE(Star()->target && Star()->target->Get<LocationExit>());
    // With another stored place as his starting point, another forest is named for the same thing.
    kLocName.Set("ForestFar");
    Device::Save();
    Start("Locations");
    leadsTo("Pinery");
}

TEST_F(Hunting, WhatTheRaidersWantMadeSaysWhatIsMissingAndLeadsThere) {
    kRaiderStatus.Set(RaiderStatus::Working);
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    Stored(54);
    Listen();
    GameManager::Instance->SaveLVL(10, false);
    constexpr int makeFirstAid = 24;
    QuestBook& book = RaiderQuests::Instance->book;
    ASSERT_EQ(book[makeFirstAid].item.index, ItemName::Heal_FirstAid);
    book.AgreeQuest(makeFirstAid);
    book.SetProgress(makeFirstAid, 2);
    Play(1.2f);
    // Two of five are made, so three are missing: 24 pieces of cloth are 8 for each, and 3 spirits
    // are 1 for each.
    const std::string missing = ". Missing: Cloth\u00a024, Surgical spirit\u00a03";
    EXPECT_EQ(RunningQuests().back().text, "Make: First aid kit -\u00a02/5 (Far cliffs)");
    EXPECT_EQ(PlaceName(RunningQuests().back().location), "Far cliffs") << "\"Show the way\"";
    EXPECT_EQ(DetailOf(RunningQuests().back()).goal, "First aid kit: 2 of 5 (Far cliffs)" + missing);
    EXPECT_EQ(NextGoal::Now().text, "Finish the raiders' tasks" + missing + ". Search: Far cliffs");
    EXPECT_EQ(PlaceName(NextGoal::Now().place), "Far cliffs");
    // Spends all skill points; what the task says is missing must not change with them.
    GameManager::Instance->ChangePoints(-GameManager::Instance->points);
    Play(1.2f);
    EXPECT_EQ(DetailOf(RunningQuests().back()).goal, "First aid kit: 2 of 5 (Far cliffs)" + missing)
        << "one that he finds doesn't count, also when he has spent his skill points since";
    Device::Save();

    rt::Random::Seed(1); // now and then a visit's boxes hold none of it
    Start("Level03", DifficultyType::Easy);
    Play(1.2f);
    ASSERT_TRUE(Star()->target);
    EXPECT_FALSE(Star()->target->Get<LocationExit>()) << "here it lies";
    // Covers all the cloth, so that only the three spirits are left to find.
    InventoryManager::AddItem(NewItem(ItemName::Resources_PieceofCloth, 24));
    Device::Save();

    Start("Level01");
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
    // Three spirits are just what is missing, and they lie at home.
    for (int i = 0; i < 3; ++i)
        woodpile.AddItem(ItemName::Resources_Spirit);
    Play(1.2f);
    EXPECT_EQ(Star()->target, woodpile.object) << "nothing is missing: the rest lies ready";
    EXPECT_EQ(PlaceName(RunningQuests().back().location), "Home");
    InventoryManager::AddItem(NewItem(ItemName::Resources_Spirit, 3));
    Play(1.2f);
    // With everything in hand there is nowhere to go, so the star has no target and the goal
    // offers the crafting button instead.
    EXPECT_FALSE(Star()->target);
    EXPECT_STREQ(NextGoal::Now().button, "Actions/Craft");
}

TEST_F(Hunting, WhereTheRaidersSendHimLiesSomeOfItAlsoAfterTheStory) {
    kRaiderStatus.Set(RaiderStatus::Working);
    Stored(1000); // behind the last one
    constexpr int bringAWatch = 36;
    ASSERT_EQ(RaiderQuests::Instance->book[bringAWatch].item.index, ItemName::Resources_GoldWatches);
    RaiderQuests::Instance->book.AgreeQuest(bringAWatch);
    Device::Save();
    // Each visit starts from this copy, so none inherits the boxes of the one before.
    const DiskCopy disk(device);
    // By luck alone one visit in four would hold a watch, and six in a row only one time in 4096,
    // so six passes mean that it was placed.
    for (int visit = 0; visit < 6; ++visit) { // by chance three of four hold none
        rt::Random::Seed(static_cast<std::uint64_t>(visit));
        // The old world goes first, before the storage under it is exchanged.
        world.reset();
        disk.StartFrom(device);
        Start("Level02", DifficultyType::Medium);
        EXPECT_FALSE(Nearby::AllHolding({{ItemName::Resources_GoldWatches, 1}}).empty()) << visit;
    }
}

TEST_F(Hunting, TheStarStaysWithOneInfectedUntilAnotherIsClearlyNearer) {
    Start("Level02", DifficultyType::Easy);
    KillAll();
    const rt::Vec3 here = PlayerMainCharacterController::Instance->object->transform.Position();
    const auto bring = [here](float ahead) {
        // Moves the point onto walkable ground, or falls back to where he stands if there is none
        // within 2.
        const auto ground = rt::NearestWalkable(here + rt::Vec3(0, 0, ahead), 2);
        return &Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), ground.value_or(here), rt::FromYaw(0));
    };
    const auto next = [] {
        // Stores the choice as the one he is led to, which the next choice takes into account;
        // that is what keeps the star steady.
        Nearby::led = Nearby::Hunted();
        return Nearby::led.Get();
    };
    rt::Object* first = bring(16);
    EXPECT_EQ(next(), first);
    rt::Object* nearer = bring(13);
    // 13 against 16 is too little to change over, 6 against 16 is enough. When that one is dead,
    // the one at 13 is the nearest left.
    EXPECT_EQ(next(), first) << "a few steps don't turn him round";
    rt::Object* close = bring(6);
    EXPECT_EQ(next(), close);
    Kill(*close->Get<EnemyCharacterController>());
    EXPECT_EQ(next(), nearer);
}

TEST_F(Hunting, AllPlacesThatTheRaidersNameHoldEnough) {
    constexpr std::pair<int, const char*> hunts[] = {{23, "Zikhtel"}, {25, "Headcrab"}, {26, "Flush"}};
    Device::TellStory(false);
    Start("Level02");
    for (const auto& [quest, kind] : hunts) {
        // A copy, since the book is changed and scenes are started while the loop runs over it.
        const std::vector<QuestLocation> grounds = RaiderQuests::Instance->book[quest].grounds;
        EXPECT_FALSE(grounds.empty()) << kind;
        for (const QuestLocation& place : grounds) {
            SCOPED_TRACE(kind + (" in " + place.title));
            FindEmpty(place.scene, place.difficulty);
            // Agreed only after the place was emptied, so those found on the next visit are there
            // because of the task.
            RaiderQuests::Instance->book.AgreeQuest(quest);
            const int count = RaiderQuests::Instance->book[quest].count;
            Device::Save();
            Start(place.scene, place.difficulty);
            EXPECT_EQ(LivingEnemies(kind), count);
            // Without this the task would still run while the next place is emptied, and the kills
            // there would count for it.
            RaiderQuests::Instance->book.GiveBack(quest);
        }
    }
}

TEST_F(Hunting, HeIsToldOnceThatAnotherKindDoesNotCount) {
    std::vector<std::string> told;
    // The listener writes into told by reference, so it is removed below before told goes out of
    // scope.
    const int listener = News::Chat.Add([&](const std::string& news) { told.push_back(news); });
    Stored(16);
    Listen();
    Device::Save();
    Start("Level03", DifficultyType::Easy);
    Kill("Zombie_new", 1);
    EXPECT_TRUE(told.empty());
    Kill("Zikhtel_new", 2);
    News::Chat.Remove(listener);
    // Two of the wrong kind die but one message comes; the one killed first was of the right kind
    // and is all that is counted.
    EXPECT_EQ(told, std::vector<std::string>{"Zikhtel: not the kind she asked for"});
    EXPECT_EQ(Story().CurrentQuest()->countFact, 1);
}
