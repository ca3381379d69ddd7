#pragma once

#include "runtime/scene/signal.hpp"
#include "store/pack_data.hpp"

namespace game {

struct Sale {
    Pack pack = Pack::_unknown;
    bool forGold = false;
    bool box = false; // one or several, to be opened later
};

// Hands over what was bought. No window is needed.
struct Sales {
    // All at once, on the disk too. False: he has too little gold, or it isn't sold for gold.
    static bool BuyPackForGold(const std::string& ID);

    // Goods that are paid for, by their id in the platform's store. The caller keeps them in one commit with
    // the note that they were paid.
    static void BuyPack(const std::string& productId, int number); // unopened boxes
    static void BuyStaticPack(const std::string& productId);
    static void PromoPack(const std::string& packID);

    static void GiveReanimator(int number);

    // Of some furniture only so many can stand in his base: with another one he could do nothing. Looks
    // through all that is his: not for every frame.
    static bool HasEnoughOf(const std::string& packID);

    // Part of the commit: what must be kept together with the goods listens here.
    static inline rt::Signal<const Sale&> Sold;
    static inline rt::Signal<const PackData&> BoughtForGold; // after it
    static inline rt::Signal<const PackData&> TooLittleGold;
};

} // namespace game
