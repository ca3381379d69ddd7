/*
 * Draws a list of items as a scrolling panel, for the player's own bag or for trade. Draw lays out
 * the rows, and DrawRow asks ActionFor what the button of a row says and does in the given mode.
 * The action is a caption with a function that gets the bag, the entry and the item when it is
 * called, so choosing it changes nothing. Without an inventory the rows are still shown, but with
 * no button to act on them.
 */
#include "rpglayer/character/character_status.hpp"
#include "rpglayer/screens/captions.hpp"
#include "rpglayer/screens/panels.hpp"
#include "rpglayer/screens/player_character_ui.hpp"
#include "runtime/text/format.hpp"

#include <functional>

namespace game::rpg {
using namespace rt;

void ItemRenderer::Inz(Vec2 position, PlayerCharacterUI* ui) {
    Frame::Inz(position, ui);
    // Looked up once, here; as long as it is missing, DrawRow draws no rows.
    itemManage = FindFirst<ItemManager>();
}

ItemAction ActionFor(const CharacterInventory& inventory, const ItemSlotRef& slot, const ItemCollector& item,
                     ItemRenderMode mode) {
    switch (mode) {
    case ItemRenderMode::Buy:
        return {fmt::format("- {}$", item.Price),
                [](CharacterInventory& bag, const ItemSlotRef& offered, const ItemCollector& bought) {
                    // Having exactly the price is enough, and the purse can't fall below zero by
                    // buying.
                    if (bag.Money < bought.Price) {
                        if (auto* status = bag.object->Get<CharacterStatus>())
                            status->Say(Caption("Not enough money"));
                        return;
                    }
                    bag.AddItem(offered->Index, 1);
                    bag.Money -= bought.Price;
                }};
    case ItemRenderMode::Sell:
        return {fmt::format("+ {}$", item.Price),
                [](CharacterInventory& bag, const ItemSlotRef& sold, const ItemCollector& of) {
                    // Asked before the removal, which may take the thing off and so change the
                    // answer.
                    const bool worn = bag.CheckEquiped(sold);
                    bag.RemoveItem(sold, 1);
                    if (worn && sold->Num > 0)
                        bag.EquipItem(sold); // the spare one goes first
                    bag.Money += of.Price;
                }};
    case ItemRenderMode::Player:
        // The player's own bag: what can be done depends on the type of item, below.
        break;
    }
    if (item.ItemType == ItemType::Edible)
        return {Caption("Use"), [](CharacterInventory& bag, const ItemSlotRef& used, const ItemCollector&) {
                    bag.UseItem(used);
                }};
    if (item.ItemType == ItemType::Misc)
        return {};
    if (inventory.CheckEquiped(slot))
        return {Caption("Remove"), [](CharacterInventory& bag, const ItemSlotRef& worn,
                                      const ItemCollector&) { bag.UnEquipItem(worn); }};
    return {Caption("Wear"), [](CharacterInventory& bag, const ItemSlotRef& worn, const ItemCollector&) {
                bag.EquipItem(worn);
            }};
}

void ItemRenderer::Draw(const std::vector<ItemSlotRef>& Items, CharacterInventory* inventory,
                        ItemRenderMode mode, const std::string& headertext) {
    if (!Show)
        return;
    Begin({300, 380});
    // Closing takes effect at the next drawing; this one runs on, so that Begin and End stay
    // paired.
    if (CloseButton(190, 330))
        Show = false;
    const Gui::Style black{.fontSize = 17, .text = {0, 0, 0, 1}, .align = Align::UpperLeft};
    if (inventory)
        Gui::Label({20, 340, 250, 40}, "$ " + FormatNumber(inventory->Money, "#,0"), &black);
    // 60 for a row: 4 entries take 240 and fit into the 290 in view, while 5 take 300 and scroll.
    const auto height = static_cast<float>(60 * Items.size());
    scrollPosition = Gui::BeginScroll({0, 40, 300, 290}, scrollPosition, {0, 50, 280, height});
    const auto shown = Items; // a row's button may take it out of the list
    float y = 50;
    // i counts entries that aren't drawn as well, so it remains the place in the list, while y
    // moves on only past drawn rows.
    for (std::size_t i = 0; i < shown.size(); ++i)
        if (DrawRow(static_cast<int>(i), shown[i], inventory, mode, y))
            y += 60;
    Gui::EndScroll();
    End(310, headertext);
}

// What it adds to its wearer.
static std::string Gain(const ItemCollector& item) {
    const auto* worn = item.ItemModel ? item.ItemModel->Get<ItemInventory>() : nullptr;
    if (!worn)
        return "";
    // Damage above 0 hides any defence; otherwise defence is shown, even when it is 0.
    return worn->Damage > 0 ? fmt::format(", {} +{}", Caption("damage"), worn->Damage)
                            : fmt::format(", {} +{}", Caption("defence"), worn->Defend);
}

// Tells whether a row was drawn; an entry whose index is not in the item list takes no room.
bool ItemRenderer::DrawRow(int position, const ItemSlotRef& slot, CharacterInventory* inventory,
                           ItemRenderMode mode, float y) {
    const ItemCollector* item = itemManage ? itemManage->Find(slot->Index) : nullptr;
    if (!item)
        return false;
    // The button stands first in the condition so that the icon is drawn in trade too, where
    // pressing it does nothing.
    if (Gui::Button({10, y + 10, 50, 50}, item->Icon) && mode == ItemRenderMode::Player && PlayerUI)
        PlayerUI->shotcutRenderer.AddShotCut(position, 0, 1);
    const Gui::Style count{.fontSize = 16, .align = Align::UpperLeft};
    if (slot->Num > 0)
        Gui::Label({14, y + 14, 30, 30}, std::to_string(slot->Num), &count);
    const Gui::Style name{.fontSize = 16, .text = {0, 0, 0, 1}, .align = Align::Left};
    Gui::Label({70, y, 125, 60}, Caption(item->Name), &name);
    const Gui::Style small{.fontSize = 12, .align = Align::UpperLeft};
    Gui::Label({70, y + 41, 200, 20}, Caption(item->Description) + Gain(*item), &small);
    if (!inventory)
        return true;
    const ItemAction action = ActionFor(*inventory, slot, *item, mode);
    // The slot comes from the copied list in Draw, which keeps the entry alive even if the action
    // removes it from the bag.
    if (!action.caption.empty() && Gui::Button({200, y + 10, 80, 30}, action.caption))
        action.act(*inventory, slot, *item);
    return true;
}

} // namespace game::rpg
