#include "inventory/box_contents.hpp"

#include "core/this_place.hpp"
#include "effects/map_marker.hpp"
#include "runtime/math/random.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(BoxInit)
REGISTER_COMPONENT(BoxInitReplace)
REGISTER_COMPONENT(ChestRestock)
REGISTER_COMPONENT(GeneratorSelection)
REGISTER_COMPONENT(MonsterLootObject)

void BoxInit::OnStart() {
    if (ThisPlace::Keeps() && !ThisPlace::ComesBack())
        Fill();
}

void BoxInit::Fill() const {
    auto* box = object->Get<BoxTrigger>();
    if (!box)
        return;
    ItemCollectionBase::Items items(static_cast<std::size_t>(std::max(0, box->BoxSize)));
    if (itemsArray.size() > items.size())
        rt::Log::Warning("{}: {} items for {} places: the last ones are left out", object->Name(),
                         itemsArray.size(), items.size());
    for (std::size_t i = 0; i < std::min(items.size(), itemsArray.size()); ++i)
        items[i] = itemsArray[i].Create();
    box->SetItems(std::move(items));
}

std::vector<ItemName> ChestRestock::NeedAddItems(const BoxTrigger& box) const {
    std::vector<ItemName> missing;
    std::ranges::copy_if(Items, std::back_inserter(missing), [&](ItemName item) { return !box.Holds(item); });
    return missing;
}

void ChestRestock::OnStart() {
    if (auto* chest = object->Get<BoxTrigger>())
        for (ItemName item : NeedAddItems(*chest))
            chest->AddItem(static_cast<int>(item));
}

void GeneratorSelection::Choose(std::size_t option) {
    if (option >= LootOptions.size() || !LootOptions[option])
        return;
    if (option != 0 && LootOptions[0])
        LootOptions[0]->object->SetActive(false);
    CurrentLoot = LootOptions[option];
    CurrentLoot->_uniqueName = UniqueName;
    CurrentLoot->object->SetActive(true);
}

void GeneratorSelection::OnStart() {
    if (IsFirst && LootOptions.size() > 1) {
        EnableRandomGenerator();
    } else if (!LootOptions.empty() && LootOptions[0]) {
        CurrentLoot = LootOptions[0];
        CurrentLoot->_uniqueName = UniqueName;
    }
}

void GeneratorSelection::EnableRandomGenerator() {
    const int options = static_cast<int>(LootOptions.size());
    Choose(static_cast<std::size_t>(options < 2         ? 0
                                    : BigBoxNumber != 0 ? BigBoxNumber
                                                        : rt::Random::Int(1, options)));
}

void GeneratorSelection::EnableLoot() {
    if (CurrentLoot)
        CurrentLoot->object->SetActive(true);
}

void GeneratorSelection::DisableLoot() {
    if (CurrentLoot)
        CurrentLoot->object->SetActive(false);
}

void MonsterLootObject::OnStart() {
    if (!object->Parent() || object->Parent()->Tag() != "Enemy")
        return; // of one who has been dead since the last visit
    if (auto* marker = object->Get<MapMarker>())
        marker->hide();
    object->SetActive(false);
}

void MonsterLootObject::EnableLoot() {
    if (!object->Get<BoxTrigger>())
        return;
    object->SetActive(true);
    if (auto* marker = object->Get<MapMarker>())
        marker->show();
}

void MonsterLootObject::OnDisable() {
    if (auto* marker = object->Get<MapMarker>())
        marker->hide();
}

} // namespace game
