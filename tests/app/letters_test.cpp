// Letters lie where the hero can get at them, and each opens a chapter of the journal.
#include "app/in_place.hpp"
#include "characters/damage_info.hpp"
#include "characters/hunted.hpp"
#include "core/difficulty_type.hpp"
#include "core/location_name.hpp"
#include "core/the_hero.hpp"
#include "hero/hero_orders.hpp"
#include "hud/hud_windows.hpp"
#include "hud/journal/note_window.hpp"
#include "hud/menu_exit.hpp"
#include "locations/letter_object.hpp"
#include "locations/see_through.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/scene/content.hpp"

using namespace game;
using namespace rt;

namespace {

// Enters places that hold letters and checks where they lie, then what reading one does. The first
// test walks a path and casts a ray for each point in four places at three difficulties. The
// second follows one letter from the hero's hand to the journal, holds the next one back by one
// disturbance after another, and then sets the counter of read letters to its edge values. Its
// steps build on each other: the counter, the saved places and the waiting journal carry over from
// one to the next.
struct Letters : InPlace {
    // Does not clear what was saved, which the second test relies on when it enters the same place
    // twice.
    void Enter(const std::string& place, DifficultyType difficulty = DifficultyType::Easy) {
        Load(place);
        SetDifficulty(difficulty);
        SetOutFor(place);
        Play(0.3f);
    }
    // The window must exist, as it is used without a check.
    static int Pages() { return static_cast<int>(NoteWindow::Instance->noteContent->Children().size()); }
};

} // namespace

TEST_F(Letters, LieWhereTheHeroCanWalkAndIsSentByATap) {
    for (const char* place : {"Level02", "Level03", "Taun_City", "TentTown"})
        for (const auto difficulty : {DifficultyType::Easy, DifficultyType::Medium, DifficultyType::Hard}) {
            Enter(place, difficulty);
            const Object& points = *FindObject("Letters");
            std::size_t lying = 0;
            for (const Object* point : points.Children()) {
                // The children of a point are the letters on it. A point without one is still
                // tested for its path and its view, since a letter might lie there another time.
                lying += point->Children().size();
                const Vec3 at = point->transform.Position();
                const Path way = FindPath(TheHero::object->transform.Position(), at);
                // A path may end at the nearest walkable spot, so its last corner must also be
                // within 0.8 of the point. The corners are looked at only once the path is known
                // to be complete.
                EXPECT_TRUE(way.status == PathStatus::Complete &&
                            glm::distance(way.corners.back(), at) < 0.8f)
                    << place << " " << EnumName(difficulty) << " " << point->Name();
                // Looks from just above the point back towards the camera, the way a tap comes.
                // Something in between is allowed if it or a parent carries SeeThrough.
                const auto before =
                    CastRay(at + Vec3(0, 0.1f, 0), -Camera::Main()->object->transform.Forward(), 10);
                EXPECT_TRUE(!before || before->collider->object->GetInParents<SeeThrough>())
                    << place << " " << EnumName(difficulty) << " " << point->Name() << " takes no tap";
            }
            // Summed over all points, so it does not matter which of them got a letter.
            EXPECT_EQ(lying, points.Get<LetterSpawnController>()->LetterSpawnCount) << place;
        }
}

