/*
 * Keeps characters in a key-value store: one list of names, and for each name a set of keys that
 * end in Suffix(). Save() and Load() mirror each other, sharing the kNumbers table for plain
 * numbers and leaving the inventory to SaveItems() and LoadItems(). The name in CharacterStatus
 * picks the keys, so it must be set before either runs. SAVEDATE doubles as the mark that a save
 * exists. Both need the character and its status; other components are skipped where the object
 * lacks them.
 */
#include "rpglayer/slots/player_save.hpp"

#include "core/player_prefs_extend.hpp"
#include "core/saving.hpp"
#include "rpglayer/character/character_status.hpp"
#include "rpglayer/character/character_system.hpp"
#include "rpglayer/screens/player_character_ui.hpp"
#include "rpglayer/text_lists.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;
using namespace PlayerPrefsExtend;

REGISTER_COMPONENT(PlayerSave)

static constexpr const char* kCharacters = "GAME_CHARACTER"; // "Ann|Bob|"

// One row ties a key to a field through a member pointer, so that Save() and Load() can't drift
// apart: a number added to kNumbers is both written and read. An HP of 0 in the store comes back
// as 1.
struct StoredNumber {
    const char* key;
    int FighterStats::*value;
    int least; // a damaged store must not carry away the game: a fighter without health dies at each load
};
static constexpr StoredNumber kNumbers[] = {
    {"STR", &FighterStats::STR, 0},
    {"AGI", &FighterStats::AGI, 0},
    {"INT", &FighterStats::INT, 0},
    {"LEVEL", &FighterStats::LEVEL, 1},
    {"EXP", &FighterStats::EXP, 0},
    {"EXPmax", &FighterStats::EXPmax, 1},
    {"HP", &FighterStats::HP, 1},
    {"SP", &FighterStats::SP, 0},
    {"POINT", &FighterStats::StatusPoint, 0},
    {"MODELINDEX", &FighterStats::ModelIndex, 0},
};
// An int ends at 2,147,483,647, so a number loaded at this limit can still grow some twentyfold
// before it overflows.
static constexpr int kMost = 100'000'000; // leaves room to count on

void PlayerSave::OnCreate() {
    character = object->Get<CharacterSystem>();
}

// For "Ann" with the Prefix "2" this gives "_Ann2", and her strength lies under "STR_Ann2". The
// status is not tested here: callers make sure of it first.
std::string PlayerSave::Suffix() const {
    return "_" + object->Get<CharacterStatus>()->Name + Prefix;
}

// --- the list of names

std::vector<std::string> PlayerSave::Characters() {
    auto names = Parts(GetString(kCharacters), '|');
    // "Ann|Bob|" splits into "Ann", "Bob" and an empty part, and an empty list into a single empty
    // part; neither may count as a name.
    std::erase(names, "");
    return names;
}

bool PlayerSave::NewCharacter(const std::string& Name) {
    const std::string list = GetString(kCharacters);
    auto* status = object->Get<CharacterStatus>();
    // A '|' inside a name would make two names of it at the next reading, and a name taken twice
    // would share one set of keys.
    if (!status || Name.empty() || Name.find('|') != Name.npos ||
        std::ranges::count(Characters(), Name) > 0) {
        Log::Info("{}", list);
        return false;
    }
    // Lives until the function returns, so its scope takes in the list, the cleared keys and the
    // nested Save().
    const OneCommit together;
    // Must come before the first Suffix(), which reads the name from the status.
    status->Name = Name;
    // "Ann|" and the name "Bob" become "Ann|Bob|"; the closing separator lets the next name simply
    // be appended.
    SetString(kCharacters, list + Name + "|");
    SetString("QUEST_" + Suffix(), ""); // of one who bore the name before
    SetString("ItemShotCut" + Suffix(), "");
    // The shortcuts are set before Save(), which writes them down along with everything else.
    const auto* skills = object->Get<CharacterSkillManager>();
    if (auto* screen = skills ? object->Get<PlayerCharacterUI>() : nullptr)
        for (int i = 0; i < static_cast<int>(skills->SkillIndex.size()); ++i)
            screen->shotcutRenderer.AddShotCut(i, 1, 0.1f); // at hand from the start
    Save();
    Log::Info("{}", GetString(kCharacters));
    return true;
}

