// What a beginner does next with the tools that he makes first.
#include "core/hints_done.hpp"
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "crafting/item_crafted.hpp"
#include "items/crafting_blueprint.hpp"
#include "runtime/text/locale.hpp"

namespace game {

namespace {

void Tell(const char* key, const char* term) {
    if (PlayerPrefsExtend::GetInt(key))
        return;
    PlayerPrefsExtend::SetInt(key, 1);
    if (const auto text = rt::Locale::Text(term); text && !kMiaQuestsOn.Get())
        News::Urgent(*text);
}

const int listening = OnItemCrafted.Add([](const ItemCrafted& crafted) {
    if (crafted.blueprint._ID == 20)
        Tell(kHintStone.key, "EventShowMessage/AcquireStone_Tutorial");
    if (crafted.blueprint._ID == 3)
        Tell(kHintTree.key, "EventShowMessage/CutDownTree_Tutorial");
});

} // namespace

} // namespace game
