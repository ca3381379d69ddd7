// The HUD as a player meets it: he gains, hungers and presses its buttons.
#include "hud/status.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/scene/content.hpp"

#include "core/first_steps.hpp"
#include "core/hints.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_prefs_x.hpp"
#include "core/player_state.hpp"
#include "crafting/learning.hpp"
#include "effects/floating_text_controller.hpp"
#include "enemies/loot_character_controller.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_orders.hpp"
#include "hero/mark_over.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hud/journal/note_window.hpp"
#include "inventory/bag_window.hpp"
#include "inventory/ui_window.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "quests/errands/quest.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/locale.hpp"

using namespace rt;
using game::PlayerState;

namespace game {

// Takes the hero's place behind the buttons: each of the six orders adds one word to a single
// string, so a test can compare what was called and in which order. It reports itself alive
// throughout and carries out nothing.
class OrdersTaken : public Component, public HeroOrders {
public:
    std::string orders;
    void Attack(bool, bool) override { orders += "attack "; }
    void StopAttack() override { orders += "rest "; }
    void Interact() override { orders += "work "; }
    void StopInteract() override { orders += "leave "; }
    void Auto() override { orders += "auto "; }
    void Sneak() override { orders += "sneak "; }
    bool IsDead() const override { return false; }
    DESCRIBE(OrdersTaken, (Component))
};

} // namespace game

namespace {} // namespace

// Builds on the bag window's fixture with short ways to read the HUD. Paths start from the hud
// object and must lead to an object with the wanted component, since the results are used without
// a check.
class StatusTest : public BagWindow {
protected:
    game::Status& status() { return *game::Status::Instance; }
    std::string Reads(const char* path) { return hud->FindPath(path)->Get<Text>()->text; }
    // The lines of a feed that are in the air, the oldest first.
    std::string Flying(const char* feed) {
        std::string lines;
        for (const Text* text : hud->FindPath(feed)->GetAllInChildren<Text>())
            lines += text->text + ";";
        return lines;
    }
    bool Seen(const char* panel) { return hud->FindPath(panel)->Get<CanvasGroup>()->alpha > 0.5f; }
};

TEST_F(StatusTest, ExperienceBringsLevelsAsFarAsItReaches) {
    // The cost of a level is its number times 100 plus 400. Out of 1200, level 1 takes 500 and
    // level 2 takes 600, which leaves 100 at level 3, while 499 stops one short of the first step.
    // The same formula gives the full length of the bar below.
    struct {
        int experience, level, rest;
    } cases[] = {{499, 1, 499}, {500, 2, 0}, {620, 2, 120}, {1200, 3, 100}};
    for (const auto& c : cases) {
        // The player's state lasts from case to case, so experience, level and health are set back
        // first. Health starts at 40 to show whether a level was gained: a new level fills it to
        // 100, and without one it stays.
        PlayerState::Instance->SaveExperience(0, true);
        PlayerState::Instance->SaveLVL(1, true);
        PlayerState::Instance->SaveHP(40, true);
        PlayerState::Instance->SaveExperience(static_cast<float>(c.experience), true);
        EXPECT_EQ(PlayerState::Instance->LVL, c.level) << c.experience;
        EXPECT_EQ(PlayerState::Instance->Experience, c.rest) << c.experience;
        EXPECT_EQ(PlayerState::Instance->HP, c.level > 1 ? 100 : 40) << c.experience;
        EXPECT_EQ(Reads("Status/Portrait/Badge/Level"), std::to_string(c.level));
        EXPECT_FLOAT_EQ(status().ExperienceSlider->filled,
                        static_cast<float>(c.rest) / static_cast<float>(c.level * 100 + 400));
    }
}

