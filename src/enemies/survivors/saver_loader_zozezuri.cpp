/*
 * Writes and reads, as JSON of two shapes, what an armed survivor needs to look the same again.
 * With saveCurrentPosoion set it holds his current position, the pieces he wears and his
 * appearance; otherwise his start position, the drawn rows and whether he lost the hero. LoadData
 * tells the shapes apart by the key "Appearance", which only the first one has.
 */
#include "enemies/survivors/saver_loader_zozezuri.hpp"

#include "characters/hunted.hpp"
#include "enemies/survivors/zozezuri_character_controller.hpp"
#include "enemies/survivors/zozezuri_movement_controller.hpp"
#include "locations/saved_values.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(SaverLoaderZozezuri)

namespace {

// Of the living: the rows that chance chose. Of the dead, who never start: what they wear.
template<class Character, class Visit> void EachValue(Character& one, Visit visit) {
    // Saving and loading both walk this list, so their keys can't drift apart. Character is const
    // when saving, and the visitor can then only read.
    visit("RandomHeadNum", one.drawn.head);
    visit("RandomBodyNum", one.drawn.body);
    visit("RandomLegsNum", one.drawn.legs);
    visit("RandomBootsNum", one.drawn.boots);
    visit("RandomWeaponNum", one.drawn.weapon);
    visit("RandomAppearanceNum", one.drawn.appearance);
}

template<class Character, class Visit> void EachPiece(Character& one, Visit visit) {
    visit("HeadID", one.HeadID);
    visit("BodyID", one.BodyID);
    visit("LegsID", one.LegsID);
    visit("BootsID", one.BootsID);
}

} // namespace

std::string SaverLoaderZozezuri::SavedDataJson() {
    const auto* character = object->Get<ZozezuriCharacterController>();
    if (!character)
        return "";
    ValuesToSave values;
    values.Add("HP", character->Health);
    if (saveCurrentPosoion) {
        values.Add("CurrPosstion", object->transform.Position());
        EachPiece(*character, [&](const char* key, ItemName item) { values.Add(key, NumberOf(item)); });
        values.Add("Appearance", character->drawn.appearance);
    } else {
        values.Add("StartPosstion", character->StartPosition);
        EachValue(*character, [&](const char* key, int row) { values.Add(key, row); });
        // The hero's death counts as losing him, even if lostHim isn't set yet.
        const bool heFell = Hunted::Instance && Hunted::Instance->IsDead(); // in this moment
        if (const auto* legs = object->Get<ZozezuriMovementController>(); legs && (heFell || legs->lostHim))
            values.Add("LostHim", true);
    }
    return values.ToJson();
}

void SaverLoaderZozezuri::LoadData(const std::string& data) {
    SaverLoaderZombie::LoadData(data);
    auto* character = object->Get<ZozezuriCharacterController>();
    const SavedValues values(data);
    if (!character || values.Empty())
        return;
    EachValue(*character, [&](const char* key, int& row) { values.Read(key, row); });
    if (auto* legs = object->Get<ZozezuriMovementController>())
        values.Read("LostHim", legs->lostHim);
    // The living stop here: their rows are loaded, and GenerateEquip dresses them when they start.
    if (!values.Read("Appearance", character->drawn.appearance))
        return;
    EachPiece(*character, [&](const char* key, ItemName& item) {
        // A key that isn't found leaves the piece as it was.
        if (int id = 0; values.Read(key, id))
            item = ItemName{id};
    });
    character->Dress();
}

} // namespace game
