#pragma once

#include "crafting/recipe_item.hpp"
#include "store/pack_preview.hpp"

namespace rt {
class Button;
class Panel;
class RowLayout;
class ScrollView;
class Text;
class UiRect;
} // namespace rt

namespace game {

// A thing in a pack: its picture and number, and for a box how likely it is.
class PackItem : public rt::Component {
public:
    rt::Ref<RecipeItem> item;
    rt::Ref<rt::Text> odds;
    // Without a percentage none is written. What is drawn from a box has a frame that tells how rare it is.
    void Show(const StoreItem& entry, float percent, bool drawn);
    DESCRIBE(PackItem, (rt::Component), item, odds)
};

// All about a pack, and the buttons that buy it.
class PackDetails : public rt::Component {
public:
    rt::Ref<rt::Panel> window;
    rt::Ref<rt::UiRect> frame, about;
    rt::Ref<rt::RowLayout> buttons;
    rt::Ref<PackPicture> picture;
    rt::Ref<rt::Text> packName, description, note;
    rt::Ref<rt::Object> items, itemTemplate;
    rt::Ref<rt::ScrollView> scroll;
    std::vector<rt::Ref<rt::Object>> buyButtons; // for one, five and ten boxes; the first for all else
    rt::Ref<rt::Button> openButton;              // a box

    struct Decision {
        std::string packID;
        bool buys = false; // else he closes the window without
    };
    static inline rt::Signal<const std::string&> Looked; // at that pack
    static inline rt::Signal<const Decision&> Decided;

    void FillInfo(const std::string& packID);
    void Buy(int variant);
    void OpenBox();

    void OnCreate() override;
    void OnLateUpdate() override;
    DESCRIBE(PackDetails, (rt::Component), window, frame, about, buttons, picture, packName, description,
             note, items, itemTemplate, scroll, buyButtons, openButton, Buy, OpenBox)

private:
    void Arrange(bool single, bool box);
    std::string ID_;
    bool bought_ = false; // since it was opened
    std::vector<float> odds_;
};

} // namespace game
