// The hero speaks about creatures as long as one of them lives, also on a later visit.
#include "app/in_place.hpp"
#include "characters/base_character_controller.hpp"
#include "characters/damage_info.hpp"
#include "core/news.hpp"
#include "core/the_hero.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "hero/tap_to_walk.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/text/locale.hpp"

using game::BaseCharacterController;

// Checks when the hero's urgent remarks are made, held back or repeated. The tests place him with
// Warp, let the world play for a moment, and then read what News::Urgent told their listener or
// where he stands. SpeaksOnNextVisit does this for one creature and leaves the world in the place
// it visited, so a test can go on there.
struct Remarks : InPlace {
    struct Case {
        const char *place, *creature, *term;
        rt::Vec3 at;
    };
    bool SpeaksOnNextVisit(const Case& c) {
        std::string told;
        // Texts are joined, not replaced, because other urgent news may arrive in the same moment
        // and the remark is searched for among them.
        const int listening = game::News::Urgent.Add([&told](const std::string& news) { told += news; });
        Visit(c.place, 0.1f);
        game::TheHero::object->Get<rt::NavAgent>()->Warp(c.at);
        Play(0.2f);
        game::News::Urgent.Remove(listening);
        return told.find(rt::Locale::TextOr(c.term, "?")) != told.npos;
    }
};

TEST_F(Remarks, AreAboutTheLiving) {
    for (const Case& c : {Case{"TipOffFromRaiders", "Marauder", "TipHouse/Armed", {1.4f, 0, -12}},
                          Case{"GhostForest", "SporePlant", "GhostForest/Spores", {-8, 0, 5}},
                          Case{"CKS_floor1", "Big_Mostr_new", "Bunker/Sinker", {-4.6f, 0, -2.2f}}}) {
        SCOPED_TRACE(c.place);
        Visit(c.place, 0.1f);
        Quit(); // he turned back before he came near
        EXPECT_TRUE(SpeaksOnNextVisit(c));
        // The world is still the one SpeaksOnNextVisit opened. Counting the killed guards against
        // a name that matches nobody, which would leave the later silence unexplained.
        int killed = 0;
        for (auto* one : rt::FindAll<BaseCharacterController>())
            if (one->object->Name().starts_with(c.creature)) {
                one->TakeDamage(game::DamageInfo(100000, game::DamageType::Hit, "Player"));
                ++killed;
            }
        EXPECT_GT(killed, 0);
        Play(3);
        Quit();
        EXPECT_FALSE(SpeaksOnNextVisit(c));
    }
}

// A mark leads nobody up to a great one without another tap. Who runs from it isn't held up.
TEST_F(Remarks, StopOnlyWhoWalksTowardsTheDanger) {
    Device::TellStory(false);
    Visit("bunker_01", 0.5f);
    for (rt::Object* one : rt::FindTagged("Enemy"))
        one->Get<game::EnemyMovementController>()->SetEnabled(false);
    const auto halts = [&](rt::Vec3 from, const char* mark) {
        auto& legs = *game::TheHero::object->Get<rt::NavAgent>();
        legs.Warp(from);
        Play(0.2f);
        game::GoTo(*rt::FindObject(mark));
        // He gets two seconds to set out and, if he is to be stopped, to stop. Moving less than
        // 0.1 in the next half second counts as halted, so the way to the mark must take longer
        // than that when he is to walk on.
        Play(2);
        const rt::Vec3 there = game::TheHero::object->transform.Position();
        Play(0.5f);
        return glm::distance(game::TheHero::object->transform.Position(), there) < 0.1f;
    };
    EXPECT_FALSE(halts({0.8f, 0, -5.5f}, "WayBack"));
    Visit("bunker_01", 0.5f);
    EXPECT_TRUE(halts({1.2f, 0, -12}, "Gate"));
}

// Whoever stood farther along took its place: nobody who went by the mutant's door read what saves him there.
TEST_F(Remarks, CutShortAreMadeAgain) {
    const std::string text = rt::Locale::TextOr("Bunker/Breathing", "?");
    int said = 0;
    const int listening = game::News::Urgent.Add([&](const std::string& news) { said += news == text; });
    Visit("bunker_01_floor1", 0.2f);
    for (rt::Object* one : rt::FindTagged("Enemy"))
        one->SetActive(false);
    // No time is played after the second Warp, so the remark has to come during the 0.6 seconds at
    // the first spot. The second Warp takes him away again, ready for the next pass.
    const auto comesBy = [&] {
        auto& legs = *game::TheHero::object->Get<rt::NavAgent>();
        legs.Warp({7, 0, 5});
        Play(0.6f);
        legs.Warp({2.8f, 0, 3.9f});
        return said;
    };
    EXPECT_EQ(comesBy(), 1);
    // Other news pushes the remark aside soon after it was made, so it is due again and the count
    // rises to 2.
    game::News::Urgent("Somebody's there!");
    Play(0.2f);
    EXPECT_EQ(comesBy(), 2);
    // After five seconds the remark has had its time. News that comes now no longer cuts it short,
    // and passing again leaves the count at 2.
    Play(5);
    game::News::Urgent("I'm spotted!");
    EXPECT_EQ(comesBy(), 2);
    game::News::Urgent.Remove(listening);
}
