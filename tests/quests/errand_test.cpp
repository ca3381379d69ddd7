// The adventurer asks for a thing, the hero finds it where it lies, and is paid; between any two steps the
// game may end.
#include "core/difficulty_type.hpp"
#include "core/location_name.hpp"
#include "core/make_hub.hpp"
#include "core/player_prefs_x.hpp"
#include "core/travel_state.hpp"
#include "inventory/bag_window.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "inventory/ui_window.hpp"
#include "items/bag_room.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "quests/errands/quest.hpp"
#include "quests/errands/quest_tables.hpp"
#include "quests/place_on_map.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/letters.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/locale.hpp"
#include "store/daily_reward_popup.hpp"
#include "trade/trader_object.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/off_screen_indicator.hpp"
#include "worldmap/place_card.hpp"

using namespace rt;
using namespace game;

namespace {

// Plays the adventurer's errands from the offer to the reward, travelling between real scenes and
// restarting on the way. Go enters a scene and finds its hud, which Part, Shown and Talk rely on,
// so it comes before them and again after each Restart. Talk leads to the offer, the answer or the
// trade, depending on the status the quest book holds. Marked finds the boxes where the thing
// lies. Several tests write to the book directly to reach a state without playing up to it.
struct ErrandTest : BagWindow {
    void SetUp() override { Begin(); }
    // Shared by SetUp and Restart, so a game that was killed comes up the same way as the first
    // one. The hub is kept across scenes, as Go loads one scene after another and the quests have
    // to live through it.
    void Begin() {
        Input::Reset();
        Screen::SetSize(1280, 720);
        InventoryItemBase::ForgetUses();
        world.emplace();
        UseSceneFiles(*world);
        KeepAcrossScenes(MakeHub());
        Run(0.04f);
    }
    void Restart() { // killed before
        // The old world goes before the device restarts, and Begin then builds a new one. Nothing
        // is saved here, so a test sees what the game had stored by itself. Objects found earlier
        // must be looked up again.
        world.reset();
        device.Restart();
        Begin();
    }
    void Go(const QuestLocation& place) {
        TravelState& travel = *TravelState::Instance;
        // Leaving a place saves the game; without a current location there is no place to leave.
        // Place and difficulty are set before LoadScene, so the objects of the new scene can read
        // them as they start.
        if (!travel.CurrentLocation().empty())
            Device::Save();
        travel.SetCurrentLocation(place.scene);
        travel.difficulty = place.difficulty;
        LoadScene(place.scene);
        Run(0.1f);
        hud = FindObject("Hud");
        // ASSERT_TRUE returns from Go alone, and the calling test runs on.
        ASSERT_TRUE(hud) << place.scene;
    }
    static Quest& Quests() { return *Quest::Instance; }
    static QuestBook& Book() { return Quests().book; }
    Object& Part(const char* path) { return *hud->FindPath(std::string("Quests/") + path); }
    bool Shown(const char* path) { return Part(path).Get<Panel>()->shown; }
    void Talk() {
        for (auto* person : FindAll<TraderObject>())
            if (person->object->Name() == "Adventurer") {
                // The hero is put one step in front of the adventurer before the talk begins; the
                // run afterwards gives the windows time to open.
                FindTagged("Player").front()->transform.SetPosition(person->object->transform.Position() +
                                                                    kForward);
                person->ApplyIteraction();
            }
        Run(0.3f);
    }
    static std::vector<BoxTrigger*> Marked() {
        std::vector<BoxTrigger*> all;
        for (BoxTrigger* box : FindAll<BoxTrigger>())
            if (box->markArrows && box->markArrows->Active())
                all.push_back(box);
        return all;
    }
};

const QuestLocation kCamp{"Adventurer", "", DifficultyType::None};

} // namespace

