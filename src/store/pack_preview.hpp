#pragma once

#include "runtime/scene/component.hpp"
#include "store/pack_data.hpp"

namespace rt {
class Image;
class Object;
class Text;
} // namespace rt

namespace game {

// What a pack costs, as its buttons say it.
struct PriceTag {
    std::string text;
    bool gold = false;
    bool sold = true; // nobody sells for money in this build
    static PriceTag Of(const std::string& packID, int variant = 1);
};

// Shows what is in a pack: its dearest things.
class PackPicture : public rt::Component {
public:
    std::vector<rt::Ref<rt::Image>> icons; // the first in front
    rt::Ref<rt::Text> number;              // of a single thing; of several, how many more there are
    void Show(const PackData& pack);
    DESCRIBE(PackPicture, (rt::Component), icons, number)
};

// What lies on a shelf of the shop.
struct Ware {
    std::string packID;
    int secondsLeft = 0; // of an offer
    int discountPercent = 0;
};

// A tile of the shop.
class PackPreview : public rt::Component {
public:
    std::string packID;
    rt::Ref<PackPicture> picture;
    rt::Ref<rt::Text> packName, packDescription, packPrice, timeLeft, discount, unopened;
    rt::Ref<rt::Object> coin; // beside a price in gold

    void Show(const Ware& ware);
    void Open(); // all about it
    DESCRIBE(PackPreview, (rt::Component), picture, packName, packDescription, packPrice, timeLeft, discount,
             unopened, coin, Open)
};

} // namespace game
