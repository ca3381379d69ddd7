/*
 * Keeps a count of unopened boxes for each pack in the preferences and turns a box into mailed
 * items. Open draws without putting back, through Draw, Choose and ChoiceAt. Odds works out the
 * same drawing exactly through Expected, so a change to how things are drawn must be made on both
 * sides.
 */
#include "store/loot_boxes.hpp"

#include "core/cloud_save_controller.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/saving.hpp"
#include "items/mails.hpp"
#include "runtime/math/random.hpp"
#include "store/store_packs.hpp"

#include <map>

namespace game {

namespace {

std::string CountKey(const std::string& packID) {
    return "Store_" + packID;
}

void SetCount(const std::string& packID, int count) {
    PlayerPrefsExtend::SetInt(CountKey(packID), count);
}

// How many of each weight are drawn on average.
using Counts = std::map<float, float>;
// Takes each weight in turn as the first draw and adds what the remaining draws give from the pile
// without it. With two entries of weight 1 and one of weight 2, one draw gives 2/4 for each
// weight.
Counts Expected(const Counts& left, int draws) {
    Counts drawn;
    float total = 0;
    for (const auto& [weight, count] : left)
        total += weight * count;
    for (const auto& [weight, count] : left) {
        // A weight that is used up stays in the map with count 0 and is passed over here, so an
        // empty pile never reaches the division.
        if (draws == 0 || count < 1)
            continue;
        const float chance = weight * count / total;
        Counts after = left;
        after[weight] -= 1;
        drawn[weight] += chance;
        for (const auto& [other, number] : Expected(after, draws - 1))
            drawn[other] += chance * number;
    }
    return drawn;
}

} // namespace

bool LootBoxes::IsBox(std::string_view packID) {
    // The length matters: "pack_24_1" also sorts between the two bounds.
    return packID >= "pack_24" && packID <= "pack_29" && packID.size() == 7;
}

int LootBoxes::Unopened(const std::string& packID) {
    return PlayerPrefsExtend::GetIntWithin(CountKey(packID), 0, 0, 1'000'000);
}

void LootBoxes::Add(const std::string& packID, int number) {
    SetCount(packID, Unopened(packID) + number);
}

StoreItems LootBoxes::Open(const std::string& packID, int things) {
    const int count = Unopened(packID);
    if (count < 1)
        return {};
    // A copy, because Draw erases from it and the pack itself must stay whole.
    StoreItems left = *StorePacks::Instance->Data(packID).pack, drawn;
    {
        const PlayerPrefsExtend::OneCommit together;
        SetCount(packID, count - 1);
        for (int i = 0; i < things && !left.empty(); ++i) {
            drawn.push_back(Draw(left));
            Mails::AddMailItem(drawn.back().item, drawn.back().number, 0);
        }
        PlayerPrefsExtend::Save();
    }
    CloudSaveController::SaveGame(true);
    return drawn;
}

std::vector<float> LootBoxes::Odds(const StoreItems& pack, int things) {
    Counts counts;
    for (const StoreItem& entry : pack)
        counts[entry.chanceBox] += 1;
    Counts drawn = Expected(counts, things);
    std::vector<float> odds;
    // Entries of equal weight share their expected number evenly.
    for (const StoreItem& entry : pack)
        odds.push_back(100 * drawn[entry.chanceBox] / counts[entry.chanceBox]);
    return odds;
}

StoreItem LootBoxes::Draw(StoreItems& from) {
    std::vector<float> sums;
    // Weights 1, 2, 1 become 1, 3, 4.
    for (const StoreItem& entry : from)
        sums.push_back((sums.empty() ? 0 : sums.back()) + entry.chanceBox);
    const auto drawn = from.begin() + Choose(sums);
    const StoreItem entry = *drawn;
    from.erase(drawn);
    return entry;
}

int LootBoxes::Choose(const std::vector<float>& sums) {
    return ChoiceAt(sums, rt::Random::Float(0, sums.back()));
}

int LootBoxes::ChoiceAt(const std::vector<float>& sums, float draw) {
    std::size_t i = 0;
    // With sums 1, 3, 4 a draw of 0.5 gives place 0 and a draw of 1 gives place 1. The bound on i
    // keeps a draw equal to the total on the last place.
    while (i + 1 < sums.size() && sums[i] <= draw)
        ++i;
    return static_cast<int>(i);
}

} // namespace game