TEST_F(StatusTest, BarsFollowThePlayer) {
    // The text drops the fraction, so 37.8 reads as 37, and a value below zero is held at 0 in
    // both the text and the bar.
    PlayerState::Instance->SaveHP(37.8f, true);
    EXPECT_EQ(Reads("Status/Health/Value"), "37/100");
    PlayerState::Instance->SaveHP(-3, true);
    EXPECT_EQ(Reads("Status/Health/Value"), "0/100");
    EXPECT_EQ(status().sliderHp->filled, 0);
    PlayerState::Instance->SaveGold(130);
    EXPECT_EQ(Reads("Clock/Gold"), "130");

    auto& enemy = Create("Infected(Clone)(Clone)").Add<game::BaseCharacterController>();
    Run(0.02f);
    enemy.Health = 60;
    status().ShowEnemyTargetStat(&enemy);
    EXPECT_TRUE(status().IsEnemyTargetVisible());
    EXPECT_EQ(Reads("Enemy/Name") + " " + Reads("Enemy/Value"), "Infected 60/100");
    status().ShowEnemyTargetStat(nullptr);
    EXPECT_FALSE(status().IsEnemyTargetVisible());
}

TEST_F(StatusTest, SkillPointsAreShownWhileThereIsSomethingToLearn) {
    PlayerState::Instance->SaveLVL(8, true);
    EXPECT_TRUE(status().ResearchPointsbackground->Enabled());
    // So many points that learning cannot use them up: when the mark disappears below, it is for
    // want of recipes, not of points, which the check for a remainder confirms.
    PlayerState::Instance->ChangePoints(1000);
    for (const game::CraftingCategory* category : game::HandCategories())
        for (const game::CraftingBlueprint* recipe : game::ListedBlueprints(*category))
            game::Learn(*recipe);
    EXPECT_GT(PlayerState::Instance->points, 0);
    EXPECT_FALSE(status().ResearchPointsbackground->Enabled());
    PlayerState::Instance->SaveLVL(9, true);
    EXPECT_TRUE(status().ResearchPointsbackground->Enabled()) << "a level brings recipes";
}

TEST_F(StatusTest, HisHealthIsShownOnceAlsoBesideWindows) {
    PlayerState::Instance->SaveHP(60, true);
    const Object& other = *hud->FindPath("Danger/Health");
    using enum game::ItemWindow;
    // The inventory and box windows are expected to bring up the second health display, while the
    // repair window is the counter-example that leaves it off.
    for (const auto& [shown, covers] : {std::pair{inventory, true}, {box, true}, {repair, false}}) {
        game::UIWindow& window = *game::UIWindow::Find(shown);
        window.Show();
        Run(0.5f);
        EXPECT_EQ(other.Active(), covers) << window.windowName;
        window.Hide();
        Run(0.5f);
        EXPECT_FALSE(other.Active());
    }
}

TEST_F(StatusTest, GainsFlyUpOneAfterAnother) {
    for (std::uint32_t i = 1; i <= 11; ++i)
        status().AddItemInfo("Wood", i);
    PlayerState::Instance->AddExperience(25);
    PlayerState::Instance->AddExperience(5);
    Run(0.06f);
    EXPECT_EQ(Flying("Gains"), "+1 Wood;");
    EXPECT_EQ(Flying("Learned"), "+25 EXP;");
    Run(0.52f);
    EXPECT_EQ(Flying("Gains"), "+1 Wood;+2 Wood;");
    EXPECT_EQ(Flying("Learned"), "+25 EXP;");
    Run(0.5f);
    EXPECT_EQ(Flying("Learned"), "+25 EXP;+5 EXP;");
    // After 5.58 seconds all eleven gains have left the waiting list, roughly half a second for
    // each. Three seconds later the last line has gone from the air too.
    Run(4.5f);
    EXPECT_TRUE(status().ItemInfo.List.empty());
    Run(3);
    EXPECT_EQ(Flying("Gains"), "");
}

