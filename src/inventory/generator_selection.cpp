/*
 * Picks one box out of LootOptions and gives it the name under which it is known. OnCreate picks
 * early if there is a name, otherwise OnStart does, and once CurrentLoot is set neither picks
 * again. EnableRandomGenerator chooses among the options after the first, or takes BigBoxNumber,
 * and switches the box on.
 */
#include "inventory/generator_selection.hpp"

#include "core/player_prefs_extend.hpp"
#include "core/this_place.hpp"
#include "inventory/box_trigger.hpp"
#include "runtime/math/random.hpp"

namespace game {

REGISTER_COMPONENT(GeneratorSelection)

void GeneratorSelection::Choose(int option) {
    // A negative option turns into a huge index here, so the one comparison below guards both
    // ends.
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
        // A stored choice counts only from 1 to options - 1: with 3 options a 2 is used again,
        // while 0, which also means nothing stored, draws anew.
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

} // namespace game
