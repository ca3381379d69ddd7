#pragma once

#include "core/hook.hpp"
#include "items/inventory_item_base.hpp"
#include "runtime/scene/component.hpp"

namespace rt {
class Image;
class Object;
class Panel;
class Text;
class UiRect;
} // namespace rt

namespace game {

// A line about an item: "Damage", "12".
struct InfoRow {
    std::string title, text;
};
std::vector<InfoRow> GetInfo2(const InventoryItemBase& item); // in the player's language

// Tells what an item is: its picture, name, description and what it does.
class ItemCard : public rt::Component {
public:
    static inline Hook<std::string(const ItemDefinition&)> UsedFor; // lines about what recipes take; "": none
    rt::Ref<rt::Image> uiIcon;
    rt::Ref<rt::Text> uiName, uiCategory, uiDescription, uiRows;
    void Repaint(const ItemPtr& item);
    DESCRIBE(ItemCard, (rt::Component), uiIcon, uiName, uiCategory, uiDescription, uiRows)
};

// Shows a card beside the finger that asked for it, until the next touch.
class InfoBox : public rt::Component {
public:
    static inline rt::Ref<InfoBox> Instance;
    static InfoBox* For(const rt::Object& asked); // the one of its own screen, which others would lie under
    rt::Ref<rt::Panel> window;
    rt::Ref<ItemCard> card;
    std::vector<rt::Ref<ItemCollectionBase>> collectionsToIgnore;

    void HandleInfoBox(const ItemPtr& item);                           // none hides it
    void HandleInfoBox(const ItemPtr& item, const rt::UiRect& within); // leaves what is beside that free
    void HandleInfoBox2(const ItemPtr& item); // also for items of ignored collections

    void OnCreate() override;
    void OnUpdate() override;
    DESCRIBE(InfoBox, (rt::Component), window, card, collectionsToIgnore)

private:
    void PlaceBeside(rt::Vec2 pixel, const rt::UiRect& within);
};

} // namespace game