TEST_F(StatusTest, ExperienceFliesUpOverTheFallen) {
    Object& eye = Create("Eye");
    eye.SetTag("MainCamera");
    eye.Add<Camera>();
    const Vec3 body(2, 0, 10);
    PlayerState::Instance->AddExperience(25);
    game::LootCharacterController::Killed({"Bloodless", true, body});
    Run(0.06f);
    const auto& line =
        *hud->FindPath("Learned")->GetInChildren<game::FloatingTextMy>()->object->Get<UiRect>();
    EXPECT_EQ(line.position,
              game::FloatingTextController::SeenAt(*hud->FindPath("Learned")->Get<UiRect>(), body + kUp));
    // Does not rest on the calculation used in the check before: the body stands 2 to the right of
    // the camera, so its line has to lie right of the middle.
    EXPECT_GT(line.position.x, 0);
}

TEST_F(StatusTest, GainsFlyUpClearOfTheNameOfAWayOut) {
    Object& eye = Create("Eye");
    eye.SetTag("MainCamera");
    eye.Add<Camera>();
    for (const auto& [feed, x] : {std::pair{"Gains", 4.f}, std::pair{"Learned", -4.f}}) {
        Object& exit = Instantiate(*LoadTemplate("Locations/Exit"), {x, -0.5f, 12}, FromYaw(0));
        auto& name = *exit.FindPath("Name/Text")->Get<Text>();
        name.SetText("To the map");
        status().AddItemInfo("Wood", 1);
        PlayerState::Instance->AddExperience(5);
        // The lines move as they rise, so their place is compared with the sign every tenth of a
        // second for 2.6 seconds and not just once.
        for (float t = 0; t < 2.6f; t += 0.1f) {
            Run(0.1f);
            for (const Text* text : hud->FindPath(feed)->GetAllInChildren<Text>())
                if (text->object->Active()) {
                    const Area line = text->object->Get<UiRect>()->OnScreen(),
                               sign = game::LettersOnScreen(name);
                    // Apart means that one area ends in height before the other begins, whichever
                    // is on top. Being apart sideways is not enough to pass.
                    EXPECT_TRUE(line.max.y <= sign.min.y || line.min.y >= sign.max.y) << feed << " " << t;
                }
        }
        exit.SetActive(false);
        Run(1);
    }
}

// Else he would die without a word of it.
TEST_F(StatusTest, WhoDiesOfThirstIsToldAgainAndAgain) {
    PlayerState::Instance->SaveWater(0, true);
    int told = 0;
    for (int second = 0; second < 240; ++second) {
        const bool before = Seen("Need");
        // Water is reported as still falling every 22 seconds, eleven times in all, from second 0
        // to second 220.
        if (second % 22 == 0)
            PlayerState::Instance->SaveWater(-1, true); // it goes on falling
        Run(1);
        // Counts the change from unseen to seen, so a warning that stands for several seconds is
        // one telling. The earlier state is read ahead of the save and the second played, or the
        // change would be missed.
        told += Seen("Need") && !before;
    }
    EXPECT_GE(told, 3);
}

