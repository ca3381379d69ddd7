/*
 * Steers a scene from its start through pause and death to the exit. OnStart() subscribes to
 * choice, quest, death and teleporter events and then brings a character in, with LastCharacter()
 * standing in for a missing selector. The shared state is in DBGameManager: IsPlaying, and Page,
 * where 1 is the end page. Buttons and Escape change it; OnUpdate() compares it with paused_ and
 * stops or starts the clock. Without a game manager, OnGui() offers the character menu instead.
 */
#include "rpglayer/slots/stage.hpp"

#include "core/stored_value.hpp"
#include "rpglayer/character/character_die.hpp"
#include "rpglayer/character/character_status.hpp"
#include "rpglayer/enemies/disable_spawner.hpp"
#include "rpglayer/quests/player_quest_manager.hpp"
#include "rpglayer/screens/captions.hpp"
#include "rpglayer/screens/on_screen.hpp"
#include "rpglayer/screens/player_character_ui.hpp"
#include "rpglayer/screens/popup.hpp"
#include "rpglayer/slots/character_creator.hpp"
#include "rpglayer/slots/db_game_manager.hpp"
#include "rpglayer/slots/player_manager_db.hpp"
#include "rpglayer/slots/player_save.hpp"
#include "rpglayer/world/teleporter.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/navigation/navigation.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(Stage)

static constexpr StoredValue<std::string> kControl{"RpgControl"}; // the name of the one he chose

void Stage::Save() {
    if (const auto* player = FindFirst<PlayerManagerDB>())
        if (auto* save = player->object->Get<PlayerSave>())
            save->Save();
}

void Stage::OnStart() {
    // Matches the stored name against the names of the objects. If none fits, the controls stay as
    // the scene set them.
    if (const auto chosen = std::ranges::find(Controls, kControl.Get(), &Object::Name);
        chosen != Controls.end())
        Choose(**chosen);
    CharacterSelector::Chosen.Add(*this, [this] { LoadScene(GameScene); });
    QuestLog::HandedIn.Add(*this, [this] { Save(); });
    CallEvery("Save", 30, 30); // a killed program costs him no more
    HeroDie::Fallen.Add(*this, [this](Object& hero) { Fallen(hero); });
    // Scenes without a spawner end here: no character is brought in and teleporters get no handler
    // from the stage.
    const auto* spawner = FindFirst<CharacterSpawner>();
    if (!spawner)
        return;
    // The position is copied now, so the way home doesn't depend on the spawner later. The agent
    // is warped, since moving the transform alone would leave the navigation behind.
    Teleporter::Entered.Add(*this, [home = spawner->object->transform.Position()](Object& player) {
        if (auto* agent = player.Get<NavAgent>())
            agent->Warp(home);
    });
    if (!FindFirst<CharacterSelector>())
        LastCharacter();
    // Looked up afresh, because LastCharacter() may just have created one.
    if (auto* selector = FindFirst<CharacterSelector>())
        selector->Spawning();
}

// The game was begun without a choice: with whom it was played last, or with a new one.
void Stage::LastCharacter() const {
    const auto names = PlayerSave::Characters();
    std::string name = kPlayedLast.Get();
    // The last name may have been taken off the list since. "Player" may be on the list itself,
    // and is then played on rather than made anew.
    if (std::ranges::count(names, name) == 0)
        name = "Player";
    const auto* slots = CharacterBase.empty() ? nullptr : CharacterBase[0]->Get<PlayerSave>();
    if (!slots)
        return;
    // A stored model of 7 with three models gives 2, the last. The list can't be empty here, as
    // slots came from its first entry, so the subtraction doesn't wrap around.
    const auto model =
        std::min(static_cast<std::size_t>(slots->LoadIndexModel(name)), CharacterBase.size() - 1);
    auto& selector = Create("Selector").Add<CharacterSelector>();
    selector.Active = false;
    selector.CharacterSlected = CharacterBase[model];
    // Written before any Spawning(), because the name decides which keys the character is stored
    // under.
    selector.CharacterSlected->Get<CharacterStatus>()->Name = name;
    if (std::ranges::count(names, name) > 0)
        return;
    // NewCharacter() works on the player's own components, so he has to stand in the world before
    // he can be registered.
    selector.Spawning();
    if (const auto* player = FindFirst<PlayerManagerDB>())
        player->object->Get<PlayerSave>()->NewCharacter(name);
}

void Stage::OnDestroy() {
    // The stage can go while the game is paused, by "Save and leave" for one; what follows must
    // not start with the clock at 0.
    Time().scale = 1;
}

void Stage::Fallen(Object& hero) {
    if (auto* status = hero.Get<CharacterStatus>()) { // he comes back rested
        // Comes before Save(): stored with no health, he would come back from the store with a
        // mere 1.
        status->HP = status->HPmax;
        status->SP = status->SPmax;
    }
    Save();
    if (auto* game = FindFirst<DBGameManager>())
        game->GameEvent("endgame");
    if (auto* off = FindFirst<DisableSpawner>(true))
        off->object->SetActive(true);
}

void Stage::OnUpdate() {
    if (Input::KeyDown("Escape"))
        Back();
    const auto* game = FindFirst<DBGameManager>();
    // A pause needs a player and page 0, so the end page doesn't stop the clock.
    const bool paused = game && !game->IsPlaying && game->Page == 0 && FindFirst<PlayerManagerDB>();
    // Acts on the change only: one save for each pause, and the scale isn't overwritten in every
    // frame.
    if (paused == paused_)
        return;
    paused_ = paused;
    Time().scale = paused ? 0.f : 1.f;
    if (paused)
        Save();
}