bool PlayerSave::RemoveCharacter() {
    auto names = Characters();
    const auto* status = object->Get<CharacterStatus>();
    const auto mine = status ? std::ranges::find(names, status->Name) : names.end();
    // Settled before the erase, which invalidates the iterator.
    const bool listed = mine != names.end();
    if (listed) {
        names.erase(mine);
        std::string list;
        for (const std::string& name : names)
            list += name + "|";
        SetString(kCharacters, list);
        // Qualified, because a plain Save() would be the member and write the whole character
        // again.
        PlayerPrefsExtend::Save();
    }
    Log::Info("{}", GetString(kCharacters));
    return listed;
}

// Spells out the key that Save() makes from "MODELINDEX" and Suffix(), since the name asked for
// needn't be the one this object bears. Never negative, but it can exceed the number of models, so
// callers must limit it.
int PlayerSave::LoadIndexModel(const std::string& name) const {
    return GetIntWithin("MODELINDEX_" + name + Prefix, 0, 0, kMost);
}

// --- one of them

bool PlayerSave::Save() {
    const auto* status = object->Get<CharacterStatus>();
    if (!character || !status)
        return false;
    const OneCommit together;
    // Taken once, so that all keys of this save end alike.
    const std::string s = Suffix();
    SetString("SAVEDATE" + s, TrustedClock::LocalNow().Format());
    for (const StoredNumber& number : kNumbers)
        SetInt(number.key + s, status->*number.value);
    if (const auto* inventory = object->Get<CharacterInventory>())
        SetInt("MONEY" + s, inventory->Money);
    const auto* skills = object->Get<CharacterSkillManager>();
    if (const auto* any = object->Get<CharacterSkillBase>())
        SetInt("SKILLPOINT" + s, any->SkillPoint);
    SaveItems(s);
    if (const auto* screen = object->Get<PlayerCharacterUI>())
        SetString("ItemShotCut" + s, screen->shotcutRenderer.SaveShotCut());
    // Looked for in the whole world, unlike the parts above, which sit on the character's own
    // object.
    if (auto* quests = FindFirst<PlayerQuestManager>())
        quests->SaveQuests(s);
    std::string levels;
    // Levels go by position alone: "2,0,5," means 2 for the first skill and 5 for the third.
    // Reordering the skills would hand old levels to the wrong ones.
    for (const int level : skills ? skills->SkillLevel : std::vector<int>())
        levels += std::to_string(level) + ",";
    SetString("SkillLevel" + s, levels);
    PlayerPrefsExtend::Save();
    Log::Info("Save Game as : {}", s);
    return true;
}

// Writes parallel lists: the n-th count belongs to the n-th index. Two items worn, 4 and 9, give
// "4,9,%True,True,". With nothing worn the text is still "%", by which LoadItems() tells a saved
// inventory from none.
void PlayerSave::SaveItems(const std::string& s) const {
    std::string indices, counts, worn, flags;
    if (const auto* inventory = object->Get<CharacterInventory>()) {
        for (const auto& slot : inventory->ItemSlots) {
            indices += std::to_string(slot->Index) + ",";
            counts += std::to_string(slot->Num) + ",";
        }
        // Slots that are not active are left out, so each flag written is "True".
        for (const auto& slot : inventory->ItemsEquiped)
            if (slot->Active) {
                worn += std::to_string(slot->Index) + ",";
                flags += "True,";
            }
    }
    SetString("ItemsIndex" + s, indices);
    SetString("ItemsNum" + s, counts);
    SetString("ItemsEqIndex" + s, worn + "%" + flags);
}

