#include "inventory/box_contents.hpp"

#include "core/player_prefs_extend.hpp"
#include "core/this_place.hpp"
#include "effects/map_marker.hpp"
#include "runtime/interface/graphic.hpp"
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
            chest->AddItem(item);
}

void GeneratorSelection::Choose(int option) {
    const auto index = static_cast<std::size_t>(option);
    if (index >= LootOptions.size() || !LootOptions[index])
        return;
    if (index != 0 && LootOptions[0])
        LootOptions[0]->object->SetActive(false);
    CurrentLoot = LootOptions[index];
    CurrentLoot->_uniqueName = UniqueName;
}

void GeneratorSelection::OnCreate() {
    if (!UniqueName.empty() && !LootOptions.empty())
        OnStart(); // the place looks for the box by this name before anything starts
}

void GeneratorSelection::OnStart() {
    if (CurrentLoot)
        return;
    if (IsFirst && LootOptions.size() > 1)
        EnableRandomGenerator();
    else
        Choose(0);
}

void GeneratorSelection::EnableRandomGenerator() {
    const int options = static_cast<int>(LootOptions.size());
    const std::string key = UniqueName + "_Option";
    if (!CurrentLoot && options > 1 && BigBoxNumber == 0) {
        const int before = ThisPlace::ComesBack() ? PlayerPrefsExtend::GetInt(key, 0) : 0;
        const int option = before > 0 && before < options ? before : rt::Random::Int(1, options);
        if (option != before && ThisPlace::Keeps() && !UniqueName.empty())
            PlayerPrefsExtend::SetInt(key, option);
        Choose(option);
    } else if (!CurrentLoot) {
        Choose(options > 1 ? BigBoxNumber : 0);
    }
    EnableLoot();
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
