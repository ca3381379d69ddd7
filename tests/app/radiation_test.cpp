// The place that radiates, as it ships: it hurts whoever comes near without a mask.
#include "app/in_place.hpp"
#include "core/device.hpp"
#include "core/difficulty_type.hpp"
#include "core/item_names.hpp"
#include "core/location_name.hpp"
#include "core/news.hpp"
#include "core/player_state.hpp"
#include "core/the_hero.hpp"
#include "core/travel_state.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "hero/dangers.hpp"
#include "hero/player_movement_controller.hpp"
#include "inventory/area_stat_affector.hpp"
#include "items/character_ui.hpp"
#include "items/inventory_manager.hpp"
#include "items/player.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/render.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/locale.hpp"

using namespace game;

// Brings the hero to sources of radiation in the shipped scenes and reads from PlayerState what
// they did to him. The first test sets him down beside one, without a mask and with it. Those of
// WayPastWaste give him orders to walk, strike or go to a tapped point, and look whether he goes
// round, refuses or enters. The last one counts the sources by difficulty. Infected are switched
// off or led by the test, so that they don't spoil the result.
TEST(Radiation, HurtsTheHeroUntilHeWearsAGasMask) {
    Device device;
    rt::World world;
    UseSceneFiles(world);
    const auto play = [&](float seconds) {
        for (float t = 0; t < seconds; t += 1.0f / 30)
            world.Frame(1.0f / 30);
    };
    app::StartIn("CKS");
    play(0.1f);
    // Its blows would cost health too, and below the health lost is compared with the radiation
    // taken.
    if (rt::Object* infected = rt::FindObject("Infected"))
        infected->SetActive(false);
    play(1);
    const auto dumps = rt::FindAll<AreaStatAffectorExtention>();
    ASSERT_EQ(dumps.size(), 1u);
    const PlayerState& hub = *PlayerState::Instance;
    EXPECT_EQ(hub.radiation, 0) << "nobody arrives in it";

    rt::Object& hero = *TheHero::object;
    const rt::Vec3 outside = hero.transform.Position();
    // Warped and not sent, since on foot he is led round the waste. The 4.5 seconds are the time
    // over which the dose is measured.
    const auto stand = [&](rt::Vec3 place) {
        hero.Get<rt::NavAgent>()->Warp(place);
        play(4.5f);
    };
    const rt::Vec3 edge = dumps[0]->object->transform.Position() + rt::Vec3(-0.4f, 0, -2);
    int told = 0;
    const int listening =
        News::Urgent.Add([&told](const std::string& news) { told += news.starts_with("Radiation!"); });
    stand(edge);
    // Removed before he is moved again, so that only the first stay is counted.
    News::Urgent.Remove(listening);
    EXPECT_EQ(told, 1) << "he reads once what hurts him";
    const float taken = hub.radiation;
    // About two points for each of the 4.5 seconds, with room for a dose more or less.
    EXPECT_NEAR(taken, 9, 2.1f);
    // Each point of radiation costs one of health: 9 taken leave 91.
    EXPECT_NEAR(hub.HP, 100 - taken, 1);
    stand(outside);
    // As long a time outside may add 2 at most, where staying would have cost about 9.
    EXPECT_LE(hub.radiation, taken + 2);

    CharacterUI& worn = *PlayerManager::currentInventory()->characterUI;
    const ItemPtr mask = NewItem(ItemName::Clothes_GasMask);
    // The slot is found by what it accepts, so the test needs no slot number.
    for (std::uint32_t i = 0; i < worn.equippableSlots.size(); ++i)
        if (worn.equippableSlots[i].Accepts(*mask))
            worn.SetItem(i, mask);
    const float before = hub.radiation;
    stand(edge);
    // Compared exactly: with the mask on, not a single dose may get through.
    EXPECT_EQ(hub.radiation, before);
    EXPECT_NE(hero.Get<rt::SkinnedRenderer>()->mesh.name.find("worn/gas_mask"), std::string::npos);
}

using WayPastWaste = InPlace;