TEST_F(StatusTest, WarningsWaitForTheirTurnAndMessagesDoNot) {
    // The fall from 20 to 19 adds no second warning, and the rise to 21 takes the waiting one back
    // before any frame could show it.
    PlayerState::Instance->SaveHunger(20, true);
    PlayerState::Instance->SaveHunger(19, true);
    EXPECT_EQ(status().StateHeroList.size(), 1u);
    PlayerState::Instance->SaveHunger(21, true);
    EXPECT_TRUE(status().StateHeroList.empty());

    PlayerState::Instance->SaveHunger(15, true);
    PlayerState::Instance->SaveWater(15, true);
    Run(0.5f);
    EXPECT_TRUE(Seen("Need"));
    EXPECT_EQ(Reads("Need/Text"), "Time for a bite to eat?");
    // All three arrive before the next frame: "Hide" replaces "Run", and the empty text replaces
    // nothing.
    status().AddQuestMessage("Run");
    status().AddQuestMessage("Hide");
    status().AddQuestMessage("");
    Run(0.5f);
    EXPECT_FALSE(Seen("Need")) << "a message takes the place of warnings";
    EXPECT_TRUE(Seen("Message"));
    EXPECT_EQ(Reads("Message/Text"), "Hide");
    Run(10);
    EXPECT_FALSE(Seen("Message"));

    OpenBag();
    for (Panel* covers : {window().window.Get(), hud->FindPath("Settings")->Get<Panel>()}) {
        SCOPED_TRACE(covers->object->Name());
        const std::string later = "After " + covers->object->Name();
        covers->Show();
        status().AddQuestMessage(later);
        Run(1);
        EXPECT_NE(Reads("Message/Text"), later) << "news waits while a window hides it";
        covers->Hide();
        Run(0.5f);
        EXPECT_EQ(Reads("Message/Text"), later);
    }

    status().AddZombyMessage("Zero");
    EXPECT_TRUE(status().StateHeroList.empty()) << "chatter takes no other message's place";
    Run(10);
    status().AddZombyMessage("One");
    status().AddZombyMessage("Two");
    Run(0.5f);
    EXPECT_EQ(Reads("Message/Text"), "One");
    EXPECT_TRUE(Seen("Message"));
    Run(2.5f);
    EXPECT_FALSE(Seen("Message")) << "it is short";
    // The place is free again, yet "Three" is refused because chatter keeps a pause measured on
    // the trusted clock. Moving that clock on by 61 seconds lets "Four" in without playing a
    // minute of frames.
    status().AddZombyMessage("Three");
    EXPECT_TRUE(status().StateHeroList.empty());
    TrustedClock::Advance(61);
    status().AddZombyMessage("Four");
    EXPECT_EQ(status().StateHeroList.front().text, "Four");
}

TEST_F(StatusTest, WhatHappenedMeanwhileIsToldInTurn) {
    game::News::Meanwhile("A horde was here");
    game::News::Meanwhile("My things lie where I fell");
    Run(9);
    EXPECT_EQ(Reads("Message/Text"), "A horde was here");
    // Urgent news breaks into the row. The first text had nearly nine seconds and is over, so the
    // second follows; that one is itself broken into by the next urgent news and comes back.
    game::News::Urgent("Rain");
    Run(1);
    EXPECT_EQ(Reads("Message/Text"), "Rain");
    Run(10);
    EXPECT_EQ(Reads("Message/Text"), "My things lie where I fell");
    game::News::Urgent("Somebody's there!");
    Run(1);
    EXPECT_EQ(Reads("Message/Text"), "Somebody's there!");
    Run(10);
    EXPECT_EQ(Reads("Message/Text"), "My things lie where I fell") << "he had no time to read it";
    Run(11);
    PlayerState::Instance->SaveHunger(15, true);
    PlayerState::Instance->SaveWater(15, true);
    Run(2);
    ASSERT_TRUE(Seen("Need"));
    game::News::Meanwhile("Raiders were here");
    Run(0.5f);
    EXPECT_EQ(Reads("Message/Text"), "Raiders were here") << "hunger can wait";
}

TEST_F(StatusTest, WhatIsSettledIsNotToldAnyLonger) {
    for (const float read : {0.f, 3.f}) { // while it waits, and while it stands there
        game::News::Urgent("Place it");
        Run(read);
        game::News::Settled("Place it");
        Run(1);
        EXPECT_NE(Reads("Message/Text"), "Place it");
        EXPECT_FALSE(Seen("Message"));
    }
}