bool PlayerSave::Load() {
    auto* status = object->Get<CharacterStatus>();
    if (!character || !status)
        return false;
    const std::string s = Suffix();
    // Tested before anything is assigned: a failed load leaves the character as he was.
    if (GetString("SAVEDATE" + s).empty()) {
        Log::Info("No Save Game");
        return false;
    }
    for (const StoredNumber& number : kNumbers)
        status->*number.value = GetIntWithin(number.key + s, number.least, number.least, kMost);
    if (auto* inventory = object->Get<CharacterInventory>())
        inventory->Money = GetIntWithin("MONEY" + s, 0, 0, kMost);
    if (auto* any = object->Get<CharacterSkillBase>())
        any->SkillPoint = GetIntWithin("SKILLPOINT" + s, 0, 0, kMost);
    LoadItems(s);
    if (auto* screen = object->Get<PlayerCharacterUI>())
        screen->shotcutRenderer.LoadShotCut(GetString("ItemShotCut" + s));
    if (auto* quests = FindFirst<PlayerQuestManager>())
        quests->LoadQuests(s);
    if (auto* skills = object->Get<CharacterSkillManager>()) {
        const auto levels = Parts(GetString("SkillLevel" + s), ',');
        // The shorter length rules, so levels beyond the skills there are get dropped, and skills
        // beyond the stored levels keep their own. A part that isn't a number, such as the empty
        // one after the last comma, changes nothing either.
        for (std::size_t i = 0; i < std::min(levels.size(), skills->SkillLevel.size()); ++i)
            skills->SkillLevel[i] = ParseInt(levels[i]).value_or(skills->SkillLevel[i]);
    }
    Log::Info("Load Game as : {}", s);
    GenCodetData(s);
    return true;
}

void PlayerSave::LoadItems(const std::string& s) {
    auto* inventory = object->Get<CharacterInventory>();
    const auto equipment = Parts(GetString("ItemsEqIndex" + s), '%');
    // Fewer than two parts means there was no '%', hence no saved items; the inventory then stays
    // untouched.
    if (!inventory || equipment.size() < 2)
        return;
    const auto indices = Parts(GetString("ItemsIndex" + s), ','),
               counts = Parts(GetString("ItemsNum" + s), ',');
    inventory->ItemSlots.clear();
    for (std::size_t i = 0; i < indices.size(); ++i) {
        const auto index = ParseInt(indices[i]);
        // A missing or unreadable count becomes 0, while an entry with an unreadable or negative
        // index is dropped below. Counts are matched by position before that, so a dropped entry
        // doesn't shift the others.
        const int count = i < counts.size() ? ParseInt(counts[i]).value_or(0) : 0;
        if (index && *index >= 0)
            inventory->ItemSlots.push_back(std::make_shared<ItemSlot>(ItemSlot{*index, count, false}));
    }
    // What he wore before the load comes off first, or it would mix with the stored equipment.
    inventory->UnEquipAll();
    const auto worn = Parts(equipment[0], ','), flags = Parts(equipment[1], ',');
    for (std::size_t i = 0; i < std::min(worn.size(), flags.size()); ++i)
        if (const auto index = ParseInt(worn[i]); index && flags[i] == "True")
            inventory->EquipItem(std::make_shared<ItemSlot>(ItemSlot{*index, 0, false}));
}

// Logs what the store holds, not the live fields: these numbers are read without the limits that
// Load() applies, so a damaged value shows up here as it is.
void PlayerSave::GenCodetData(const std::string& namesave) const {
    std::string numbers;
    for (const char* key : {"STR", "AGI", "INT", "LEVEL", "EXP", "EXPmax", "HP", "SP", "POINT", "SKILLPOINT"})
        numbers += (numbers.empty() ? "" : ",") + std::to_string(GetInt(key + namesave));
    Log::Info("Code data {}|{},{}|{}|{}|{}", numbers, GetInt("MODELINDEX" + namesave),
              GetInt("MONEY" + namesave), GetString("ItemsIndex" + namesave),
              GetString("ItemsNum" + namesave), GetString("ItemsEqIndex" + namesave));
}

} // namespace game::rpg
