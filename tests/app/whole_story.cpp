/*
 * Plays the story through in worlds that are restarted many times, working the game's own
 * triggers, windows and events from outside. PlayFrom walks the table of quests; PlayStep reads
 * her message, gets him to the right scene, lets Do bring about what the step needs and waits for
 * the index to turn up in done. Progress has to be saved before a restart, so KillAndGo saves and
 * then calls Start. The world moves only when Play gives it frames, which is why most checks come
 * after a short play. At the end done must match wanted, step for step.
 */
#include "app/whole_story.hpp"

#include "app/places.hpp"
#include "building/anothers_wall_object.hpp"
#include "building/building_assistant.hpp"
#include "core/first_steps.hpp"
#include "core/game.hpp"
#include "core/item_names.hpp"
#include "core/location_name.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "core/skills_state.hpp"
#include "core/travel_state.hpp"
#include "core/visited_place.hpp"
#include "crafting/craft_object.hpp"
#include "crafting/crafting_window_standard.hpp"
#include "crafting/learning.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hud/building/ui_controller.hpp"
#include "hud/menu_exit.hpp"
#include "inventory/box_trigger.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "locations/broken_containers.hpp"
#include "locations/hinted_pick_up.hpp"
#include "locations/mining_object.hpp"
#include "locations/pine_tree_object.hpp"
#include "quests/radio/radio_ui.hpp"
#include "quests/raiders/raider_dialog.hpp"
#include "quests/raiders/raider_ui.hpp"
#include "quests/story/find.hpp"
#include "quests/story/sight.hpp"
#include "quests/tutorial/tutorial_pointer.hpp"
#include "quests/windows/quest_list.hpp"
#include "store/store.hpp"
#include "trade/deal.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/location_exit.hpp"
#include "worldmap/off_screen_indicator.hpp"
#include "worldmap/threat/threat_of_attack.hpp"

#include <algorithm>
#include <stdexcept>

