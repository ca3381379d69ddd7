/*
 * Fills a cell with an item's icon and number, and keeps lists of such cells by reusing the
 * children of a parent object instead of destroying them. A list is refilled with Row for each
 * index from 0 upwards, then HideRows with the count that was reached.
 */
#include "crafting/recipe_item.hpp"

#include "inventory/info_box.hpp"
#include "inventory/item_long_press.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/colour.hpp"

namespace game {

REGISTER_COMPONENT(RecipeItem)

void RecipeItem::Show(ItemName item, const std::string& number, bool enough) {
    // Static, so the colour text is parsed at the first call and not for each cell.
    static const rt::Colour plain{1, 1, 1, 1}, lacking = *rt::ParseColour("#FF7A6B");
    item_ = item;
    if (auto* held = object->Get<ItemLongPress>())
        held->item = item;
    icon->sprite = ItemManager::database()[item].icon;
    amount->SetText(number);
    amount->colour = enough ? plain : lacking;
}

void RecipeItem::OnClick(const rt::PointerEvent&) {
    if (InfoBox* card = InfoBox::For(*object))
        card->HandleInfoBox(NewItem(item_));
}

rt::Object& Row(rt::Object& parent, const rt::Object& source, std::size_t index) {
    // Counts on indices that rise without gaps: with three children, index 3 adds the fourth, but
    // so would index 7.
    rt::Object& row =
        index < parent.Children().size() ? *parent.Children()[index] : rt::Instantiate(source, &parent);
    row.SetActive(true);
    return row;
}

void HideRows(rt::Object& parent, std::size_t from) {
    for (std::size_t i = from; i < parent.Children().size(); ++i)
        parent.Children()[i]->SetActive(false);
}

} // namespace game
