#pragma once

#include "core/hook.hpp"
#include "crafting/crafting_progress_container.hpp"
#include "inventory/info_box.hpp"
#include "inventory/ui_window.hpp"

namespace rt {
class Button;
class Image;
class InputField;
class ScrollView;
class Text;
} // namespace rt

namespace game {

class RecipeRow;

// All that the player can make by hand, in groups that fold. The chosen recipe shows what it takes and what
// he has of it; it is learned and made here.
class CraftingWindowStandard : public rt::Component {
public:
    static inline rt::Ref<CraftingWindowStandard> Instance;
    static inline rt::Signal<> Closed;
    static inline Hook<int()> Wished; // _ID of the recipe that the story asks for; 0: none
    // The button that makes a thing was pressed; whether he can make it shows later.
    static inline rt::Signal<const CraftingCategory&, const CraftingBlueprint&> Asked;

    rt::Ref<rt::Panel> window;
    rt::Ref<rt::Object> list, groupRow, blueprintRow; // the list, and what it is made of
    rt::Ref<rt::ScrollView> scroll;
    rt::Ref<rt::Text> pointsText;
    rt::Ref<ItemCard> card; // of what comes of the chosen recipe
    rt::Ref<rt::Object> needs, needItem;
    rt::Ref<rt::Button> craftButton, stopButton, learnButton;
    rt::Ref<rt::Text> craftText, pointsLearnText, needLVLText;
    rt::Ref<rt::Object> needLVL, amountBox; // the latter holds the number of things to make
    rt::Ref<rt::InputField> amountInput;
    rt::Ref<rt::Image> progress;

    void SetCraftingBlueprint(const CraftingBlueprint& blueprint);
    void OnCraftButtonClicked(); // or stops what is being made
    void OnLearnButtonClicked();
    void More() { ChangeAmount(1); }
    void Less() { ChangeAmount(-1); }
    void Refresh() { dirty_ = true; } // something that it shows has changed
    int Amount() const;               // 1 to 999

    void OnCreate() override;
    void OnStart() override;
    void OnLateUpdate() override;
    DESCRIBE(CraftingWindowStandard, (rt::Component), window, list, groupRow, blueprintRow, scroll,
             pointsText, card, needs, needItem, craftButton, stopButton, learnButton, craftText,
             pointsLearnText, needLVLText, needLVL, amountBox, amountInput, progress, OnCraftButtonClicked,
             OnLearnButtonClicked, More, Less)

private:
    struct Group {
        const CraftingCategory* category;
        rt::Ref<rt::Object> head;
        std::vector<rt::Ref<RecipeRow>> rows;
    };
    void Build();
    void Fold(const Group& group, bool open);
    void OpenAlone(const Group& group); // of those that the player didn't open himself
    void ComeUp();
    // Once the list has its size: scrolls to the chosen recipe, or shows what a touched group holds.
    void Reveal();
    void RevealRow(const rt::Object& row, bool fromTop);
    static bool IsOpen(const CraftingCategory& category);
    void Repaint();      // all rows, the points and the chosen recipe
    void ShowSelected(); // what it takes, and the button that suits it
    void ChangeAmount(int by);
    CraftingProgressContainer& Hands() { return object->GetOrAdd<CraftingProgressContainer>(); }
    const CraftingCategory* CategoryOf(const CraftingBlueprint& blueprint) const;

    std::vector<Group> groups_;
    const Group* opened_ = nullptr;   // by the window, which also closes it again
    const Group* unfolded_ = nullptr; // by the player, a moment ago
    const CraftingBlueprint* selected_ = nullptr;
    bool dirty_ = false, reveals_ = false;
};

} // namespace game
