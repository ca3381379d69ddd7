/*
 * Keeps a tally of what lies in the boxes and stations at home, so that it can be asked for
 * elsewhere. It is rewritten whenever the game saves a place and that place is home; LeftAtHome
 * reads it back as amounts by item.
 */
#include "quests/story/left_at_home.hpp"

#include "core/game.hpp"
#include "core/game_scenes.hpp"
#include "core/json_helper.hpp"
#include "core/stored_value.hpp"
#include "core/this_place.hpp"
#include "crafting/crafting_layout.hpp"
#include "inventory/box_trigger.hpp"
#include "items/item_collection_base.hpp"
#include "runtime/scene/world.hpp"

namespace game {

constexpr StoredValue<std::string> kLeftAtHome{"LeftAtHome"};

// The variable is there for its initialiser, which registers the function at program start.
static const int noted = Game::SavingPlace.Add([] {
    // Anywhere else the last tally has to stay as it is.
    if (rt::ActiveSceneName() != GameScenes::home || !ThisPlace::Stands())
        return;
    Needs things;
    const auto add = [&things](const ItemList& items) {
        for (const ItemPtr& item : items)
            if (item)
                things[item->ID()] += item->currentStackSize;
    };
    for (const BoxTrigger* box : rt::FindAll<BoxTrigger>())
        if (!box->firstCheck)
            add(box->items());
    for (const CraftingLayout* station : rt::FindAll<CraftingLayout>()) {
        add(station->Materials().GetItems());
        add(station->Results().GetItems());
        // What is still being made counts as if done: 2 ready and 3 coming add 5.
        if (const auto made = station->MakesUnseen(); made.ready + made.coming > 0)
            things[made.item] += made.ready + made.coming; // till he is back
    }
    std::vector<ItemAmountRow> rows;
    for (const auto& [item, count] : things)
        rows.push_back({item, count});
    kLeftAtHome.Set(JsonHelper::ToJson(rows));
});

Needs LeftAtHome() {
    Needs things;
    for (const ItemAmountRow& row : JsonHelper::FromDamagedJson<ItemAmountRow>(kLeftAtHome.Get()))
        things[row.item] += row.amount;
    return things;
}

} // namespace game
