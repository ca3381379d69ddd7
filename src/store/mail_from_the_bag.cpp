// What found no room in the bag comes by mail.
#include "items/bag_overflow.hpp"
#include "store/store_mail_box.hpp"

#include <algorithm>

namespace game {

namespace {

const bool known = BagOverflow::Send.Answer([](const ItemState& item) {
    if (StoreMailBox::Instance)
        StoreMailBox::Instance->NewMailItem(item.ID, static_cast<int>(std::max(1u, item.amount)), 0);
    return static_cast<bool>(StoreMailBox::Instance);
});

} // namespace

} // namespace game
