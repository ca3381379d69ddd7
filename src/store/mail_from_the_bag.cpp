// What found no room in the bag comes by mail.
#include "core/game.hpp"
#include "items/bag_overflow.hpp"
#include "store/mails.hpp"

#include <algorithm>

namespace game {

namespace {

const bool known = BagOverflow::Send.Answer([](const ItemState& item) {
    Mails::AddMailItem(item.ID, static_cast<int>(std::max(1u, item.amount)), 0);
    return true;
});

// Kept by a version that had no mailbox.
const int kept = Game::Loaded.Add([] { BagOverflow::HandOver(); });

} // namespace

} // namespace game
