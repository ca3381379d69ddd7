#include "quests/guide/reckoning.hpp"

#include "core/item_names.hpp"
#include "crafting/crafting_layout.hpp"
#include "locations/location_settings.hpp"
#include "locations/pick_up_object.hpp"
#include "locations/resource_node.hpp"
#include "locations/visitor.hpp"
#include "quests/guide/nearby.hpp"
#include "quests/guide/recipes.hpp"
#include "quests/story/mia_quests.hpp"

#include <algorithm>

namespace game {

// Logs grow at home, for who has an axe.
static std::set<ItemName> GrowsOrLiesAbout() {
    std::set<ItemName> all;
    if (HasAlready(MiaQuestCheckItems::Axe))
        all.insert(ItemName::Resources_PineLogs);
    const auto* place = LocationSettings::Instance.Get();
    Visitor* hero = Visitor::Instance.Get();
    if (!place || !hero)
        return all;
    for (const auto& thing : place->Interactables)
        if (thing && thing->CanInteract() && hero->CanInteract(*thing)) {
            if (const auto* find = dynamic_cast<const PickUpObject*>(thing.Get()))
                all.insert(find->pickupItem);
            else if (const auto* node = dynamic_cast<const ResourceNode*>(thing.Get()))
                all.insert(node->LootItem);
        }
    return all;
}

Reckoning::Reckoning(Looks looks) : his_(AllHis()) {
    if (looks == Looks::InBag)
        std::erase_if(his_, [](const Kept& one) { return one.keeper != Keeper::Bag; });
    if (std::ranges::any_of(his_, &Kept::IsFarAway))
        nearby_ = GrowsOrLiesAbout();
}

bool Reckoning::IsAtBench(const Kept& one) const {
    if (one.keeper == Keeper::Laboratory)
        return one.place.scene == at;
    return bench_ && one.here.Get() == bench_;
}

// Nobody travels for what grows here, nor for a few when he has to search for the rest anyway.
bool Reckoning::IsWorthIt(const Kept& one, ItemName item, std::uint32_t count) const {
    return !one.IsFarAway() || (!nearby_.contains(item) && one.ready.at(item) >= count);
}

std::uint32_t Reckoning::Rest(ItemName item, std::uint32_t count, bool atOnce) {
    const auto use = [&](Needs& some) {
        const auto left = some.find(item);
        if (left == some.end())
            return 0u;
        const std::uint32_t used = std::min(left->second, count);
        left->second -= used;
        count -= used;
        return used;
    };
    const bool isPart = depth_ > 0 && !atOnce;
    if (isPart) // what burns and melts already is not to be fetched once more
        for (Kept& one : his_) {
            use(one.coming);
            if (IsAtBench(one)) {
                use(one.laidIn);
                use(one.ready);
            }
        }
    for (Kept& one : his_) {
        if (count == 0 || !one.ready.contains(item) || !IsWorthIt(one, item, count))
            continue;
        const std::uint32_t used = use(one.ready);
        if (used == 0 || one.keeper == Keeper::Bag)
            continue;
        auto there = std::ranges::find_if(taken, [&](const Kept& other) {
            return other.keeper == one.keeper && other.here == one.here &&
                   other.place.scene == one.place.scene;
        });
        if (there == taken.end())
            there = taken.insert(there, {one.keeper, one.place, one.here});
        there->ready[item] += used;
    }
    if (!isPart && !atOnce)
        for (Kept& one : his_)
            use(one.coming);
    return count;
}

void Reckoning::Take(ItemName item, std::uint32_t count) {
    const std::uint32_t rest = Rest(item, count);
    const CraftingBlueprint* recipe = rest > 0 && depth_ < 4 ? Made(item) : nullptr;
    if (recipe && !recipe->requiredItems.empty())
        Make(*recipe, rest);
    else if (rest > 0)
        lacking[item] += rest;
}

void Reckoning::Make(const CraftingBlueprint& recipe, std::uint32_t count) {
    const std::uint32_t atOnce = std::max(1u, recipe.resultItems.front().amount);
    const rt::Object* begun = StationFor(recipe) ? Nearby::Begun(recipe.resultItems.front().item) : nullptr;
    ++depth_;
    for (const ItemAmountRow& row : recipe.requiredItems) {
        bench_ = begun; // what it takes may be made elsewhere
        Take(row.item, row.amount * ((count + atOnce - 1) / atOnce));
    }
    --depth_;
}

std::uint32_t Reckoning::Unseen(ItemName item) const {
    std::uint32_t count = 0;
    for (const Kept& one : his_)
        if (const auto some = one.unseen.find(item); some != one.unseen.end())
            count += some->second;
    return count;
}

Needs Reckoning::Stored() const {
    Needs all;
    for (const Kept& one : taken)
        for (const auto& [item, count] : one.ready)
            all[item] += count;
    return all;
}

const Kept* FirstToVisit(const std::vector<Kept>& taken) {
    auto next = std::ranges::find_if(taken, &Kept::IsFarAway);
    if (next == taken.end())
        next = std::ranges::find_if(taken, [](const Kept& one) { return !one.place.scene.empty(); });
    return next == taken.end() ? nullptr : &*next;
}

} // namespace game
