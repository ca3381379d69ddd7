/*
 * Estimates what the current location still has to give and how long it takes to collect.
 * ThingsHere gathers what can be used and whoever still lives and carries loot, each with its
 * place, its seconds and the amounts to expect; for boxes these come from Expected. Survey then
 * adds all of it up by item. A location must be loaded, since the living are read from
 * LocationSettings::Instance.
 */
#include "app/things_here.hpp"

#include "enemies/loot_character_controller.hpp"
#include "inventory/box_contents.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/loot_generator.hpp"
#include "locations/container_object.hpp"
#include "locations/location_settings.hpp"
#include "locations/pick_up_object.hpp"
#include "locations/resource_node.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/world.hpp"

namespace game {

Amounts Expected(const BoxTrigger& box) {
    Amounts holds;
    const auto* drawn = box.object->Get<InventoryItemPercentageLootGenerator>();
    if (const auto* loot = drawn ? drawn->GeneratorSettings.Get() : nullptr) {
        float cells = 0, chances = 0, weight = 0;
        // Gives the mean number of filled cells: 2 cells at weight 1 and 4 at weight 3 make 14 / 4
        // = 3.5.
        for (const CellChance& chance : loot->CellChanceArray) {
            cells += static_cast<float>(chance.numberCells) * chance.probabilityWeight;
            chances += chance.probabilityWeight;
        }
        for (const auto& row : loot->ItemIds)
            weight += row.probabilityWeight;
        // With 3.5 cells, a row holding 1 of 10 parts of the weight counts 0.35, capped at 1.
        // Stacks from 2 to 7 average (2 + 6) / 2 = 4, the maximum itself being left out, so 1.4
        // are expected.
        for (const auto& row : loot->ItemIds)
            holds[row.item] +=
                std::min(1.f, cells / chances * row.probabilityWeight / weight) *
                static_cast<float>(row.minStackSize + std::max(row.minStackSize, row.maxStackSize - 1)) / 2;
    }
    for (const ItemInit& preset : box.content)
        holds[preset.item] += static_cast<float>(preset.amount);
    if (const auto* fixed = box.object->Get<BoxInit>()) { // instead of all others
        holds.clear();
        for (const ItemInit& item : fixed->itemsArray)
            holds[item.item] += static_cast<float>(item.amount);
    }
    return holds;
}

bool Lives(const Creature& one) {
    return one && one->Health > 0 && !one->IsDead();
}

std::vector<Creature> Living() {
    std::vector<Creature> all;
    // Empty entries and enemies of other kinds become null here, and Lives drops them.
    for (const auto& one : LocationSettings::Instance->EnemyBaseControllers)
        if (const Creature creature = one ? dynamic_cast<LootCharacterController*>(one.Get()) : nullptr;
            Lives(creature))
            all.push_back(creature);
    return all;
}

std::vector<Thing> ThingsHere() {
    std::vector<Thing> things;
    for (InteractionObject* object : rt::FindAll<InteractionObject>()) {
        Thing thing{object, {}, object->object->transform.Position(), 0, {}};
        if (!object->CanInteract() || !rt::NearestWalkable(thing.at, 2))
            continue;
        // What fits none of these branches, such as a box already searched, keeps 0 seconds and is
        // left out below.
        if (const auto* node = dynamic_cast<ResourceNode*>(object); node && node->HitCount > 0) {
            thing.seconds = static_cast<float>(node->HitCount) * kBlow;
            thing.holds[node->LootItem] = static_cast<float>(node->LootCount);
        } else if (const auto* plant = dynamic_cast<PickUpObject*>(object)) {
            const auto* bush = dynamic_cast<const BushObject*>(plant);
            thing.seconds = kPickUp;
            thing.holds[plant->pickupItem] = bush ? static_cast<float>(bush->itemCount) : 1;
        } else if (const auto* box = object->object->Get<BoxTrigger>();
                   box && box->firstCheck && dynamic_cast<ContainerObject*>(object)) {
            thing.seconds = object->GetInteractionTime() + kSearch;
            thing.holds = Expected(*box);
        }
        if (thing.seconds > 0)
            things.push_back(thing);
    }
    constexpr float fight = 20; // with its wounds
    for (const Creature& one : Living())
        if (const auto* box = one->LootContainer ? one->LootContainer->Get<BoxTrigger>() : nullptr)
            things.push_back({{}, one, one->object->transform.Position(), fight, Expected(*box)});
    return things;
}

Yield Survey() {
    Yield yield;
    for (const Thing& thing : ThingsHere())
        for (const auto& [item, amount] : thing.holds) {
            yield.things[item] += amount;
            // Each item is charged the full time of the thing it lies in. A box with two kinds
            // counts twice, so these seconds must not be summed over items.
            yield.seconds[item] += thing.seconds + kDecides + 4 * kMetre;
        }
    return yield;
}

} // namespace game
