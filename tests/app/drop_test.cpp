// What a finger lets go of away from all slots, in the home scene as it ships.
#include "app/at_home.hpp"
#include "characters/damage_info.hpp"
#include "core/item_names.hpp"
#include "core/the_hero.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hud/status.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/dropped_item.hpp"
#include "inventory/inventory_window.hpp"
#include "items/inventory_message.hpp"
#include "items/item_collection_base.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

using namespace game;
using rt::Vec2;

namespace {

// Starts each test at home with a stack of 2 water in the first quick slot, and moves a finger by
// feeding touches. Drag leaves the finger down and LetGo lifts it, so a test can let something
// happen in between.
struct Drop : InPlace {
    ItemCollectionBase* atHand = nullptr;

    void SetUp() override {
        Device::TellStory(false); // whose words lie over the screen
        // The tests give finger positions as fixed points, so the size of the screen has to be
        // fixed too.
        rt::Screen::SetSize(1280, 720);
        Visit("Level01");
        rt::LoadScene("Level01");
        Play(1);
        // Looked up once the scene has loaded. A test that goes to another place has to look it up
        // again.
        atHand = ItemCollectionBase::FindByName("Skillbar");
        atHand->SetItem(0, NewItem(ItemName::Food_Water, 2));
    }
    // The middle of the first slot under the given path, in screen coordinates. The path has to
    // exist in the window and hold a slot.
    static Vec2 FirstSlot(const rt::Object& window, const char* slots) {
        return window.FindPath(slots)
            ->GetInChildren<ItemCollectionSlotUI>()
            ->object->Get<rt::UiRect>()
            ->OnScreen()
            .Centre();
    }
    void Drag(Vec2 from, Vec2 to) {
        rt::Input::FeedTouch(0, rt::Input::Phase::Began, from);
        Play(0.05f);
        // The finger moves in three steps, not in one jump: from x 100 to 200 it passes 130 and
        // 170. Time runs after each, so the interface sees a drag.
        for (const float part : {0.3f, 0.7f, 1.f}) {
            rt::Input::FeedTouch(0, rt::Input::Phase::Moved, glm::mix(from, to, part));
            Play(0.05f);
        }
    }
    void LetGo(Vec2 at) {
        rt::Input::FeedTouch(0, rt::Input::Phase::Ended, at);
        Play(0.1f);
    }
    // Sacks are known by the start of their unique name. The first one found is returned, or null
    // if none lies there.
    static BoxTrigger* Sack() {
        for (BoxTrigger* box : rt::FindAll<BoxTrigger>())
            if (box->uniqueName().starts_with("Dropped"))
                return box;
        return nullptr;
    }
};

} // namespace

TEST_F(Drop, AStackThatAFingerPullsOffAQuickSlotStaysInIt) {
    const Vec2 slot = FirstSlot(*Status::Instance->object, "Quick");
    // One point just off the slot and one far away. The bag stays closed in both rounds, and the
    // second can only work if the first left the stack in place.
    for (const Vec2 to : {slot + Vec2(0, 29), Vec2(560, 380)}) {
        Drag(slot, to);
        LetGo(to);
        EXPECT_FALSE(Sack());
        ASSERT_TRUE((*atHand)[0]);
        EXPECT_EQ((*atHand)[0]->currentStackSize, 2u);
    }
}

TEST_F(Drop, FromTheOpenBagAStackIsLaidOnTheLandBesideItAndKept) {
    const InventoryWindow& bag = *InventoryWindow::Instance;
    bag.window->Show();
    Play(0.5f);
    const Vec2 land(20, 380);
    Drag(FirstSlot(*bag.object, "Frame/Quick"), land);
    LetGo(land);
    EXPECT_FALSE((*atHand)[0]);
    // The sack is sought only after a save and a fresh load, so it has to have been written with
    // both bottles in it.
    Device::Save();
    rt::LoadScene("Level01");
    Play(1);
    ASSERT_TRUE(Sack());
    ASSERT_TRUE(Sack()->items()[0]);
    EXPECT_EQ(Sack()->items()[0]->currentStackSize, 2u);
}

