// How the hero comes, walks, heals and sleeps.
#include "hero/hero_test.hpp"
#include "core/player_prefs_x.hpp"
#include "core/player_state.hpp"
#include "core/travel_state.hpp"

using namespace game;

// 0.04 must leave him Idle and a full 1 must have him Moving within two frames, or 0.04 s. The
// start is measured after the weak push, so the distance along z counts the full push alone.
TEST_F(HeroTest, TheStickMovesHimFromHalfAPushOn) {
    rt::Input::SetAxis("Vertical", 0.04f);
    Play(0.5f);
    EXPECT_EQ(Legs().State, CharacterState::Idle);
    const Vec3 start = Place();
    rt::Input::SetAxis("Vertical", 1);
    Play(kFrame * 2);
    EXPECT_EQ(Legs().State, CharacterState::Moving) << "at once";
    Play(1.5f);
    EXPECT_GT(Place().z - start.z, 2);
    rt::Input::SetAxis("Vertical", 0);
    Play(kFrame * 2);
    // Measured two frames after the stick is let go, so the frames in which he stops don't count
    // as sliding.
    const Vec3 left = Place();
    Play(0.5f);
    EXPECT_EQ(Legs().State, CharacterState::Idle);
    EXPECT_LT(glm::distance(left, Place()), 0.02f) << "he doesn't slide on";
}

TEST_F(HeroTest, ArrivesOnHisMotorcycle) {
    const auto spot = [](Vec3 place) {
        rt::Object& object = rt::Create("Spot");
        object.transform.SetPosition(place);
        return &object;
    };
    TravelState::Instance->travelTransport = Transport::Moto;
    location->CanArrive = true;
    hero->CheckArrival();
    // CanArrive and the chosen transport are not enough: with no entry in TransportTypes,
    // CheckArrival must not begin a ride.
    EXPECT_FALSE(PlayerMainCharacterController::IsArriving) << "no way in is laid out here";

    // The two spots lie 8 apart along x. CheckArrival must set him at the first, x = -10, and the
    // ride must bring him near the second, x = -2.
    location->TransportTypes = {{Transport::Moto, spot({-10, 0, 5}), spot({-2, 0, 5}), 1, 4}};
    // A ride without fuel is given more time: it is looked at after 2 s and 5.2 s in all, a
    // fuelled one after 0.6 s and 2.2 s.
    for (const bool fuel : {true, false}) {
        PlayerPrefsX::SetBool("WeDrive", fuel);
        hero->CheckArrival();
        ASSERT_TRUE(PlayerMainCharacterController::IsArriving);
        hero->Attack(true, true);
        EXPECT_EQ(Legs().State, CharacterState::Arriving) << "nothing else meanwhile";
        EXPECT_NEAR(Place().x, -10, 0.1f);
        Play(fuel ? 0.6f : 2);
        EXPECT_GT(Place().x, -9);
        Play(fuel ? 1.6f : 3.2f);
        EXPECT_FALSE(PlayerMainCharacterController::IsArriving);
        EXPECT_NEAR(Place().x, -2, 1.5f);
        // Walking back to the origin shows that his legs obey again after the ride, and takes him
        // away from the end spot before the second pass.
        ASSERT_TRUE(Legs().MoveTo({0, 0, 0}, 0.1f));
        Play(3);
        EXPECT_LT(glm::length(Place()), 0.3f);
    }
    // Out of the bunker he comes on foot, and the motorcycle waits.
    location->BunkerEnterPosition = spot({7, 0, 7});
    // The motorcycle and its way in are still set from above, so this shows that the bunker flag
    // comes first. CheckArrival must also clear the flag, so that it serves for one arrival.
    PlayerPrefsX::SetBool("BunkerEnter", true);
    hero->CheckArrival();
    EXPECT_FALSE(PlayerMainCharacterController::IsArriving);
    EXPECT_LT(glm::distance(Place(), Vec3(7, 0, 7)), 0.2f);
    EXPECT_FALSE(PlayerPrefsX::GetBool("BunkerEnter"));
}

TEST_F(HeroTest, AHealerStopsAtFullHealthAndASleeperDoesNothing) {
    PlayerState::Instance->SaveHP(92);
    hero->StatHealthRegeneratorChanged(1);
    // One point a second: 92 becomes 97 after five, and the extra 0.2 s keeps the check clear of a
    // tick's edge. Ten more would make 107, so the second check needs the cap at 100.
    Play(5.2f);
    EXPECT_EQ(PlayerState::Instance->HP, 97);
    Play(10.2f);
    EXPECT_EQ(PlayerState::Instance->HP, 100);
    hero->StatHealthRegeneratorChanged(0);
    hero->SetSleeping();
    // The stick stays fully pushed through both halves, so only StopSleep can account for his
    // moving afterwards.
    rt::Input::SetAxis("Vertical", 1);
    Play(0.5f);
    EXPECT_LT(glm::length(Place()), 0.05f);
    hero->StopSleep();
    Play(0.5f);
    EXPECT_GT(glm::length(Place()), 0.05f);
}