namespace game {

// Uses the first count things that can be worked on, leaving iron out, and fails if there are too
// few: asked for 3 with two at hand, count ends at 1.
template<class T, class F> static void Each(int count, F&& use) {
    for (T* thing : rt::FindAll<T>())
        if (count > 0 && thing->CanInteract() && !dynamic_cast<IronMineObject*>(thing)) {
            use(*thing);
            --count;
        }
    EXPECT_EQ(count, 0);
}

void StoryPlay::SetUp() {
    rt::Screen::SetSize(1280, 720);
    // Set before Start, so that the first world already begins with the story on.
    Device::TellStory(true);
    Start("Level01");
}

// Touches are fed into rt::Input and not into the world, so they are cleared apart, or the next
// test could begin with a finger down.
void StoryPlay::TearDown() {
    world.reset();
    rt::Input::Reset();
}

// The old world is taken down before the device restarts, and not merely replaced by emplace
// afterwards. The travel state is filled once the scene is started but before the first frames, so
// these already find the place, the difficulty and the neighbour.
void StoryPlay::Start(const std::string& scene, DifficultyType difficulty) {
    rt::Input::Reset();
    world.reset();
    device.Restart();
    world.emplace();
    UseSceneFiles(*world);
    app::StartIn(scene);
    TravelState::Instance->SetCurrentLocation(scene);
    TravelState::Instance->difficulty = difficulty;
    TravelState::Instance->CurrentNeighbor = scene.starts_with("Neighbor") ? kNairborRoda.Get() : "";
    Play(0.5f);
}

void StoryPlay::Start(const std::string& scene) {
    Start(scene, DifficultyType::None);
}

// Runs whole frames of a twentieth of a second and rounds up: 0.1 gives two frames, 0.12 gives
// three, zero none.
void StoryPlay::Play(float seconds) {
    for (float t = 0; t < seconds; t += 1.0f / 20)
        world->Frame(1.0f / 20);
}

const OffScreenIndicator* StoryPlay::Star() {
    return rt::FindObject("Hud")->FindPath("GoalWay/Clear/Way")->Get<OffScreenIndicator>();
}

// Waits up to 3.5 seconds (35 x 0.1) and doesn't fail if she stays silent; callers test Speaks
// themselves.
void StoryPlay::AwaitHer() {
    for (int i = 0; i < 35 && !Speaks(); ++i)
        Play(0.1f);
}

// The press and the release get two frames each, so the interface sees them apart. The position is
// worked out anew for each tap, as the frame may have moved.
void StoryPlay::Tap() {
    const rt::Vec2 at = Radio().FindPath("Frame")->Get<rt::UiRect>()->OnScreen().Centre();
    rt::Input::FeedTouch(0, rt::Input::Phase::Began, at);
    Play(0.1f);
    rt::Input::FeedTouch(0, rt::Input::Phase::Ended, at);
    Play(0.1f);
}

// Writes a saved story by hand and starts from it. For step 7 the quests below 7 are Completed, 7
// is in Briefing and later ones are None. What is passed as more goes in after the quests of the
// table, inside the same list.
void StoryPlay::Stored(int step, const std::string& more, const char* place) {
    std::string text;
    for (const MiaQuest& quest : ReadStory())
        text += fmt::format(
            "<quest index=\"{}\"><countFact>0</countFact><status>{}</status><items>{}</items></quest>",
            quest.index,
            quest.index < step    ? "Completed"
            : quest.index == step ? "Briefing"
                                  : "None",
            quest.items.empty() ? "" : "0");
    PlayerPrefsExtend::SetString("MiaQuests", "<MiaQuests><Quests>" + text + more + "</Quests></MiaQuests>");
    Device::Save();
    Start(place);
}

// Stops at 40 taps, when she falls silent or when the index changes, whichever is first. An
// unchanged result means that no new step has begun.
int StoryPlay::ReadOn() {
    const int before = Index();
    for (int i = 0; i < 40 && Speaks() && Index() == before; ++i)
        Tap();
    return Index();
}

// The sight itself may stand where nobody can walk, so he is put on the nearest walkable point,
// looked for with a reach of 1.5. If there is none, the ASSERT leaves him where he was.
void StoryPlay::GoAndSee(const rt::Object& sight) {
    const auto near = rt::NearestWalkable(sight.transform.Position(), 1.5f);
    ASSERT_TRUE(near);
    PlayerMainCharacterController::Instance->object->Get<rt::NavAgent>()->Warp(*near);
}

void WholeStory::KillAndGo(const std::string& scene, DifficultyType difficulty) {
    Device::Save();
    Start(scene, difficulty);
}

// Her silence at the start is accepted, but after 60 taps she must have finished, or the message
// still showing is reported.
void WholeStory::Read() {
    Play(0.1f);
    AwaitHer();
    for (int i = 0; i < 60 && Speaks(); ++i)
        Tap();
    EXPECT_FALSE(Speaks()) << Message();
}

// Plays no frames, so the loops that call it land blow after blow at the same moment of the game.
void WholeStory::Work(InteractionObject& thing) {
    thing.ResetInventoryCheck();
    thing.ApplyIteraction();
}

// Ends when HitCount is down to zero. There is no cap, so each blow has to lower it.
void WholeStory::FellOrBreak(ResourceNode& node) {
    while (node.HitCount > 0)
        Work(node);
}

// Die comes first, so that the death is dealt with while the object is still there. Callers don't
// touch the enemy afterwards.
void WholeStory::Kill(EnemyCharacterController& enemy) {
    enemy.Die();
    Destroy(enemy.object); // else each later start would lay down all the dead anew
}

// Each one is made and killed before the next, so they don't stand together. A count of zero or
// less makes none.
void WholeStory::Kill(const char* infected, int count) {
    while (count-- > 0)
        Kill(*Instantiate(*rt::LoadTemplate(std::string("Enemy/") + infected), {0, 0, -8}, rt::FromYaw(0))
                  .Get<EnemyCharacterController>());
}

void WholeStory::Give(ItemName item, std::uint32_t count) {
    EXPECT_TRUE(InventoryManager::AddItem(NewItem(item, count))) << rt::EnumName(item);
}

// The recipe is found by ID, but its points are booked under _ID; the two are different fields.
// The level is raised just as far as the recipe needs and isn't lowered. The materials for one
// piece are given right before it is made, and the extra second of play lets the craft finish.
void WholeStory::Make(int blueprintId, int times) {
    for (const CraftingCategory* category : HandCategories())
        for (const CraftingBlueprint& blueprint : category->blueprints) {
            if (blueprint.ID != blueprintId)
                continue;
            PlayerState::Instance->LVL = std::max(PlayerState::Instance->LVL, blueprint.accessLevel);
            SkillsState::Instance->AddBlueprintPoints(blueprint._ID, 1);
            for (; times > 0; --times) {
                for (const ItemAmountRow& row : blueprint.requiredItems)
                    Give(row.item, row.amount);
                auto& window = *CraftingWindowStandard::Instance;
                window.window->Show();
                window.SetCraftingBlueprint(blueprint);
                window.OnCraftButtonClicked();
                Play(blueprint.craftingTimeDuration + 1);
                EXPECT_FALSE(Speaks()) << "he is still at his recipes";
                window.window->Hide();
            }
            return;
        }
    ADD_FAILURE() << "no recipe " << blueprintId;
}

void WholeStory::Search(BoxTrigger& box) {
    EXPECT_TRUE(box.Use());
    box.UnUse();
}

// Writes the parts straight into the building model, without materials or placing. Count 8 fills
// the cells with mapJ 0 to 7.
void WholeStory::Stand(ItemName built, int count) {
    for (Cell cell; cell.mapJ < count; ++cell.mapJ)
        BuildingModel::Instance->AddItemToCollection(
            {"", *InventoryManager::GetBuildingBlueprint(rt::EnumName(built)), cell, 0});
}

// Called straight after Stand, so that building mode opens and closes with the new parts already
// in the model.
void WholeStory::LookIntoTheBuildingWindow() {
    rt::FindFirst<UIController>()->EnterBuildingMode();
    BuildingAssistant::Instance->HideBuildingMode();
}

// The knob is turned to the middle of the raiders' range, away from both its ends, and the message
// is asked for after that. The button has to be active before he accepts and inactive after, and
// the status then shows that they have called.
void WholeStory::AnswerTheirCall() {
    RadioUI& radio = *RadioUI::Instance;
    radio._window->Show();
    radio.tuning->object->transform.SetLocalRotation(
        rt::FromEuler({0, 0, RadioStations::RangeOf(RadioWave::Raider).Middle()}));
    radio.GenerateMessage();
    EXPECT_TRUE(radio.acceptButton->object->Active());
    radio.Accept();
    RaiderDialog::Instance->Ok();
    EXPECT_FALSE(radio.acceptButton->object->Active());
    radio._window->Hide();
    EXPECT_EQ(Status(), RaiderStatus::Called);
}

// Throws where an ASSERT would merely return from here, leaving the caller to use a dialog that
// may not exist. He is put one unit from the boss and given half a second before he speaks to him.
void WholeStory::TalkToTheBoss() {
    const rt::Object* room = rt::FindObject("LivingRoom");
    const rt::Object* living = room ? room->FindPath("Boss") : nullptr;
    if (!living || !RaiderDialog::Instance) // whoever calls goes on with what he says
        throw std::runtime_error("no raiders' boss to talk to in " + rt::ActiveSceneName());
    auto& boss = *living->Get<InteractionObject>();
    auto& hero = *PlayerMainCharacterController::Instance;
    hero.object->Get<rt::NavAgent>()->Warp(boss.object->transform.Position() + rt::Vec3(0, 0, -1));
    Play(0.5f);
    boss.ApplyIteraction();
}

// Skips the tasks through the quest list instead of doing them. The last skip has to bring up the
// proposal of a raid by itself. He first puts it off, which must close the window, and then talks
// to the boss again and agrees, so both answers are tried.
void WholeStory::DoTheirTasks() {
    TalkToTheBoss();
    RaiderDialog::Instance->Ok();
    TalkToTheBoss();
    PlayerState::Instance->SaveGold(1000);
    auto& list = *rt::FindFirst<QuestList>();
    EXPECT_TRUE(list.flagDialogueWithRaider);
    for (const QuestEntry& task : RunningQuests())
        if (task.questStarter == QuestStarter::Raiders) {
            list.ShowTask(task);
            list.RaiderQuestSkip();
        }
    EXPECT_EQ(Status(), RaiderStatus::RaidProposed);
    EXPECT_TRUE(RaiderDialog::Instance->window->shown);
    RaiderDialog::Instance->object->FindPath("Frame/Later")->Get<rt::Button>()->Click(); // he thinks it over
    EXPECT_FALSE(RaiderDialog::Instance->window->shown);
    TalkToTheBoss();
    EXPECT_TRUE(RaiderDialog::Instance->window->shown);
    RaiderDialog::Instance->Agree();
    EXPECT_EQ(Status(), RaiderStatus::SentOut);
}

void WholeStory::BreakIn() {
    auto& wall = *rt::FindFirst<AnothersWallObject>();
    while (!wall.IsBroken())
        Work(wall);
}

// The steel doors go first, then the safe. It is held in a Ref and tested before each blow, since
// it may be gone after the last one.
void WholeStory::OpenTheSafe() {
    for (AnothersWallObject* wall : rt::FindAll<AnothersWallObject>())
        while (wall->object->Name().starts_with("Steel_door") && !wall->IsBroken())
            Work(*wall);
    const rt::Ref<BreakableContainerObject> safe = BoxOfFind(58)->Get<BreakableContainerObject>();
    while (safe && safe->HitCount > 0)
        Work(*safe);
}

// Taps whatever fills the bag and not just the item named, so he should come with nothing else
// that he means to keep. The button for no share must be active before the taps and inactive
// after.
void WholeStory::ShareWithThem(ItemName item) {
    TalkToTheBoss();
    Play(0.1f);
    auto& window = *rt::FindFirst<RaiderUI>();
    EXPECT_TRUE(window.window->shown);
    EXPECT_TRUE(window.noShareButton->Active());
    for (const auto& slot : window.bag->Slots())
        if (slot->item())
            window.Tapped(*slot->object->Get<ShopSlot>());
    Play(0.1f);
    EXPECT_FALSE(window.noShareButton->Active());
    window.OnCraftButtonClicked();
    EXPECT_EQ(InventoryManager::GetItemCount(item), 0u);
}

// Brings about what a step needs by the shortest way: things are given, enemies made and killed,
// events raised directly. It expects the right scene to be running and the step to be agreed to,
// which PlayStep sees to.
void WholeStory::Do(const MiaQuest& quest) {
    using enum MiaQuestType;
    // An empty recipe for the cases that need some blueprint to pass on, the crafted event and the
    // two deals.
    const CraftingBlueprint present;
    switch (quest.type) {
    case None:
        for (BoxTrigger* box : rt::FindAll<BoxTrigger>())
            if (box->_uniqueName == quest.addParam)
                return Search(*box);
        return void(ADD_FAILURE() << quest.addParam);
    case Kill_Bloodless:
        return Kill("Zombie_new", quest.count);
    case Kill_Zikhtel:
        return Kill("Zikhtel_new", quest.count);
    case Kill_All:
        // This one also makes sure of a death in a place where nobody is left.
        Kill("Zombie_new", 1); // whoever has died before does so again
        for (EnemyCharacterController* enemy : rt::FindAll<EnemyCharacterController>())
            Kill(*enemy);
        return;
    case Pickup:
        if (quest.items.front().itemId == ItemName::Food_Berries)
            return Each<BushObject>(1, Work);
        // Three stones and three logs are picked up whatever counts the step lists.
        Each<StonePickUpObject>(3, Work);
        return Each<PineLogPickUpObject>(3, Work);
    case ItemsInInventory:
        for (const ItemMiaQuest& item : quest.items)
            Give(item.itemId, static_cast<std::uint32_t>(item.count));
        return;
    case Craft:
        return Make(quest.items.front().blueprintId, quest.items.front().count);
    case CraftInPlant:
        for (const ItemMiaQuest& item : quest.items)
            OnItemCrafted({{}, present, item.itemId, static_cast<std::uint32_t>(item.count), false});
        return;
    case VisitArea:
        if (const rt::Object* sight = StillToSee(quest.index))
            GoAndSee(*sight);
        return;
    case CheckMail:
        Game::OpeningStore("Basket button", "");
        Play(0.5f);
        EXPECT_FALSE(Speaks()) << "he reads his mail";
        return rt::FindFirst<Store>()->mainMenuStore->Hide();
    case CutDownTrees:
        return Each<PineTreeObject>(quest.count, FellOrBreak);
    case HarvestStoneNodes:
        return Each<MiningObject>(quest.count, FellOrBreak);
    case Building:
        Stand(ItemName::Building_Wall1, 8);
        Stand(ItemName::Building_Floor1, 4);
        return LookIntoTheBuildingWindow();
    case BuildingRadio:
        Stand(ItemName::Furniture_Radio, 1);
        return LookIntoTheBuildingWindow();
    case LootContainers:
        // A count of zero still means one box. FindFirst may give the same box again, which is
        // opened anew.
        for (int i = 0; i < std::max(1, quest.count); ++i)
            Search(*rt::FindFirst<BoxTrigger>());
        return;
    case CompleteQuestsRaiders:
        return DoTheirTasks();
    case RaidersShare:
        // If the raiders' tasks haven't been done yet, they are done first, and he passes through
        // the map. The watches are given after the last restart, right before they are shared.
        if (Status() == RaiderStatus::Called) {
            DoTheirTasks();
            KillAndGo("Locations", DifficultyType::None);
        }
        KillAndGo(kTipOff, DifficultyType::None);
        BreakIn();
        KillAndGo("RaiderCamp", DifficultyType::None);
        Give(ItemName::Resources_GoldWatches, 5);
        ShareWithThem(ItemName::Resources_GoldWatches);
        EXPECT_EQ(Status(), RaiderStatus::Shared);
        return;
    case CompleteQuestAdventurer:
        return void(Deal{"Quest", &present}.Trade());
    case ExchangeWithTrader:
        return void(Deal{"Trader", &present}.Trade());
    case RepairOilPump:
        for (CraftObject* bench : rt::FindAll<CraftObject>())
            if (bench->IsBroken())
                bench->Repaired();
        return;
    case FindPasswordBunker: {
        RadioUI& radio = *RadioUI::Instance;
        radio._window->Show();
        radio.tuning->object->transform.SetLocalRotation(
            rt::FromEuler({0, 0, RadioStations::RangeOf(RadioWave::BunkerPassword).Middle()}));
        radio.GenerateMessage();
        Play(1);
        EXPECT_FALSE(Speaks()) << "he has to read the word";
        return radio._window->Hide();
    }
    default: // its place or window is still to come
        // Closes the quest by its type, without a deed.
        return Story().CloseQuest("", quest.type);
    }
}

// Plays one step from her message to her thanks. The order matters: her words are read, the
// raiders or the event place are made ready, and the step's scene is started last, since each of
// those may restart the world elsewhere.
void WholeStory::PlayStep(const MiaQuest& step) {
    const std::string scene =
        step.type == MiaQuestType::RepairOilPump ? "TentTown"
        : step.type == MiaQuestType::CompleteQuestsRaiders || step.type == MiaQuestType::RaidersShare
            ? "RaiderCamp"
        : step.location.scene.empty() ? "Level01"
                                      : step.location.scene;
    // Noted before the early return, because step 1 takes no more than reading and must still turn
    // up in done.
    wanted.push_back(step.index);
    SCOPED_TRACE(fmt::format("step {}", step.index));
    Read(); // thanks for the last one, and what she wants now
    if (step.index == 1)
        return;
    ASSERT_EQ(Index(), step.index);
    if (scene == "RaiderCamp" && Status() == RaiderStatus::NoContact) {
        KillAndGo("Level01", DifficultyType::None);
        AnswerTheirCall();
    }
    if (kNextEvent.Exists()) {
        const EventPlace& place = kEventPlaces[static_cast<std::size_t>(kNextEvent.Get())];
        PlayerState::Instance->SaveLVL(5, false);
        // Up to two visits to the map, each with a fresh start; the second is skipped if the place
        // is there after the first.
        for (int visit = 0; visit < 2 && !place.OnMap(); ++visit) { // news of a threat may take the first
            KillAndGo("Locations", DifficultyType::None);
            Play(0.5f);
            rt::FindFirst<ThreatOfAttack>()->window->Hide(); // else he is asked again
        }
        EXPECT_TRUE(place.OnMap()) << place.name;
    }
    // What goes on by itself after a start depends on the place and on the key action.
    if (scene != rt::ActiveSceneName() || step.keyAction != MiaQuestKeyAction::None)
        KillAndGo(scene, step.location.difficulty);
    ASSERT_EQ(Index(), step.index);
    // The bag is emptied so that leftovers of an earlier step can't win this one.
    InventoryManager::RemoveAllItemsInventory();
    // Starting the scene may already have moved the step on, and then nothing is done for it.
    if (Story().GetCurrentQuestStatus(MiaQuestStatus::Agree) >= 0)
        Do(step);
    for (EnemyCharacterController* enemy : rt::FindAll<EnemyCharacterController>())
        if (enemy->object->Get<EnemyMovementController>()->isHunting ||
            enemy->LocalizationNameKey == step.silentFor)
            Kill(*enemy); // till then she thanks him for nothing
    // Up to 5 seconds (20 x 0.25) for the step to be closed; the ASSERT then wants this very step
    // as the last one done.
    for (int i = 0; i < 20 && (done.empty() || done.back() != step.index); ++i)
        Play(0.25f);
    ASSERT_TRUE(!done.empty() && done.back() == step.index);
    // After steps 5, 10, 15 and so on the game is cut off in the middle of her thanks, and the
    // next step has to go on from what was saved.
    if (step.index % 5 == 0) // while she thanks him
        KillAndGo("Level01", DifficultyType::None);
}

// Steps below index are passed over, so the story must already stand at index when this is called.
// After a fatal failure the loop plays no more steps. Comparing done with wanted also catches a
// step closed twice or out of order.
void WholeStory::PlayFrom(int index) {
    const std::vector<MiaQuest> table = ReadStory();
    for (const MiaQuest& step : table)
        if (step.index >= index && !HasFatalFailure())
            PlayStep(step);
    EXPECT_EQ(done, wanted);
    Read();
    KillAndGo("Level01", DifficultyType::None);
    Play(3);
    EXPECT_FALSE(Speaks()) << "she calls when there is somewhere to go";
    EXPECT_EQ(Story().NumberTasks(), 0);
}

} // namespace game
