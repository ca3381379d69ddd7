/*
 * Ties the panels of the player's screen to the components of his object. OnCreate hands each
 * panel this object, OnStart looks up the components, OnUpdate lays the panels out after a change
 * of the screen's size and updates them, and OnGui draws them. Which panel is open is held in the
 * panels' own Show flags, which Toggle, HidePanels and Back change.
 */
#include "rpglayer/screens/player_character_ui.hpp"

#include "rpglayer/character/character_status.hpp"
#include "rpglayer/character/character_system.hpp"
#include "rpglayer/control/mouse_lock.hpp"
#include "rpglayer/screens/captions.hpp"
#include "rpglayer/slots/db_game_manager.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(PlayerCharacterUI)

void ItemUI::SettingItemUI() {
    // Looked up only while unset, so a manager assigned earlier is kept.
    if (!itemManage)
        itemManage = FindFirst<ItemManager>();
}

void PlayerCharacterUI::OnCreate() {
    skin = SkinOfScene();
    playerQuestManage = FindFirst<PlayerQuestManager>();
    // The casts give the list one element type, as the panels are of different classes. Zero is no
    // final place: Arrange sets that in the first OnUpdate.
    for (Frame* panel : {static_cast<Frame*>(&statueRenderer), static_cast<Frame*>(&mainUIRenderer),
                         static_cast<Frame*>(&itemRenderer), static_cast<Frame*>(&questRenderer),
                         static_cast<Frame*>(&skillRenderer), static_cast<Frame*>(&shotcutRenderer)})
        panel->Inz(Vec2(0), this);
}

void PlayerCharacterUI::Arrange() {
    statueRenderer.Place({20, 20});
    mainUIRenderer.Place({20, Height() - 150});
    // These three share one place, which works because Toggle hides the others before it opens
    // one.
    for (Frame* panel : {static_cast<Frame*>(&itemRenderer), static_cast<Frame*>(&questRenderer),
                         static_cast<Frame*>(&skillRenderer)})
        panel->Place({Width() - 320, 20});
    // A screen 1280 wide gives 640 - 150 = 490; one 1000 wide would give 350, which is raised to
    // 410.
    shotcutRenderer.Place({std::max(Width() / 2 - 150, 410.f), Height() - 90}); // never over the main bar
}

void PlayerCharacterUI::OnStart() {
    SettingItemUI();
    character = object->Get<CharacterSystem>();
    characterSkill = object->Get<CharacterSkillManager>();
    characterInventory = object->Get<CharacterInventory>();
    // A quest manager on this object goes before the one found in the scene by OnCreate, which
    // stays as the fallback.
    if (auto* own = object->Get<PlayerQuestManager>())
        playerQuestManage = own;
}

void PlayerCharacterUI::HidePanels() {
    for (Frame* panel : {static_cast<Frame*>(&itemRenderer), static_cast<Frame*>(&questRenderer),
                         static_cast<Frame*>(&skillRenderer)})
        panel->Show = panel->OnDrag = false;
}

bool PlayerCharacterUI::Back() {
    // Has to be read before the flags are cleared below, or the result would be false each time.
    const bool open = PanelOpen() || statueRenderer.Show || Talking;
    HidePanels();
    statueRenderer.Show = statueRenderer.OnDrag = Talking = false;
    return open;
}

void PlayerCharacterUI::Toggle(Frame& panel) {
    // Worked out before HidePanels, which clears the Show of this panel too: an open one would
    // otherwise be opened again instead of closed. The status panel has its place on the left and
    // leaves the others as they are.
    const bool open = !panel.Show;
    if (&panel != &statueRenderer)
        HidePanels();
    panel.Show = open;
    panel.OnDrag = false;
}

void PlayerCharacterUI::OnUpdate() {
    // The call itself stores the new size, so a second one in the same frame would return false.
    if (screenChanged_())
        Arrange();
    for (Frame* panel : {static_cast<Frame*>(&statueRenderer), static_cast<Frame*>(&itemRenderer),
                         static_cast<Frame*>(&questRenderer), static_cast<Frame*>(&skillRenderer)})
        panel->Update();
}

void PlayerCharacterUI::OnGui() {
    auto* status = Active && character ? object->Get<CharacterStatus>() : nullptr;
    if (!status)
        return;
    skin.Apply();
    // Less than a third: of 100, 33 gives 99 and shows the edges, 34 gives 102 and doesn't.
    if (status->HPmax > 0 && 3 * status->HP < status->HPmax) // he won't stand much more
        Gui::Picture({0, 0, Width(), Height()}, "edges", {0.9f, 0, 0, 0.55f});
    Gui::SetDepth(1); // below all panels, a trader's too
    if (playerQuestManage)
        playerQuestManage->DrawQuestList();
    Gui::SetDepth(0);
    mainUIRenderer.Draw(*status);
    shotcutRenderer.Draw();
    statueRenderer.Draw(*status);
    if (characterInventory)
        itemRenderer.Draw(characterInventory->ItemSlots, characterInventory.Get(), ItemRenderMode::Player,
                          Caption("Inventory"));
    skillRenderer.Draw(characterSkill.Get());
    if (playerQuestManage)
        questRenderer.Draw(playerQuestManage->Quests, Caption("Quest"), QuestRenderMode::Active);
    // While the mouse is locked, the hint takes the place of the button below.
    if (MouseLock::MouseLocked()) {
        const Gui::Style hint{.fontSize = 17, .align = Align::UpperRight};
        Gui::Label({Width() - 330, 30, 300, 30}, Caption("Press 'Tab' Show Cursor"), &hint);
        return;
    }
    auto* game = FindFirst<DBGameManager>();
    // The button is called before game is tested, so it is drawn even without a DBGameManager; a
    // press then does nothing.
    if (Gui::Button({Width() / 2 - 25, 20, 50, 50}, "I I") && game) {
        game->Page = 0;
        game->IsPlaying = !game->IsPlaying;
    }
}

} // namespace game::rpg
