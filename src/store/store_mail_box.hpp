// Items that wait for the player in the store's mailbox. The store makes one when it first opens; it then
// calls BagOverflow::HandOver.
#pragma once

#include "runtime/scene/ref.hpp"

namespace game {

class StoreMailBox {
public:
    static inline rt::Ref<StoreMailBox> Instance;
    virtual ~StoreMailBox() = default;
    virtual void NewMailItem(int item, int number, int days) = 0; // days 0: waits for ever
    virtual void FirstFreeFood() {} // what a new player finds in it; asked for whenever the HUD starts
};

} // namespace game
