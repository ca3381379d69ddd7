#pragma once

#include "core/item_name.hpp"
#include "runtime/interface/pointer.hpp"

namespace rt {
class Image;
class Text;
} // namespace rt

namespace game {

// A thing that a recipe asks for or gives, with a number. A touch tells what it is; with an ItemLongPress
// beside it, a finger that rests there too.
class RecipeItem : public rt::Component, public rt::PointerHandler {
public:
    rt::Ref<rt::Image> icon;
    rt::Ref<rt::Text> amount;

    void Show(ItemName item, const std::string& number, bool enough = true);
    void OnClick(const rt::PointerEvent& event) override;
    DESCRIBE(RecipeItem, (rt::Component), icon, amount)

private:
    ItemName item_{};
};

// Copies of `source` below `parent`, as many as asked for; spare ones hide.
rt::Object& Row(rt::Object& parent, const rt::Object& source, std::size_t index);
void HideRows(rt::Object& parent, std::size_t from);

} // namespace game
