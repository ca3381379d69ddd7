// What a beginner does next with the tools that he makes first.
#include "core/first_steps.hpp"
#include "core/hints.hpp"
#include "core/news.hpp"
#include "crafting/item_crafted.hpp"
#include "items/crafting_blueprint.hpp"
#include "runtime/text/locale.hpp"

namespace game {

namespace {

void Tell(Hint hint, const char* term) {
    if (Hints::Done(hint))
        return;
    Hints::Follow(hint);
    if (const auto text = rt::Locale::Text(term); text && !kMiaQuestsOn.Get())
        News::Urgent(*text);
}

const int listening = OnItemCrafted.Add([](const ItemCrafted& crafted) {
    if (crafted.blueprint._ID == 20)
        Tell(Hint::BreakStone, "EventShowMessage/AcquireStone_Tutorial");
    if (crafted.blueprint._ID == 3)
        Tell(Hint::FellTree, "EventShowMessage/CutDownTree_Tutorial");
});

} // namespace

} // namespace game