TEST_F(Letters, EachOpensAChapterAndIsGone) {
    Enter("TentTown");
    for (Object* enemy : FindTagged("Enemy")) // he reads in peace
        Destroy(enemy);
    LetterObject& letter = *FindAll<LetterObject>().front();
    TheHero::object->Get<NavAgent>()->Warp(*NearestWalkable(letter.object->transform.Position(), 1));
    Play(0.5f);
    TheHero::object->Get<HeroOrders>()->Interact();
    // Waits up to 90 frames, three seconds, for him to reach the letter, and stops as soon as it
    // no longer accepts him.
    for (int i = 0; i < 90 && letter.canInteract; ++i)
        Play(1.0f / 30);
    // This second call on a letter already taken must not count again: one page is expected below.
    letter.ApplyIteraction(); // he is still bending down
    Play(0.1f);
    ASSERT_TRUE(NoteWindow::Instance);
    EXPECT_TRUE(NoteWindow::Instance->object->Active());
    EXPECT_EQ(Pages(), 1);
    Play(0.6f);
    EXPECT_TRUE(FindAll<LetterObject>().empty());
    world->Pause(true);
    Enter("TentTown");
    EXPECT_TRUE(FindAll<LetterObject>().empty()) << "the place is as he left it";

    // The counter has to rise at once although the window stays shut, so a letter read in a fight
    // is not lost. From here on a single letter waits, and each disturbance begins while it is
    // still held back. The lengths of the Play calls therefore matter: a longer one could let the
    // journal open too early.
    const int counted = NoteWindow::kNotesCounter.Get();
    Hunted::Instance->HuntingEnemiesCount = 1;
    Instantiate(*LoadTemplate("Resource/Letter")).Get<LetterObject>()->ApplyIteraction();
    Play(0.5f);
    EXPECT_EQ(NoteWindow::kNotesCounter.Get(), counted + 1);
    EXPECT_FALSE(NoteWindow::Instance && NoteWindow::Instance->object->Active()) << "he fights";
    Hunted::Instance->HuntingEnemiesCount = 0;
    Play(2);
    EXPECT_FALSE(NoteWindow::Instance && NoteWindow::Instance->object->Active()) << "the next one comes";
    Hunted::Instance->TakeDamage({1, DamageType::Hit, "Trap"});
    Play(3);
    EXPECT_FALSE(NoteWindow::Instance && NoteWindow::Instance->object->Active()) << "something hurts him";
    Time().scale = 0.001f;
    Play(0.1f);
    EXPECT_FALSE(NoteWindow::Instance && NoteWindow::Instance->object->Active()) << "Mia speaks";
    Time().scale = 1;
    HudWindows::Bag();
    Play(0.1f);
    EXPECT_FALSE(NoteWindow::Instance && NoteWindow::Instance->object->Active()) << "he looks into his bag";
    MenuExit::CloseTopmost();
    // With the bag closed and nothing else in the way, the journal that has waited since the fight
    // opens by itself.
    Play(1.5f);
    EXPECT_TRUE(NoteWindow::Instance && NoteWindow::Instance->object->Active());

    // found is the counter after the letter is read, pages is what the journal then shows, and the
    // two flags tell which of its buttons are there.
    struct Case {
        int found, pages;
        bool creatures, lore;
    };
    constexpr int all = NoteWindow::NONES_MAX;
    // The first ten letters fill one part and the rest the other: the tenth shows ten pages, the
    // eleventh a single one. In the two last rows only the counter is compared.
    for (const Case& one : {Case{10, 10, true, false},
                            {11, 1, true, true},
                            {all, all - 10, true, true},
                            {all, all - 10, true, true}}) {
        // Sets the counter one short, so 10 starts at 9 and the letter makes it 10. For all
        // nothing is taken off: the counter starts full, and one more letter must leave it there.
        NoteWindow::kNotesCounter.Set(one.found - (one.found < all));
        Instantiate(*LoadTemplate("Resource/Letter")).Get<LetterObject>()->ApplyIteraction();
        Play(0.1f);
        const NoteWindow& journal = *NoteWindow::Instance;
        if (one.found < all) {
            EXPECT_EQ(Pages(), one.pages) << one.found;
            // Pages count from zero, so the journal opens at the newest: 9 for the tenth letter, 0
            // for the eleventh.
            EXPECT_EQ(journal.scrollSnap->CurrentPage(), one.pages - 1);
            EXPECT_EQ(journal.pathologistButton->object->ActiveSelf(), one.creatures);
            EXPECT_EQ(journal.entomologistButton->object->ActiveSelf(), one.lore);
        }
        EXPECT_EQ(NoteWindow::kNotesCounter.Get(), one.found);
    }
    NoteWindow::Instance->pathologistButton->Set(true);
    EXPECT_EQ(Pages(), 10);
    NoteWindow::Instance->entomologistButton->Set(true);
    EXPECT_EQ(Pages(), all - 10);
    // This place was not entered before in this test, so the full counter and not an earlier visit
    // must keep it empty.
    Enter("Taun_City");
    EXPECT_TRUE(FindAll<LetterObject>().empty()) << "he has read all";
}
