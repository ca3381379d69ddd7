/*
 * Finds out what a goal still takes, makes what can be made and goes on trips for the rest. Obtain
 * draws up a new Plan for each trip: Need and NeedToMake unfold recipes into orders and into raw
 * items that are lacking. Make carries out the orders, with Pay and Done keeping him from spending
 * what is still in a station. What is lacking becomes wanted, and Trip picks the place that yields
 * the most of it for its time.
 */
#include "app/earning_player.hpp"
#include "core/player_state.hpp"
#include "crafting/item_crafted.hpp"
#include "crafting/learning.hpp"
#include "items/crafting_blueprint.hpp"

namespace game {

// Uses up what is left before it asks for more. To get 5 with 2 at hand and a recipe that makes 2,
// it needs 3, plans (3 + 1) / 2 = 2 rounds, and the fourth piece stays in left for a later need.
void EarningPlayer::Need(Plan& plan, ItemName item, int count) const {
    const int held = std::min(plan.left[item], count);
    plan.left[item] -= held;
    count -= held;
    if (count == 0)
        return;
    const Recipe* recipe = ways.Making(item);
    if (!recipe) {
        plan.lacking[item] += count;
        return;
    }
    NeedToMake(plan, *recipe, (count + recipe->Amount() - 1) / recipe->Amount());
    plan.left[item] -= count;
}

// An order is ready if planning it added nothing to lacking, however deep its materials go.
// Materials are planned before the order itself is added, so the list can be worked through from
// front to back.
void EarningPlayer::NeedToMake(Plan& plan, const Recipe& recipe, int times) const {
    const auto before = plan.lacking;
    // The station is entered before it is planned itself, so a plan asks for it just once.
    if (recipe.station != kNoItem && plan.stations.insert(recipe.station).second) {
        Need(plan, recipe.station, 1);
        plan.orders.push_back({nullptr, recipe.station, 1, plan.lacking == before});
    }
    for (const ItemAmountRow& row : recipe.materials)
        Need(plan, row.item, static_cast<int>(row.amount) * times);
    plan.orders.push_back({&recipe, recipe.Makes(), times, plan.lacking == before});
    plan.left[recipe.Makes()] += recipe.Amount() * times;
}

// What is made in a station counts in the store at once, so it is taken off here until its time is
// up: 10 in store with 4 still inside are 6.
int EarningPlayer::Done(ItemName item) {
    const auto& [count, until] = cooking[item];
    return store[item] - (until > Now() ? count : 0);
}

// If too few are done, he waits for everything of this kind that is in a station, not just for the
// pieces he needs.
void EarningPlayer::Pay(ItemName item, int count) {
    if (Done(item) < count)
        WaitUntil(cooking[item].second);
    EXPECT_GE(store[item], count) << rt::EnumName(item);
    store[item] -= count;
}

void EarningPlayer::Make(const Order& order) {
    if (!order.recipe) {
        Pay(order.makes, 1);
        stations.insert(order.makes);
        return Spend("building", 10);
    }
    const Recipe& recipe = *order.recipe;
    const CraftingBlueprint& blueprint = *recipe.blueprint;
    // This may send him on trips that overwrite wanted; Obtain sets it again after its orders.
    // GainLevel brings him home in the end, where the materials are paid.
    GainLevel(blueprint.accessLevel);
    while (recipe.station == kNoItem && !IsLearned(blueprint) && !Learn(blueprint))
        GainLevel(PlayerState::Instance->LVL + 1); // for its skill points
    for (const ItemAmountRow& row : recipe.materials)
        Pay(row.item, static_cast<int>(row.amount) * order.times);
    const float seconds = blueprint.craftingTimeDuration * static_cast<float>(order.times);
    const int count = recipe.Amount() * order.times;
    if (recipe.station == kNoItem) {
        Spend("making", 5 + seconds);
    } else {
        Spend("making", 8);
        double& until = busy[recipe.station];
        // A station works one order after another. With 60 seconds of work at time 130, one that
        // was free since 100 is done at 190, and one busy until 200 at 260.
        until = std::max(until, Now()) + seconds;
        auto& [inside, ready] = cooking[order.makes];
        // Pieces still inside join the new ones and count as done only with them: 3 and 2 more are
        // 5, all ready at the later time.
        inside = count + (ready > Now() ? inside : 0);
        ready = until;
    }
    store[order.makes] += count;
    OnItemCrafted({{}, blueprint, order.makes, static_cast<std::uint32_t>(count), recipe.station == kNoItem});
}

// The plan's ready isn't enough, because an earlier order may have used up the materials, or they
// may still be in a station.
bool EarningPlayer::CanMakeNow(const Order& order) {
    return order.ready &&
           (order.recipe
                ? std::ranges::all_of(order.recipe->materials,
                                      [&](const ItemAmountRow& row) {
                                          return Done(row.item) >= static_cast<int>(row.amount) * order.times;
                                      })
                : Done(order.makes) > 0);
}

void EarningPlayer::Reckon() {
    std::map<std::string, Yield> seen;
    for (const auto& [name, place] : places)
        if (place.there)
            seen[name] = Lies(name);
    ways.Reckon(seen, stations);
}

// A wild place is new once another wild one was entered after it. Others renew by time: entered at
// 1000 with a reload of 3600, it is new after 4600. The name has to be in places.
const Yield& EarningPlayer::Lies(const std::string& name) const {
    const Place& place = places.at(name);
    const bool renewed =
        place.wild ? lastWild != name : place.reload > 0 && Now() - place.entered > place.reload;
    return renewed || place.left.things.empty() ? place.fresh : place.left;
}

void EarningPlayer::Obtain(const std::map<ItemName, int>& goals, const Recipe* also, int times) {
    constexpr int patience = 80;
    if (here == "Home")
        Unload();
    // A failed ASSERT in Trip leaves only Trip, so the loop has to ask for it.
    for (int trip = 0; trip < patience && !HasFatalFailure(); ++trip) {
        GoHome();
        Reckon();
        // Planning works on copies of store and stations; only Make changes the real ones.
        Plan plan{store, {}, stations, {}};
        for (const auto& [item, count] : goals)
            Need(plan, item, count);
        if (also)
            NeedToMake(plan, *also, times);
        // With nothing lacking, all orders are made and Pay waits for the stations. Otherwise he
        // makes just what he can without waiting, and then sets out.
        for (const Order& order : plan.orders)
            if (plan.lacking.empty() || CanMakeNow(order)) {
                Make(order);
                // The extra recipe is made once, even if the goals take further trips.
                if (order.recipe == also)
                    also = nullptr;
            }
        if (plan.lacking.empty())
            return;
        wanted = plan.lacking;
        Trip();
    }
    ADD_FAILURE() << "he doesn't get it in " << patience << " trips";
}

void EarningPlayer::Trip() {
    std::string best;
    float most = 0;
    for (const auto& [name, place] : places) {
        if (!place.there)
            continue;
        const Yield& yield = Lies(name);
        // The extra second keeps the division below from ever being by zero when the fare is
        // nothing.
        float gain = 0, seconds = yield.fare + 1;
        for (const auto& [item, count] : wanted)
            if (const auto found = yield.things.find(item); found != yield.things.end()) {
                // He pays only for the share he needs: 5 wanted of 20 that lie there take a
                // quarter of the seconds.
                const float part = std::min(1.f, static_cast<float>(count) / found->second);
                gain += part * found->second * ways.Price(item);
                seconds += part * yield.seconds.at(item);
            }
        if (gain / seconds > most) {
            most = gain / seconds;
            best = name;
        }
    }
    // Tried once in a row, as lost is set: if the next trip finds nothing either, the assertion
    // below fails. Coming from the Pinery he goes elsewhere first, because a wild place renews
    // only through another.
    if (most == 0 && places.contains("Pinery") && !lost) { // the woods fill up while he is elsewhere
        lost = true;
        return GoTo(lastWild == "Pinery" ? "FarCliffs" : "Pinery");
    }
    lost = false;
    std::string all;
    for (const auto& [item, count] : wanted)
        all += fmt::format(" {} {}", rt::EnumName(item), count);
    ASSERT_GT(most, 0) << "nobody knows where to find" << all;
    GoTo(best);
    Gather();
    // At home OpenMap does neither of these in time for the next plan, so it is done here.
    if (here == "Home") {
        places[here].left = Survey();
        Unload();
    }
}

// Asks for 1000 logs of each kind so that the need doesn't run out before the level is reached;
// enough is what stops Gather. He ends at home even if he had the level already.
void EarningPlayer::GainLevel(int level) {
    while (PlayerState::Instance->LVL < level && !HasFatalFailure()) {
        GoHome();
        Reckon();
        constexpr int all = 1000;
        wanted = {{ItemName::Resources_PineLogs, all}, {ItemName::Resources_OakLogs, all}};
        enough = level;
        Trip();
        enough = kNoLimit;
    }
    GoHome();
}

void EarningPlayer::Fetch(const std::map<ItemName, int>& goals) {
    Obtain(goals);
    for (const auto& [item, count] : goals) {
        Pay(item, count);
        Give(item, static_cast<std::uint32_t>(count));
    }
}

void EarningPlayer::Bring(const std::map<ItemName, int>& goals, const std::string& scene) {
    Fetch(goals);
    // Keeps OpenMap from unloading the bag into the store as he leaves home.
    brings = true;
    Go(scene);
    brings = false;
}

} // namespace game
