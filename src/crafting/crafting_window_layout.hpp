#pragma once

#include "crafting/crafting_layout.hpp"
#include "crafting/crafting_window_layout_ui.hpp"

namespace rt {
class Button;
class Image;
class Text;
} // namespace rt

namespace game {

class GoldQuestion;

// The window of all stations: the grid, what comes of it and when, and the station's recipes.
class CraftingWindowLayout : public CraftingWindowLayoutUI {
public:
    static inline rt::Ref<CraftingWindowLayout> Instance;

    rt::Ref<rt::Text> categoryTitle;
    rt::Ref<rt::Text> message; // what is missing, or how long it takes
    rt::Ref<rt::Image> progress;
    rt::Ref<rt::Button> speedUpButton;
    rt::Ref<rt::Text> costSpeedUp;
    rt::Ref<GoldQuestion> question;                     // before he pays that
    rt::Ref<rt::Object> recipes, recipeRow, recipeItem; // the list, and what it is made of
    rt::Ref<rt::Object> hint;                           // how to put something in

    const CraftingBlueprint* underWay() const override;
    void UseWithTrigger(CraftingLayoutTrigger& trigger) override;
    void RepaintLayout() override;
    void SpeedUp();

    void OnCreate() override;
    void OnLateUpdate() override;
    DESCRIBE(CraftingWindowLayout, (CraftingWindowLayoutUI), categoryTitle, message, progress, speedUpButton,
             costSpeedUp, question, recipes, recipeRow, recipeItem, hint, SpeedUp)

private:
    const CraftingLayout* Station() const;
    void ShowProgress();
    void ShowRecipes();
    std::string Message() const;
};

std::string TimerText(float seconds); // "1 h 02 m 05 s"

} // namespace game