TEST_F(StatusTest, HintsLeaveByThemselvesOnceOrWhenFollowed) {
    const Object& hint = *hud->FindPath("Hints/Attack");
    game::Hints::Ask(game::Hint::Attack);
    Run(29);
    EXPECT_TRUE(hint.Active());
    Run(1.1f);
    EXPECT_FALSE(hint.Active());
    EXPECT_TRUE(game::PlayerPrefsX::GetBool("Hint_Attack", false));
    // The first asking ran out after thirty seconds and left the saved mark "Hint_Attack". Asked
    // again, the hint has no such end: it is still there at 31 seconds and leaves when the attack
    // button is tapped.
    game::Hints::Ask(game::Hint::Attack);
    Run(31);
    EXPECT_TRUE(hint.Active());
    Tap(*hud->FindPath("Actions/Attack"));
    EXPECT_FALSE(hint.Active());
}

TEST_F(StatusTest, AHintWaitsForAPlaceWithTheButtonThatItSpeaksOf) {
    game::Hints::Ask(game::Hint::Building);
    EXPECT_FALSE(hud->FindPath("Hints/Building")->Active());
    // The wait is longer than the thirty seconds after which the attack hint counted as done,
    // which shows that time without the button is not held against this one.
    Run(31);
    EXPECT_FALSE(game::Hints::Done(game::Hint::Building));
    Create("Build", hud->FindPath("Actions")).Add<Button>();
    game::Hints::Ask(game::Hint::Building);
    EXPECT_TRUE(hud->FindPath("Hints/Building")->Active());
}

TEST_F(StatusTest, ButtonsReachTheHeroAsLongAsTheyAreHeld) {
    Object& hero = Create("Hero");
    auto& taken = hero.Add<game::OrdersTaken>(); // found before the hero himself
    hero.Add<game::PlayerMainCharacterController>();
    // Tap presses and lets go, so Attack and Use give two words each, one for either half, while
    // Auto and Hide give a single one.
    for (const char* button : {"Attack", "Use", "Auto", "Hide"})
        Tap(*hud->FindPath(std::string("Actions/") + button));
    EXPECT_EQ(taken.orders, "attack rest work leave auto sneak ");

    taken.orders.clear();
    Input::FeedTouch(0, Input::Phase::Began, PlaceOf(*hud->FindPath("Actions/Attack")));
    Run(0.04f);
    EXPECT_EQ(taken.orders, "attack ");
    // Hiding the HUD must end the order by itself, or the hero would go on attacking with no
    // button left to release.
    hud->SetActive(false); // a window takes its place
    EXPECT_EQ(taken.orders, "attack rest ");
}

TEST_F(StatusTest, WhyHeNoLongerWorksByHimselfStandsThereUntilThePlayerIsBack) {
    const Object& why = *hud->FindPath("Hints/Stopped");
    EXPECT_FALSE(why.Active());
    game::HeroAutoPlay::Stopped("Tool broken", "My tool has broken");
    Run(60);
    ASSERT_TRUE(why.Active());
    EXPECT_EQ(Reads("Hints/Stopped/Text"), "My tool has broken");
    // The other hints are compared whether or not they are shown at the moment, since one of them
    // could appear beside the notice later.
    for (const Object* other : hud->FindPath("Hints")->Children()) {
        const Area place = why.Get<UiRect>()->OnScreen(), its = other->Get<UiRect>()->OnScreen();
        EXPECT_TRUE(other == &why || !place.Meets(its)) << other->Name();
    }
    Tap(*hud->FindPath("Actions/Pocket"));
    Run(1);
    EXPECT_TRUE(why.Active()) << "he reads it";
    Run(5);
    EXPECT_FALSE(why.Active());
}

