/*
 * Runs a talk with a trader as a small state machine in npcState: a name button leads to the menu,
 * the menu to shop, sale or tasks. OnGui() draws the current state and changes it on clicks;
 * OnUpdate() does the clearing up once it is Idle again. The player's Talking flag is shared with
 * his screen, so either side can end the talk. Walking out of DistanceAvirable ends it as well.
 */
#include "rpglayer/screens/captions.hpp"
#include "rpglayer/screens/on_screen.hpp"
#include "rpglayer/screens/panels.hpp"
#include "rpglayer/screens/player_character_ui.hpp"
#include "rpglayer/screens/style_manager.hpp"
#include "runtime/render/camera.hpp"

namespace game::rpg {
using namespace rt;

// A trader: sells, buys and has tasks for whoever stands near.
class NPC : public Component {
public:
    enum State { Idle, Menu, Shop, Sell, Tasks };

    InterfaceSkin skin;
    std::string Text = "NPC name";
    std::vector<Ref<QuestBase>> Quest;
    std::vector<int> ItemShopIndex;
    float DistanceAvirable = 3; // metres
    int npcState = Idle;
    std::vector<ItemSlotRef> itemshopList;
    std::vector<Ref<QuestBase>> questList;
    Ref<PlayerManagerDB> playerManage; // whom he talks with
    ItemRenderer itemRenderer;
    QuestRenderer questRenderer;

    void OnStart() override {
        // No font size means no skin was set for this trader, so he takes the scene's.
        if (skin.fontSize <= 0)
            skin = SkinOfScene();
        itemRenderer.Inz(Vec2(0), nullptr);
        questRenderer.Inz(Vec2(0), nullptr);
        // Comes after Inz(), as it needs itemRenderer.itemManage. Indices the manager doesn't know
        // are left out of the shop.
        for (const int index : ItemShopIndex)
            if (itemRenderer.itemManage && itemRenderer.itemManage->Find(index))
                itemshopList.push_back(std::make_shared<ItemSlot>(ItemSlot{index, 0, false}));
        questList = Quest;
    }
    void OnUpdate() override {
        if (screenChanged_())
            for (Frame* panel : {static_cast<Frame*>(&itemRenderer), static_cast<Frame*>(&questRenderer)})
                panel->Place({Width() - 320, 20});
        itemRenderer.Update();
        questRenderer.Update();
        if (!playerManage || !playerManage->characterUI)
            return;
        // The flag was cleared elsewhere, so the talk is over here too.
        if (!playerManage->characterUI->Talking)
            npcState = Idle;
        if (npcState != Idle)
            return;
        // The one place where a talk is wound up: whatever sets Idle leaves it to the next update
        // to free the player.
        playerManage->characterUI->Talking = false;
        playerManage = nullptr;
    }
    void OnGui() override {
        skin.Apply();
        const Camera* camera = Camera::Main();
        auto* player = FindFirst<PlayerManagerDB>();
        if (!camera || !player)
            return;
        const Vec3 place = object->transform.Position();
        if (glm::distance(player->object->transform.Position(), place) > DistanceAvirable)
            npcState = Idle;
        Vec2 at = OnScreen(*camera, place);
        // Keeps the lowest button clear of the bars: the menu's four buttons take 105 + 30 = 135,
        // the name just 30. On a screen 720 high the name starts at 535 at the lowest, the menu at
        // 430.
        at.y =
            std::min(at.y, Height() - 155 - (npcState == Menu ? 135.f : 30.f)); // the player's bars lie below
        if (npcState == Menu)
            return DrawMenu(at);
        if (npcState != Idle)
            return DrawPanel();
        // Asked for the name button only: an open menu or panel stays when the camera turns away.
        if (IsBehind(*camera, place) ||
            glm::distance(player->object->transform.Position(), place) > DistanceAvirable)
            return;
        const std::string name = Caption(Text);
        const float width = Gui::LabelSize(name).x + 20;
        if (Gui::Button({at.x - width / 2, at.y, width, 30}, name)) {
            // State, partner and flag are set together; without Talking the next update would fall
            // back to Idle at once.
            npcState = Menu;
            playerManage = player;
            if (player->characterUI)
                player->characterUI->Talking = true;
        }
    }
    DESCRIBE(NPC, (Component), skin, Text, Quest, ItemShopIndex, DistanceAvirable)

private:
    ScreenChange screenChanged_;

    void DrawMenu(Vec2 at) {
        const float x = at.x - 75;
        if (Gui::Button({x, at.y, 150, 30}, Caption("Shop")))
            Open(Shop, itemRenderer);
        if (Gui::Button({x, at.y + 35, 150, 30}, Caption("Sell")))
            Open(Sell, itemRenderer);
        if (Gui::Button({x, at.y + 70, 150, 30}, Caption("Quest")))
            Open(Tasks, questRenderer);
        if (Gui::Button({x, at.y + 105, 150, 30}, Caption("Bye")))
            npcState = Idle;
    }

    void Open(State state, Frame& panel) {
        npcState = state;
        panel.Show = true;
        // Both lists start at the top, whichever is opened.
        itemRenderer.scrollPosition = questRenderer.scrollPosition = Vec2(0);
        // Needed for another reason too: DrawPanel() closes the trader's panel as soon as it finds
        // one of the player's open.
        if (playerManage && playerManage->characterUI)
            playerManage->characterUI->HidePanels(); // they would lie in the same place
    }

    void DrawPanel() {
        Frame& panel = npcState == Tasks ? static_cast<Frame&>(questRenderer) : itemRenderer;
        auto* inventory = playerManage ? playerManage->object->Get<CharacterInventory>() : nullptr;
        // If the player opens a panel of his own during the talk, the trader's gives way to it.
        if (playerManage && playerManage->characterUI && playerManage->characterUI->PanelOpen())
            panel.Show = false;
        else if (npcState == Tasks && playerManage)
            questRenderer.Draw(questList, Caption("Quest"), QuestRenderMode::NonActive);
        else if (npcState == Shop && inventory)
            itemRenderer.Draw(itemshopList, inventory, ItemRenderMode::Buy,
                              fmt::format("{}{}$", Caption("Item Shop  "), inventory->Money));
        else if (npcState == Sell && inventory)
            itemRenderer.Draw(inventory->ItemSlots, inventory, ItemRenderMode::Sell, Caption("Sell Item"));
        // However the panel came to be hidden, the talk ends with it and doesn't return to the
        // menu. OnDrag is reset so that the panel isn't still being dragged when it next opens.
        if (!panel.Show) {
            npcState = Idle;
            panel.OnDrag = false;
        }
    }
};
REGISTER_COMPONENT(NPC)

} // namespace game::rpg
