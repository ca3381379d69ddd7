#pragma once

#include "core/hook.hpp"
#include "inventory/slot_windows.hpp"
#include "runtime/scene/component.hpp"

namespace rt {
class LocalisedText;
class Panel;
} // namespace rt

namespace game {

inline constexpr const char* kFirstCar = "box_car"; // in which a beginner learns to search

// The one window in which every box shows what lies in it. Its collection holds the items while a box is
// open.
class BoxWindow : public rt::Component, public SlotWindow {
public:
    static inline rt::Ref<BoxWindow> Instance;
    static inline Hook<bool(ItemName)> IsAskedFor; // by the story, now
    rt::Ref<rt::Panel> window;
    rt::Ref<ItemCollectionBase> collection;
    rt::Ref<rt::LocalisedText> title;
    bool isLoot = false;    // shows what a killed creature left
    bool isOwnBody = false; // what the hero had on him when he died

    void TakeAll(); // into the bag, as far as there is room: first what is asked for, then what is rare; an
                    // emptied box closes. From his own body he dresses again

    bool isVisible() const override;
    ItemCollectionBase* cells() const override;

    void OnCreate() override;
    DESCRIBE(BoxWindow, (rt::Component), window, collection, title, TakeAll)
};

} // namespace game