TEST_F(StatusTest, WarningsGoWhenTheyNoLongerHold) {
    // While the tutorial flag is set the health warning is held back, so the flag is cleared
    // first. Health passes through 60 with a frame in between to make 20 a fall that the HUD can
    // notice.
    game::kFlagTutorial.Set(false);
    PlayerState::Instance->SaveHP(60, true);
    Run(0.1f);
    PlayerState::Instance->SaveHP(20, true);
    Run(0.1f);
    EXPECT_NE(Reads("Message/Text"), "");
    PlayerState::Instance->SaveHP(100, true);
    Run(0.1f);
    EXPECT_EQ(Reads("Message/Text"), "");

    game::HeroAutoPlay::Stopped("Goal gathered", "I have it all");
    Run(0.1f);
    EXPECT_EQ(Reads("Hints/Stopped/Text"), "I have it all");
    // The answer is shared beyond this test, so it is kept here and put back at the end. The one
    // set in between hands out a filter that accepts everything, in place of a wish for one kind
    // of thing.
    const auto usual = game::HeroAutoPlay::Wished;
    game::HeroAutoPlay::Wished.Answer([] { return [](const game::IInteractable&) { return true; }; });
    Run(0.1f);
    EXPECT_FALSE(hud->FindPath("Hints/Stopped")->Active()) << "the next goal lacks something";
    game::HeroAutoPlay::Wished = usual;
}

TEST_F(StatusTest, BadlyHurtHeIsHealedByATapOnWhyHeStopped) {
    Give(ItemName::Heal_Bandage, 2);
    Give(ItemName::Heal_FirstAid);
    PlayerState::Instance->SaveHP(70, true);
    game::HeroAutoPlay::Stopped("Badly hurt", "Too hurt");
    Run(0.1f);
    Tap(*hud->FindPath("Hints/Stopped"));
    EXPECT_EQ(PlayerState::Instance->HP, 95) << "the first aid kit would be wasted";
    EXPECT_FALSE(hud->FindPath("Hints/Stopped")->Active());
    game::HeroAutoPlay::Stopped("Badly hurt", "Too hurt");
    EXPECT_EQ(Reads("Hints/Stopped/Text"), "Too hurt") << "nothing would help him now";
}

TEST_F(StatusTest, WhomOnlyRadiationKeepsLowIsNotSentForABandage) {
    game::kFlagTutorial.Set(false);
    std::string told;
    const int listener = game::News::Urgent.Add([&told](const std::string& news) { told = news; });
    Give(ItemName::Heal_Bandage, 5);
    // Health is 30 in both rounds. With radiation at 70 the advice is about radiation; without any
    // it points to the bag, where the five bandages lie.
    for (const auto& [radiation, advice] :
         {std::pair(70.f, "Inventory_Popup/Radiation"), {0.f, "HUD/HealBag"}}) {
        PlayerState::Instance->SaveRadiation(0);
        PlayerState::Instance->SaveHP(100, true);
        Run(0.1f);
        PlayerState::Instance->SaveRadiation(radiation);
        PlayerState::Instance->SaveHP(30, true);
        Run(0.1f);
        // Twenty characters are enough to tell the advice apart; the rest may name what the bag
        // holds.
        EXPECT_EQ(told.substr(0, 20), Locale::Text(advice)->substr(0, 20));
    }
    game::News::Urgent.Remove(listener);
}

TEST_F(StatusTest, WhoLeavesTheStartBunkerBadlyHurtIsToldOfHisBandage) {
    Give(ItemName::Heal_Bandage, 3);
    game::kFlagTutorial.Set(true);
    PlayerState::Instance->SaveHP(21, true);
    Run(0.1f);
    EXPECT_EQ(Reads("Message/Text"), "") << "nothing can kill him yet";
    // Health does not change again from here, so the end of the tutorial alone has to bring the
    // warning that was held back.
    game::kFlagTutorial.Set(false);
    Run(0.1f);
    EXPECT_EQ(Reads("Message/Text"), "I'm badly hurt! In my bag: Bandage");
}