// Each point that he takes is one of health that no bandage gives back.
TEST_F(WayPastWaste, LeadsRoundItUnlessHeWearsAMask) {
    Device::TellStory(false);
    Start("CKS", 1);
    if (rt::Object* infected = rt::FindObject("Infected"))
        infected->SetActive(false);
    const rt::Vec3 waste = rt::FindFirst<AreaStatAffectorExtention>()->object->transform.Position();
    // The two points lie on opposite sides, so the straight way of about 8.5 leads through the
    // middle of the waste. Each is moved to walkable ground no more than 1 away, and there may be
    // none, hence the check.
    const auto before = rt::NearestWalkable(waste - rt::Vec3(0, 0, 4.5f), 1),
               behind = rt::NearestWalkable(waste + rt::Vec3(0, 0, 4), 1);
    ASSERT_TRUE(before && behind);
    rt::Object& hero = *TheHero::object;
    hero.Get<rt::NavAgent>()->Warp(*before);
    Play(0.2f);
    hero.Get<PlayerMovementController>()->MoveTo(*behind, 0.1f);
    Play(6);
    EXPECT_LT(glm::distance(hero.transform.Position(), *behind), 0.5f);
    // Needs the check before it: a hero who had refused to go would be unhurt as well.
    EXPECT_EQ(PlayerState::Instance->radiation, 0);

    // Measured before he puts on the mask, because the same question gets a shorter answer
    // afterwards.
    const float round = WayPastDangers(*behind, *before).Length();
    const ItemPtr mask = NewItem(ItemName::Clothes_GasMask);
    InventoryManager::AddItem(mask);
    mask->Use();
    EXPECT_LT(WayPastDangers(*behind, *before).Length(), round - 0.5f);
}

// Said at each step of the infected, it wiped away all else that the player was to read.
TEST_F(WayPastWaste, WhoFollowsAnInfectedIntoItSaysOnceThatHeWontAndGoesWhenToldAgain) {
    Device::TellStory(false);
    Start("CKS", 1);
    auto& infected = *rt::FindFirst<EnemyMovementController>();
    infected.SetEnabled(false); // it goes where the test leads it
    const rt::Vec3 waste = rt::FindFirst<AreaStatAffectorExtention>()->object->transform.Position();
    // With the others gone, the strike has only this one to aim at.
    for (auto* other : rt::FindAll<EnemyMovementController>())
        if (other != &infected)
            other->object->SetActive(false);
    rt::Object& hero = *TheHero::object;
    hero.Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(waste + rt::Vec3(0, 0, 4.5f), 1));
    int told = 0;
    const int listening = News::Urgent.Add(
        [&told](const std::string& news) { told += news == rt::Locale::TextOr("HUD/HurtsThere", "?"); });
    // Holds the key for three seconds while the infected jumps between two spots inside the waste,
    // 0.6 apart. Each jump gives the hero a new place to follow to, and so ten chances to repeat
    // the warning.
    const auto strike = [&] {
        rt::Input::FeedKey("Space", true);
        for (int step = 0; step < 10; ++step) {
            infected.object->Get<rt::NavAgent>()->Warp(waste + rt::Vec3(step % 2 ? 0.6f : 0, 0, 1.5f));
            Play(0.3f);
        }
        // Let go, so that the next call is a fresh press and counts as telling him again.
        rt::Input::FeedKey("Space", false);
    };
    strike();
    EXPECT_EQ(told, 1);
    // The first press only warns him. The same strike once more takes him in.
    EXPECT_EQ(PlayerState::Instance->radiation, 0);
    strike();
    EXPECT_GT(PlayerState::Instance->radiation, 0);
    News::Urgent.Remove(listening);
}

// The second tap of a double one sent him in before the player had read a word.
TEST_F(WayPastWaste, ADoubleTapIntoItSendsHimOnce) {
    Device::TellStory(false);
    Start("CKS", 1);
    for (auto* infected : rt::FindAll<EnemyMovementController>())
        infected->object->SetActive(false);
    const rt::Vec3 waste = rt::FindFirst<AreaStatAffectorExtention>()->object->transform.Position();
    // He starts 3.5 before the waste, and the tapped point lies 2 behind its middle.
    TheHero::object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(waste - rt::Vec3(0, 0, 3.5f), 0.5f));
    Play(1);
    const rt::Vec2 pixel(rt::Camera::Main()->WorldToScreen(waste + rt::Vec3(0, 0, 2)));
    Tap(pixel);
    // Short enough for both taps to pass as one order. The 3 seconds after them make the third tap
    // an order of its own.
    Play(0.2f);
    Tap(pixel);
    Play(3);
    EXPECT_EQ(PlayerState::Instance->radiation, 0);
    Tap(pixel);
    Play(3);
    EXPECT_GT(PlayerState::Instance->radiation, 0);
}

TEST(Radiation, HardPlacesHaveASourceMore) {
    for (const char* place : {"Level02", "Level03"})
        for (const auto& [difficulty, sources] :
             {std::pair(DifficultyType::Medium, 0u), {DifficultyType::Hard, 2u}}) {
            // A new device and world for each of the four cases, so that no saved state of one
            // reaches the next.
            Device device;
            rt::World world;
            UseSceneFiles(world);
            app::StartIn(place);
            // Set before the first frame, so that the place comes up with this difficulty.
            TravelState::Instance->difficulty = difficulty;
            world.Frame(0.02f);
            world.Frame(0.02f);
            EXPECT_EQ(rt::FindAll<AreaStatAffectorExtention>().size(), sources)
                << place << " " << rt::EnumName(difficulty);
        }
}
