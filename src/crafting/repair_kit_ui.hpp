#pragma once

#include "inventory/item_collection_view.hpp"

namespace rt {
class Button;
class Image;
class Panel;
class Text;
} // namespace rt

namespace game {

// Opens when the player takes a repair kit: he chooses what to repair, and sees what that gives and takes.
class RepairKitUI : public rt::Component {
public:
    rt::Ref<rt::Panel> window;
    rt::Ref<ItemCollectionView> items, repairKitCollection; // point at what lies in his bag
    rt::Ref<rt::Text> repairItemName, restoreDescription, loseDescription;
    rt::Ref<rt::Image> repaireItemIcon;
    rt::Ref<rt::Button> repairButton;

    void AddItem(const ItemPtr& item); // to the list
    void Repair();

    void OnCreate() override;
    void OnLateUpdate() override;
    DESCRIBE(RepairKitUI, (rt::Component), window, items, repairKitCollection, repairItemName,
             restoreDescription, loseDescription, repaireItemIcon, repairButton, Repair)

private:
    void Open(const ItemPtr& kit);
    void RepaintLayout();
    ItemPtr repairItem_, currentItem_; // the kit, and what is chosen
    std::size_t heard_ = 0;            // slots whose touches come here
};

} // namespace game
