#pragma once

#include "runtime/scene/component.hpp"

namespace rt {
class Image;
class Text;
} // namespace rt

namespace game {

struct CraftingBlueprint;

// A recipe in the list: dim while the player's level is too low, marked while it can be learned.
class RecipeRow : public rt::Component {
public:
    rt::Ref<rt::Image> icon, mark, chosen;
    rt::Ref<rt::Text> blueprintName, level;

    const CraftingBlueprint* blueprint() const { return blueprint_; }
    void Show(const CraftingBlueprint& blueprint);
    void Repaint(bool selected);
    void Choose(); // by the row's button
    DESCRIBE(RecipeRow, (rt::Component), icon, mark, chosen, blueprintName, level, Choose)

private:
    const CraftingBlueprint* blueprint_ = nullptr;
};

} // namespace game