TEST_F(StatusTest, ThePocketServesTheHandWithOneTap) {
    Instantiate(*LoadTemplate("Characters/Hero"));
    Run(0.02f);
    const Object& pocket = *hud->FindPath("Actions/Pocket");
    game::ItemCollectionBase& quick = collection("Skillbar");
    const game::ItemPtr axe = Some(ItemName::Weapons_StoneAxe);
    quick.SetItem(0, axe);
    Tap(pocket);
    EXPECT_EQ(game::InventoryManager::GetCurrentEquippableItem(game::EquipmentName::Weapon), axe);
    EXPECT_FALSE(quick[0]);

    // The same slot now holds food, and a tap eats one: 3, then 2, then 1, where the badge goes
    // away.
    quick.SetItem(0, Some(ItemName::Food_Berries, 3));
    EXPECT_EQ(Reads("Actions/Pocket/Badge/Count"), "3");
    PlayerState::Instance->SaveHunger(10, true);
    Tap(pocket);
    EXPECT_EQ(Reads("Actions/Pocket/Badge/Count"), "2");
    Run(2);
    Tap(pocket);
    EXPECT_FALSE(hud->FindPath("Actions/Pocket/Badge")->Active()) << "one needs no number";
}

TEST_F(StatusTest, NumbersJumpUpOverThePlaceWhileThereAreFreeOnes) {
    Object& camera = Create("Main Camera");
    camera.SetTag("MainCamera");
    camera.Add<Camera>();
    Object& place = Create("Place");
    // Straight ahead of the camera, so the numbers belong to the middle of the screen, where their
    // position is measured from zero.
    place.transform.SetPosition({0, 0, 10});
    const Object& numbers = *hud->FindPath("Numbers");
    // One more than there are free numbers: the last request gets none instead of taking one that
    // is in the air. The first is a gain and the rest are losses, which the colours checked below
    // tell apart.
    for (int i = 0; i < 31; ++i)
        game::FloatingTextController::CreateFloatingText(i ? "-7" : "+50", place.transform);
    const auto shown = numbers.GetAllInChildren<game::FloatingTextMy>();
    ASSERT_EQ(shown.size(), 30u);
    EXPECT_EQ(shown[0]->damageText->colour, shown[0]->colorAdd);
    EXPECT_EQ(shown[1]->damageText->colour, shown[1]->colorInc);
    for (const auto* text : shown) { // at most 4 % beside the middle
        const Vec2 at = glm::abs(text->object->Get<UiRect>()->position);
        EXPECT_TRUE(at.x <= 0.041f * 960 && at.y <= 0.041f * 540) << at.x << " " << at.y;
    }
    Run(1.1f);
    EXPECT_TRUE(numbers.GetAllInChildren<game::FloatingTextMy>().empty());
}

TEST_F(StatusTest, NotesAndTasksOpenTheirPage) {
    const Panel& list = *hud->FindPath("Quests/List")->Get<Panel>();
    Tap(*hud->FindPath("OpenQuests"));
    EXPECT_TRUE(list.shown);
    Tap(*list.object->FindPath("Frame/Close"));
    EXPECT_FALSE(list.shown);
    const int before = std::stoi(Reads("OpenQuests/Open/Count"));
    game::Quest::Instance->Accept(3);
    game::Quest::Instance->Accept(4);
    EXPECT_EQ(Reads("OpenQuests/Open/Count"), std::to_string(before + 2));
    std::vector<game::ToggleType> opened;
    const int listening =
        game::Quest::OpenListWnd.Add([&](game::ToggleType page) { opened.push_back(page); });
    Tap(*hud->FindPath("OpenQuests"));
    // At 16 one note is left to find: the first call raises the counter to 17 and opens the note
    // page, the second does neither.
    game::NoteWindow::kNotesCounter.Set(16);
    status().OnNote();
    status().OnNote(); // there are no more
    game::Quest::OpenListWnd.Remove(listening);
    EXPECT_EQ(opened, (std::vector{game::ToggleType::Quest, game::ToggleType::Note}));
    EXPECT_EQ(game::NoteWindow::kNotesCounter.Get(), 17);
}