TEST_F(Drop, AwayFromHomeHeReadsOnceThatItWontLieThereForLong) {
    std::vector<std::string> told;
    const int id = InventoryNoticeMessage::Shown.Add(
        [&](const InventoryNoticeMessage& notice) { told.push_back(notice.message()); });
    const auto drop = [&] {
        // The last drop emptied the slot and a visit may have replaced the bar, so both are set up
        // anew.
        atHand = ItemCollectionBase::FindByName("Skillbar");
        atHand->SetItem(0, NewItem(ItemName::Food_Water, 2));
        const InventoryWindow& bag = *InventoryWindow::Instance;
        bag.window->Show();
        Play(0.5f);
        Drag(FirstSlot(*bag.object, "Frame/Quick"), {20, 380});
        LetGo({20, 380});
        EXPECT_FALSE((*atHand)[0]);
    };
    drop();
    EXPECT_EQ(told, std::vector<std::string>());
    // The drop at home gave no notice. Of the two made here, only the first may give one.
    Visit("Level02", 1);
    drop();
    drop();
    EXPECT_EQ(told, std::vector{rt::Locale::TextOr("Box/OnlyForNow", "")});
    // The callback holds a reference to the local list, so it must not outlive the test.
    InventoryNoticeMessage::Shown.Remove(id);
}

TEST_F(Drop, NothingFallsThroughTheWallBesideHim) { // a locked room may lie there
    Visit("bunker_01_floor1");
    const rt::Vec3 inTheHall{8.8f, 0, 1};
    TheHero::object->Get<rt::NavAgent>()->Warp(inTheHall);
    Play(0.2f);
    // Points near the four edges of the screen, so the sack is thrown in four directions. From his
    // place to where it lies there must be a straight walkable line, with no wall between.
    for (const Vec2 land : {Vec2(20, 380), Vec2(1260, 380), Vec2(640, 30), Vec2(640, 690)}) {
        const ItemPtr water = NewItem(ItemName::Food_Water, 2);
        ItemCollectionBase::FindByName("Skillbar")->SetItem(0, water);
        ASSERT_TRUE(DropIntoWorld(*water, land));
        EXPECT_TRUE(rt::WalkableLine(inTheHall, Sack()->object->transform.Position())) << land.x;
        // Gone at once, or Sack() could find this one again in the next round.
        rt::DestroyNow(Sack()->object);
    }
}

TEST_F(Drop, TheDyingLetGoOfWhatTheyCarryAndItLiesInTheirBodyAlone) {
    const InventoryWindow& bag = *InventoryWindow::Instance;
    bag.window->Show();
    Play(0.5f);
    Drag(FirstSlot(*bag.object, "Frame/Quick"), {560, 380});
    auto& hero = *PlayerMainCharacterController::Instance;
    hero.TakeDamage({1000, DamageType::Hit, "Zombie"});
    // Time has to pass between the blow and the lifting of the finger, so that he is dead while
    // the stack still hangs on it.
    Play(0.1f);
    LetGo({560, 380});
    EXPECT_FALSE(Sack());
    std::uint32_t water = 0;
    // Empty slots are null and count as 0. The sum has to be exactly 2: less would mean that water
    // was lost, more that it was doubled.
    for (const ItemPtr& item : hero.object->GetInChildren<BoxTrigger>()->items())
        water += item && item->ID() == ItemName::Food_Water ? item->currentStackSize : 0;
    EXPECT_EQ(water, 2u);
}

TEST_F(AtHome, ASackOnAHillLiesThereWhenHeComesBack) {
    Enter();
    ComeHome();
    const rt::Vec3 hill = rt::NearestWalkable({-41, 0, 32}, 2).value();
    // The spot has to be clearly raised, or the height compared at the end would prove nothing.
    ASSERT_GT(hill.y, 0.5f);
    LeaveSack({NewItem(ItemName::Food_Water)}, hill);
    ComeHome();
    const auto boxes = rt::FindAll<BoxTrigger>();
    const auto sack = std::ranges::find_if(
        boxes, [](const BoxTrigger* box) { return box->object->Name().starts_with("Dropped"); });
    ASSERT_NE(sack, boxes.end());
    EXPECT_NEAR((*sack)->object->transform.Position().y, hill.y, 0.1f) << "it was buried";
}