TEST_F(ErrandTest, IsAskedForFoundAndPaid) {
    Go(kCamp);
    Talk();
    ASSERT_TRUE(Shown("Offer"));
    Tap(Part("Offer/Frame/Agree"));
    EXPECT_FALSE(Shown("Offer"));
    ASSERT_TRUE(Quests().Current());
    const int index = *Quests().Current();
    Talk();
    EXPECT_TRUE(Shown("Answer")) << "one thing after the other";

    Restart();
    Go(kCamp);
    ASSERT_EQ(Quests().Current(), index);
    // A copy, so the place and the thing stay at hand when the book is replaced by the next
    // restart.
    const Task errand = Book()[index];
    EXPECT_EQ(errand.status, QuestStatus::Agree);
    Go(errand.location);
    const auto marked = Marked();
    ASSERT_FALSE(marked.empty());
    // Stops with one slot free, just enough for the errand's thing.
    while (FreeSlots() > 1)
        Give(ItemName::Weapons_StonePickaxe);
    ItemList lies = marked.front()->items();
    std::erase_if(lies, [&](const ItemPtr& item) { return item->ID() != errand.item.index; });
    // The toaster lies in front, so TakeAll meets it first. The errand's thing must reach him all
    // the same, though the bag has one free slot.
    lies.insert(lies.begin(), Some(ItemName::Trash_Toaster));
    marked.front()->SetItems(lies);
    marked.front()->Use();
    BoxWindow::Instance->TakeAll();
    Run(0.1f);
    EXPECT_EQ(Book()[index].status, QuestStatus::TakeItem) << "there was room for it alone";
    // Once the thing is taken, the arrows go out without leaving the scene.
    EXPECT_TRUE(Marked().empty());

    Restart();
    Go(kCamp);
    InventoryManager::RemoveItem(ItemName::Trash_Toaster,
                                 1); // it found room where he keeps food in quick slots
    Talk();
    const UIWindow& trade = *UIWindow::Find(ItemWindow::trader);
    ASSERT_TRUE(trade.isVisible());
    Tap(*trade.object->FindPath("Frame/Trade"));
    EXPECT_EQ(Count(ItemName::Resources_WeaponsBox2), 1u);
    // Right after the trade, with no save by the test: the status Success has to be stored by the
    // payment itself.
    Restart();
    Go(kCamp);
    EXPECT_EQ(Book()[index].status, QuestStatus::Success);
    EXPECT_EQ(Quests().NumberQuests(), 0);
    Talk();
    EXPECT_TRUE(Shown("Offer")) << "he wants more at once";
    // The new offer is not accepted yet, so this merely rules out that the finished errand is
    // still the current one.
    EXPECT_NE(Quests().Current(), index);
}

TEST_F(ErrandTest, WhatHeAteOnTheWayLiesThereOnceMore) {
    Go(kCamp);
    constexpr int coffee = 12;
    Quests().Accept(coffee);
    Give(ItemName::Resources_Coffee);
    Run(0.1f);
    Go(Book()[coffee].location);
    // He had the coffee before he arrived, so the errand counts as found and no box is marked for
    // it.
    EXPECT_EQ(Book()[coffee].status, QuestStatus::TakeItem);
    EXPECT_TRUE(Marked().empty());
    InventoryManager::RemoveItem(ItemName::Resources_Coffee, 1);
    Go(Book()[coffee].location);
    // TakeItem is not final: arriving without the coffee sets the errand back to Agree, and a box
    // is marked again.
    EXPECT_EQ(Book()[coffee].status, QuestStatus::Agree);
    EXPECT_FALSE(Marked().empty()) << "also where it lay all along";
}

TEST_F(ErrandTest, ItLiesBehindNoDoorThatWantsACardOrAFight) {
    Go(kCamp);
    constexpr int belowTheBunker = 16;
    Quests().Accept(belowTheBunker);
    const Task errand = Book()[belowTheBunker];
    // A fixed seed makes the twelve visits draw the same places at each run of the test. LoadScene
    // is called directly, so no save by Go lies between them.
    Random::Seed(1);
    for (int visit = 0; visit < 12; ++visit) {
        LoadScene(errand.location.scene);
        Run(0.1f);
        // Without this, the check of the three chests would also pass if the thing lay nowhere.
        EXPECT_FALSE(Marked().empty());
        for (const char* chest : {"OperatorsChest", "Supplies", "Specimens"})
            EXPECT_FALSE(FindObject(chest)->Get<BoxTrigger>()->Holds(errand.item.index)) << chest;
    }
}

TEST_F(ErrandTest, WithAFullBagABottleInAQuickSlotCountsToo) {
    constexpr int coffee = 12;
    Go(kCamp);
    // First the errand is accepted and then the coffee comes, after that the other way round. The
    // status is put back to In and the slot emptied in between, so the second round owes nothing
    // to the first. There is no Run, so the status has to change at once.
    for (const bool before : {false, true}) { // he was asked for it
        SCOPED_TRACE(before);
        Book().SetStatus(coffee, QuestStatus::In);
        if (!before)
            Quests().Accept(coffee);
        collection("Skillbar").SetItem(0, nullptr);
        collection("Skillbar").AddItem(Some(Book()[coffee].item.index));
        if (before)
            Quests().Accept(coffee);
        EXPECT_EQ(Book()[coffee].status, QuestStatus::TakeItem);
    }
}

