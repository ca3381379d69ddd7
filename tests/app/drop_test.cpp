// What the hero drops, in the home scene as it ships.
#include "app/places.hpp"
#include "core/device.hpp"
#include "core/item_names.hpp"
#include "core/travel_state.hpp"
#include "hud/status.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/item_collection_slot_ui.hpp"
#include "items/item_collection_base.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/content.hpp"

using namespace game;

namespace {

BoxTrigger* Dropped() {
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>())
        if (box->uniqueName().starts_with("Dropped"))
            return box;
    return nullptr;
}

} // namespace

TEST(Drop, AStackDraggedOntoTheGroundLiesThereAndIsKept) {
    QuietDevice device;
    rt::Input::Reset();
    rt::Screen::SetSize(1280, 720);
    rt::World world;
    UseSceneFiles(world);
    const auto play = [&](float seconds) {
        for (float t = 0; t < seconds; t += 1.0f / 30)
            world.Frame(1.0f / 30);
    };
    app::StartIn("Level01");
    play(0.5f);
    TravelState::Instance->SetCurrentLocation("Level01");
    rt::LoadScene("Level01");
    play(1);
    ItemCollectionBase& atHand = *ItemCollectionBase::FindByName("Skillbar");
    atHand.SetItem(0, NewItem(ItemName::Food_Water, 2));

    const rt::Object& slot =
        *Status::Instance->object->FindPath("Quick")->GetInChildren<ItemCollectionSlotUI>()->object;
    const rt::Vec2 from = slot.Get<rt::UiRect>()->OnScreen().Centre(), to(560, 380);
    rt::Input::FeedTouch(0, rt::Input::Phase::Began, from);
    play(0.05f);
    for (const float part : {0.3f, 0.7f, 1.f}) {
        rt::Input::FeedTouch(0, rt::Input::Phase::Moved, glm::mix(from, to, part));
        play(0.05f);
    }
    rt::Input::FeedTouch(0, rt::Input::Phase::Ended, to);
    play(0.1f);
    EXPECT_FALSE(atHand[0]);
    ASSERT_TRUE(Dropped());

    LocationSaverLoader::Instance->SaveLocation("Level01");
    play(1);
    ASSERT_TRUE(Dropped());
    ASSERT_TRUE(Dropped()->items()[0]);
    EXPECT_EQ(Dropped()->items()[0]->currentStackSize, 2u);
}