// Closes one thing for each key press, the topmost first: popup, the player's own panels, then the
// game's page. Without a game manager the creator may step back, and only when it can't does the
// program quit.
void Stage::Back() {
    auto* popup = FindFirst<Popup>();
    if (popup && popup->Active) {
        popup->Active = false;
    } else if (auto* game = FindFirst<DBGameManager>()) {
        const auto* player = FindFirst<PlayerManagerDB>();
        // Panels count only during play; in a pause Escape goes straight on to resuming.
        if (game->IsPlaying && player && player->characterUI && player->characterUI->Back())
            return;
        if (game->Page == 1)
            return game->SaveAndExit();
        game->Page = 0;
        game->IsPlaying = !game->IsPlaying;
    } else if (auto* creator = FindFirst<CharacterCreator>(); !creator || !creator->Back()) {
        World::Current().Quit();
    }
}

// --- pages

void Stage::OnGui() {
    SkinOfScene().Apply();
    if (auto* game = FindFirst<DBGameManager>()) {
        const auto* player = FindFirst<PlayerManagerDB>();
        const auto* status = player ? player->object->Get<CharacterStatus>() : nullptr;
        // paused_ is part of the test so that no pause page shows while there is no player yet.
        if (!game->IsPlaying && (paused_ || game->Page == 1))
            Page(*game);
        else if (status && status->LEVEL == 1)
            Help(80); // until he has won his first fight
        return;
    }
    auto* creator = FindFirst<CharacterCreator>();
    // While the creator is active the screen is its own.
    if (!creator || creator->Active)
        return;
    if (Gui::Button({Width() / 2 - 100, Height() / 2 - 55, 200, 50}, Caption("Characters")))
        creator->Open(true);
    if (Gui::Button({Width() / 2 - 100, Height() / 2 + 5, 200, 50}, Caption("Leave")))
        World::Current().Quit();
}

void Stage::Page(DBGameManager& game) {
    const bool over = game.Page == 1;
    Gui::SetDepth(-1); // over the player's screen
    const Gui::Style cover{.back = {0, 0, 0, 0.45f}};
    Gui::Panel({-10, -10, Width() + 20, Height() + 20}, "", &cover);
    // Centres a box of 300 by 300. The buttons are 200 wide and start 50 in, which leaves 50 on
    // the right too.
    const float x = Width() / 2 - 150, y = Height() / 2 - 150;
    Gui::Panel({x, y, 300, 300});
    const Gui::Style title{.fontSize = 24};
    Gui::Label({x, y + 15, 300, 40}, Caption(over ? "You have fallen" : "Pause"), &title);
    Gui::Label({x, y + 55, 300, 30}, Caption("Score ") + std::to_string(game.Score));
    if (over) {
        Gui::Label({x + 20, y + 90, 260, 60}, Caption("You keep your things, money and quests."));
        if (Gui::Button({x + 50, y + 155, 200, 50}, Caption("Try again")))
            Again(game);
    } else {
        Help(y + 310);
        // Just the flag: OnUpdate() sees the change and sets the clock going again.
        if (Gui::Button({x + 50, y + 95, 200, 50}, Caption("Go on")))
            game.IsPlaying = true;
        const Object* control = Control();
        if (control &&
            Gui::Button({x + 50, y + 155, 200, 50}, Caption("Control: ") + Caption(control->Name())))
            NextControls();
    }
    if (Gui::Button({x + 50, y + 215, 200, 50}, Caption(over ? "Characters" : "Save and leave")))
        game.SaveAndExit();
}

// The same character, at once.
void Stage::Again(DBGameManager& game) {
    // The manager holds Page and Score, so it goes before the scene is loaded for a new try.
    Destroy(game.object);
    LoadScene(GameScene);
}

Object* Stage::Control() const {
    const auto active = std::ranges::find_if(Controls, [](auto& control) { return control->ActiveSelf(); });
    return active == Controls.end() ? nullptr : active->Get();
}

// What keys and clicks do.
void Stage::Help(float y) const {
    const Object* control = Control();
    if (!control)
        return;
    const Gui::Box box{Width() / 2 - 270, y, 540, 62};
    const Gui::Style style{.fontSize = 15};
    Gui::Picture(box, "bar", {0, 0, 0, 0.55f});
    // The object's name is part of the caption and also what kControl stores: renaming a control
    // changes both.
    Gui::Label({box.x + 10, y, 520, 62}, Caption("How: " + control->Name()), &style);
}

// Needs at least one control, or the remainder divides by zero; Page() calls it only when one is
// active. With three controls and the last active, (2 + 1) % 3 leads back to the first.
void Stage::NextControls() {
    const auto active = std::ranges::find_if(Controls, [](auto& control) { return control->ActiveSelf(); });
    const auto next = static_cast<std::size_t>(active - Controls.begin() + 1) % Controls.size();
    Choose(*Controls[next]);
    kControl.Set(Controls[next]->Name());
}

// Compares addresses, so the argument must be an element of Controls itself; a copy would switch
// all of them off.
void Stage::Choose(const Object& chosen) {
    for (auto& control : Controls)
        control->SetActive(control == &chosen);
}

} // namespace game::rpg