TEST_F(ErrandTest, TheMapOfTheWorldShowsTheWay) {
    Go(kCamp);
    constexpr int inTentTown = 12;
    Quests().Accept(inTentTown);
    const auto marked = [] {
        std::string all;
        for (const auto* card : FindAll<LocationNameTransformUI>())
            if (card->object->FindPath("Quest")->Active())
                all += card->place->nameID + ";";
        return all;
    };
    Go({"Locations", "", DifficultyType::None});
    EXPECT_EQ(marked(), "TentTown;");
    FindFirst<DailyRewardPopup>()->window->Hide(); // it lies over the map
    Tap(*hud->FindPath("OpenQuests"));
    Tap(Part("List/Frame/Quests/Way"));
    EXPECT_FALSE(Shown("List"));
    // The map needs time to slide; afterwards the town stands at the middle, within 1 unit of 0
    // both ways.
    Run(1.5f);
    const Vec3 town = FindObjectAt("LocationParentsWrapper/TentTown")->transform.Position();
    EXPECT_NEAR(town.x, 0, 1);
    EXPECT_NEAR(town.y, 0, 1);
    // With the thing found, the way leads back: the sign and the arrow both change from the town
    // to the adventurer.
    Quests().FindThing(inTentTown);
    Run(0.02f);
    EXPECT_EQ(marked(), "Adventurer;");
    EXPECT_EQ(FindObjectAt("Arrows/Errand")->Get<OffScreenIndicator>()->target->Name(), "Adventurer");
}

TEST_F(ErrandTest, HeWarnsInTheWordsOfTheMap) {
    Go({"Locations", "", DifficultyType::None});
    std::vector<std::string> onTheMap;
    for (const QuestLocation& place : QuestTables::Get().locations)
        onTheMap.push_back(PlaceOnMap(place)->card->danger->text);
    // One text is checked word for word, as two lists of empty strings would be equal as well.
    EXPECT_EQ(onTheMap.at(5), "Deadly: armed men");
    Go(kCamp);
    std::vector<std::string> atHis;
    for (const QuestLocation& place : QuestTables::Get().locations) {
        // Errand 0 is sent to each place in turn and offered again, so the notes come in the same
        // order as the texts of the map.
        Book()[0].location = place;
        Quest::Offered(0);
        atHis.push_back(Part("Offer/Frame/Note").Get<Text>()->text);
    }
    EXPECT_EQ(atHis, onTheMap);
}

TEST_F(ErrandTest, WhatHeSaysHasRoom) {
    Go(kCamp);
    const auto look = [this](const char* path) {
        Run(0.04f);
        for (const Text* text : Part(path).GetAllInChildren<Text>()) {
            // The text is laid out in its own rectangle and may exceed it by 0.5 in width and 2 in
            // height.
            const Vec2 room = text->object->Get<UiRect>()->Size(), taken = text->LayoutIn(room)->size;
            EXPECT_TRUE(taken.x <= room.x + 0.5f && taken.y <= room.y + 2) << text->text;
        }
    };
    for (const char* language : {"en", "ru"}) {
        Locale::SetLanguage(language);
        for (const int i : Book().Numbers()) {
            Quest::Offered(i);
            look("Offer");
            // Agree brings the errand into the list; In takes it out again afterwards, so the next
            // one is looked at without it.
            Book().SetStatus(i, QuestStatus::Agree);
            Quest::OpenListWnd(ToggleType::Quest);
            look("List");
            Book().SetStatus(i, QuestStatus::In);
        }
        for (const char* answer : {"Quest_popup/NoQuestions", "Quest_popup/CompleteCurrQuest"}) {
            Quest::Answer(answer);
            look("Answer");
        }
    }
    Locale::SetLanguage("en");
}

TEST_F(ErrandTest, EveryThingCanLieInEveryPlace) {
    const QuestTables& tables = QuestTables::Get();
    for (const QuestLocation& place : tables.locations) {
        SCOPED_TRACE(place.title + " " + place.scene);
        // The first visit runs with quests switched off, so the place is stored without the
        // things. They are given to it afterwards, which tests a place he already knows.
        PlayerPrefsX::SetBool("QuestActive", false);
        Go(place); // visited and stored before
        constexpr int things = 16;
        for (int i = 0; i < things; ++i) {
            Book()[i].location = place;
            Book()[i].item = tables.items[static_cast<std::size_t>(i)];
            Book()[i].status = QuestStatus::Agree;
        }
        // The boxes are emptied while the scene is open, and the second Go saves them so. What is
        // found there later was put in for the errands.
        for (ItemList none; BoxTrigger * box : FindAll<BoxTrigger>())
            box->SetItems(none);
        Book().SaveQuestList();
        PlayerPrefsX::SetBool("QuestActive", true);
        Go(place);
        for (int i = 0; i < things; ++i)
            EXPECT_EQ(std::ranges::count_if(Marked(),
                                            [&](const BoxTrigger* box) {
                                                // Exactly one marked box must hold each thing: 0
                                                // would mean it found no place, 2 that it was laid
                                                // out twice.
                                                return box->Holds(
                                                    tables.items[static_cast<std::size_t>(i)].index);
                                            }),
                      1)
                << i;
    }
}
