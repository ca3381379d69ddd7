#include "items/bag_overflow.hpp"

#include "core/player_prefs_extend.hpp"
#include "store/store_mail_box.hpp"

namespace game::BagOverflow {

namespace {
constexpr const char* kKey = "BagOverflow";
}

void Keep(const std::vector<ItemState>& items) {
    if (items.empty())
        return;
    std::string text = PlayerPrefsExtend::GetString(kKey);
    for (const ItemState& item : items)
        AppendRecord(text, item);
    PlayerPrefsExtend::SetString(kKey, text);
    HandOver();
}

void HandOver() {
    if (!StoreMailBox::Instance || !PlayerPrefsExtend::HasKey(kKey))
        return;
    for (const ItemRecord& item : ReadRecords(PlayerPrefsExtend::GetString(kKey), kKey))
        if (item.ID >= 0)
            StoreMailBox::Instance->NewMailItem(item.ID, static_cast<int>(std::max(1u, item.amount)), 0);
    PlayerPrefsExtend::DeleteKey(kKey);
}

} // namespace game::BagOverflow
